/*
 * Turns forecasts, generals and table entries into short texts for the player, and judges whether
 * a war is hopeless or can be skipped. The functions keep no state: each reads its arguments, the
 * data tables and the game's settings. An empty text means that there is nothing worth saying.
 * Table texts about an enemy's deeds go through AsEnemySays, and both magic and special attacks
 * take their deadly risk from InstantKillChance.
 */
#include "battle_ui/rules/Outlook.h"

#include "battle/BattlePorts.h"
#include "battle/rules/Damage.h"
#include "battle/rules/Pace.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/WarReport.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "engine/Strings.h"
#include "magic/rules/SpecialAttacks.h"
#include "magic/wise/WiseItemBase.h"
#include "world/DataManager.h"
#include "world/GamePublic.h"
#include "world/GeneralInfo.h"
#include "world/GeneralNames.h"

#include <fmt/format.h>

namespace {

constexpr int DefensePerPoint = 10000, MostPoints = 10; // that its holder's blows gain
constexpr int EvenChance = 50;

// As a man would say it.
int Rounded(int men) {
    // Gives 7 for 7, 25 for 23 and 130 for 128.
    const int step = men >= 100 ? 10 : men >= 20 ? 5 : 1;
    return (men + step / 2) / step * step;
}

bool IsDear(const Forecast& war) {
    return IsDearVictory(war.men, war.men - war.fallen);
}

// The tables speak to whoever uses a thing.
std::string AsEnemySays(std::string words) {
    // Swaps the two sides, so the order counts. The newline holds the place of the first side
    // until the second has been replaced, or all would end up as one side; the words must
    // therefore contain no newline of their own. The general's title is replaced after that first
    // step, so that its new word is not swapped again.
    for (const auto& [from, to] :
         {std::pair("敌人", "敌军"), {"敌", "\n"}, {"我", "敌"}, {"主将", "敌将"}, {"\n", "我"}})
        words = ReplaceAll(words, from, to);
    return words;
}

// Percent of the first magics and special attacks to hit him.
int InstantKillChance(const GeneralInfo& enemy, const GeneralInfo& own) {
    const GamePublic& game = GamePublic::Instance();
    // Nothing while the setting is off or when the enemy serves a god. Otherwise it depends on how
    // far his intellect exceeds that of the player's general.
    return game.IsSeckill && !game.IsGod(enemy.King()) ? KillChanceOfMagic(enemy.Intellect - own.Intellect) : 0;
}

} // namespace

std::string WordOnWar(const Forecast& war) {
    if (war.isAgainstGods) return "必败，神灵只败于阵前";
    const std::string chance = WordOnChance(war.chance);
    // No tenths to name means that the outcome reads as certain, for good or ill; the comparison
    // with even chances then tells which.
    const bool isSure = InTenths(war.chance).empty();
    if (isSure && war.chance < EvenChance) return chance;
    // Rounding can exceed the army: 98 fallen of 98 would read as 100, so the number is held to
    // the men there are.
    const int fallen = std::min(Rounded(war.fallen), war.men);
    if (fallen == 0) return chance + "，胜则兵卒无损";
    if (!IsDear(war))
        return fmt::format("{}，胜则折兵约{}{}", chance, fallen, 2 * war.fallen > war.men ? "，过半" : "");
    if (!isSure) return chance + "，胜亦是惨胜";
    return "恐成惨胜，" + (war.fallen < war.men ? fmt::format("折兵约{}，所剩无几", fallen) : "兵卒尽没");
}

bool IsHopeless(const Forecast& war) {
    return war.chance < EvenChance && InTenths(war.chance).empty();
}

bool ShouldSkip(const Forecast& skipped, const Forecast& fought) {
    // A dear victory counts for even chances at most, so a skipped war that ends in one cannot
    // outweigh a fought war with better prospects and a bearable price.
    const auto worth = [](const Forecast& war) { return IsDear(war) ? std::min(war.chance, EvenChance) : war.chance; };
    const int spared = skipped.men / 10; // so few more are worth a battle's time
    if (skipped.chance <= EvenChance) return false;
    // With 200 men, 20 more fallen are accepted. At equal chances of 80, neither victory being
    // dear, 30 fallen against 12 still allows skipping, as 30 is within 32.
    return fought.chance < EvenChance || // a dear victory is better than none
           (worth(skipped) >= worth(fought) && skipped.fallen <= fought.fallen + spared);
}

std::string WordOnPlan(int plan, Side side) {
    const std::string words = DataManager::GetWiseDescription(plan);
    return side == Side::Right ? words : AsEnemySays(words);
}

std::string WordOnPlanAtWork(int plan) {
    constexpr std::string_view Chance = "机会）";
    std::string words = DataManager::GetWiseDescription(plan);
    const size_t end = words.find(Chance);
    if (end == words.npos) return words;
    // Searches backwards from the phrase for the nearest opening bracket, so an earlier bracket in
    // the text survives. Positions and lengths both count bytes, so whole characters are cut.
    const size_t start = words.rfind("（", end);
    return words.erase(start, end + Chance.size() - start);
}

std::string WordOnFatigue(const GeneralInfo& own) {
    // Silent as long as even the least tiring battle would leave him at or below the limit.
    if (own.Tired() + LeastTiring <= WearyAbove) return "";
    return fmt::format("{}疲劳{}，出战则损士气；敌将不计疲劳", own.Name, own.Tired());
}

std::string WordOnRest(const GeneralInfo& enemy, int plan) {
    if (!IsHurt(enemy)) return "";
    // The plan works on what rest has already restored. Only if it adds to that is it named as the
    // cause, and only then is it looked up.
    const int rested = enemy.CurHP() + RestHP, hp = HPWithSkill(plan, enemy, rested);
    const std::string cause =
        hp > rested ? "经「" + LuaDataManager::Wise.At(std::to_string(plan)).NAME + "」" : "稍歇后";
    return fmt::format("{}体力复至{}", cause, hp);
}

ThreatNote NoteOnMagic(const DataMagic& magic, bool hasMen) {
    const int power = hasMen ? Utility::GetDataInt(magic.POWER) : 0; // the melee goes on meanwhile, and takes as many
    const char* price = power >= 40   ? "，我兵大半难保"
                        : power >= 20 ? "，我兵多有折损"
                        : power > 0   ? "，我兵将有折损"
                                      : "";
    return {fmt::format("将施「{}」{}", magic.NAME, price), AsEnemySays(magic.NOTE)};
}

std::string WordOnKillChance(const GeneralInfo& enemy, const GeneralInfo& own) {
    const int chance = InstantKillChance(enemy, own);
    return chance > 0 ? fmt::format("首次命中{}，{}%一击致命！", own.Name, chance) : "";
}

std::string WordOnFreshMen(const GeneralInfo& enemy) {
    int most = 0; // at a time; how often, nobody knows, as he may regain his points
    for (int id : enemy.GetSkills()) {
        const auto magic = LuaDataManager::Magic.Get(std::to_string(id));
        // An id without a table entry gets a default effect, which must not be of the kind that
        // calls men, because the next line reads the entry.
        const MagicEffect effect = magic ? BattlePorts::Instance().effectOf(magic->Sequence) : MagicEffect();
        if (effect.kind == MagicEffect::CallsMen && enemy.CurMP() >= Utility::GetDataInt(magic->MP))
            most = std::max(most, effect.figure);
    }
    return most > 0 ? fmt::format("敌将能召援兵，每次至多{}人", most) : "";
}

SpecialThreat SpecialThreatOf(const GeneralInfo& enemy, const GeneralInfo& own) {
    constexpr std::pair<const char*, bool /*hurts*/> Effects[] = {// by Attrib
                                                                  {"重创我将", true},     {"伤我将与近旁士卒", true},
                                                                  {"自愈", false},        {"回复技力", false},
                                                                  {"伤我将而自愈", true}, {"夺我将技力而自愈", false}};
    SpecialThreat threat;
    // Without any chance to make such attacks the threat stays empty, and WordOnSpecialAttacks
    // then says nothing.
    if (SpecialAttacks::Chance(enemy, own, GamePublic::Instance().IsIntellect) == 0) return threat;
    const auto note = [](Names& words, const std::string& word) {
        if (!Holds(words, word)) words.push_back(word); // his own, and his title's too
    };
    for (int id : SpecialAttacks::Of(enemy)) {
        const XMLDataMagicExtend& attack = LuaDataManager::MagicExtend.At(id);
        note(threat.names, attack.Name);
        // The cast turns a negative value into a huge one, so a single test covers both ends of
        // the table. An attack outside it keeps its name but adds no effect.
        if (size_t(attack.Attrib) >= std::size(Effects)) continue;
        const auto& [effect, hurts] = Effects[attack.Attrib];
        note(threat.effects, effect);
        // Only effects that hurt can kill: one that merely heals the enemy leaves the flag as it
        // was.
        threat.mayKill |= hurts && InstantKillChance(enemy, own) > 0;
    }
    return threat;
}

std::string SpecialThreat::Named(size_t most) const {
    std::string words;
    for (size_t i = 0; i < std::min(most, names.size()); ++i) words += "「" + names[i] + "」";
    return words + (names.size() > most ? "等" : "");
}

std::string WordOnSpecialAttacks(const GeneralInfo& enemy, const GeneralInfo& own) {
    const SpecialThreat threat = SpecialThreatOf(enemy, own);
    return threat.names.empty() ? "" : "敌将近身使" + threat.Named(1) + (threat.mayKill ? "，或一击致命" : "");
}

std::string WordOnWalls(int own, int enemy) {
    // The greater defence decides: 35000 gives 3 points, anything under 10000 gives none, and from
    // 100000 on it stays at 10.
    const int points = std::min(std::max(own, enemy) / DefensePerPoint, MostPoints);
    return points > 0 ? fmt::format("{}军凭城，每击多伤{}点", own > enemy ? "我" : "敌", points) : "";
}

std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy) {
    // Troop kinds matter only when both sides have men, so the cases without any are settled
    // first.
    if (enemy.Men() == 0) return own.Men() == 0 ? "敌将也无兵" : "敌将无兵";
    if (own.Men() == 0) return "敌将有兵相随";
    const int edge = DataManager::GetForceAgainst(own.UseForce, enemy.UseForce);
    if (edge == 0) return "";
    const std::string ours = "我" + Utility::NameOfTroops(own.UseForce),
                      theirs = "敌" + Utility::NameOfTroops(enemy.UseForce);
    return edge > 0 ? ours + "克" + theirs : theirs + "克" + ours;
}
