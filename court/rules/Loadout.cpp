/*
 * Reads, changes and describes what a general takes into battle. Callers name an entry of any kind
 * by a text key: forces and battle arrays are stored that way, while magics and buffs are stored
 * as numbers, which KeysOf turns into text and Use turns back. LookUp finds a key in its kind's
 * table and builds the name, icon and description, composing the text for a force from its figures
 * and its edges over other forces.
 */
#include "court/rules/Loadout.h"

#include "battle/rules/Pace.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "engine/Strings.h"
#include "world/DataManager.h"

#include <fmt/format.h>

#include <map>

using Utility::GetLanguageText;

namespace {

enum LanguageText { MagicPoints = 58, Power = 235 };

Names KeysOf(const std::vector<int>& ids) {
    Names keys;
    for (int id : ids) keys.push_back(std::to_string(id));
    return keys;
}

std::vector<int> UsableMagics(const GeneralInfo& general) {
    std::vector<int> ids;
    // Skill and SkillLevel are read in pairs, up to the shorter one. A magic whose level equals
    // the general's is already usable.
    for (size_t i = 0; i < std::min(general.Skill.size(), general.SkillLevel.size()); ++i)
        if (general.SkillLevel[i] <= general.Level) ids.push_back(general.Skill[i]);
    return ids;
}

std::string Message(const std::string& key) {
    const auto message = LuaDataManager::Message.Get(key);
    return message ? message->Value : "";
}

// The troop kinds over which it has the greatest edge (`sign` is 1), or which have that over it (-1): "弩手、剑士等".
std::string Opponents(const DataForce& row, int sign) {
    constexpr size_t Most = 3;
    // Ranks are negated so that the greatest edge comes first: with sign 1, an edge of 30 ranks
    // -30, before 10 at -10; with sign -1, an edge of -30 also ranks -30. A multimap, because a
    // plain map would drop a force whose edge equals another's.
    std::multimap<int, std::string> sorted;
    for (const auto& [key, other] : LuaDataManager::Force)
        if (const int edge = DataManager::GetForceAgainst(row.ShortName, key); edge * sign > 0)
            sorted.emplace(-edge * sign, other->Name);
    Names texts;
    for (const auto& [rank, text] : sorted)
        if (texts.size() < Most) texts.push_back(text);
    return Join(texts, "、") + (sorted.size() > Most ? "等" : "");
}

std::string DescribeForce(const DataForce& row) {
    // Rounded to tenths for display: a sum of 1.26 seconds becomes 13 / 10 and reads 1.3.
    const float seconds = std::round(10 * (row.AttackSpeed + SoldierAttackSeconds)) / 10;
    const std::string nature =
        fmt::format("{}，{}，约{:g}秒一{}。", row.IsHorse ? "人人骑马" : "以步卒为主",
                    row.IsArchers ? "远处放箭" : "近身搏杀", seconds, row.IsArchers ? "箭" : "击");
    const std::string best = Opponents(row, 1), worst = Opponents(row, -1);
    // The closing sentence names both sides, so a force with opponents on one side only goes
    // without it.
    if (best.empty() || worst.empty()) return nature;
    return nature + fmt::format("克{}，畏{}。", best, worst);
}

void PutIntoSlot(GeneralInfo& general, int id, int slot) {
    std::vector<int> ids = general.GetSkills();
    // Refusing an id that is already held keeps one magic from filling two slots. The slot must
    // lie within the list that GetSkills returns; this never lengthens it.
    if (Holds(ids, id) || slot < 0 || slot >= std::ssize(ids)) return;
    ids[slot] = id;
    general.UseSkill = ids;
}

} // namespace

Names Loadout::Learnt(const GeneralInfo& general, Kind kind) {
    if (kind == Kind::Force) return general.Force;
    if (kind == Kind::Battle) return general.BattleArray;
    // Only magics are held back by level here; buffs are passed on as GetWiseSkill gives them.
    return KeysOf(kind == Kind::Magic ? UsableMagics(general) : general.GetWiseSkill());
}

Names Loadout::InUse(const GeneralInfo& general, Kind kind) {
    if (kind == Kind::Force) return {general.UseForce};
    if (kind == Kind::Battle) return {general.UseBattleArray};
    // For a buff there is exactly one key, even when UseWiseSkill is 0: the answer is then "0",
    // not an empty list.
    return KeysOf(kind == Kind::Magic ? general.GetSkills() : std::vector{general.UseWiseSkill});
}

void Loadout::Use(GeneralInfo& general, Kind kind, const std::string& key, int slot) {
    switch (kind) {
    case Kind::Force: general.UseForce = key; break;
    case Kind::Battle: general.UseBattleArray = key; break;
    case Kind::Magic: PutIntoSlot(general, Utility::GetDataInt(key), slot); break;
    case Kind::Buff: general.UseWiseSkill = Utility::GetDataInt(key); break;
    }
}

std::string Loadout::FiguresOf(const DataMagic& magic, const char* gap) {
    return fmt::format("Lv.{}\n{}:{}{}{}:{}", magic.Level, GetLanguageText(MagicPoints), magic.MP, gap,
                       GetLanguageText(Power), magic.ATTACK);
}

Loadout::Entry Loadout::LookUp(Kind kind, const std::string& key) {
    switch (kind) {
    case Kind::Force:
        if (const auto row = LuaDataManager::Force.Get(key))
            return {GetLanguageText(row->Name), row->Icon, DescribeForce(*row)};
        break;
    case Kind::Battle:
        if (const auto row = LuaDataManager::Battle.Get(key))
            return {GetLanguageText(row->Name), row->Icon, Message("Formation" + key)};
        break;
    case Kind::Magic:
        if (const auto row = LuaDataManager::Magic.Get(key))
            return {GetLanguageText(row->NAME), row->Icon, FiguresOf(*row, "\n") + "\n" + row->NOTE};
        break;
    case Kind::Buff:
        if (const auto row = LuaDataManager::Wise.Get(key))
            return {GetLanguageText(row->NAME), row->Icon, DataManager::GetWiseDescription(Utility::GetDataInt(key))};
        break;
    }
    // Reached when the table has no such row. The key becomes the name, and icon and description
    // stay empty, which callers can test.
    return {key};
}
