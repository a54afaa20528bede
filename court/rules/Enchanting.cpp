/*
 * Raises the enchantment of an item that a general wears, or destroys the item, by one draw
 * against Probability. Check has to pass first, because the later steps look up the general, the
 * slot and both table rows without testing them again. Attempt then uses up the material and the
 * stove whatever the result.
 */
#include "court/rules/Enchanting.h"

#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "court/rules/Stove.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

namespace {

constexpr int HighestLevel = 20;

int MostGainOf(const std::string& material) {
    return std::max(LuaDataManager::EnchantMaterials.At(material).Add, 1);
}

std::string Raise(GeneralInfo& general, const std::string& item, int mostGain) {
    GamePublic& game = GamePublic::Instance();
    const int old = game.GetEnchantNum(general.Name, item);
    // Between 1 and mostGain: with 3 the draw gives 0, 1 or 2 on top of the 1.
    const int gain = mostGain == 1 ? 1 : 1 + Random::Rules().Range(0, mostGain);
    // The item's properties come off while the old number still holds and go back on under the new
    // one. Changing the number first could take off more than was ever added.
    general.RemoveGeneralThingProperty(item);
    game.SetEnchantNum(general.Name, item, old + gain);
    general.AddGeneralThingProperty(item);
    return fmt::format("加持成功, 装备加持数 +{}, {} --> {}", gain, old, old + gain);
}

// Points into the general himself, so writing through it changes what he wears. Null when he does
// not wear the item.
std::string* SlotOf(GeneralInfo& general, const std::string& item) {
    for (std::string* slot : {&general.Weapon, &general.Horse, &general.Thing})
        if (*slot == item) return slot;
    return nullptr;
}

// The table's first of its kind takes its place.
std::string Destroy(GeneralInfo& general, const std::string& item) {
    const std::string& kind = LuaDataManager::Item.At(item).TYPE;
    // This finds a row at the latest at the item itself, which is of that kind.
    const auto first =
        std::ranges::find_if(LuaDataManager::Item, [&](const auto& row) { return row.second->TYPE == kind; });
    general.RemoveGeneralThingProperty(item);
    *SlotOf(general, item) = first->first;
    general.AddGeneralThingProperty(first->first);
    return "加持失败, 装备被销毁！！！";
}

} // namespace

Names Enchanting::Items() const {
    const GeneralInfo& wearer = General(general);
    Names items{wearer.Weapon, wearer.Horse, wearer.Thing};
    std::erase_if(items, [&](const std::string& name) {
        return name.empty() || GamePublic::Instance().GetEnchantNum(general, name) >= HighestLevel;
    });
    return items;
}

Outcome Enchanting::CheckGeneral() const {
    return DataManager::Instance().Generals.Contains(general) ? Outcome() : Outcome::Refused("请选择一个武将！");
}

Outcome Enchanting::Check(const Stove& stove) const {
    // The stove is reported before the general, and both before the item, since the slots can only
    // be searched once the general is known to exist.
    for (const Outcome& step : {stove.CheckFull(), CheckGeneral()})
        if (!step) return step;
    if (!LuaDataManager::Item.Contains(item) || !SlotOf(General(general), item))
        return Outcome::Refused("请选择加持的物品！");
    if (!LuaDataManager::EnchantMaterials.Contains(material)) return Outcome::Refused("请选择加持的材料！");
    return {};
}

int Enchanting::Probability() const {
    const auto* levels = World::Current().DicEnchant.Find(general);
    const int* level = levels ? levels->Find(item) : nullptr;
    // An item that was never enchanted has no entry and can't fail.
    if (!level) return 100;
    const XMLDataEnchantMaterials& row = LuaDataManager::EnchantMaterials.At(material);
    const int base = 100 >> std::clamp(*level, 0, 7); // halved with each level
    // A base below Min is lifted to it and gets no share of Chance. At level 3 the base is 12:
    // with Min 15 the result is 15, with Min 10 and Chance 50 it is 12 + 6 = 18.
    return base < row.Min ? row.Min : base + base * row.Chance / 100;
}

std::string Enchanting::Prospect() const {
    const int old = GamePublic::Instance().GetEnchantNum(general, item), most = MostGainOf(material);
    const std::string highest = most > 1 ? "至" + std::to_string(old + most) : "";
    return fmt::format("加持数{} → {}{}，每级增益一成", old, old + 1, highest);
}

std::string Enchanting::Attempt(Stove& stove) {
    const bool succeeds = DrawPercent() <= Probability();
    // On failure the choice of item is emptied, as he no longer wears it; on success it stays for
    // another attempt.
    const std::string report = succeeds ? Raise(General(general), item, MostGainOf(material))
                                        : Destroy(General(general), std::exchange(item, ""));

    GamePublic& game = GamePublic::Instance();
    if (const int held = game.GetEnchantMaterialNum(material); held > 0) game.SetEnchantMaterialNum(material, held - 1);
    material.clear();
    stove.Burn();
    return report;
}
