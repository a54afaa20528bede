// The loader's files, apart from the interpreter, so that the packer can do without that.
#include "core/script/LuaScriptsLoader.h"

#include "core/pack/AES.h"
#include "core/pack/AssetArchive.h"
#include "engine/Strings.h"

#include <algorithm>

namespace {

constexpr const char* OutFileName = "OutFiles"; // the archive's entry that lists its scripts, one a line
constexpr const char* ScriptsFolder = "Scripts";

Bytes ReadExisting(const std::string& path) {
    std::optional<Bytes> bytes = Files::Read(path);
    if (!bytes) throw std::runtime_error("the file is missing");
    return std::move(*bytes);
}

} // namespace

std::string LuaScriptsLoader::BaseName(std::string_view path) {
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so nothing is cut.
    // "Scripts/Excel/Item.lua" gives "Item", "a.b.lua" gives "a.b", and a name without a dot stays
    // whole.
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

std::vector<std::string> LuaScriptsLoader::ListScripts(const std::string& root) {
    std::vector<std::string> names;
    // The names get the prefix in this spelling even if the folder on disk is written otherwise;
    // the sorting in ReadGameScripts compares with it exactly.
    for (const std::string& name : Files::ListTree(Files::InAnyCase(Files::Join(root, ScriptsFolder))))
        if (ToUpper(name).ends_with(".LUA")) names.push_back(Files::Join(ScriptsFolder, name));
    return names;
}

std::string LuaScriptsLoader::ReadScript(const std::string& root, const std::string& name) {
    return ReadExisting(Files::InAnyCase(Files::Join(root, name)));
}

std::vector<ScriptFile> LuaScriptsLoader::ReadGameScripts(const std::string& root) {
    std::vector<ScriptFile> scripts;
    for (const std::string& name : ListScripts(root)) scripts.push_back({name, ReadScript(root, name)});
    // Core.lua comes first, then the Excel scripts, then the rest; within each group the order of
    // ListScripts stays.
    std::ranges::stable_sort(scripts, {}, [](const ScriptFile& script) {
        return script.name == "Scripts/Core.lua" ? 0 : script.name.starts_with("Scripts/Excel/") ? 1 : 2;
    });
    return scripts;
}

Bytes LuaScriptsLoader::WriteArchive(const std::vector<ScriptFile>& scripts) {
    AssetArchive archive;
    // Made before any script is added, so a script whose base name is that of the list is refused
    // as a duplicate.
    Bytes& list = archive.Entries[OutFileName];
    for (const auto& [name, text] : scripts) {
        // Entries are keyed without folders: "Scripts/A/Item.lua" and "Scripts/B/Item.lua" would
        // both be "Item".
        if (!archive.Entries.Add(BaseName(name), text))
            throw std::runtime_error(name + ": another script has the same base name; rename one of them");
        list += name + "\n";
    }
    return AES::AESEncrypt(archive.ToBytes(), AES::ScriptPassword);
}

std::vector<ScriptFile> LuaScriptsLoader::ReadArchive(const std::string& path) {
    const auto archive = AssetArchive::FromBytes(AES::AESDecrypt(ReadExisting(path), AES::ScriptPassword));
    const auto entry = [&](const std::string& name) {
        const Bytes* text = archive.Entries.Find(name);
        if (!text) throw std::runtime_error("the entry " + name + " is missing");
        return *text;
    };
    std::vector<ScriptFile> scripts;
    // The list keeps the full names and the order in which the scripts were written; the texts lie
    // under the base names. A listed script without an entry is an error.
    for (const std::string& name : SplitTrimmed(entry(OutFileName), '\n'))
        scripts.push_back({name, entry(BaseName(name))});
    return scripts;
}
