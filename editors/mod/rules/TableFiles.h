#pragma once
#include "core/Singleton.h"
#include "editors/mod/rules/TableMap.h"

#include <optional>

// The era that the workshop's era-bound tables belong to.
struct EditedEra : Singleton<EditedEra> {
    int TimesIndex = 1;
    bool isChosen = false; // by the player, who is then asked no more
    std::string mod;       // whose era it is

    // Also for the next start.
    void Choose(int era);
    // As it was chosen last, if that was in this MOD.
    void Recall();
    // It is gone, so he is asked again.
    void Forget();
    // "Config/dm02/Times2_City" for "City".
    static std::string File(const std::string& table);
    // "前260年 长平对垒"; empty when the MOD has no such era.
    static std::string Title();
};

// The open MOD's files, as the editors read and write them. What is staged holds at once for all who read, and reaches
// the disk with the next ModEditorHelper::SavePack.
namespace ModEditorHelper {

// The MOD's own, else the built-in one. None for one that is missing or damaged.
std::optional<std::string> LoadText(const std::string& path);
void StageText(const std::string& path, std::string_view text);

// None when it is missing or malformed. Without a `key` each record's first field is its key.
std::optional<TableMap> LoadConfig(const std::string& path, const std::string& key = {});
// The same with each record's place as its key, so that none is lost.
std::optional<TableMap> LoadRows(const std::string& path);
// The same two of the game's own table, whatever the MOD holds. Empty when there is none.
TableMap BuiltInConfig(const std::string& path, const std::string& key = {});
TableMap BuiltInRows(const std::string& path);
void StageConfig(const std::string& path, const TableMap& table);
// The MOD's table of what was deleted from that one, each row as it was last stored.
std::string DeletedPath(const std::string& path);
TableMap LoadDeleted(const std::string& path, const std::string& key = {});

// None also when it has no entries.
std::optional<TextMap> LoadConfigInnerText(const std::string& path);
void StageConfigInnerText(const std::string& path, const TextMap& texts);

// The texts that those two stage. Safe to call from workers.
std::string ToXml(const TableMap& table);
std::string ToXml(const TextMap& texts);

// A script table, "DataForce". Each record begins with the field `keyName`. None when the scripts have no such table.
std::optional<TableMap> LoadConfigLua(const std::string& luaName, const std::string& keyName);
// The game's own, whatever the MOD holds. Empty when there is none.
TableMap BuiltInConfigLua(const std::string& luaName, const std::string& keyName);
// Replaces its file in the MOD's folder at once; when that throws, the old one stands.
void SaveConfigLua(const std::string& luaName, const TableMap& table, const std::string& keyName);
// The files of a MOD's own script tables, from its folder on. They lie beside the pack.
std::vector<std::string> ScriptTablesIn(const std::string& modFolder);

} // namespace ModEditorHelper
