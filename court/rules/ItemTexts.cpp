#include "court/rules/ItemTexts.h"

#include "config/BaseRows.h"
#include "config/Language.h"
#include "core/Numbers.h"
#include "court/rules/Loadout.h"
#include "engine/Strings.h"
#include "world/DataManager.h"

using Utility::GetDataInt;
using Utility::GetLanguageText;

namespace {

enum LanguageText { Teaches = 94, Maximum = 185 };
constexpr int MagicItemBase = 1000;

struct Gain {
    std::string DataItem::*column;
    int languageText;
    const char* sign = "+";
    bool isMaximum = false;
};

constexpr Gain Gains[] = {
    {&DataItem::STR, 43},
    {&DataItem::INT, 44},
    {&DataItem::HP, 57},
    {&DataItem::MP, 58},
    {&DataItem::MaxHP, 57, "+", true},
    {&DataItem::MaxMP, 58, "+", true},
    {&DataItem::Loyal, 63},
    {&DataItem::Tire, 59, "-"},
    {&DataItem::Spirit, 64},
    {&DataItem::Speed, 184},
};

std::string Lesson(Loadout::Kind kind, const std::string& key) {
    return GetLanguageText(Teaches) + " " + Loadout::LookUp(kind, key).name;
}

} // namespace

std::string EffectsOf(const DataItem& item) {
    Names parts;
    for (const Gain& gain : Gains)
        if (const int value = GetDataInt(item.*gain.column); value > 0)
            parts.push_back((gain.isMaximum ? GetLanguageText(Maximum) : "") + GetLanguageText(gain.languageText) +
                            gain.sign + std::to_string(value));

    using enum Loadout::Kind;
    if (const int id = GetDataInt(item.Force); id > 0) parts.push_back(Lesson(Force, DataManager::FindForceName(id)));
    if (const int id = GetDataInt(item.Battle); id > 0)
        parts.push_back(Lesson(Battle, DataManager::FindBattleName(id)));
    if (const int id = GetDataInt(item.Skill); id >= MagicItemBase)
        parts.push_back(Lesson(Magic, std::to_string(id - MagicItemBase)));
    else if (id > 0)
        parts.push_back(Lesson(Buff, std::to_string(id)));
    return Join(parts, ",") + DataManager::GetItemProperty(item.Name);
}
