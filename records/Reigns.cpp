#include "records/Reigns.h"

#include "config/Language.h"
#include "core/Folders.h"
#include "engine/Preferences.h"
#include "world/World.h"

namespace {

constexpr const char* Stop = "。";

std::string Key() {
    return "Reigns/" + Folders::ModName();
}

} // namespace

void Reigns::Note(bool hasWon) {
    const World& world = World::Current();
    const std::string end =
        Utility::YearText(world.CurrentYear) + "，" + world.CurrentKing + (hasWon ? "一统天下" : "失国") + Stop;
    const std::string former = Last(), before = former.substr(0, former.find(Stop)) + Stop;
    if (before == end) return; // he has closed the window on his king's last words, and hears them again
    Preferences::SetString(Key(), former.empty() ? end : end + before);
    Preferences::Save();
}

std::string Reigns::Last() {
    return Preferences::GetString(Key());
}
