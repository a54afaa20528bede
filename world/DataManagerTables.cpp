// What the registry answers from the MOD's tables.
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/Strings.h"
#include "world/ItemValue.h"
#include "world/World.h"

#include <bit>

using Utility::GetDataInt;

namespace {

template<class Row> Names NamesById(const Table<Row>& table) {
    Names names = table.Keys();
    // Stable, so names that share an ID keep the order of the table.
    std::ranges::stable_sort(names, {}, [&](const std::string& name) { return table.Get(name)->ID; });
    return names;
}

template<class Row> std::string NameOfId(const Table<Row>& table, int id) {
    // An id of 0 finds nothing, even if a row carries it. Of several rows with the same ID the
    // first one wins.
    for (const auto& [name, row] : table)
        if (id != 0 && row->ID == id) return name;
    return "";
}

int EdgeAt(const std::vector<int>& edges, int place) {
    // A place outside the list counts as no advantage, so a MOD's short list is harmless and
    // callers may pass -1.
    return place >= 0 && place < std::ssize(edges) ? edges[place] : 0;
}

std::string Line(const char* label, const Names& names) {
    // Without names the label is dropped too, along with the line break it starts with.
    return names.empty() ? "" : label + Join(names, ",");
}

Names HiddenSkills(const Shared<XMLDataGeneralHiddenAttributes>& row) {
    Names names;
    // No row means no skills, and an id unknown to the Wise table is passed over silently.
    for (const std::string& id : row ? row->Wise : Names{})
        if (const auto skill = LuaDataManager::Wise.Get(id)) names.push_back(skill->NAME);
    return names;
}

Names SpecialAttacks(const Shared<XMLDataGeneralMagicExtend>& row) {
    Names names;
    for (int id : row ? row->Magic : std::vector<int>{})
        if (const auto attack = LuaDataManager::MagicExtend.Get(id); attack && id != 0) names.push_back(attack->Name);
    return names;
}

// ",武力+2,智力+0": the figures that `shown` has at all.
std::string Gains(const Bonus& gain, const Bonus& shown) {
    constexpr std::pair<int Bonus::*, const char*> Labels[] = {{&Bonus::strength, ",武力+"},
                                                               {&Bonus::intellect, ",智力+"},
                                                               {&Bonus::maxHP, ",体力+"},
                                                               {&Bonus::maxMP, ",技力+"}};
    std::string text;
    // What is printed comes from `gain`, but whether it is printed depends on `shown`; so a gain
    // of 0 can appear, as the second figure in the example does.
    for (const auto& [figure, label] : Labels)
        if (shown.*figure != 0) text += label + std::to_string(gain.*figure);
    return text;
}

} // namespace

Names DataManager::GetBattleList() {
    return NamesById(LuaDataManager::Battle);
}

Names DataManager::GetForceList() {
    return NamesById(LuaDataManager::Force);
}

std::string DataManager::FindBattleName(int id) {
    return NameOfId(LuaDataManager::Battle, id);
}

std::string DataManager::FindForceName(int id) {
    return NameOfId(LuaDataManager::Force, id);
}

int DataManager::GetBinaryIndex(int binary) {
    // The position of the highest set bit, counted from 0: 1 gives 0, 2 gives 1, 8 gives 3, and 6
    // gives 2. Anything below 1 also gives 0, which keeps negative numbers out of the unsigned
    // cast.
    return binary < 1 ? 0 : std::bit_width(static_cast<unsigned>(binary)) - 1;
}

int DataManager::GetBattleAgainst(const std::string& battle1, const std::string& battle2) {
    const auto own = LuaDataManager::Battle.Get(battle1), other = LuaDataManager::Battle.Get(battle2);
    // The list is the first formation's, and the second one's ID serves as a bit that marks the
    // place in it: an ID of 4 reads the third entry. An unknown formation on either side gives 0.
    return own && other ? EdgeAt(own->Battle, GetBinaryIndex(other->ID)) : 0;
}

int DataManager::GetForceAgainst(const std::string& force1, const std::string& force2) {
    const auto own = LuaDataManager::Force.Get(force1), other = LuaDataManager::Force.Get(force2);
    // A list must be longer than its own kind's Index, so a MOD gives each one spare entry.
    if (!own || !other || own->Index >= std::ssize(own->Force)) return 0;
    // Index counts from 1, so 3 reads the third entry, and an Index of 0 becomes -1, for which
    // EdgeAt answers 0. By the test above, a kind with Index 3 needs a list of at least four
    // entries, or it has no advantage over anyone.
    return EdgeAt(own->Force, other->Index - 1);
}

std::string DataManager::GetItemWithType(const std::string& type, bool isOnlyone) {
    // One pass splits the kind's items into those as asked for and the rest, leaving out whatever
    // has a Skill. The rest are drawn from only if nothing fits, and the log then names the type.
    Names wanted, others;
    for (const auto& [name, item] : LuaDataManager::Item)
        if (item->TYPE == type && item->Skill.empty())
            ((item->Attrib == "ONLYONE") == isOnlyone ? wanted : others).push_back(name);
    if (!wanted.empty()) return Random::Rules().Pick(wanted);
    Log::Debug("type:" + type);
    return others.empty() ? "" : Random::Rules().Pick(others);
}

int DataManager::GetItemPrice(const std::string& itemName) {
    // A listed price takes precedence, even for an item without a record; otherwise it is worked
    // out from the item's figures, and an unknown item costs 0.
    if (const int* price = LuaDataManager::ItemPriceNew.Find(itemName)) return *price;
    const auto item = LuaDataManager::Item.GetInfoByName(itemName);
    return item ? PriceByFigures(*item) : 0;
}

std::string DataManager::GetWiseDescription(int wiseID) {
    const auto row = LuaDataManager::WiseDescription.Get(std::to_string(wiseID));
    return row ? row->Description : "";
}

std::string DataManager::GetItemProperty(const std::string& itemName) {
    const auto item = LuaDataManager::Item.GetInfoByName(itemName);
    if (!item) return "";
    return " 使用等级" + item->Level +
           Line("\n隐藏属性:", HiddenSkills(LuaDataManager::ObjectHiddenAttributes.Get(itemName))) +
           Line("\n必杀技:", SpecialAttacks(LuaDataManager::ObjectMagicExtend.Get(itemName)));
}

std::string DataManager::GetGeneralDescript(const std::string& generalName) const {
    const GeneralPtr general = GetGeneralInfo(generalName);
    if (!general) return "";
    return (general->Description.empty() ? "--" : general->Description) +
           Line("\n武将隐藏属性: ", HiddenSkills(general->RowIn(LuaDataManager::GeneralHiddenAttributes))) +
           Line("\n必杀技: ", SpecialAttacks(general->RowIn(LuaDataManager::GeneralMagicExtend)));
}

std::string DataManager::GetItemUseTimeAndEnchant(const std::string& generalName, const std::string& itemName) const {
    const auto item = LuaDataManager::Item.Get(itemName);
    // The general is looked up only for a known item, so an unknown one does not also log an error
    // about him.
    const GeneralPtr general = item ? GetGeneralInfo(generalName) : nullptr;
    if (!general) return "";
    const ItemValue value = ItemValue::Of(itemName, *general);
    // Each comparison gives 1 or 0: a figure is marked if the item's table has any text for it. An
    // item with only STR and INT filled thus shows these two under enchantment, even where the
    // gain is 0.
    const Bonus columns{!item->STR.empty(), !item->INT.empty(), !item->MaxHP.empty(), !item->MaxMP.empty()};
    const auto* enchanted = World::Current().DicEnchant.Find(generalName);
    std::string text;
    if (const int* level = enchanted ? enchanted->Find(itemName) : nullptr)
        text += "\n强化+" + std::to_string(*level) + Gains(value.enchantment, columns);
    // Here the gains are their own filter, so unlike above a gain of 0 is left out.
    if (const int* uses = general->UseTime.Find(itemName))
        text += "\n熟练度+" + std::to_string(*uses) + Gains(value.practice, value.practice);
    return text;
}
