/*
 * Keeps the player's options in step with the preferences: ReadOptions loads them by the rows of
 * AllOptions, while the writers change the field first and then save at once, unless Untrusted is
 * running.
 */
#include "world/Options.h"

#include "engine/Preferences.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"
#include "world/GamePublic.h"

#include <algorithm>

namespace {

constexpr const char* DifficultyKey = "Difficulty";

} // namespace

Options& Options::Current() {
    return GamePublic::Instance();
}

void Options::Set(bool Options::*option, const char* key, bool on) {
    this->*option = on;
    if (Untrusted::IsRunning()) return;
    Preferences::SetString(key, on ? "True" : "False");
    Preferences::Save();
}

void Options::SetDifficulty(int difficulty) {
    m_difficulty = std::clamp<int>(difficulty, Easy, Hard);
    if (Untrusted::IsRunning()) return;
    Preferences::SetInt(DifficultyKey, m_difficulty);
    Preferences::Save();
}

void Options::ReadOptions() {
    // A fresh object supplies the default wherever the stored text does not parse.
    const Options atFirst;
    for (const Option& its : AllOptions)
        this->*its.isOn = ParseBool(Preferences::GetString(its.key)).value_or(atFirst.*its.isOn);
    // A stored number out of range is pulled in, so 7 becomes Hard.
    m_difficulty = std::clamp<int>(Preferences::GetInt(DifficultyKey), Easy, Hard);
}
