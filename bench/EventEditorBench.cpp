/*
 * Measures the longest frame that a player meets on his way through the event editor, in an era
 * enlarged to 1000 generals and 200 events. A way is a list of steps, which Do plays one by one,
 * feeding taps and text as input and watching a second of frames after each. EventEditor walks all
 * steps but the last unmeasured, and reports the last one's longest frame as the iteration's time.
 * The pace is that of real play, so background work gets the time it would have there.
 */
#include "bench/Limit.h"
#include "bench/Screen.h"
#include "config/LuaDataManager.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/view/Box.h"
#include "events/editor/HistoricalEventsUIControl.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"
#include "world/events/HistoricalEventsManager.h"

#include <chrono>
#include <thread>

namespace {

// The first era, with copies of its generals and events.
void FoundLargeEra(size_t generals, size_t events) {
    LuaScriptsLoader::Load();
    LuaDataManager::LoadConfigs();
    if (!GamePublic::Instance().LoadTimesInfo(1)) throw std::runtime_error("the first era does not load");

    DataManager& data = DataManager::Instance();
    const Names originals = data.GetAllGeneralList();
    // Starts at the number of originals, so that originals and copies together make up the wanted
    // number.
    for (size_t i = originals.size(); i < generals; ++i) {
        auto copy = std::make_shared<GeneralInfo>();
        copy->Name = originals[i % originals.size()] + std::to_string(i);
        data.SetGeneralInfo(copy->Name, copy);
    }
    std::vector<EventPtr>& list = HistoricalEventsManager::Instance().m_listEvent;
    for (size_t i = 0; list.size() < events; ++i) {
        // Copies the event itself and not just the pointer, so that renaming it leaves the source
        // alone. The list grows while it is read, so copies get copied too: of A, B and C come A0,
        // B1, C2, then A03. It must hold at least one event to begin with.
        list.push_back(std::make_shared<HistoricalEventsDefine::Data>(*list[i]));
        list.back()->Name += std::to_string(i);
    }
}

// "wait", "open", "type" or an element to tap; then a second passes, at the player's pace, since workers decode
// pictures meanwhile. Answers its longest frame, in seconds.
double Do(const Screen& screen, const std::string& step) {
    using Watch = std::chrono::steady_clock;
    // The prefix alone tells a tap from the other steps. The element must be on view by now, as
    // its middle is where the pointer goes.
    const bool taps = step.starts_with("m_");
    if (taps) {
        const Ref<Object> element = Views::Find("HistoricalEvents/" + step);
        Input::FeedPointer(element->Get<Box>()->OnCanvas().Middle());
    }
    std::chrono::duration<double> longest{};
    for (int frame = 0; frame < 30; ++frame) {
        const auto began = Watch::now();
        if (frame == 0 && step == "open") HistoricalEventsUIControl::Show({true, [](Callback) {}});
        if (frame == 0 && step == "type") Input::FeedText("王");
        // A tap takes two frames: the button goes down in the first and up in the second.
        if (frame < 2 && taps) Input::FeedButton(MouseButton::Left, frame == 0);
        screen.Step();
        // Taken before the sleep, so that only work counts. The type is spelled out because the
        // clock's own duration differs from one in doubles.
        longest = std::max<decltype(longest)>(longest, Watch::now() - began);
        std::this_thread::sleep_until(began + std::chrono::duration<double>(Frame::StepSeconds));
    }
    return longest.count();
}

// The longest frame that the last step of the way causes, the first time in a run.
void EventEditor(benchmark::State& state, int limitMs, Names way) {
    const Screen screen;
    FoundLargeEra(1000, 200);
    // As in the workshop, where an era is chosen first.
    MainBG::Show();
    HistoricalEventsUIControl::Prefetch();
    ScrollViewPanel::Show("请选择时期", GamePublic::Instance().TimesList, {});
    Do(screen, "wait");
    // The list of eras has served its purpose once it has been drawn, and must not lie over the
    // editor.
    ScrollViewPanel::DestroyView();
    for (size_t i = 0; i + 1 < way.size(); ++i) Do(screen, way[i]);
    // The time is set by hand, since the loop itself lasts about a second, mostly asleep.
    for (auto _ : state) state.SetIterationTime(Do(screen, way.back()));
    LimitMs(state, limitMs);
}

const std::string Edit = "m_uiList/Row1/ButtonEdit", EditEntry = "m_uiEditor/Row1/ButtonEdit",
                  Name = "m_cellsRoot/Name";

#define LONGEST_FRAME(name, limitMs, ...) \
    BENCHMARK_CAPTURE(EventEditor, name, limitMs, Names{"open", __VA_ARGS__})->Iterations(1)->UseManualTime()
// Here the way is "open" alone: the empty last argument leaves a trailing comma, which a braced
// list allows.
LONGEST_FRAME(List, 50, );
LONGEST_FRAME(SearchEvents, 33, "m_inputSearch", "type");
LONGEST_FRAME(Event, 50, Edit);
LONGEST_FRAME(BackToList, 50, Edit, "m_buttonClose");
LONGEST_FRAME(NextPicture, 50, Edit, "m_leftAnchor/m_buttonBG", "m_buttonNext");
LONGEST_FRAME(Kinds, 50, Edit, "m_buttonResult");
LONGEST_FRAME(Panel, 50, Edit, EditEntry);
LONGEST_FRAME(Generals, 50, Edit, EditEntry, Name);
LONGEST_FRAME(SearchGenerals, 33, Edit, EditEntry, Name, "type");

} // namespace
