/*
 * Holds settings as text in a map that is filled from an XML file. Setters touch only the map and
 * mark the key as changed; Save rereads the file, merges the marked keys into it and replaces it.
 */
#include "engine/Preferences.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Strings.h"

#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>

namespace {

using Values = std::map<std::string, std::string>;

std::string g_path;
Values g_values;
std::set<std::string> g_changed; // since the file was read or written

// Answers whether the file is sound.
bool Read(Values& values) {
    if (!Files::Exists(g_path)) return true;
    pugi::xml_document document;
    const bool isSound = document.load_file(g_path.c_str());
    // After a parse error pugixml keeps the part of the tree it has built, so entries ahead of the
    // damage still count.
    for (pugi::xml_node entry : document.child("Preferences").children("Entry"))
        if (auto value = entry.attribute("value")) values[entry.attribute("key").value()] = value.value();
    return isSound;
}

} // namespace

void Preferences::Open(std::string path) {
    g_path = std::move(path);
    g_values.clear();
    g_changed.clear();
    if (!Read(g_values)) Log::Error("设置文件已损坏，读不出的设置已恢复默认：" + g_path);
}

void Preferences::Save() {
    if (g_path.empty()) return;
    Values values = g_values;
    // Later layers win: held values, then the file, then changed keys. If only "A" was set here
    // and the file now has B=2, B=2 is written even if g_values holds an older B.
    Read(values); // another window may have saved its own choices
    for (const std::string& key : g_changed) values[key] = g_values[key];
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("Preferences");
    for (const auto& [key, value] : values) {
        pugi::xml_node entry = root.append_child("Entry");
        entry.append_attribute("key") = key.c_str();
        entry.append_attribute("value") = value.c_str();
    }
    std::ostringstream text;
    document.save(text);
    // The marks go only after a successful write, so the next Save tries the same keys again.
    if (Guarded("无法保存设置", [&] { Files::Replace(g_path, text.str()); })) g_changed.clear();
}

std::string Preferences::GetString(const std::string& key, std::string otherwise) {
    // An empty value counts as missing, so setting "" brings back the default.
    auto found = g_values.find(key);
    return found == g_values.end() || found->second.empty() ? otherwise : found->second;
}

int Preferences::GetInt(const std::string& key, int otherwise) {
    return ParseNumber<int>(GetString(key)).value_or(otherwise);
}

void Preferences::SetString(const std::string& key, std::string value) {
    g_values[key] = std::move(value);
    g_changed.insert(key);
}

void Preferences::SetInt(const std::string& key, int value) {
    SetString(key, std::to_string(value));
}
