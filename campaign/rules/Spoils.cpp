#include "campaign/rules/Spoils.h"

#include "campaign/rules/MapNews.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

namespace {

constexpr int SpoilsText = 209;
constexpr int UsualDropPercent = 50, ExtraPercent = 30, GodsOwnItemPercent = 20;

bool Chance(int percent) {
    return Random::Rules().Range(0, 100) < percent;
}

std::string AnyOf(const Names& names) {
    return names.empty() ? "" : Random::Rules().Pick(names);
}

void GiveItem(const std::string& beaten, const std::string& item) {
    MapNews::Instance().Spoils = Utility::GetLanguageText(SpoilsText, Names{beaten, item});
    if (!item.empty()) King(World::Current().CurrentKing).ObjectsAdd(item);
}

bool MayGiveItem(const std::string& beaten) {
    const std::string item = GetAwardItem(UsualDropPercent, 100);
    if (!item.empty()) GiveItem(beaten, item);
    return !item.empty();
}

void GiveGold(int least, int below) {
    const int gold = Random::Rules().Range(least, below);
    UserInfoControl::Instance().AddMoney(gold);
    MapNews::Instance().Spoils += ", 获得金币" + std::to_string(gold) + "个";
}

void GiveMaterial(const std::string& material) {
    if (material.empty()) return;
    GamePublic& game = GamePublic::Instance();
    game.SetEnchantMaterialNum(material, game.GetEnchantMaterialNum(material) + 1);
    MapNews::Instance().Spoils += ", 获得合成加持材料 " + material;
}

Names OwnItemsOf(const Names& gods) {
    Names items;
    for (const std::string& name : gods)
        if (const auto row = LuaDataManager::AwardConfig.Get(name))
            for (const std::string& item : SplitTrimmed(row->Award, ','))
                if (LuaDataManager::Item.Contains(item)) items.push_back(item);
    return items;
}

} // namespace

std::string GetAwardItem(int dropPercent, int ordinaryPercent) {
    if (!Chance(dropPercent)) return {};
    const bool isUnique = !Chance(ordinaryPercent);
    Names items = LuaDataManager::Item.GetItemList();
    std::erase_if(items, [&](const std::string& name) {
        return (LuaDataManager::Item.At(name).Attrib == "ONLYONE") != isUnique;
    });
    return AnyOf(items);
}

void AwardForGods(const CityInfo& city) {
    MapNews::Instance().IsShowDialog = true;
    std::string item = Chance(GodsOwnItemPercent) ? AnyOf(OwnItemsOf(city.Generals)) : GetAwardItem(100, 100);
    if (item.empty()) item = GetAwardItem(100, 20);
    GiveItem(city.Major, item);
    GiveGold(20, 80);
    if (Chance(ExtraPercent)) GiveMaterial(AnyOf(LuaDataManager::EnchantMaterials.Keys()));
}

void AwardForConquest(const CityInfo& city) {
    if (!MayGiveItem(city.Major)) return;
    MapNews::Instance().IsShowDialog = true;
    if (Chance(ExtraPercent)) GiveGold(10, 30);
    const Names materials = LuaDataManager::EnchantMaterials.Keys();
    if (Chance(ExtraPercent) && !materials.empty()) GiveMaterial(materials.front());
}

void AwardForDefence(const ArmyInfo& beaten) {
    if (!MayGiveItem(beaten.Major)) return;
    MapNews::Instance().IsShowDialog = true;
    if (Chance(ExtraPercent)) GiveGold(1, 10);
}

void AwardForEncounter(const ArmyInfo& beaten) {
    MayGiveItem(beaten.Major);
}
