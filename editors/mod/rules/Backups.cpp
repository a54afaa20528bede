/*
 * Keeps named copies of a mod's pack, each with an archive of its script tables under the same
 * name in a subfolder. Make writes such a pair, Restore puts one back after saving the present
 * state, and Delete removes both. PathOf is the gate for names: it throws for one that IsName
 * refuses.
 */
#include "editors/mod/rules/Backups.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/script/LuaScriptsLoader.h"
#include "editors/mod/rules/TableFiles.h"

#include <filesystem>
#include <fmt/chrono.h>

namespace {

// As Files::Replacement names them: "name.bk", "name.bk2".
bool IsSideFile(const std::string& name) {
    // Trailing digits are cut off first: "a.bk12" becomes "a.bk" and counts, "v2" becomes "v" and
    // does not. A name of digits alone leaves an empty text, which does not count either.
    return name.substr(0, name.find_last_not_of("0123456789") + 1).ends_with(".bk");
}

void ReplaceTables(const std::string& modFolder, const std::vector<ScriptFile>& tables) {
    // Tables that the backup lacks were added after it was made, or were not there then, and have
    // to go for the mod to be as it was.
    for (const std::string& file : ModEditorHelper::ScriptTablesIn(modFolder))
        if (std::ranges::find(tables, file, &ScriptFile::name) == tables.end())
            Utility::DeleteFile(Files::InAnyCase(modFolder + file));
    for (const ScriptFile& table : tables) Files::Replace(Files::InAnyCase(modFolder + table.name), table.text);
}

} // namespace

Backups::Backups(const std::string& mod)
    : m_mod(Folders::Mod(mod)), m_pack(Dm02ToModHandler::PakPath(m_mod)), m_folder(Folders::BackupDir(mod)) {}

bool Backups::IsName(const std::string& name) {
    return Folders::IsModName(name) && !name.starts_with('.') && !IsSideFile(name);
}

Names Backups::List() const {
    Names names = Files::ListFiles(m_folder);
    std::erase_if(names, std::not_fn(IsName));
    return names;
}

bool Backups::Has(const std::string& name) const {
    return Files::Exists(PathOf(name));
}

std::string Backups::DayAndTime(const std::string& name) const {
    const auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(PathOf(name)));
    return fmt::format("{:%Y-%m-%d %H:%M}", fmt::localtime(std::chrono::system_clock::to_time_t(written)));
}

void Backups::Make(const std::string& name, const ReportProgress& report) const {
    // All script tables are read before anything is written, so a table that cannot be read leaves
    // no half-made backup.
    std::vector<ScriptFile> tables;
    for (const std::string& file : ModEditorHelper::ScriptTablesIn(m_mod))
        tables.push_back({file, LuaScriptsLoader::ReadScript(m_mod, file)});
    Utility::CopyFile(m_pack, PathOf(name), report);
    Files::Replace(TablesPathOf(name), LuaScriptsLoader::WriteArchive(tables));
}

void Backups::Restore(const std::string& name, const std::string& keptAs, const ReportProgress& report) const {
    // The backup is opened and its tables are read before the mod is touched; an exception up to
    // here leaves the mod as it was.
    Pack::Open(PathOf(name));
    // No archive and an empty one differ: without an archive the mod's script tables stay as they
    // are, with an empty one they are all deleted.
    std::optional<std::vector<ScriptFile>> tables;
    if (Files::Exists(TablesPathOf(name))) tables = LuaScriptsLoader::ReadArchive(TablesPathOf(name));
    // A mod without a pack has no state to keep under the other name.
    if (Files::Exists(m_pack)) Make(keptAs);
    Utility::CopyFile(PathOf(name), m_pack, report);
    if (tables) ReplaceTables(m_mod, *tables);
}

void Backups::Delete(const std::string& name) const {
    Utility::DeleteFile(PathOf(name));
    Utility::DeleteFile(TablesPathOf(name));
}

std::string Backups::PathOf(const std::string& name) const {
    if (!IsName(name)) throw std::invalid_argument(name + ": 不能用作备份名称");
    return m_folder + name;
}

// Beside the copies of the pack, in a folder that no backup can be called.
std::string Backups::TablesPathOf(const std::string& name) const {
    // The name is not checked here. Make, Restore and Delete each call PathOf with it first.
    return m_folder + ".Scripts/" + name;
}
