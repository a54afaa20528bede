/*
 * Saves, reloads and checks the open MOD on behalf of its editors. An edit is staged into the open
 * pack, Reload reads the tables as staged, and SaveToPak writes them out, one save at a time. The
 * faults of the last Reload are remembered, so an editor hears of the ones its change has brought.
 * The same shared state holds the time of the last save. BeginEditing must run when another MOD is
 * opened, since it resets this state.
 */
#include "editors/mod/ModEditorHelper.h"

#include "config/LuaDataManager.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/TimerManager.h"
#include "core/pack/Backups.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/mod/ModEditorPanel.h"
#include "editors/mod/rules/EditedTables.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"
#include "ui/mods/Mods.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"
#include "world/events/EraEvents.h"

#include <fmt/chrono.h>

namespace {

// `underWay` expires when the running save ends, however it ends. A `last` of 0 means no save
// since BeginEditing.
struct Saving : Singleton<Saving> {
    std::weak_ptr<void> underWay;
    std::time_t last = 0;
    ModEditorHelper::ModFaults faults;
};

// Empty lines and repeats are dropped. The same text in two eras stays as two faults, because the
// era is compared too.
void AddLines(ModEditorHelper::ModFaults& faults, int era, const std::string& text) {
    for (std::string& line : Split(text, '\n')) {
        const ModEditorHelper::ModFault fault{era, std::move(line)};
        if (!fault.text.empty() && !Holds(faults, fault)) faults.push_back(fault);
    }
}

Job SaveAndReload(Callback onSaved) {
    bool saved = false;
    co_await ModEditorHelper::SaveToPak(Folders::Mod(), saved);
    if (!saved) co_return;
    ModEditorHelper::ReloadTables();
    onSaved();
}

} // namespace

void ModEditorHelper::TellFailure(const std::string& what, const std::exception& failure) {
    Log::Error(what + ": " + failure.what());
    MessageBox::Show(what + "\n" + Utility::Reason(failure));
}

Job ModEditorHelper::Attempt(std::string doing, std::function<void(const ReportProgress&)> work, std::string failed,
                             bool& done) {
    ProgressScope progress(std::move(doing));
    // Set before the work and turned true only after it has returned, so the caller can rely on it
    // without catching anything itself.
    done = false;
    try {
        co_await WorkWithProgress(work, progress.Shower());
        done = true;
    } catch (const std::exception& failure) {
        TellFailure(failed, failure);
    }
}

bool ModEditorHelper::HasUnsaved() {
    // Without an open pack there is nothing to lose, so the answer is false.
    return Dm02ToModHandler::OpenPack() && Dm02ToModHandler::OpenPack()->IsChanged();
}

void ModEditorHelper::SavePack(Callback onSaved) {
    StartJob(TimerManager::Instance(), SaveAndReload(std::move(onSaved)));
}

bool ModEditorHelper::Stage(const std::function<void()>& stage) {
    // Going back means opening the former pack again. So `stage` must put a changed pack in its
    // place; changes made inside the former one would not be undone.
    const auto formerPack = Dm02ToModHandler::OpenPack();
    try {
        stage();
        return true;
    } catch (const std::exception& failure) {
        Dm02ToModHandler::SetOpenPack(formerPack);
        TellFailure("保存失败, 请重新保存!", failure);
        return false;
    }
}

void ModEditorHelper::SaveTable(const std::vector<std::string>& emptyCities, Callback onSaved) {
    SavePack([emptyCities, onSaved] {
        onSaved();
        if (emptyCities.empty()) return;
        MessageBox::Show(
            "已保存。但「" + Join(emptyCities, "」「") +
            "」没有在任的武将，开局时会是无主之城。\n在「武将」里派一位去，才留得住；删掉的武将，那里也能恢复。");
    });
}

void ModEditorHelper::StageAndSave(const std::function<Names()>& stage, Callback onSaving, Callback onTakenBack,
                                   Callback onSaved) {
    // Held until the player has answered, as the way back for a change that was staged well but
    // turns out to bring new faults.
    const auto formerPack = Dm02ToModHandler::OpenPack();
    Names emptyCities;
    if (!Stage([&] { emptyCities = stage(); })) return void(onTakenBack());
    const auto save = [emptyCities, onSaving, onSaved] {
        onSaving();
        SaveTable(emptyCities, onSaved);
    };
    // Loads the staged tables before anything is written, so the player can still say no. Faults
    // that were there before don't count, so an already faulty MOD can be saved without this
    // question.
    const ModFaults faults = Reload();
    if (faults.empty()) return save();
    const auto takeBack = [formerPack, onTakenBack] {
        Dm02ToModHandler::SetOpenPack(formerPack);
        // The staged tables are loaded by now, so the former ones must be read again; this also
        // brings the list of known faults back in line.
        Reload();
        onTakenBack();
    };
    MessageBox::Warn("这样保存后，下列内容游戏将无法使用：\n" + TextOf(faults), save, {"仍要保存", "返回修改"},
                     takeBack);
}

std::string ModEditorHelper::SaveState() {
    if (HasUnsaved()) return "有修改尚未保存";
    const std::time_t last = Saving::Instance().last;
    return last ? fmt::format("已保存 {:%T}", fmt::localtime(last)) : "";
}

ModEditorHelper::ModFaults ModEditorHelper::Reload() {
    ModFaults now;
    AddLines(now, 0, ModPorts::Instance().ReloadConfigs().text);
    const int eras = GamePublic::Instance().TimesList.size();
    // An era can vanish with the reload: with era 5 being edited and 4 left, the choice is
    // dropped, so that no editor works on an era that isn't there.
    if (EditedEra::Instance().TimesIndex > eras) EditedEra::Instance().Forget();
    for (int era = 1; era <= eras; ++era) {
        ContentErrors errors;
        ReadEraEvents(era, LuaDataManager::ReadEra(era, errors), errors);
        AddLines(now, era, LogAndTell(errors));
    }
    // The whole new list is remembered, and what was known before is then taken out of the answer.
    // With A and B known and B and C found, B and C are stored and C is answered.
    const ModFaults former = std::exchange(Saving::Instance().faults, now);
    std::erase_if(now, [&](const ModFault& fault) { return Holds(former, fault); });
    return now;
}

const ModEditorHelper::ModFaults& ModEditorHelper::KnownFaults() {
    return Saving::Instance().faults;
}

std::string ModEditorHelper::TextOf(const ModFaults& faults) {
    Names lines;
    for (const auto& [era, text] : faults) {
        // Faults of era 0 are shared by all eras and get no name in front. Eras count from 1, the
        // list from 0, hence the - 1 below.
        const bool isElsewhere = era && era != EditedEra::Instance().TimesIndex;
        lines.push_back(isElsewhere ? GamePublic::Instance().TimesList.at(era - 1) + "：" + text : text);
    }
    return Join(lines, "\n");
}

void ModEditorHelper::ReloadTables() {
    // This is the time that SaveState shows, so call this only once the change is on the disk.
    Saving::Instance().last = std::time(nullptr);
    const ModFaults fresh = Reload();
    if (!fresh.empty()) MessageBox::Show("已保存。但下列内容游戏无法使用，请修改：\n" + TextOf(fresh));
}

void ModEditorHelper::BeginEditing() {
    Saving::Instance().last = 0;
    // Cleared so that the faults of the former MOD don't hide equal ones of this one. The answer
    // of Reload below is dropped, so opening a MOD shows no message; the faults stay in
    // KnownFaults.
    Saving::Instance().faults.clear();
    EditedEra& era = EditedEra::Instance();
    if (era.mod != Folders::ModName()) era.Forget();
    era.mod = Folders::ModName();
    Reload();
    // An era already chosen for this MOD is kept.
    if (!era.isChosen) era.Recall();
}

void ModEditorHelper::ChooseEra(Handler<int> onChosen) {
    const Names eras = GamePublic::Instance().TimesList;
    ScrollViewPanel::Show("请选择时期", eras, [eras, onChosen](std::string name) {
        onChosen(static_cast<int>(std::ranges::find(eras, name) - eras.begin()) + 1);
    });
}

void ModEditorHelper::ChooseEditedEra(Callback onChosen) {
    ChooseEra([onChosen](int era) {
        EditedEra::Instance().Choose(era);
        onChosen();
    });
}

void ModEditorHelper::OpenEra(Callback open) {
    if (EditedEra::Instance().isChosen)
        open();
    else
        ChooseEditedEra(open);
}

Job ModEditorHelper::SaveToPak(std::string outDir, bool& saved) {
    while (!Saving::Instance().underWay.expired()) co_await NextFrame();
    // What it points to has no meaning; its lifetime marks the turn. Nothing is awaited between
    // the end of the wait and taking the turn, so of several waiting saves just one goes ahead,
    // and the others see it at their next look.
    const auto turn = std::make_shared<int>();
    Saving::Instance().underWay = turn;

    ProgressScope progress("正在保存...");
    saved = false;
    try {
        co_await Dm02ToModHandler::SaveToPak_Enum(outDir, progress.Shower());
        saved = true;
    } catch (const std::exception& failure) {
        TellFailure("保存失败, 请重新保存!", failure);
    }
}

Job ModEditorHelper::AutoBackup(int version) {
    const Backups backups(Folders::ModName());
    // The version is part of the name, so each version is backed up once: for 3 it ends in "V3".
    // If that one is there, the job ends without a word.
    const std::string name = "原始资源备份 V" + std::to_string(version);
    if (backups.Has(name)) co_return;

    const auto copy = [&](const ReportProgress& report) { backups.Make(name, report); };
    bool done = false;
    co_await Attempt("正在备份...", copy, "未能备份原始资源", done);
    if (done) MessageBox::Show("已自动备份原始资源, 修改过程中请及时备份, 以免数据损坏丢失!");
}
