#include "battle_ui/rules/Outlook.h"

#include "battle/rules/Summons.h"
#include "campaign/rules/BattleOdds.h"
#include "campaign/rules/ComputedRest.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "engine/Strings.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

#include <cmath>
#include <fmt/format.h>

namespace {

constexpr int MostPoints = 10;
constexpr int UnlikelyBelow = 35; // percent

std::string NameOfTroops(const std::string& force) {
    const auto row = LuaDataManager::Force.Get(force);
    return Utility::GetLanguageText(row ? row->Name : force);
}

// As a man would say it.
int Rounded(int men) {
    const int step = men >= 100 ? 10 : men >= 20 ? 5 : 1;
    return (men + step / 2) / step * step;
}

// The last, or the only one.
bool IsOneBattle(const WarHandover& war) {
    const auto mayFight = [&](Side side) {
        return std::ranges::count_if(GeneralsOf(war, side), &GeneralInfo::IsActive);
    };
    return mayFight(Side::Left) == 1 && mayFight(Side::Right) == 1;
}

bool IsHopeless(const Forecast& forecast) {
    return forecast.chance < 5;
}

// With whom it lies. Walls and troops are named as their own lines name them.
std::string NameOf(Reason reason, bool isOurs, const Fighter& own, const Fighter& enemy, int walls) {
    const Fighter &better = isOurs ? own : enemy, &other = isOurs ? enemy : own;
    const std::string who = isOurs ? "我" : "敌", whom = isOurs ? "敌" : "我";
    const int strength = int(better.strength - other.strength), men = int(better.men - other.men);
    switch (reason) {
    case ByStrength: return fmt::format("{}将武力高出{}", who, strength);
    case ByHealth: return whom + "将体力不支";
    case ByMen:
        return other.men < 1 ? whom + "将无兵" : men > 0 ? fmt::format("{}兵多出{}人", who, men) : who + "将能召援兵";
    case ByTroops: return WordOnTroops(*own.who, *enemy.who);
    case ByWalls: return WordOnWalls(std::max(walls, 0), std::max(-walls, 0));
    case ByMagic: return who + "将技力充沛";
    default: return who + "军师有谋";
    }
}

// The tables speak to whoever uses a thing.
std::string AsEnemySays(std::string words) {
    for (const auto& [from, to] : {std::pair("敌", "\n"), {"我", "敌"}, {"主将", "敌将"}, {"\n", "我"}})
        words = ReplaceAll(words, from, to);
    return words;
}

int MostCalled(const GeneralInfo& general) {
    const Fighter fighter(general);
    return fighter.Calls() * fighter.summoned;
}

} // namespace

std::string WordOnForecast(const WarHandover& war, const Forecast& forecast) {
    const bool isDear = forecast.chance >= 50 && 4 * forecast.fallen > 3 * forecast.men; // as the report will call it
    return (IsOneBattle(war) ? "此阵" : "全战") + WordOnChance(forecast.chance) + (isDear ? "，却是惨胜" : "");
}

std::string WordOnPrice(const Forecast& forecast) {
    const int least = Rounded(forecast.least), most = std::min(Rounded(forecast.most), forecast.men);
    if (most == 0) return "胜则兵卒无损";
    return least < most ? fmt::format("胜则折兵{}至{}", least, most) : fmt::format("胜则折兵约{}", most);
}

std::string WordOnSkipping(const Forecast& skipped) {
    if (skipped.isAgainstGods) return "必败，神灵只败于阵前";
    if (IsHopeless(skipped)) return "兵将难保";
    return WordOnPrice(skipped) + (InTenths(skipped.chance).empty() ? "" : "，败则尽没"); // nobody withdraws in time
}

std::string WordOnFighting(const Forecast& fought) {
    if (IsHopeless(fought)) return "不敌便撤，可保兵将";
    if (!InTenths(fought.chance).empty()) return "号令得当，胜算更高，折兵更少";
    return fought.most > 0 ? "号令得当，折兵更少" : "兵器坐骑，临阵磨练";
}

std::string WordOnStrongest(const WarHandover& war, int chance) {
    if (IsOneBattle(war)) return "";
    std::string strongest;
    int least = UnlikelyBelow;
    for (const GeneralPtr& enemy : GeneralsOf(war, Side::Left)) {
        if (!enemy->IsActive) continue;
        int best = 0;
        for (const GeneralPtr& own : GeneralsOf(war, Side::Right))
            if (own->IsActive) best = std::max(best, ChanceToWin(war, *own, *enemy));
        if (best < least) least = best, strongest = enemy->Name;
    }
    if (strongest.empty()) return "";
    const std::string name = Utility::GetLanguageText(strongest);
    return chance < 50 ? "，我军无人敌得过" + name : "，唯" + name + "须几将轮番去战";
}

std::string WordOnReason(const WarHandover& war, int chance) {
    const auto fightersOf = [&](Side side) {
        std::vector<GeneralPtr> generals = GeneralsOf(war, side);
        std::erase_if(generals, [](const GeneralPtr& general) { return !general->IsActive; });
        return generals;
    };
    const auto enemies = fightersOf(Side::Left), own = fightersOf(Side::Right);
    if (enemies.empty() || own.empty()) return "";
    constexpr int ManyReservists = 50;
    if (const CityPtr city = war.CityOf(Side::Right); city && chance < 50 && city->Reservist >= ManyReservists)
        return fmt::format("，城中{}预备兵缺将统领", city->Reservist);
    if (IsOneBattle(war)) {
        const std::string reason = WordOnReason(war, *own.front(), *enemies.front());
        return reason.empty() ? "" : "，" + reason;
    }
    if (chance >= 50) return "";
    const int men = war.GetSoldierNum(Side::Left) - war.GetSoldierNum(Side::Right);
    if (enemies.size() > own.size()) return fmt::format("，难在敌多{}将", enemies.size() - own.size());
    return men > 0 ? fmt::format("，难在敌兵多出{}人", men) : "";
}

std::string WordOnRest(const WarHandover& war, const Forecast& battle) {
    if (IsOneBattle(war)) return "胜负在此一阵";
    const int chance = ForecastBattles(war).chance;
    const std::string tenths = InTenths(chance), whole = "全战" + (tenths.empty() ? WordOnChance(chance) : tenths);
    if (battle.chance < UnlikelyBelow && chance >= 50)
        return "轮番去战，" + whole; // the next ones finish what this one begins
    return fmt::format("敌余{}将，", std::ranges::count_if(GeneralsOf(war, Side::Left), &GeneralInfo::IsActive)) +
           whole;
}

std::string WordOnPlan(int plan, Side side) {
    const std::string words = DataManager::GetWiseDescription(plan);
    return side == Side::Right ? words : AsEnemySays(words);
}

std::string WordOnThreat(const DataMagic& magic, bool hasMen) {
    const int power = hasMen ? Utility::GetDataInt(magic.POWER) : 0; // the melee goes on meanwhile, and takes as many
    const char* price = power >= 40   ? "，我兵大半难保"
                        : power >= 20 ? "，我兵近半难保"
                        : power > 0   ? "，我兵将有折损"
                                      : "";
    return fmt::format("<color=#F2A08A>将施「{}」{}</color>\n{}", Utility::GetLanguageText(magic.NAME), price,
                       AsEnemySays(magic.NOTE));
}

std::string WordOnWalls(int own, int enemy) {
    const int points = std::min(std::max(own, enemy) / DefensePerPoint, MostPoints);
    return points > 0 ? fmt::format("{}军凭城，每击多伤{}点", own > enemy ? "我" : "敌", points) : "";
}

int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls, PerSide<int> plans) {
    return int(std::lround(100 * ChanceInBattle(Fighter(own, plans.right), Fighter(enemy, plans.left), walls)));
}

int ChanceToWin(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy) {
    const int walls = war.GetCityDefense(Side::Right) - war.GetCityDefense(Side::Left);
    return ChanceToWin(own, enemy, walls, PlansOf(war));
}

int ChanceInDuel(const GeneralInfo& own, const GeneralInfo& enemy) {
    const auto alone = [](const GeneralInfo& general) {
        Fighter fighter(general);
        fighter.hp = general.BaseHP, fighter.mp = general.BaseMP, fighter.men = fighter.summoned = 0;
        return fighter;
    };
    return int(std::lround(100 * ChanceInBattle(alone(own), alone(enemy), 0)));
}

std::string WordOnReason(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy) {
    constexpr float Least = 0.2f; // below it the two are as good as alike
    const PerSide<int> plans = PlansOf(war);
    const Fighter ours(own, plans.right), theirs(enemy, plans.left);
    const int walls = war.GetCityDefense(Side::Right) - war.GetCityDefense(Side::Left);
    const Leads leads = LeadsInBattle(ours, theirs, walls);
    const bool isLikely = ChanceInBattle(ours, theirs, walls) >= 0.5f;
    const auto weightiest = isLikely ? std::ranges::max_element(leads) : std::ranges::min_element(leads);
    if (std::abs(*weightiest) < Least) return "";
    return (isLikely ? "胜在" : "难在") + NameOf(Reason(weightiest - leads.begin()), isLikely, ours, theirs, walls);
}

std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy) {
    if (enemy.Men() == 0) return own.Men() == 0 ? "敌将也无兵" : "敌将无兵";
    if (own.Men() == 0) return "敌将有兵相随";
    const float lead = LeadByTroops(Fighter(own), Fighter(enemy));
    if (lead == 0) return "";
    const std::string ours = "我" + NameOfTroops(own.UseForce), theirs = "敌" + NameOfTroops(enemy.UseForce);
    return lead > 0 ? ours + "克" + theirs : theirs + "克" + ours;
}

std::string MarkOfSummons(const GeneralInfo& general) {
    if (MostCalled(general) == 0) return "";
    const int comes = std::min(MostCalled(general), MissingMen(general));
    return comes > 0 ? fmt::format(" 召{}", comes) : " 可召";
}

std::string WordOnSummons(const GeneralInfo& general) {
    const Fighter fighter(general);
    if (fighter.Calls() * fighter.summoned == 0) return "";
    return fmt::format("阵中能施「{}」{}次，每次补来士卒至多{}人，不超过缺额。胜算已计入。",
                       Utility::GetLanguageText(MagicOfSummons(general)->NAME), fighter.Calls(), fighter.summoned);
}

std::string WordOnSummons(const WarHandover& war, Side side) {
    int comes = 0;
    for (const GeneralPtr& general : GeneralsOf(war, side))
        if (general->IsActive) comes += std::max(std::min(MostCalled(*general), MissingMen(*general)), 0);
    return comes > 0 ? fmt::format("（能召{}）", comes) : "";
}
