/*
 * Builds the values of a general that can be picked from a list, each a title with functions that
 * list the choices, read the present one and set another, all as texts. Small builders cover
 * numbers, gear and learnt arts, and the constants at the end bind them to members and bounds.
 * Setters also bring along the fields that depend on the value.
 */
#include "editors/record/rules/GeneralValue.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/DataManager.h"
#include "world/ItemValue.h"

namespace {

using G = GeneralInfo;

// The bounds shape only the list that is offered; the setter takes whatever number the text gives.
GeneralValue Number(const char* title, int from, int to, std::function<int(const G&)> get,
                    std::function<void(G&, int)> set) {
    return {title, [=](const G&) { return NumberSteps(from, to, 1); },
            [=](const G& general) { return std::to_string(get(general)); },
            [=](G& general, const std::string& text) { set(general, Utility::GetDataInt(text)); }};
}

GeneralValue Gift(const char* title, int G::*gift) {
    return Number(title, 30, 150, gift, [=](G& general, int value) { general.*gift = value; });
}

GeneralValue Gauge(const char* title, int G::*most, void (G::*fill)(int)) {
    // The argument stores the new maximum before the call: 120 goes into BaseHP first and then to
    // SetCurHP.
    return Number(title, 30, 150, most, [=](G& general, int value) { (general.*fill)(general.*most = value); });
}

void SetLevel(G& general, int level) {
    general.Level = level;
    // Without this a general raised from level 5 to 10 would keep the experience he had before.
    general.Experience = G::GetLevelExperience(level);
}

// Everybody becomes a plain soldier. Maxima of 30 soldiers and 20 knights read as 50; choosing 60
// leaves 60 soldiers and no knights, which reads as 60 again.
void SetSoldiers(G& general, int men) {
    general.KnightMax = 0;
    general.SoldierMax = men;
    general.SetKnightCur(0);
    general.SetSoldierCur(men);
}

int FullTroop(const G& general) {
    return general.SoldierMax + general.KnightMax;
}

GeneralValue Gear(const char* title, std::string_view kind, std::string G::*slot) {
    const auto offered = [=](const G&) {
        Names items;
        for (const auto& [name, item] : LuaDataManager::Item)
            if (item->TYPE == kind && item->Attrib != "ONLYONE") items.push_back(name);
        return items;
    };
    const auto equip = [=](G& general, const std::string& item) {
        // The old item's effect goes while the slot still names it; afterwards nothing would tell
        // what to take off.
        general.RemoveGeneralThingProperty(general.*slot);
        general.*slot = item;
        general.AddGeneralThingProperty(item);
        // Only the Thing slot goes on to fill HP and MP, up to the bases as they are after the
        // exchange.
        if (slot != &G::Thing) return;
        general.SetCurHP(general.BaseHP);
        general.SetCurMP(general.BaseMP);
    };
    return {title, offered, slot, equip};
}

// The table is held by pointer and read only when choices are asked for, so the constants below
// can be built before it is filled.
template<class Row>
GeneralValue Art(const char* title, const Table<Row>* table, Names G::*learnt, std::string G::*used) {
    const auto offered = [=](const G& general) {
        Names keys = table->Keys();
        std::erase_if(keys, [&](const std::string& key) { return Holds(general.*learnt, key); });
        return keys;
    };
    // Puts the key to use and adds it to the learnt ones without looking for it there; the offered
    // list has already left out what he knows.
    const auto learn = [=](G& general, const std::string& key) { (general.*learnt).push_back(general.*used = key); };
    return {title, offered, used, learn};
}

} // namespace

Names NumberSteps(int from, int to, int step) {
    Names texts;
    // From 30 to 100 by 20 gives 30, 50, 70 and 90. The step must be positive, or the loop does
    // not end properly; a start above the end gives an empty list.
    for (int number = from; number <= to; number += step) texts.push_back(std::to_string(number));
    return texts;
}

const GeneralValue GeneralValue::Level = Number("选择等级", 2, 50, &G::Level, SetLevel);
const GeneralValue GeneralValue::Loyal = Number("选择忠诚度", 1, 100, &G::Loyal, &G::SetLoyal);
const GeneralValue GeneralValue::Strength = Gift("选择武力", &G::Strength);
const GeneralValue GeneralValue::Intellect = Gift("选择智力", &G::Intellect);
const GeneralValue GeneralValue::Morale = Number("选择士气", 30, 100, &G::Morale, &G::SetMorale);
const GeneralValue GeneralValue::MP = Gauge("选择技力", &G::BaseMP, &G::SetCurMP);
const GeneralValue GeneralValue::HP = Gauge("选择体力", &G::BaseHP, &G::SetCurHP);
const GeneralValue GeneralValue::SoldierNum = Number("选择士兵数", 10, 100, FullTroop, SetSoldiers);
const GeneralValue GeneralValue::Weapon = Gear("选择武器", ItemKind::Weapon, &G::Weapon);
const GeneralValue GeneralValue::Horse = Gear("选择坐骑", ItemKind::Horse, &G::Horse);
const GeneralValue GeneralValue::Thing = Gear("选择物品", ItemKind::Thing, &G::Thing);
const GeneralValue GeneralValue::BattleArray =
    Art("选择阵型", &LuaDataManager::Battle, &G::BattleArray, &G::UseBattleArray);
const GeneralValue GeneralValue::Force = Art("选择兵种", &LuaDataManager::Force, &G::Force, &G::UseForce);
