/*
 * Drives the focus ring over view templates built with sample data and reads where it stands from
 * Views::PointedAt(). One test compares the controls a pointer could tap with those that a search
 * by single arrow moves comes to; another checks chosen moves from one named control to another.
 * Both destroy a view and run one round before building the next, because the root and the ring
 * are shared between cases. The last test lets a view come to rest and then counts allocations.
 */
#include "ui/toolkit/FocusRing.h"

#include "core/pack/Pack.h"
#include "engine/view/Control.h"
#include "engine/view/Scroll.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/engine/view/ViewFixture.h"
#include "ui/toolkit/InputManager.h"

#include <set>

namespace {

// The game's own templates, filled with their samples, and the keys.
class Ring : public ViewFixture {
protected:
    Ring() { Pack::OpenBuiltIn(); }

    static void Run(int steps = 1) {
        for (; steps > 0; --steps) {
            Step();
            InputManager::Instance().Update();
        }
    }
};

// What a player with a pointer could tap, once he has scrolled to it.
void CollectControls(Object& object, std::set<Object*>& controls) {
    // An inactive object ends the descent, so active children beneath it are left out as well.
    if (!object.Active()) return;
    const Control* control = object.Get<Control>();
    // Below a Scroll it is enough that the box listens, since a row may be out of sight for now;
    // elsewhere Views::IsTarget decides.
    const bool isListed = object.GetAbove<Scroll>() && object.Get<Box>()->IsListening();
    if (control && control->Interactable && (isListed || Views::IsTarget(object))) controls.insert(&object);
    for (Object* child : object.Children()) CollectControls(*child, controls);
}

// Searches outward from the first stop of Tab: an object newly reached is tried in four
// directions, and wherever the ring ends up waits in open for its turn.
std::set<Object*> ReachedByArrows() {
    FocusRing& ring = FocusRing::Instance();
    ring.Tab(1);
    std::set<Object*> reached;
    std::vector<Ref<Object>> open{Views::PointedAt()};
    while (!open.empty()) {
        const Ref<Object> from = open.back();
        open.pop_back();
        // Objects seen before are dropped, otherwise two neighbours would send the search back and
        // forth for ever.
        if (!from || !reached.insert(from.Get()).second) continue;
        for (const Vec2 way : {Vec2{-1, 0}, Vec2{1, 0}, Vec2{0, -1}, Vec2{0, 1}}) {
            // The move before may have carried the ring away, so it is put back before the next
            // direction is tried.
            ring.PutOn(from);
            ring.Move(way);
            open.push_back(Views::PointedAt());
        }
    }
    return reached;
}

} // namespace

TEST_F(Ring, ReachesAllThatCanBeTappedInEachTemplate) {
    // At a height of 1080 these are 4:3, 16:9 and 20:9.
    for (const int width : {1440, 1920, 2400}) {
        Window::Resize(width, 1080);
        for (const std::string& file : Files::ListTree(SourcePath("content/views/Prefabs"))) {
            const Ref<Object> view =
                Template::BuildWithSamples("Prefabs/" + file.substr(0, file.rfind('.')), Views::Root());
            std::set<Object*> controls;
            CollectControls(*view, controls);
            const std::set<Object*> reached = ReachedByArrows();
            // A control as wide as the window is excused: at 1920 that is anything wider than
            // 1918.
            for (const Object* control : controls)
                EXPECT_TRUE(reached.contains(const_cast<Object*>(control)) ||
                            control->Get<Box>()->OnCanvas().width > width - 2)
                    << file << ", " << width << " wide: no arrow leads to " << control->Name << " at "
                    << testing::PrintToString(control->Get<Box>()->OnCanvas());
            view->Destroy();
            Run();
        }
    }
}

TEST_F(Ring, KeepsToItsRowAndComesToTheMainButtonFromAbove) {
    struct Case {
        const char *view, *from;
        Vec2 way;
        const char* to;
        int presses = 1;
    };
    // Y grows downward here, so Down is +1.
    constexpr Vec2 Left{-1, 0}, Right{1, 0}, Down{0, 1};
    for (const Case& move : {Case{"UI/AllianceUIPanel", "m_buttonEnemyCity", Left, "m_buttonAllianceTime"},
                             {"UI/AllianceUIPanel", "m_buttonAllianceTime", Down, "m_buttonOK"},
                             {"UI/AllianceUIPanel", "m_buttonOK", Left, "m_buttonCancel"},
                             {"UI/AllianceUIPanel", "m_buttonCancel", Right, "m_buttonOK"},
                             {"UI/RelationshipPanel", "m_buttonAnswer", Down, "m_buttonAnswerOK", 3},
                             {"UI_New/ItemsPanel", "m_buttonUseAuto", Down, "m_buttonUseAutoAll"},
                             {"UI_New/InternalAffairsPanel", "m_buttonGeneral", Down, "m_buttonManager"},
                             {"UI_New/InternalAffairsPanel", "m_buttonItem", Down, "m_buttonDuanzao"}}) {
        const Ref<Object> view = Template::BuildWithSamples(std::string("Prefabs/") + move.view, Views::Root());
        const std::string name = view->Name;
        if (Object* quiz = Views::Find(name + "/m_poemRoot")) quiz->SetActive(true);
        FocusRing::Instance().PutOn(Views::Find(name + "/" + move.from));
        for (int i = 0; i < move.presses; ++i) FocusRing::Instance().Move(move.way);
        EXPECT_EQ(Views::PointedAt(), Ref(Views::Find(name + "/" + move.to))) << move.view << " from " << move.from;
        view->Destroy();
        Run();
    }
}

TEST_F(Ring, AllocatesNothingWhileNothingMoves) {
    Template::BuildWithSamples("Prefabs/UI_New/BattleSelectPanel", Views::Root());
    // Puts the ring on a control, so that the measured frames include it.
    FocusRing::Instance().Tab(1);
    const auto frame = [] {
        Run();
        Views::Draw(Window::Begin(), 0.5f);
        Window::Present();
    };
    for (int i = 0; i < 60; ++i) frame(); // the letters of a pressed button, and the whole breath
    EXPECT_EQ(CountAllocations(frame), 0);
    EXPECT_TRUE(Views::PointedAt());
}
