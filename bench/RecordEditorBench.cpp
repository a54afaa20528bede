/*
 * Measures the editor for saved games with 1,000 generals: the longest frame as a page opens, and
 * the search as one types. Editing builds the world, saves it to slot 1 and opens that slot in the
 * editor. Follow then walks through the views to the one under test and leaves its last tap to the
 * benchmark, so the way there is not timed.
 */
#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "editors/record/CheatMakerState.h"
#include "editors/record/rules/Founding.h"
#include "engine/view/Field.h"
#include "records/RecordController.h"

namespace {

// A saved game of 1,000 generals, open in the editor.
struct Editing {
    Editing() {
        StepUntil(program, "StartMenu/m_buttonStart");
        if (!GamePublic::Instance().LoadTimesInfo(1)) throw std::runtime_error("no first era");
        const std::string king = World::Current().CurrentKing;
        const Founding::Plan plan{.king = king, .city = King(king).Citys.front(), .type = 1};
        // Founds generals until the registry holds 1,000, those of the era included. The number in
        // the name keeps them apart, and a refusal throws because the loop would otherwise never
        // end.
        for (int i = 0; DataManager::Instance().Generals.size() < 1000; ++i)
            if (!Founding::CreateGeneral(plan, "公孙" + std::to_string(i))) throw std::runtime_error("no new general");
        // The save has to come before the editor opens, since that opens slot 1.
        RecordController::Instance().SaveRecord(1);
        GameStatesManager::Instance().Prepare("CheatMakerState");
        CheatMakerState::Open(1);
    }

    // Up to the last of these, which is left to tap.
    void Follow(const Names& taps) {
        for (const std::string& path : taps) {
            StepUntil(program, path.c_str());
            for (int i = 0; i < 15; ++i) StepInTime(program); // the slide
            // Compares the text and not the position, so a path equal to the last one would not be
            // tapped earlier in the list either.
            if (path != taps.back()) Tap(path.c_str());
        }
    }

    Home home;
    Program program{WithoutDisplay()};
};

// The longest frame from the last tap until the page stands, the first time in a run.
void OpenRecordEditorPage(benchmark::State& state, Names taps) {
    Editing editing;
    editing.Follow(taps);
    for (auto _ : state) {
        Tap(taps.back().c_str());
        double longest = 0;
        for (int i = 0; i < 20; ++i) longest = std::max(longest, StepInTime(editing.program));
        state.SetIterationTime(longest / 1000);
    }
    LimitMs(state, 50);
}

constexpr const char *Generals = "CheatMaker/m_buttonGeneral", *First = "CheatMaker/Row1";

// The preprocessor splits the list at its commas despite the braces; this works because
// BENCHMARK_CAPTURE takes a variable number of arguments and joins them again.
#define OPENING(name, ...) \
    BENCHMARK_CAPTURE(OpenRecordEditorPage, name, Names{__VA_ARGS__})->Iterations(1)->UseManualTime()
OPENING(King, "CheatMaker/m_buttonKing");
OPENING(KingsGenerals, "CheatMaker/m_buttonKing", "CheatMaker/m_kingViewButtonGeneral");
OPENING(City, "CheatMaker/m_buttonCity");
// The first word is only the benchmark's label, the second is the constant with the path.
OPENING(Generals, Generals);
OPENING(General, Generals, First);
OPENING(Faces, Generals, First, "GeneralPanel_Cheatmaker/m_face");
OPENING(MoreFaces, Generals, First, "GeneralPanel_Cheatmaker/m_face", "FacePicker/m_buttonNextPage");
OPENING(GeneralData, Generals, First, "GeneralPanel_Cheatmaker/AllData");
OPENING(NewForce, "CheatMaker/m_buttonNewInfluence");
OPENING(Model, "CheatMaker/m_buttonNewInfluence", "CheatMaker/m_buttonModel");

// From a letter to its frame, for texts that most of the names hold.
void SearchGeneralsAsOneTypes(benchmark::State& state) {
    Editing editing;
    // Waits for the first row without tapping it, so the list of generals stays open for the
    // search.
    editing.Follow({Generals, First});
    const Ref<Field> field = Views::Find("CheatMaker/m_generalViewInputField")->Get<Field>();
    // Neighbours differ by one character, also from the last back to the first, so each stroke
    // changes the text as typing or deleting would. The 40 iterations go round ten times.
    const Names typed = {"公", "公孙", "公孙1", "公孙"};
    size_t stroke = 0;
    for (auto _ : state) {
        field->SetText(typed[stroke++ % typed.size()]);
        editing.program.Step();
    }
    LimitMs(state, 1000 * Frame::StepSeconds);
}
BENCHMARK(SearchGeneralsAsOneTypes)->Iterations(40);

} // namespace
