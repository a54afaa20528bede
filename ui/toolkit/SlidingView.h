#pragma once
#include "core/MyTween.h"
#include "ui/toolkit/View.h"

// The base of a panel whose parts slide in and out. From the moment that it begins to leave it ignores all input.
//   void Created() override {
//       SlideIn(m_leftAnchor, {-1280, 0});
//       CloseOn(m_buttonClose);
//   }
template<class T> class SlidingView : public View<T> {
public:
    // `then` runs when the panel is gone. A second call does nothing.
    void SlideOut(Callback then = {}) {
        if (IsLeaving()) return;
        for (const Part& part : m_parts) Utility::DoTweenMove(part.object, part.object->Position(), part.exit);
        this->CloseAfter(Closing::SlideOutSeconds, std::move(then));
    }
    bool IsLeaving() const { return Closing::Covers(this->Owner()); }

protected:
    // To its place in the template, from so far off. It leaves as it came, unless `leavesBy` says otherwise.
    void SlideIn(Ref<Object> object, Vec3 from, std::optional<Vec3> leavesBy = {}) {
        auto part = std::ranges::find(m_parts, object, &Part::object);
        if (part == m_parts.end()) part = m_parts.insert(part, {object, object->Position()});
        part->exit = part->home + leavesBy.value_or(from);
        Utility::DoTweenMove(object, part->home + from, part->home);
    }
    // That button and the back key slide it out.
    void CloseOn(Ref<Object> button) {
        this->BindClose(button, [this] { SlideOut(); });
    }

private:
    struct Part {
        Ref<Object> object;
        Vec3 home, exit;
    };
    std::vector<Part> m_parts;
};
