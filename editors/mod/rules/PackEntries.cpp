/*
 * Makes the entries of a pack readable for people: it groups keys by folder, finds a title for a
 * key, and exports the CONFIG tables as XML files. The export merges two packs, with the MOD's own
 * entry going before the built-in one of the same key.
 */
#include "editors/mod/rules/PackEntries.h"

#include "config/TableTitles.h"
#include "core/FileTools.h"
#include "core/script/LuaScriptsLoader.h"
#include "editors/mod/rules/EditedTables.h"
#include "engine/Files.h"
#include "world/GamePublic.h"

#include <cstdlib>

OrderedMap<std::string, Names> KeysByFolder(const Pack& pack) {
    OrderedMap<std::string, Names> folders;
    for (const std::string& key : pack.Keys()) folders[Pack::FolderOf(key)].push_back(key);
    return folders;
}

std::string TitleOfEntry(const std::string& key) {
    if (key.starts_with("SHAPE/")) return "图片";
    if (key.starts_with("Scripts/")) {
        const auto all = EditedTable::All();
        const auto table = std::ranges::find(all, LuaScriptsLoader::BaseName(key), &EditedTable::path);
        return table == all.end() ? "" : table->title;
    }
    const std::string file = Utility::FileNameOf(key),
                      title = (key.starts_with("DELETED/") ? "删掉的" : "") + TableTitle(TableInFile(file));
    const Names& eras = GamePublic::Instance().TimesList;
    // The era's number follows the prefix: "TIMES3_KING" gives 3, as atoi stops at the underscore.
    // Without a prefix it is 0, and that or a number beyond the list leaves the bare title.
    for (const std::string_view prefix : {"TIMES", "HISTORYEVENTS"})
        if (const int era = file.starts_with(prefix) ? std::atoi(file.c_str() + prefix.size()) : 0;
            era > 0 && era <= std::ssize(eras))
            return title + " · " + eras[era - 1];
    return title;
}

void ExportConfig(const Pack& own, const Pack& builtIn, const std::string& folder, const std::string& formerFolder,
                  const ReportProgress& report) {
    Names keys = own.Keys();
    for (const std::string& key : builtIn.Keys())
        if (!own.Has(key)) keys.push_back(key);
    std::erase_if(keys, [](const std::string& key) { return !Pack::FolderOf(key).starts_with("CONFIG"); });
    float written = 0;
    for (const std::string& key : keys) {
        // The key becomes part of a path. This stops the export before the entry is written; files
        // written earlier stay.
        if (!Files::StaysInside(key)) throw std::runtime_error(key + ": 不能用作文件名，请先删除这项资源");
        if (const auto text = (own.Has(key) ? own : builtIn).ReadText(key)) {
            const std::string file = key + ".xml", path = Files::Join(folder, file);
            // A file that cannot be read counts as equal, so nothing is moved for it. A different
            // one has to move before Replace overwrites it.
            if (Files::Read(path).value_or(*text) != *text) Utility::MoveFile(path, Files::Join(formerFolder, file));
            Files::Replace(path, *text);
        }
        // The count is a float, so the division keeps its fraction: the second of four keys
        // reports 0.5.
        report(++written / keys.size());
    }
}
