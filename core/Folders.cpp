/*
 * Derives the folders of the user's files and keeps the name of the MOD in use. Each path is built
 * anew from the one above it, from the environment down to the saves, so a change of MOD or
 * environment shows at the next call. A name is checked before it becomes part of a path.
 */
#include "core/Folders.h"

#include "engine/Files.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"

#include <cstdlib>
#include <stdexcept>

namespace {

std::string g_modName;
int g_modChanges = 0;

// The comma expression makes the registration run while the globals are initialised; the constant
// is only its carrier.
const bool g_linksAreDistrusted = (Files::DistrustLinksBelow(Folders::Data), true);

// An empty variable counts as unset. `otherwise` is returned untouched, so it must already end in
// "/".
std::string FolderFromEnvironment(const char* name, std::string otherwise) {
    const char* value = std::getenv(name);
    return value && *value ? Files::Join(value, "") : otherwise;
}

void RequireModName(const std::string& name) {
    if (!Folders::IsModName(name)) throw std::runtime_error("\"" + name + "\" cannot be the name of a MOD");
}

} // namespace

std::string Folders::Storage() {
    return FolderFromEnvironment("DUNMERE_HOME", FolderFromEnvironment("XDG_DATA_HOME", Home() + ".local/share/"));
}

std::string Folders::Data() {
    return Storage() + "Dunmere/";
}

std::string Folders::Home() {
    return FolderFromEnvironment("HOME", "./");
}

const std::string& Folders::ModName() {
    return g_modName;
}

void Folders::SetModName(std::string name) {
    if (!name.empty()) RequireModName(name);
    // Naming the present MOD again returns before the script check and leaves the count of changes
    // alone.
    if (name == g_modName) return;
    if (Untrusted::IsRunning()) throw std::runtime_error("a script cannot leave its MOD");
    g_modName = std::move(name);
    ++g_modChanges;
}

int Folders::ModChanges() {
    return g_modChanges;
}

bool Folders::IsModName(const std::string& name) {
    return Files::StaysInside(name) && name != "." && name.find_first_of("/\\\n") == name.npos;
}

std::string Folders::Mods() {
    return Data() + "MOD/";
}

std::string Folders::Mod(const std::string& name) {
    RequireModName(name);
    return Mods() + name + "/";
}

std::string Folders::Mod() {
    return g_modName.empty() ? Data() : Mod(g_modName);
}

std::string Folders::Saves() {
    return Mod() + "Save/";
}

bool Folders::MayShow(const std::string& picture) {
    const std::string root = Data();
    // The root ends in "/", so a neighbour whose name merely begins like it does not match.
    if (!picture.starts_with(root) || !Files::StaysInside(picture.substr(root.size()))) return false;
    const std::string inside = ToUpper(picture.substr(root.size()));
    const bool isImported = inside.starts_with("FACE/") || inside.starts_with("SCENE/");
    // Without a MOD, Mod() is the whole data root, which would let through every picture below it.
    return isImported || (!g_modName.empty() && picture.starts_with(Mod()));
}

std::string Folders::BackupDir(const std::string& modName) {
    return Mod(modName) + "Backup/";
}
