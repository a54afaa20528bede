#include "core/script/LuaScriptsLoader.h"

#include "core/Folders.h"
#include "core/pack/AES.h"
#include "core/pack/AssetArchive.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Log.h"
#include "engine/Strings.h"

#include <algorithm>

using LuaScriptsLoader::Failures;

namespace {

constexpr const char* OutFileName = "OutFiles"; // the archive's entry that lists its scripts, one a line
constexpr const char* ScriptsFolder = "Scripts";

std::string BaseName(std::string_view path) {
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

// A failure of `step` is logged whole, and its first line is listed.
template<class F> void Attempt(const std::string& fileName, Failures& failures, F step) {
    try {
        step();
    } catch (const std::exception& error) {
        std::string message = error.what();
        if (!message.starts_with(fileName)) message = fileName + ": " + message;
        Log::Error(message);
        failures.push_back(message.substr(0, message.find('\n')));
    }
}

void Execute(const ScriptFile& script) {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    runtime.Compile(script.name, script.text, runtime.Globals()).Call(Values{BaseName(script.name)});
}

Bytes ReadExisting(const std::string& path) {
    std::optional<Bytes> bytes = Files::Read(path);
    if (!bytes) throw std::runtime_error("the file is missing");
    return std::move(*bytes);
}

std::vector<ScriptFile> ReadArchive(const std::string& path) {
    const auto archive = AssetArchive::FromBytes(AES::AESDecrypt(ReadExisting(path), AES::ScriptPassword));
    const auto entry = [&](const std::string& name) {
        const Bytes* text = archive.Entries.Find(name);
        if (!text) throw std::runtime_error("the entry " + name + " is missing");
        return *text;
    };
    std::vector<ScriptFile> scripts;
    for (const std::string& name : SplitTrimmed(entry(OutFileName), '\n'))
        scripts.push_back({name, entry(BaseName(name))});
    return scripts;
}

// From "Scripts/" on, sorted.
std::vector<std::string> ListScripts(const std::string& root) {
    std::vector<std::string> names;
    for (const std::string& name : Files::ListTree(Files::Join(root, ScriptsFolder)))
        if (ToUpper(name).ends_with(".LUA")) names.push_back(Files::Join(ScriptsFolder, name));
    return names;
}

} // namespace

Failures LuaScriptsLoader::Load(const std::string& archivePath) {
    Failures failures;
    std::vector<ScriptFile> scripts;
    Attempt(archivePath, failures, [&] { scripts = ReadArchive(archivePath); });
    std::ranges::move(LoadScripts(scripts), std::back_inserter(failures));
    return failures;
}

Failures LuaScriptsLoader::LoadScripts(const std::vector<ScriptFile>& scripts) {
    ScriptRuntime::Instance().ForgetScripts();
    Failures failures;
    for (const ScriptFile& script : scripts) Attempt(script.name, failures, [&] { Execute(script); });
    return failures;
}

Failures LuaScriptsLoader::LoadExtendConfig() {
    Failures failures;
    const std::string folder = Folders::Mod();
    std::vector<std::string> names;
    Attempt(folder, failures, [&] { names = ListScripts(folder); });
    for (const std::string& name : names) {
        const std::string shownName = Folders::ModName() + "/" + name;
        Attempt(shownName, failures, [&] { Execute({shownName, ReadExisting(Files::Join(folder, name))}); });
    }
    return failures;
}

Failures LuaScriptsLoader::Run(const ScriptFile& script) {
    Failures failures;
    Attempt(script.name, failures, [&] { Execute(script); });
    return failures;
}

std::vector<ScriptFile> LuaScriptsLoader::ReadGameScripts(const std::string& root) {
    std::vector<ScriptFile> scripts;
    for (const std::string& name : ListScripts(root)) scripts.push_back({name, ReadExisting(Files::Join(root, name))});
    std::ranges::stable_sort(scripts, {}, [](const ScriptFile& script) {
        return script.name == "Scripts/Core.lua" ? 0 : script.name.starts_with("Scripts/Excel/") ? 1 : 2;
    });
    return scripts;
}

Bytes LuaScriptsLoader::WriteArchive(const std::vector<ScriptFile>& scripts) {
    AssetArchive archive;
    Bytes& list = archive.Entries[OutFileName];
    for (const auto& [name, text] : scripts) {
        if (!archive.Entries.Add(BaseName(name), text))
            throw std::runtime_error(name + ": another script has the same base name; rename one of them");
        list += name + "\n";
    }
    return AES::AESEncrypt(archive.ToBytes(), AES::ScriptPassword);
}
