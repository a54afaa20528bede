#pragma once
#include "core/Singleton.h"
#include "engine/Geometry.h"
#include "engine/Object.h"
#include "engine/view/Views.h"

class Scroll;

// The keys' pointer: it lies on one control that can be tapped, and moves to the nearest one in a direction. It comes
// with the first key, and goes when the pointer moves. Driven by KeyController.
class FocusRing : public Singleton<FocusRing> {
public:
    // Canvas units that the pointer may move before it counts: a table that shakes is no hand.
    static constexpr float PointerSlack = 3;

    // Each step, before the keys: leaves a control that has gone or is covered.
    void Follow();
    // From the first key, or any button of a gamepad, until the pointer moves.
    bool IsInUse() const { return m_isInUse; }
    void TakeUp();
    // In place of Follow, while the keys move something else. It comes back afterwards, unless the pointer has moved.
    void Rest();
    // The same for keys that move the pointer there.
    void RestAt(Vec2 pointer);
    // Nothing for what cannot be tapped now.
    void PutOn(Ref<Object> element);
    // way: one unit, y downwards. Scrolls the list that it lies in along.
    void Move(Vec2 way);
    // Without a ring it turns a page or answers a question, and otherwise only shows where it would tap.
    void Tap();
    // A question that comes unasked, as after a page, has no mark until the player has had time to read it, or presses
    // a key: a tap was meant for what stood there before, and only brings the mark.
    void LetRead();
    // For the back key, where refusing can't be undone: it leads to that answer, and only from there gives it.
    void Refuse(Ref<Object> answer);
    // From a choice that is made to the cinnabar button of its view. Nothing without a ring.
    void GoOn();
    // The same by a key of its own, past all that a long list has.
    void GoToMain();
    void TurnPage(int way);
    // To the next or former text field; where there is none, through all controls.
    void Tab(int way);

private:
    using Targets = std::vector<Views::Target>;

    static Targets Reachable();
    void Hide();
    void Show();
    void Settle();
    bool IsOnGround() const;
    bool IsOpening() const;
    Ref<Object> Kept(const Targets& targets) const;
    void PutOn(Ref<Object> element, const Targets& targets);
    bool ScrollBy(Scroll& list, Vec2 way);

    bool m_isInUse = false;
    double m_readsUntil = 0, m_answersFrom = 0; // real seconds
    double m_opened = -INFINITY;                // when it came to a screen that it had not seen
    Vec2 m_pointer;                             // when it came
    Ref<Object> m_at;
    Rect m_place;                       // of m_at on the canvas
    long m_view = 0;                    // in which that lies
    std::vector<Ref<Object>> m_covered; // where it was before other views came over it, the latest last
};
