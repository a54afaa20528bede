/*
 * Turns an item's row, and the hidden skills and special attacks listed under its name, into text
 * for the player. GainsOf walks the table of figures and then the lessons, with one short phrase
 * for each; EffectsOf joins those phrases and appends the item's property and the longer
 * explanations. Both take their lessons from LessonsOf, which leaves the look-up to Loadout. Each
 * explaining line starts with its own line break, so the pieces are appended without a separator.
 */
#include "court/rules/ItemTexts.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "court/rules/Loadout.h"
#include "engine/Strings.h"
#include "world/DataManager.h"

#include <fmt/format.h>

using Utility::GetDataInt;
using Utility::GetLanguageText;

namespace {

enum LanguageText { Teaches = 94, Maximum = 185 };

struct Gain {
    std::string DataItem::*column;
    int languageText;
    const char* sign = "+";
    bool isMaximum = false;
};

// The order here is the order of the phrases. HP and MaxHP share text 57, as MP and MaxMP share
// 58, so only the prefix set by isMaximum tells them apart.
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

std::vector<Loadout::Entry> LessonsOf(const DataItem& item) {
    using enum Loadout::Kind;
    std::vector<Loadout::Entry> lessons;
    if (const int id = GetDataInt(item.Force); id > 0)
        lessons.push_back(Loadout::LookUp(Force, DataManager::FindForceName(id)));
    if (const int id = GetDataInt(item.Battle); id > 0)
        lessons.push_back(Loadout::LookUp(Battle, DataManager::FindBattleName(id)));
    // One column holds two kinds of lesson. From FirstMagic upwards it is a magic, and its key is
    // what remains after that offset is taken off; a smaller positive number is a buff's own key.
    if (const int id = GetDataInt(item.Skill); id >= DataItem::FirstMagic)
        lessons.push_back(Loadout::LookUp(Magic, std::to_string(id - DataItem::FirstMagic)));
    else if (id > 0)
        lessons.push_back(Loadout::LookUp(Buff, std::to_string(id)));
    return lessons;
}

// A magic's figures stand in a line before it.
std::string Explain(const Loadout::Entry& lesson) {
    const std::string& text = lesson.description;
    // Keeps what follows the last line break. Without one, rfind gives npos, and npos + 1 wraps to
    // 0, so the whole text stays.
    return text.empty() ? "" : "\n" + lesson.name + "：" + text.substr(text.rfind('\n') + 1);
}

} // namespace

Names GainsOf(const DataItem& item) {
    Names parts;
    // The sign comes from the table and not from the value: a Tire of 5 reads "-5". Zero and
    // negative figures give no phrase.
    for (const Gain& gain : Gains)
        if (const int value = GetDataInt(item.*gain.column); value > 0)
            parts.push_back((gain.isMaximum ? GetLanguageText(Maximum) : "") + GetLanguageText(gain.languageText) +
                            gain.sign + std::to_string(value));
    for (const Loadout::Entry& lesson : LessonsOf(item)) parts.push_back(GetLanguageText(Teaches) + " " + lesson.name);
    return parts;
}

std::string EffectsOf(const DataItem& item) {
    std::string explanations;
    for (const Loadout::Entry& lesson : LessonsOf(item)) explanations += Explain(lesson);
    std::string property = DataManager::GetItemProperty(item.Name);
    if (!explanations.empty() && property.starts_with(" "))
        property.replace(0, 1, "，"); // no blank shows between words
    return Join(GainsOf(item), ",") + property + explanations +
           ExplainHiddenSkills(LuaDataManager::ObjectHiddenAttributes.Get(item.Name)) +
           ExplainSpecials(LuaDataManager::ObjectMagicExtend.Get(item.Name));
}

std::string ExplainHiddenSkills(const Shared<XMLDataGeneralHiddenAttributes>& row) {
    std::string lines;
    // A null row ends the loop before its lists are touched. The lists are read in pairs, so what
    // the longer one has beyond the other is ignored.
    for (size_t i = 0; row && i < std::min(row->Wise.size(), row->Chance.size()); ++i) {
        const Loadout::Entry skill = Loadout::LookUp(Loadout::Kind::Buff, row->Wise[i]);
        if (skill.description.empty()) continue;
        // A skill with a chance of 100 or more is shown without a percentage.
        const std::string chance = row->Chance[i] < 100 ? fmt::format("（{}%）", row->Chance[i]) : "";
        lines += "\n" + skill.name + chance + "：" + skill.description;
    }
    return lines;
}

std::string ExplainSpecial(int id) {
    const auto attack = LuaDataManager::MagicExtend.Get(id);
    const auto note = LuaDataManager::Message.Get("Special" + std::to_string(id));
    if (!attack || !note) return "";
    return "\n" + attack->Name + "：" + ReplaceAll(note->Value, "{0}", std::to_string(attack->Attack));
}

std::string ExplainSpecials(const Shared<XMLDataGeneralMagicExtend>& row) {
    std::string lines;
    for (int id : row ? row->Magic : std::vector<int>{}) lines += ExplainSpecial(id);
    return lines;
}
