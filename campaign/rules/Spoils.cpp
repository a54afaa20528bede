/*
 * Draws what the player wins by victories and in the tournament, and hands it over at once. After
 * a victory GiveItem starts the line in MapNews and gold and material are appended to it, so the
 * item has to come first. The tournament's functions build a line of their own and return it.
 */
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
constexpr int ChampionsGold = 200, RunnerUpsGold = 100, ChampionsMaterialPercent = 50;

// Strictly below: with draws from 0 to 99, a percent of 0 never hits and 100 does every time.
bool Chance(int percent) {
    return DrawPercent() < percent;
}

std::string AnyOf(const Names& names) {
    return names.empty() ? "" : Random::Rules().Pick(names);
}

// Overwrites the line of an earlier victory instead of adding to it. It is written even without an
// item, so that what follows has something to be appended to.
void GiveItem(const std::string& beaten, const std::string& item) {
    MapNews::Instance().Spoils = Utility::GetLanguageText(SpoilsText, Names{beaten, item});
    if (!item.empty()) King(World::Current().CurrentKing).ObjectsAdd(item);
}

// Ordinary items only, in about half of the cases. The answer tells the caller whether there is a
// find to which more may be added.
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

std::string FirstMaterial() {
    return LuaDataManager::EnchantMaterials.empty() ? "" : LuaDataManager::EnchantMaterials.Keys().front();
}

// The default is looked up at each call, so it means the news; the tournament passes its own line
// instead.
void GiveMaterial(const std::string& material, std::string& line = MapNews::Instance().Spoils) {
    if (material.empty()) return;
    GamePublic& game = GamePublic::Instance();
    game.SetEnchantMaterialNum(material, game.GetEnchantMaterialNum(material) + 1);
    line += ", 获得合成加持材料 " + material;
}

std::string GivePrize(const std::string& item, int gold) {
    const World& world = World::Current();
    if (!item.empty()) King(world.CurrentKing).ObjectsAdd(item);
    UserInfoControl::Instance().AddBiWu(world.RecordID, std::to_string(world.CurrentYear));
    UserInfoControl::Instance().AddMoney(gold);
    return "获得奖品: " + item + ", 金币" + std::to_string(gold) + "个!";
}

// Gods without a row and items unknown to the item table are passed over. An item that two of them
// own is listed twice and so is twice as likely.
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
    // Failing the second draw makes it unique: with 20 for `ordinaryPercent`, about four in five
    // are. If the table has none of the drawn kind the answer is "", even at a drop of 100.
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
    // Reached when the gods own nothing that is known, or when there is no ordinary item; this
    // second draw mostly looks for a unique one.
    if (item.empty()) item = GetAwardItem(100, 20);
    GiveItem(city.Major, item);
    GiveGold(20, 80);
    if (Chance(ExtraPercent)) GiveMaterial(AnyOf(LuaDataManager::EnchantMaterials.Keys()));
}

void AwardForConquest(const CityInfo& city) {
    // Without an item there is neither gold nor material, nor a dialog.
    if (!MayGiveItem(city.Major)) return;
    MapNews::Instance().IsShowDialog = true;
    if (Chance(ExtraPercent)) GiveGold(10, 30);
    if (Chance(ExtraPercent)) GiveMaterial(FirstMaterial());
}

void AwardForDefence(const ArmyInfo& beaten) {
    if (!MayGiveItem(beaten.Major)) return;
    MapNews::Instance().IsShowDialog = true;
    if (Chance(ExtraPercent)) GiveGold(1, 10);
}

void AwardForEncounter(const ArmyInfo& beaten) {
    MayGiveItem(beaten.Major);
}

std::string AwardForChampion() {
    Names prizes = LuaDataManager::TournamentAward.Keys();
    std::erase_if(prizes, [](const std::string& name) { return !LuaDataManager::Item.Contains(name); });
    // When no listed prize is a known item, the champion gets a unique one instead.
    const std::string item = prizes.empty() ? GetAwardItem(100, 0) : AnyOf(prizes);
    std::string line = "恭喜你在比武大赛中获得冠军, " + GivePrize(item, ChampionsGold);
    if (Chance(ChampionsMaterialPercent)) GiveMaterial(AnyOf(LuaDataManager::EnchantMaterials.Keys()), line);
    return line;
}

std::string AwardForRunnerUp() {
    std::string line = "比赛失败, 获得第二名, " + GivePrize(GetAwardItem(100, 100), RunnerUpsGold);
    if (Chance(ExtraPercent)) GiveMaterial(FirstMaterial(), line);
    return line;
}
