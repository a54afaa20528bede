#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/mod/ModBackup.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/ModEditorPanel.h"
#include "editors/mod/ModKingInfoPanel.h"
#include "editors/mod/ModTimesPanel.h"
#include "editors/mod/rules/EditedTables.h"
#include "editors/mod/tables/ModConfigEditPanel.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/mods/Mods.h"

namespace {

// In the workshop, with the default MOD open to be edited.
struct Workshop {
    Workshop() {
        StepUntil(program, "StartMenu/m_buttonStart");
        GameStatesManager::Instance().ChangeState("MODEditorState");
        StepUntil(program, "MainMenuPanel_mod/m_buttonOpenGame");
        if (!Mods::OpenToEdit("Dunmere")) throw std::runtime_error("the default MOD does not open");
        MainMenuPanel::HideView();
    }

    void OpenMainPanel() {
        ModEditorPanel::Show();
        StepUntil(program, "MessageBox/m_buttonCancel"); // yes, the game itself
        Tap("MessageBox/m_buttonCancel");
        StepUntil(program, "MessageBox/m_buttonOK"); // the automatic backup is made
        Tap("MessageBox/m_buttonOK");
        StepUntil(program, "ModEditorPanel/m_buttonClose");
    }

    const Home home;
    Program program{WithoutDisplay()};
};

// From the tap to the first frame, the first time in a run.
void OpenWorkshopScreen(benchmark::State& state, void (*open)()) {
    Workshop workshop;
    if (open != &ModEditorPanel::Show) workshop.OpenMainPanel();
    Picture::DropAll(); // as every save does
    for (auto _ : state) {
        open();
        workshop.program.Step();
    }
    LimitMs(state, 50);
}

#define OPENING(name, ...) BENCHMARK_CAPTURE(OpenWorkshopScreen, name, __VA_ARGS__)->Iterations(1)->UseRealTime()
OPENING(MainPanel, &ModEditorPanel::Show);
OPENING(Eras, [] { ModTimesPanel::Show(); });
OPENING(King, [] { ModKingInfoPanel::Show(); });
OPENING(Backups, [] { ModBackup::Show(); });

// The first era with 2,000 generals, the widest rows there are.
void StageManyGenerals() {
    const EditedTable& table = EditedTable::Named("General");
    TableMap generals = table.Load().value();
    const Names originals = generals.Keys();
    for (size_t i = 0; generals.size() < 2000; ++i) {
        const std::string original = originals[i % originals.size()], name = original + std::to_string(i);
        (generals[name] = generals.ValueOr(original))["NAME"] = name;
    }
    table.Store(generals);
}

// Each from its tap to the first frame, the first time in a run.
void OpenLargeTable(benchmark::State& state) {
    Workshop workshop;
    workshop.OpenMainPanel();
    StageManyGenerals();
    bool saved = false;
    ModEditorHelper::SavePack([&] { saved = true; });
    while (!saved) StepInTime(workshop.program);
    for (auto _ : state) {
        const double begun = NowMs();
        ModConfigEditPanel::Show(EditedTable::Named("General"));
        workshop.program.Step();
        Limit(state, "list_ms", NowMs() - begun, 50);
        StepUntil(workshop.program, "ModConfigEditPanel/Row_白起/Name");
        Tap("ModConfigEditPanel/Row_白起/Name");
        Limit(state, "form_ms", StepUntil(workshop.program, "ModConfigEditPropertyPanel/Row_CITY/ButtonEdit"), 50);
        Tap("ModConfigEditPropertyPanel/Row_FACE/ButtonEdit");
        Limit(state, "faces_ms", StepUntil(workshop.program, "PictureSelectPanel/m_buttonOK"), 50);
    }
}
BENCHMARK(OpenLargeTable)->UseRealTime()->Iterations(1);

// The largest table into the default MOD's pack, in turn with a plain copy of that. Both end on the disk.
void SaveTableBesideCopy(benchmark::State& state) {
    const Home home;
    const std::string path = Dm02ToModHandler::PakPath(Folders::Mod("Saved"));
    Utility::CopyFile(Pack::BuiltInPath(), path);
    double saving = 0, copying = 0;
    for (auto _ : state) {
        Pack pack = Pack::Open(path);
        const std::string table = pack.ReadText("Config/dm02/Times1_General").value();
        const double begun = NowMs();
        pack.PutText("Config/dm02/Times1_General", table);
        pack.Save(path);
        const double saved = NowMs();
        Utility::CopyFile(path, path + ".copy");
        saving += saved - begun, copying += NowMs() - saved;
        Utility::DeleteFile(path + ".copy"); // or the next copy would pay for that
    }
    state.counters["copy_ms"] = copying / state.iterations();
    Limit(state, "times_a_copy", saving / copying, 1.5);
}
BENCHMARK(SaveTableBesideCopy)->UseRealTime()->Iterations(8);

// The same as the player has it: from the tap on 保存 until the game has loaded its tables anew.
void SaveTableFrames(benchmark::State& state) {
    Workshop workshop;
    workshop.OpenMainPanel();
    const EditedTable& generals = EditedTable::Named("General");
    const TableMap table = generals.Load().value();
    double longest = 0;
    for (auto _ : state) {
        bool saved = false;
        const double begun = NowMs();
        generals.Store(table);
        ModEditorHelper::SavePack([&] { saved = true; });
        workshop.program.Step();
        longest = std::max(longest, NowMs() - begun);
        while (!saved) {
            if (NowMs() - begun > 30'000) throw std::runtime_error("never saved");
            longest = std::max(longest, StepInTime(workshop.program));
        }
    }
    Limit(state, "longest_frame_ms", longest, 50);
}
BENCHMARK(SaveTableFrames)->UseRealTime()->Iterations(3);

} // namespace
