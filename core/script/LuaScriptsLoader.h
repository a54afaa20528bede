#pragma once
#include "engine/Files.h"

struct ScriptFile {
    std::string name; // as errors show it: "Scripts/Excel/DataForce.lua"
    std::string text;
};

// Runs the game's scripts and then the MOD's. A script that fails is logged and skipped; nothing here throws for it.
// The interpreter (ScriptRuntime, a Singleton) starts by itself at its first use.
namespace LuaScriptsLoader {

constexpr const char* LuaOutName = "Lua.assetbundle";

// One line for each failure, with file and line; they are in the log already.
using Failures = std::vector<std::string>;

// Forgets all that scripts have defined and stops their timers, then runs the archive's scripts in their order.
// Call it, and LoadExtendConfig after it, at the start and at every change of MOD.
Failures Load(const std::string& archivePath = Files::Join(Files::ProgramFolder(), LuaOutName));
// The same from sources.
Failures LoadScripts(const std::vector<ScriptFile>& scripts);
// Every *.lua below "Scripts" in the folder of the MOD in use, by path.
Failures LoadExtendConfig();
// On top of what is there. The script gets its file's base name as `...`.
Failures Run(const ScriptFile& script);

// Without folders and ending.
std::string BaseName(std::string_view path);
// Every *.lua below root/Scripts, named from "Scripts/" on, sorted.
std::vector<std::string> ListScripts(const std::string& root);
std::string ReadScript(const std::string& root, const std::string& name); // throws
// All of them: Core.lua, then Excel/, then the rest by path.
std::vector<ScriptFile> ReadGameScripts(const std::string& root);
// The bytes of the archive, for the packer. Throws when two scripts have the same base name.
Bytes WriteArchive(const std::vector<ScriptFile>& scripts);
std::vector<ScriptFile> ReadArchive(const std::string& path); // throws

} // namespace LuaScriptsLoader
