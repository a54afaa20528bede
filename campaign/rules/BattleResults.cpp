/*
 * Settles a fought battle and advises the player on the next. EndBattle runs SettleBattle, which
 * adds the fallen to the war's totals, lets SettleBetween move wins, morale, loyalty and
 * captivity, and returns the report; only then is the war tested for its end. The other public
 * functions read the handover without changing it: they choose who goes next, or build the
 * player's texts from the same EscapeChance that decides the real outcome.
 */
#include "campaign/rules/BattleResults.h"

#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/War.h"
#include "campaign/rules/WarReport.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "config/Spoken.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"
#include "world/Victory.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

using Utility::GetLanguageText, Utility::RandomInt, Utility::SpokenText;

enum LanguageText { AskRetreat = 223, EnemyTaken = 215, OwnTaken = 216, EnemyEscaped = 217, OwnEscaped = 218 };
constexpr int FastestHorse = 5;
constexpr int WinsForLoyalty = 5;

// May be null, so the result has to be tested before use.
GeneralPtr AideOf(const WarHandover& war, Side side) {
    return DataManager::Instance().Generals.ValueOr(war.AideName(side));
}

// A horse counts up to 5 and a ruler adds one, so without a realm to flee to nobody exceeds 6:
// speed 7 under a ruler gives min(7, 5) + 1 = 6.
int Mobility(const GeneralInfo& general) {
    if (HasRealmToFleeTo(general)) return RulerSpeed;
    return std::min(HorseSpeed(general), FastestHorse) + general.IsRuler();
}

void AddStrategistsLesson(WiseFlags& skills, GeneralInfo& general) {
    constexpr int PartsOfALevel[] = {4, 2, 1};
    // The exchange clears the flag, so one lesson counts once, even if the level turns out to be
    // out of range. The range check guards the table: level 1 passes 4, level 3 passes 1.
    if (std::exchange(skills.IsAddExp, false) && skills.ExpLevel >= 1 && skills.ExpLevel <= 3)
        AddPartOfLevel(general, PartsOfALevel[skills.ExpLevel - 1]);
}

// The loser's morale follows the winner's, not his own.
void MoveHearts(GeneralInfo& winner, GeneralInfo& loser) {
    winner.SetMorale(winner.Morale() + RandomInt(10, 30));
    // Reads the winner's morale after the line above has raised it, so the order counts: from 60,
    // rolls of 20 and 7 give 80 and 73. A loser who stood lower than that gains by his defeat.
    loser.SetMorale(winner.Morale() - RandomInt(5, 10));
    // A roll of 3 at difficulty 2 costs 6.
    loser.SetLoyal(loser.Loyal() - RandomInt(1, 5) * GamePublic::Instance().Difficulty());
    // Relies on the caller having counted this victory already: the fifth, tenth and fifteenth win
    // pay, and a count of 0 never gets here.
    if (winner.DPWin % WinsForLoyalty == 0) winner.SetLoyal(winner.Loyal() + RandomInt(1, 5));
}

// The counts come first because MoveHearts tests the new number of wins. A tournament ends right
// after them: no morale, no learning, no captives.
void SettleBetween(const WarHandover& war, GeneralInfo& winner, GeneralInfo& loser) {
    const GamePublic& game = GamePublic::Instance();
    const Side beaten = Other(war.Winner());
    ++winner.DPWin;
    ++loser.DPLose;
    if (game.IsTournament()) {
        winner.SetPrisoner("");
        loser.SetPrisoner("");
        return;
    }
    MoveHearts(winner, loser);
    LearnFromVictory(winner);
    if (const GeneralPtr aide = AideOf(war, Other(beaten))) LearnFromVictory(*aide);

    // Against gods both sides keep the morale and experience just settled, but nobody is taken.
    if (game.IsGod(winner.King()) || game.IsGod(loser.King())) return;
    // The beaten side's aide shares his general's fate: he is taken only if this returns true, and
    // not even then if his name marks him as a guard.
    if (!FleeOrBeTaken(loser, EscapeChance(war, beaten), winner)) return;
    if (const GeneralPtr aide = AideOf(war, beaten); aide && !Utility::IsNamedAsGuard(aide->Name))
        TakePrisoner(*aide, winner);
}

// Adds one use to each item he carries and returns a line for each that AddUseTime reports as a
// gain. Callers who want only the practice may drop the text.
std::string PractiseWithItems(GeneralInfo& general) {
    std::string lessons;
    const auto practise = [&](const std::string& item, int type, const char* kind, const char* gain) {
        if (general.AddUseTime(item, type))
            lessons += general.Name + "使用" + kind + item + "的熟练度增加," + gain + "加1\n";
    };
    practise(general.Weapon, 1, "武器", "武力");
    practise(general.Horse, 2, "马匹", "体力技力");
    practise(general.Thing, 3, "物品", "智力");
    return lessons;
}

// Those of the first that the others lack: "「蒺藜」「飞石」".
std::string MagicsBeyond(const std::vector<int>& magics, const std::vector<int>& others) {
    std::string names;
    // Ids without an entry in the table are passed over.
    for (int id : magics)
        if (const auto magic = LuaDataManager::Magic.Get(std::to_string(id)); magic && !Holds(others, id))
            names += "「" + GetLanguageText(magic->NAME) + "」";
    return names;
}

// A new level may bring magics into battle for which older ones make room.
std::string WordOnMagics(const GeneralInfo& general, const std::vector<int>& before) {
    // Speaks only when an old magic was displaced; a new one that found room yields no text.
    const std::vector<int> now = general.GetSkills();
    const std::string gone = MagicsBeyond(before, now);
    if (gone.empty()) return "";
    return general.Name + "习得" + MagicsBeyond(now, before) + "，换下" + gone + "。\n临阵前可在「战法」中换回。\n";
}

// 1 if his troops beat the enemy's, -1 if they are beaten.
int EdgeOfTroops(const GeneralInfo& own, const GeneralInfo& enemy) {
    const bool haveMen = own.Men() > 0 && enemy.Men() > 0;
    // Without men on both sides the troop types do not matter and the edge is 0.
    const int edge = haveMen ? DataManager::GetForceAgainst(own.UseForce, enemy.UseForce) : 0;
    return (edge > 0) - (edge < 0);
}

// What he is worth in the field, counted in men. Fitted to battles that a player led as the hints say.
float WorthInField(const GeneralInfo& own, const GeneralInfo* enemy) {
    constexpr float OfStrength = 2.3f, OfHealth = 1.2f, OfMagic = 0.4f, OfTroops = 0.2f;
    // Own 100 men against 50 with the better troops: 0.2 * 1 * 150 = 30 on top. With strength 80,
    // 100 health and 50 magic the sum is 100 + 30 + 184 + 120 + 20 = 454.
    const float troops = enemy ? OfTroops * EdgeOfTroops(own, *enemy) * (own.Men() + enemy->Men()) : 0;
    return own.Men() + troops + OfStrength * own.Strength + OfHealth * own.CurHP() + OfMagic * own.CurMP();
}

// Of the player's who may still fight. His king goes only when nobody else can, except to a tournament, where nobody
// is taken and nobody has men.
GeneralPtr Ablest(const WarHandover& war, const GeneralInfo* enemy = nullptr) {
    const bool isTournament = World::Current().IsTournament();
    std::vector<GeneralPtr> generals = GeneralsOf(war, Side::Right);
    std::erase_if(generals, [](const GeneralPtr& general) { return !general->IsActive; });
    const auto worth = [&](const GeneralPtr& general) {
        const bool isFit = IsHealthy(*general) && (general->Men() > 0 || isTournament);
        // Compared from left to right, so worth decides only between equals in the first two: a
        // wounded general worth 200 goes before a healthy ruler worth 500. On a full tie the first
        // in the list wins.
        return std::tuple(isTournament || !general->IsRuler(), isFit, WorthInField(*general, enemy));
    };
    const auto ablest = std::ranges::max_element(generals, {}, worth);
    return ablest == generals.end() ? nullptr : *ablest;
}

bool IsWorn(const GeneralInfo& own) {
    const bool hasFewMen = own.Men() == 0 || IsDearVictory(own.SoldierMax + own.KnightMax, own.Men());
    return !IsHealthy(own) || (hasFewMen && !World::Current().IsTournament());
}

// If the war is lost.
std::string WordOnCaptives(const WarHandover& war) {
    Names taken;
    for (const GeneralPtr& general : CaptivesOf(war, Side::Left)) taken.push_back(general->Name);
    if (taken.empty()) return "";
    return "\n此战生擒的" + Join(taken, "、") + (taken.size() > 1 ? "，都" : "，") + "会被敌军救走。";
}

// His defeat would be the player's, for nobody else can fight.
bool IsLastHope(const WarHandover& war, const std::string& own) {
    // He is left out by name, whether or not he may still fight; an empty list also counts as last
    // hope.
    return std::ranges::none_of(GeneralsOf(war, Side::Right),
                                [&](const GeneralPtr& general) { return general->IsActive && general->Name != own; });
}

// What the player's retreat leaves to the enemy, with the place that he defends.
std::string WordOnPlaceLost(const WarHandover& war) {
    const CityPtr city = war.CityOf(Side::Right);
    if (!city) return "";
    const std::string money = city->Money() > 0 ? fmt::format("，府库钱{}归敌", city->Money()) : "";
    return "\n撤退则" + FateOfCity(war, false) + money + PrisonersLost(war) + "。";
}

std::string WordOnLostWar(const WarHandover& war) {
    if (!IsLastHope(war, war.m_generalNameRight)) return "";
    return "\n我军再无将可战，此战便败。" + WordOnCaptives(war) + WordOnPlaceLost(war);
}

// Draws from the rules' generator, so asking twice may give two names; keep the first answer. With
// nobody active the last one's name stands.
std::string DrawComputersGeneral(const WarHandover& war) {
    std::vector<GeneralPtr> generals = GeneralsOf(war, Side::Left);
    std::erase_if(generals, [](const GeneralPtr& general) { return !general->IsActive; });
    return generals.empty() ? war.m_generalNameLeft : Random::Rules().Pick(generals)->Name;
}

std::string ProposeGeneral(const WarHandover& war) {
    const GeneralPtr last = DataManager::Instance().Generals.ValueOr(war.m_generalNameRight), next = Ablest(war);
    // The last fighter stays if he is active, or if there is nobody to replace him. Without a
    // registered last fighter the head of the list is proposed, active or not.
    if (last) return last->IsActive || !next ? last->Name : next->Name;
    const std::vector<GeneralPtr> generals = GeneralsOf(war, Side::Right);
    return generals.empty() ? "" : generals.front()->Name;
}

BattleReport SettleBattle(WarHandover& war) {
    GeneralInfo &enemy = General(war.m_generalNameLeft), &own = General(war.m_generalNameRight);
    // Read before anything is settled, so that the report shows the men as the battle left them.
    const PerSide<int> menLeft{enemy.Men(), own.Men()};
    ++war.BattlesFought;
    for (Side side : BothSides) {
        // Who began with 200, called 30 and has 150 left lost 80. The sums run over the whole war,
        // and a surplus counts as no loss.
        war.MenFallen[side] += std::max(war.MenBefore[side] + war.MenCalled[side] - menLeft[side], 0);
        war.CalledInWar[side] += war.MenCalled[side];
        war.LostInWar[side].Add(war.Lost[side]);
    }
    // The captive's mark is read only after SettleBetween has set or cleared it; this holds for
    // both branches.
    if (war.Winner() == Side::Left) {
        SettleBetween(war, enemy, own);
        PractiseWithItems(enemy);
        return {own.Name, SpokenText(own.Name, own.Prisoner().empty() ? OwnEscaped : OwnTaken), "", menLeft};
    }
    AddStrategistsLesson(war.Wise.right, own);
    const std::string major = war.GetMajorName(Side::Right);
    // The army's commander speaks, unless he is a prisoner himself; then the victor does.
    const std::string commander = General(major).Prisoner().empty() ? major : own.Name;
    // Must be taken before SettleBetween, where victory may teach him; WordOnMagics compares this
    // list with the one he has afterwards.
    const std::vector<int> magics = own.GetSkills();
    SettleBetween(war, own, enemy);
    const std::string line = enemy.Prisoner().empty()
                                 ? SpokenText(commander, EnemyEscaped)
                                 : SpokenText(commander, EnemyTaken) + " " + GetLanguageText(enemy.Name);
    return {commander, line, PractiseWithItems(own) + WordOnMagics(own, magics), menLeft};
}

} // namespace

// The order matters: IsWarOver has to see the generals after captures are settled.
void EndBattle(WarHandover& war) {
    war.LastBattle = SettleBattle(war);
    if (IsWarOver(war) && !World::Current().IsTournament()) war.Toll = TollOf(ReportOfWar(war));
}

// The first rule that applies decides: a guard gets away even when a side has surrendered, and a
// surrender on either side outweighs an easy escape.
int EscapeChance(const WarHandover& war, Side loser) {
    const GeneralInfo& general = General(war.GeneralName(loser));
    if (Utility::IsNamedAsGuard(general.Name)) return 100;
    if (war.Wise.left.IsSurrender || war.Wise.right.IsSurrender) return 0;
    if (war.Wise[loser].IsEasyEscape) return 100;
    // Mobility 3 and one Escape give 15 - 20 + 50 = 45, or 65 with IsEscape. The result is not
    // clamped; below 0 no roll succeeds.
    return 5 * Mobility(general) - 20 * general.Escape + (war.IsEscape ? 70 : 50);
}

std::string WordOnRetreat(const WarHandover& war, int menBehind) {
    const GamePublic& game = GamePublic::Instance();
    if (game.Interlude.IsDuel() || game.IsTournament() || game.IsGod(General(war.m_generalNameLeft).King())) return "";
    // EscapeChance reads IsEscape from the war, so the question is put to a copy in which he has
    // already left.
    WarHandover after = war;
    after.IsEscape = true;
    const int chance = EscapeChance(after, Side::Right);
    const std::string tenths = InTenths(chance);
    // Where InTenths has no words for the chance, the nearer end is told: capture below 50, escape
    // otherwise.
    const std::string word = !tenths.empty() ? "后，" + tenths + "能脱身，否则被擒。"
                             : chance < 50   ? "，仍难免被擒。"
                                             : "，便能脱身。";
    const std::string lost = menBehind ? fmt::format("\n主将身后的{}名士卒会就此逃散。", menBehind) : "";
    return lost + "\n主将走出战场" + word + WordOnLostWar(war);
}

PerSide<std::string> NextPair(const WarHandover& war) {
    return {DrawComputersGeneral(war), ProposeGeneral(war)};
}

std::string WhoShouldMeet(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy) {
    constexpr float MuchMore = 20; // men: seven battles of ten instead of five
    const GeneralPtr ablest = Ablest(war, &enemy);
    if (!ablest) return own.Name;
    // In each of these cases the ablest is named, who may still be the same man, so callers
    // compare names. By worth alone, 321 replaces 300 but 320 does not.
    const bool maySitOut = World::Current().IsTournament() || IsWorn(own) || EdgeOfTroops(own, enemy) < 0 ||
                           WorthInField(*ablest, &enemy) > WorthInField(own, &enemy) + MuchMore;
    return maySitOut ? ablest->Name : own.Name;
}

std::string WordOnWeary(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy) {
    const GamePublic& game = GamePublic::Instance();
    const bool isRulerAtStake =
        own.Name == game.CurrentKing && !game.IsTournament() && !game.IsGod(war.KingOf(Side::Left));
    // Silent for a general in good shape, except a ruler who is at stake and the last who can
    // fight.
    if (!IsWorn(own) && !(isRulerAtStake && IsLastHope(war, own.Name))) return "";
    const bool isExposed = !IsHealthy(own) && own.BattlePosition == 1;
    const std::string relief = WhoShouldMeet(war, own, enemy);
    // Someone else is advised first; moving to the rear is suggested only to a wounded man whom
    // nobody better can relieve.
    const std::string advice = relief != own.Name ? "，宜遣" + relief : isExposed ? "，宜居后军" : "";
    // The ruler's danger is told even when there is no advice to add; for others a warning without
    // advice is dropped.
    if (isRulerAtStake) return (game.FuBenID == 0 ? "君上若被擒，社稷危矣" : "主将若被擒，此行危矣") + advice;
    if (advice.empty()) return "";
    const std::string men = own.Men() > 0 ? fmt::format("仅余{}兵", own.Men()) : "已无兵";
    return own.Name + (IsHealthy(own) ? men : "已负伤") + advice;
}

std::string RetreatQuestion(const WarHandover& war) {
    return GetLanguageText(AskRetreat) + WordOnCaptives(war) + WordOnPlaceLost(war);
}
