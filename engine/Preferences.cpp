#include "engine/Preferences.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Strings.h"

#include <map>
#include <pugixml.hpp>
#include <sstream>

namespace {

std::string g_path;
std::map<std::string, std::string> g_values;

} // namespace

void Preferences::Open(std::string path) {
    g_path = std::move(path);
    g_values.clear();
    if (!Files::Exists(g_path)) return;
    pugi::xml_document document;
    if (!document.load_file(g_path.c_str())) Log::Error("设置文件已损坏，读不出的设置已恢复默认：" + g_path);
    for (pugi::xml_node entry : document.child("Preferences").children("Entry"))
        if (auto value = entry.attribute("value")) g_values[entry.attribute("key").value()] = value.value();
}

void Preferences::Save() {
    if (g_path.empty()) return;
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("Preferences");
    for (const auto& [key, value] : g_values) {
        pugi::xml_node entry = root.append_child("Entry");
        entry.append_attribute("key") = key.c_str();
        entry.append_attribute("value") = value.c_str();
    }
    std::ostringstream text;
    document.save(text);
    Guarded("无法保存设置", [&] { Files::Replace(g_path, text.str()); });
}

std::string Preferences::GetString(const std::string& key, std::string otherwise) {
    auto found = g_values.find(key);
    return found == g_values.end() || found->second.empty() ? otherwise : found->second;
}

int Preferences::GetInt(const std::string& key, int otherwise) {
    return ParseNumber<int>(GetString(key)).value_or(otherwise);
}

void Preferences::SetString(const std::string& key, std::string value) {
    g_values[key] = std::move(value);
}

void Preferences::SetInt(const std::string& key, int value) {
    SetString(key, std::to_string(value));
}
