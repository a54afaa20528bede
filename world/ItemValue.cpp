/*
 * Works out what an item adds to one general: the row's own figures, a share of them for its
 * enchantment, and points for the battles that he has fought with it.
 */
#include "world/ItemValue.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/GamePublic.h"

namespace {

Bonus Enchantment(const Bonus& own, int level) {
    // A tenth of the figure for each level, cut to a whole number: 15 at level 3 gives 45 / 10 =
    // 4.
    const auto share = [&](int value) { return static_cast<int>(std::int64_t{value} * level / 10); };
    return {share(own.strength), share(own.intellect), share(own.maxHP), share(own.maxMP)};
}

Bonus Practice(const std::string& kind, int uses) {
    // 27 uses make 2 points, which a weapon gives to strength and a horse to both maxima.
    const int points = uses / GeneralInfo::m_itemUseTimeFactor;
    if (kind == ItemKind::Weapon) return {.strength = points};
    if (kind == ItemKind::Horse) return {.maxHP = points, .maxMP = points};
    if (kind == ItemKind::Thing) return {.intellect = points};
    return {};
}

} // namespace

ItemValue ItemValue::Of(const std::string& itemName, const GeneralInfo& general) {
    const auto item = LuaDataManager::Item.Get(itemName);
    return item ? Of(*item, general) : ItemValue();
}

ItemValue ItemValue::Of(const DataItem& item, const GeneralInfo& general) {
    using Utility::GetDataInt;
    const Bonus own{GetDataInt(item.STR), GetDataInt(item.INT), GetDataInt(item.MaxHP), GetDataInt(item.MaxMP)};
    return {own, Enchantment(own, GamePublic::Instance().GetEnchantNum(general.Name, item.Name)),
            Practice(item.TYPE, general.GetUseTime(item.Name))};
}

int PriceByFigures(const DataItem& item) {
    using Utility::GetDataInt;
    return 5 * GetDataInt(item.STR) + 2 * GetDataInt(item.INT) + GetDataInt(item.Speed) + GetDataInt(item.MaxHP) +
           GetDataInt(item.MaxMP) + GetDataInt(item.MP) + GetDataInt(item.HP);
}
