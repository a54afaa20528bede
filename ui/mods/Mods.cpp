/*
 * Opens, switches, closes and deletes the player's MODs. The MOD in use is shared state in three
 * places, the name in Folders, the pack in Dm02ToModHandler and the tables behind ModPorts, and
 * they have to change together: OpenPackOf reads the pack and then sets the name, and
 * ReloadConfigs follows. The stored choice is separate and is written by Switch only after loading
 * has succeeded. The jobs for the start add to a notice instead of showing messages, and fall back
 * to the default MOD.
 */
#include "ui/mods/Mods.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/pack/Backups.h"
#include "core/pack/Dm02ToModHandler.h"
#include "engine/Preferences.h"
#include "ui/mods/ModViews.h"
#include "ui/platform/BuiltInMod.h"

#include <fmt/core.h>

namespace {

constexpr const char* ChoiceKey = "MOD";

bool HasPack(const std::string& name) {
    return Folders::IsModName(name) && Files::Exists(Dm02ToModHandler::PakPath(Folders::Mod(name)));
}

// The backups of MODs that have been deleted.
std::string DeletedMods() {
    return Folders::Data() + "Deleted/";
}

// Takes the first number that has no folder yet: with 1 and 2 there, the third deletion gets 3.
// The folder is not created here.
std::string NewPlaceForBackups(const std::string& mod) {
    int deletion = 1;
    const auto place = [&] { return fmt::format("{}{}/{}/", DeletedMods(), mod, deletion); };
    while (Files::IsFolder(place())) ++deletion;
    return place();
}

// Tells what a deletion leaves in the MOD's folder. Save.xml stays, but Prefabs/UI/Some.xml is a
// view template and goes with the MOD.
bool StaysBehind(const std::string& file) {
    const std::string extension = Utility::UpperExtension(file);
    return extension == ".BIN" || (extension == ".XML" && !ModViews::IsTemplate(file));
}

// The MODs without scripts.
struct LeftOut : Singleton<LeftOut> {
    // An optional, because the empty name is a value of its own here: it is the ModName while no
    // MOD is in use. None equals no name at all.
    std::optional<std::string> inThisRun, duringChoice;
};

void AddLine(std::string& text, const std::string& line) {
    if (!line.empty()) text += text.empty() ? line : '\n' + line;
}

// The scene is renewed while the former name is still set, and not at all when the same MOD is
// opened again.
void ChangeTo(const std::string& name) {
    if (name != Folders::ModName()) ModPorts::Instance().RenewScene();
    Folders::SetModName(name);
}

Outcome Broken(const std::string& name, const std::string& why) {
    return Outcome::Refused(fmt::format("模组 {} 无法载入：\n{}", name, why));
}

// Changes nothing when it is refused.
Outcome OpenPackOf(const std::string& name) {
    try {
        // A false result means that there is no pack, an exception that it cannot be read. Both
        // return before ChangeTo, so the former name stays.
        if (!Dm02ToModHandler::ReadPak(Folders::Mod(name)))
            return Broken(name, fmt::format("找不到 {}", Pack::FileName));
    } catch (const std::exception& failure) {
        Log::Error(std::string("读取资源出错! ") + failure.what());
        return Broken(name, "资源包不完整或已损坏。");
    }
    ChangeTo(name);
    return {};
}

Outcome ReloadConfigs() {
    try {
        return ModPorts::Instance().ReloadConfigs();
    } catch (const std::exception& failure) {
        Log::Error(failure.what());
        return Outcome::Refused(failure.what());
    }
}

Job UnpackDefault(bool evenIfCurrent, Handler<float> onProgress, std::string& notice) {
    std::string keptAs;
    try {
        if (evenIfCurrent || BuiltInMod::NeedsUnpacking()) co_await BuiltInMod::Unpack(onProgress, keptAs);
    } catch (const std::exception& failure) {
        const auto text = std::string("解压资源出错,请检查内部存储空间是否足够以及是否开启了外部存储的权限: ") +
                          Utility::Reason(failure);
        Log::Error(text);
        AddLine(notice, text);
    }
    // Asked after a failure too: the old pack is put aside before the new one is copied, so the
    // player must learn where his work lies even when the copying failed.
    if (keptAs.empty()) co_return;
    AddLine(notice, fmt::format("模组 {} 已换成游戏自带的资源包，原有的保存在：\n{}\n可在模组工坊的“模组备份”中还原。",
                                BuiltInMod::Name(), keptAs.substr(Folders::Data().size())));
}

// False when its pack is missing, or damaged, which the notice then tells.
bool TryPackOf(const std::string& name, std::string& notice) {
    // A missing pack adds nothing to the notice; callers that want it told do so themselves.
    if (!HasPack(name)) return false;
    const Outcome opened = OpenPackOf(name);
    AddLine(notice, opened.text);
    return opened.done;
}

} // namespace

std::vector<std::string> Mods::Installed() {
    auto names = Files::ListFolders(Folders::Mods());
    std::erase_if(names, std::not_fn(HasPack));
    return names;
}

std::vector<std::string> Mods::WithBackups() {
    std::vector<std::string> names = Installed();
    for (std::string& name : Files::ListFolders(DeletedMods()))
        if (!std::ranges::count(names, name)) names.push_back(std::move(name));
    return names;
}

std::vector<std::string> Mods::DeletedBackups(const std::string& name) {
    const std::string folder = DeletedMods() + name + "/";
    std::vector<std::string> folders = Files::ListFolders(folder);
    for (std::string& deletion : folders) deletion = folder + deletion + "/";
    return folders;
}

std::string Mods::Chosen() {
    return Preferences::GetString(ChoiceKey, BuiltInMod::Name());
}

void Mods::Choose(const std::string& name) {
    // Without a stored choice Chosen answers the default MOD, so choosing that one then writes
    // nothing.
    if (Chosen() == name) return;
    Preferences::SetString(ChoiceKey, name);
    Preferences::Save();
}

void Mods::LeaveOutScriptsOf(const std::string& name) {
    LeftOut::Instance().inThisRun = name;
}

void Mods::SetChoosing(bool isChoosing) {
    // Keeps the name and not just a flag, so that a MOD switched to during the choice is not the
    // one left out and its scripts can run.
    LeftOut::Instance().duringChoice = isChoosing ? std::optional(Folders::ModName()) : std::nullopt;
    ModPorts::Instance().RenewScene();
    (void)ReloadConfigs(); // whatever is wrong, the player has heard before
}

bool Mods::AreScriptsLeftOut() {
    const LeftOut& mods = LeftOut::Instance();
    return mods.inThisRun == Folders::ModName() || mods.duringChoice == Folders::ModName();
}

Job Mods::OpenAtStart(Handler<float> onUnpacking, std::string& notice) {
    // When the default MOD has lost its pack it is opened in place of the stored choice, and
    // Choose below stores that. The notice explains it only if the wanted MOD could have been
    // opened; on a first start both names are the same and nothing is said.
    const std::string builtIn = BuiltInMod::Name(), wanted = Chosen(), chosen = HasPack(builtIn) ? wanted : builtIn;
    if (chosen != wanted && HasPack(wanted))
        AddLine(notice,
                fmt::format("模组 {0} 的资源包不见了，需要重新解压，因此改用了它。可在「选择模组」中换回模组 {1}。",
                            builtIn, wanted));
    // Before unpacking, as that may move or replace the very pack that is open.
    Close();
    co_await UnpackDefault(false, onUnpacking, notice);
    if (chosen != builtIn) {
        if (TryPackOf(chosen, notice)) co_return;
        // Only the missing pack is told here, since TryPackOf has already told of a damaged one.
        if (!HasPack(chosen)) AddLine(notice, "找不到模组 " + chosen + " 的资源包。");
        AddLine(notice, "已改用模组 " + builtIn + "。");
    }

    Choose(builtIn);
    ChangeTo(builtIn); // its saved games serve even when its pack does not
    // Goes on only when a pack is there but cannot be read. It is then unpacked once more, even if
    // it counts as current, and tried a last time with a throwaway notice, so that the same fault
    // is not told twice.
    if (TryPackOf(builtIn, notice) || !HasPack(builtIn)) co_return;
    co_await UnpackDefault(true, onUnpacking, notice);
    std::string saidAlready;
    TryPackOf(builtIn, saidAlready);
}

Job Mods::RenewBuiltIn(Handler<float> onUnpacking, std::string& notice) {
    co_await UnpackDefault(false, onUnpacking, notice);
}

Job Mods::OpenChosenAgain(Handler<float> onUnpacking, std::string& notice) {
    co_await OpenAtStart(onUnpacking, notice);
    const std::string name = Folders::ModName(), builtIn = BuiltInMod::Name();
    const Outcome loaded = ReloadConfigs();
    // The default MOD has nothing to fall back on, so its faults are only told, even when they
    // prevent playing.
    if (loaded || name == builtIn) co_return AddLine(notice, WithAdvice(loaded));
    AddLine(notice, Broken(name, loaded.text).text);
    const Outcome instead = Switch(builtIn);
    AddLine(notice, instead ? "已改用模组 " + builtIn + "。" : instead.text);
}

std::string Mods::WithAdvice(const Outcome& loaded) {
    if (loaded.text.empty()) return "";
    std::string advice = "模组「" + Folders::ModName() + "」中";
    advice += loaded ? "有些内容游戏无法使用，会跳过它们，其余照常。" : "的内容有误，无法开始游戏。";
    advice += "\n可在「模组工坊」的「编辑模组」中改正，或在「选择模组」中换用其他模组";
    if (Folders::ModName() == BuiltInMod::Name())
        advice += "；在「模组工坊」的「模组列表」中删除它，则恢复原样，只保留存档";
    return advice + "。\n" + loaded.text;
}

Outcome Mods::OpenToEdit(const std::string& name) {
    if (Outcome opened = OpenPackOf(name); !opened) return opened;
    // Done even when the tables are refused; the text carries their faults to the editor.
    return {true, ReloadConfigs().text};
}

Outcome Mods::Switch(const std::string& name) {
    const std::string formerName = Folders::ModName();
    // Held before OpenPackOf replaces it, so that the way back needs no reading from disk and
    // works even if the former file has changed since.
    const auto formerPack = Dm02ToModHandler::OpenPack();
    if (Outcome opened = OpenPackOf(name); !opened) return opened;

    const Outcome loaded = ReloadConfigs();
    if (loaded) {
        Choose(name);
        return {true, WithAdvice(loaded)};
    }
    ChangeTo(formerName);
    Dm02ToModHandler::SetOpenPack(formerPack);
    (void)ReloadConfigs(); // whatever is wrong with that one, the player has heard before
    return Broken(name, loaded.text);
}

void Mods::Close() {
    ModViews::Forget();
    ChangeTo("");
    Dm02ToModHandler::Close();
}

bool Mods::IsRunning(const std::string& name) {
    // The name alone is not enough: a MOD in use whose pack could not be opened may still be
    // deleted.
    return name == Folders::ModName() && Dm02ToModHandler::OpenPack();
}

Outcome Mods::Delete(const std::string& name, bool withBackup) {
    if (IsRunning(name)) return Outcome::Refused(RunningText);
    try {
        const Backups copies(name);
        std::vector<std::string> files = copies.Contents();
        // Counted before the files that stay are taken out, so that any other file beside the
        // untouched pack calls for a backup. With nothing but that pack there is no work of the
        // player to keep, and it is deleted even if a backup was wanted.
        const bool isOnlyUnpacked = files.size() == 1 && BuiltInMod::IsAsUnpacked(name);
        std::erase_if(files, &StaysBehind);
        if (!withBackup || isOnlyUnpacked)
            for (const std::string& file : files) Utility::DeleteFile(Folders::Mod(name) + file);
        copies.MoveTo(NewPlaceForBackups(name), Backups::NameNow("删除前"), &StaysBehind);
    } catch (const std::exception& failure) {
        return Outcome::Refused("删除失败：" + Utility::Reason(failure));
    }
    return {true, "删除成功!"};
}
