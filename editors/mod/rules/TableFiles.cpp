/*
 * Turns tables into ordered maps of records and back, in XML and Lua form, and keeps track of the
 * era being edited. Fields stay in order, and repeated sub-elements become numbered list items,
 * which the writers gather into lists again. XML is read through the resources and staged into the
 * pack. A Lua table is read from the interpreter after its script has run, and is written straight
 * into the MOD folder. The loaders answer no value for a table that could not be read, so that a
 * caller can tell it from an empty one.
 */
#include "editors/mod/rules/TableFiles.h"

#include "config/LuaDataManager.h"
#include "config/XmlFile.h"
#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "core/script/LuaScriptsLoader.h"
#include "editors/mod/rules/XmlText.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

#include <fmt/format.h>
#include <pugixml.hpp>

namespace {

constexpr const char* LastEraKey = "editedEra"; // its MOD, "/" and its title, which a deletion of others leaves

// The declaration is appended first, since XML allows nothing before it. The returned root belongs
// to `document` and is valid only as long as that lives.
pugi::xml_node BeginTable(pugi::xml_document& document) {
    pugi::xml_node declaration = document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "utf-8";
    return document.append_child("root");
}

std::string ItemName(std::string_view list, int number) {
    return fmt::format("{}_Item{}", list, number);
}

// Attributes come first, then the child elements, counted separately for each name from 0: two
// children called Skill become Skill_Item0 and Skill_Item1. The numbers only tell the items apart
// and are given anew at each reading.
TableRecord ReadRecord(pugi::xml_node element) {
    TableRecord record;
    for (pugi::xml_attribute attribute : element.attributes()) record.Add(attribute.name(), attribute.value());
    std::map<std::string_view, int> counts;
    for (pugi::xml_node item : element.children())
        if (item.type() == pugi::node_element)
            record.Add(ItemName(item.name(), counts[item.name()]++), InnerText(item));
    return record;
}

// With an empty `key` the first attribute identifies the record, whatever its name. Nodes without
// the key attribute, comments among them, are passed over.
std::optional<TableMap> ReadTable(const std::string& path, const std::string& key,
                                  const std::optional<std::string>& file) {
    pugi::xml_document document;
    if (!XmlText::Parse(path, file, document)) return std::nullopt;
    TableMap table;
    for (pugi::xml_node element : document.document_element().children())
        if (const auto keyField = key.empty() ? element.first_attribute() : element.attribute(key.c_str()))
            table.Set(keyField.value(), ReadRecord(element));
    return table;
}

// For tables whose rows have no key: the position serves instead, "0", "1" and so on. Comments are
// not counted, so the numbers have no gaps.
std::optional<TableMap> ReadRows(const std::string& path, const std::optional<std::string>& file) {
    pugi::xml_document document;
    if (!XmlText::Parse(path, file, document)) return std::nullopt;
    TableMap table;
    for (pugi::xml_node element : document.document_element().children())
        if (element.type() == pugi::node_element) table.Add(std::to_string(table.size()), ReadRecord(element));
    return table;
}

// Puts the key first as a field of its own, because a Lua row holds it outside its braces. A
// nested table is spread over items numbered from 1, where the XML reader begins at 0.
TableRecord ReadScriptRecord(const std::string& luaName, const std::string& keyName, const std::string& key,
                             const Value& row) {
    TableRecord record{{keyName, key}};
    for (const auto& [field, value] : row.Entries()) {
        int number = 0;
        if (value.IsTable())
            for (const Value& item : value.Items()) record.Add(ItemName(field.Text(), ++number), item.Text());
        else if (!record.Add(field.Text(), value.Text()))
            Log::Error("关键字重复! path = " + luaName + ", itemKeyName = " + field.Text() +
                       ", itemValue = " + value.Text());
    }
    return record;
}

// Reads what the interpreter holds at this moment, so the wanted script must have run last under
// that name. Entries of Data that are not tables are left out.
std::optional<TableMap> ReadScriptTable(const std::string& luaName, const std::string& keyName) {
    const Value rows = LuaFunctionHelper::GetLuaTable(luaName, "Data");
    if (!rows.IsTable()) return std::nullopt;
    TableMap table;
    for (const auto& [key, row] : rows.Entries())
        if (row.IsTable()) table.Add(key.Text(), ReadScriptRecord(luaName, keyName, key.Text(), row));
    return table;
}

std::string ScriptFileOf(const std::string& luaName) {
    return "Scripts/Excel/" + luaName + ".lua";
}

// [[text]], or [=[text]=] and so on for one that the plain form would cut short.
std::string LongString(const std::string& text) {
    // The closing bracket is searched for with one more "]" after the text, for a text may end in
    // half of it: "a]" would close too early as [[a]]], so it becomes [=[a]]=].
    std::string level = text.find("[[") == text.npos ? "" : "="; // the interpreter refuses that inside the plain form
    while ((text + "]").find("]" + level + "]") != text.npos) level += '=';
    const bool beginsWithBreak = text.starts_with('\n') || text.starts_with('\r'); // the first one is dropped
    return fmt::format("[{0}[{1}{2}]{0}]", level, beginsWithBreak ? text.substr(0, 1) : "", text);
}

// Control characters, quotes and backslashes become decimal escapes of exactly three digits, so
// that a digit after them is not drawn in: a line feed and then 5 give \0105. The unsigned type
// keeps UTF-8 bytes from counting as negative and being escaped.
std::string Quoted(const std::string& text) {
    std::string quoted = "\"";
    for (const unsigned char c : text)
        quoted += c < ' ' || c == '"' || c == '\\' ? fmt::format("\\{:03}", c) : std::string(1, c);
    return quoted + '"';
}

std::string FieldName(const std::string& name) {
    static const Names reserved = Split("and break do else elseif end false for function if in local nil not or repeat "
                                        "return then true until while",
                                        ' ');
    // Only a plain ASCII identifier may stand bare before "=" in a table. Others, such as "1st" or
    // the reserved "end", are written as ["1st"] and ["end"].
    const bool isWord =
        !name.empty() && (name[0] < '0' || name[0] > '9') &&
        std::ranges::all_of(name, [](unsigned char c) { return c == '_' || (c < 128 && std::isalnum(c)); });
    return isWord && !std::ranges::count(reserved, name) ? name : "[" + Quoted(name) + "]";
}

// Neighbouring items of one list share a pair of braces: the fields a, L_Item0 and L_Item1 with
// the values 1, x and y give a = [[1]], L = { [[x]], [[y]] },}, where the last brace closes the
// row that SaveConfigLua opened. Items of a list must therefore stand side by side in the record.
// The key field is skipped, as the caller writes the key in front.
std::string ScriptRow(const TableRecord& record, const std::string& keyName) {
    std::string row;
    std::optional<std::string> openList;
    for (const auto& [field, value] : record) {
        if (field == keyName) continue;
        if (IsListItem(field) && openList == ListNameOf(field)) {
            row += ", " + LongString(value);
            continue;
        }
        if (std::exchange(openList, std::nullopt)) row += "},";
        if (IsListItem(field)) openList = ListNameOf(field);
        row +=
            FieldName(ListNameOf(field)) + (openList ? " = { " + LongString(value) : " = " + LongString(value) + ", ");
    }
    return row + (openList ? " },}," : "},");
}

} // namespace

// The index has to be set before the preference is written, because Title() looks the name up by
// it. Eras count from 1.
void EditedEra::Choose(int era) {
    TimesIndex = era;
    isChosen = true;
    Preferences::SetString(LastEraKey, mod + "/" + Title());
    Preferences::Save();
}

// Looks for the title rather than the number, which shifts when an earlier era goes. Without a
// match, as after a change of MOD, the present choice is left alone.
void EditedEra::Recall() {
    const std::string last = Preferences::GetString(LastEraKey);
    const Names& eras = GamePublic::Instance().TimesList;
    const auto found = std::ranges::find_if(eras, [&](const std::string& era) { return mod + "/" + era == last; });
    if (found != eras.end()) Choose(found - eras.begin() + 1);
}

// The stored preference stays, so Recall can still find the era later.
void EditedEra::Forget() {
    TimesIndex = 1;
    isChosen = false;
}

std::string EditedEra::File(const std::string& table) {
    return LuaDataManager::EraFile(Instance().TimesIndex, table);
}

std::string EditedEra::Title() {
    const Names& eras = GamePublic::Instance().TimesList;
    // An index of 0 wraps round to a huge number here and fails the size check like one past the
    // end, so both give an empty title.
    const size_t place = Instance().TimesIndex - 1;
    return place < eras.size() ? eras[place] : "";
}

std::optional<std::string> ModEditorHelper::LoadText(const std::string& path) {
    try {
        return ResourcesManager::Instance().LoadText(path);
    } catch (const std::exception&) { // it is in the log
        return std::nullopt;
    }
}

// The text is read back inside the same change, and an exception from that goes on to the caller.
void ModEditorHelper::StageText(const std::string& path, std::string_view text) {
    Dm02ToModHandler::Change([&](Pack& pack) {
        pack.PutText(path, std::string(text));
        pack.ReadText(path); // throws for one that the game could not read again
    });
}

std::optional<TableMap> ModEditorHelper::LoadConfig(const std::string& path, const std::string& key) {
    return ReadTable(path, key, LoadText(path));
}

// Reads the game's own copy, whatever the MOD holds. Unlike LoadConfig it gives an empty table for
// one that cannot be parsed.
TableMap ModEditorHelper::BuiltInConfig(const std::string& path, const std::string& key) {
    return ReadTable(path, key, Resources::BuiltIn()->ReadText(path)).value_or(TableMap());
}

std::optional<TableMap> ModEditorHelper::LoadRows(const std::string& path) {
    return ReadRows(path, LoadText(path));
}

TableMap ModEditorHelper::BuiltInRows(const std::string& path) {
    return ReadRows(path, Resources::BuiltIn()->ReadText(path)).value_or(TableMap());
}

void ModEditorHelper::StageConfig(const std::string& path, const TableMap& table) {
    StageText(path, ToXml(table));
}

std::string ModEditorHelper::DeletedPath(const std::string& path) {
    return "Deleted/" + path.substr(path.rfind('/') + 1);
}

// The pack is asked first because having no deleted records is ordinary, whereas LoadText would
// treat the absent file as a failure.
TableMap ModEditorHelper::LoadDeleted(const std::string& path, const std::string& key) {
    const auto pack = Dm02ToModHandler::OpenPack();
    const std::string deleted = DeletedPath(path);
    return pack && pack->Has(deleted) ? LoadConfig(deleted, key).value_or(TableMap()) : TableMap();
}

// The map's key is not written; it reaches the file only as a field of the record, so a renamed
// record needs that field changed too. For tables read with an empty key, that field must also
// remain the first attribute.
std::string ModEditorHelper::ToXml(const TableMap& table) {
    pugi::xml_document document;
    pugi::xml_node root = BeginTable(document);
    for (const auto& [key, record] : table) {
        pugi::xml_node element = root.append_child("RECORD");
        for (const auto& [field, value] : record) {
            if (IsListItem(field))
                element.append_child(ListNameOf(field).c_str()).text() = value.c_str();
            else
                element.append_attribute(field.c_str()) = value.c_str();
        }
    }
    return XmlText::Of(document, pugi::format_write_bom);
}

// One text for each element name; a repeated name is logged. A file without any elements counts as
// unreadable, not as empty.
std::optional<TextMap> ModEditorHelper::LoadConfigInnerText(const std::string& path) {
    pugi::xml_document document;
    if (!XmlText::Parse(path, LoadText(path), document)) return std::nullopt;
    TextMap texts;
    for (pugi::xml_node element : document.document_element().children())
        if (element.type() == pugi::node_element && !texts.Add(element.name(), InnerText(element)))
            Log::Error("关键字重复!" + path + ", key=" + element.name() + ",value=" + InnerText(element));
    if (texts.empty()) return std::nullopt;
    return texts;
}

void ModEditorHelper::StageConfigInnerText(const std::string& path, const TextMap& texts) {
    StageText(path, ToXml(texts));
}

std::string ModEditorHelper::ToXml(const TextMap& texts) {
    pugi::xml_document document;
    pugi::xml_node root = BeginTable(document);
    for (const auto& [name, text] : texts) root.append_child(name.c_str()).text() = text.c_str();
    return XmlText::Of(document, pugi::format_write_bom);
}

// The MOD's file is run first, so that edits made on disk since the last run are seen. If there is
// none, the rows already in the interpreter are read.
std::optional<TableMap> ModEditorHelper::LoadConfigLua(const std::string& luaName, const std::string& keyName) {
    const std::string file = ScriptFileOf(luaName);
    if (const auto text = Files::Read(Files::InAnyCase(Folders::Mod() + file));
        text && !LuaScriptsLoader::Run({file, *text}).empty())
        return std::nullopt; // saving what was there before would overwrite the file that wants mending
    return ReadScriptTable(luaName, keyName);
}

// Running the built-in script replaces the MOD's rows in the interpreter, so they are copied out
// at once and the MOD's script is run after that. If several scripts in the archive bear the name,
// the last that runs without error counts.
TableMap ModEditorHelper::BuiltInConfigLua(const std::string& luaName, const std::string& keyName) {
    const std::string archive = Files::Join(Files::ProgramFolder(), LuaScriptsLoader::LuaOutName);
    TableMap table;
    for (const ScriptFile& script : LuaScriptsLoader::ReadArchive(archive))
        if (LuaScriptsLoader::BaseName(script.name) == luaName && LuaScriptsLoader::Run(script).empty())
            table = ReadScriptTable(luaName, keyName).value_or(TableMap());
    LoadConfigLua(luaName, keyName); // the MOD's own holds again
    return table;
}

// Here the map's key is what gets written, and the record's field `keyName` is ignored. Every
// value goes out as a string. The file is replaced at once, without staging.
void ModEditorHelper::SaveConfigLua(const std::string& luaName, const TableMap& table, const std::string& keyName) {
    std::string text = "module(..., package.seeall);\r\n\r\nData = \r\n{\n";
    for (const auto& [key, record] : table) text += "\t[" + Quoted(key) + "] = { " + ScriptRow(record, keyName) + "\n";
    constexpr size_t LongestBytes = 2 << 20; // a longer one may take more memory than scripts have
    // Checked before the file is touched, so a table that is too long leaves the former one in
    // place.
    if (text.size() > LongestBytes) throw std::runtime_error("文本超过 2 MB，游戏无法读取。");
    Files::Replace(Files::InAnyCase(Folders::Mod() + ScriptFileOf(luaName)), text + "}\n");
}

// The folder is compared in upper case, so any spelling of it matches, while the names returned
// keep their own.
std::vector<std::string> ModEditorHelper::ScriptTablesIn(const std::string& modFolder) {
    std::vector<std::string> files = LuaScriptsLoader::ListScripts(modFolder);
    std::erase_if(files, [](const std::string& file) { return !ToUpper(file).starts_with("SCRIPTS/EXCEL/"); });
    return files;
}
