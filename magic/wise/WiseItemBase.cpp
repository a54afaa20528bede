/*
 * Applies the strategists' skills of a battle. Apply finds an id's row in a table of effects and
 * draws its chance; the row's function then changes the generals' records, the battle's flags or
 * the item itself. Effects reach all of these through Use, which takes both generals and both
 * sides' flags from WarControl, so the pair has to be named there first. Items that regain points
 * get them bit by bit in Update, while HPWithSkill reckons a healing skill's result without
 * applying it.
 */
#include "magic/wise/WiseItemBase.h"

#include "battle/WarControl.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "engine/Clock.h"
#include "world/GamePublic.h"

namespace {

using Utility::RandomInt;

// A percentage of 0 or less does not succeed, which DefyDeath relies on for an unhurt general.
bool Chance(int percent) {
    return RandomInt(0, 100) < percent;
}

// The product is taken in 64 bits, so a big maximum cannot overflow it. The fraction is dropped:
// 35 percent of 50 is 17.
int Percent(int whole, int percent) {
    return int(std::int64_t{whole} * percent / 100);
}

// A skill at work.
struct Use {
    explicit Use(WiseItemBase& item)
        : item(item), war(WarControl::Instance()), own(General(war.GeneralName(item.Side))),
          enemy(General(war.GeneralName(Other(item.Side)))), ours(war.Wise[item.Side]),
          theirs(war.Wise[Other(item.Side)]) {}

    // Any level but 1 to 3 gives 0.
    int ByLevel(int first, int second, int third) const {
        return item.Level == 1 ? first : item.Level == 2 ? second : item.Level == 3 ? third : 0;
    }
    // An amount of 0 leaves the flag alone. Otherwise the latest skill replaces the earlier one
    // and adds nothing to it: level 3 followed by level 1 leaves the figure of level 1.
    void Set(auto& flag, int first, int second, int third) const {
        if (const int amount = ByLevel(first, second, third)) flag = amount;
    }
    void Dishearten(int amount) const { enemy.SetMorale(enemy.Morale() - amount); }
    // For effects that draw their own odds or have conditions: Apply has already marked the item a
    // success when they run.
    void Fail() const { item.IsSuccess = false; }

    // Members are initialised in this order, and the later ones read item and war, so these two
    // have to stay in front.
    WiseItemBase& item;
    WarControl& war;
    GeneralInfo &own, &enemy;
    WiseFlags &ours, &theirs;
};

bool CanBeSwayed(const GeneralInfo& general) {
    return general.LoyalKing.empty() && general.Blood.empty() && general.King() != general.Name;
}

// The loss of morale is reckoned from the spirit already lowered: at level 2 a spirit of 70 falls
// to 45 and costs 15 morale, while at level 1 one of 90 falls to 75 and costs none.
void BreakSpirit(Use& use) {
    constexpr int FirmSpirit = 60;
    use.enemy.Spirit = std::max(use.enemy.Spirit - use.ByLevel(15, 25, 40), 0);
    use.Dishearten(std::max(FirmSpirit - use.enemy.Spirit, 0));
}

void SowDoubt(Use& use) {
    if (!CanBeSwayed(use.enemy)) return;
    // Noted before the change, so that the battle's losses hold the loyalty he had until now.
    use.war.Lost[Other(use.item.Side)].loyalty.emplace(use.enemy.Name, use.enemy.Loyal());
    use.enemy.SetLoyal(use.enemy.Loyal() - use.ByLevel(8, 15, 25));
}

// The gain is a share of the maximum, and the maximum grows only if the sum exceeds it. At level
// 2, 80 of 100 become 120 of 120, but 50 of 100 become 90 of 100.
void BoostMP(Use& use) {
    const int points = use.own.CurMP() + Percent(use.own.BaseMP, use.ByLevel(25, 40, 60));
    use.own.BaseMP = std::max(use.own.BaseMP, points);
    use.own.SetCurMP(points);
}

// BoostHP, Refresh and HPWithSkill all use these shares, so a change here reaches all three.
int HealingShare(int level) {
    return level == 1 ? 20 : level == 2 ? 35 : level == 3 ? 50 : 0;
}

void BoostHP(Use& use) {
    const int points = use.own.CurHP() + Percent(use.own.BaseHP, HealingShare(use.item.Level));
    use.own.BaseHP = std::max(use.own.BaseHP, points);
    use.own.SetCurHP(points);
}

// Unlike the two boosts, this leaves the maximums alone. Where the level has no share, HP still
// gains half the maximum and MP gains nothing.
void Refresh(Use& use) {
    const int share = HealingShare(use.item.Level);
    use.own.SetCurHP(use.own.CurHP() + Percent(use.own.BaseHP, share ? share : 50));
    use.own.SetCurMP(use.own.CurMP() + Percent(use.own.BaseMP, use.ByLevel(25, 40, 60)));
}

void Confuse(Use& use) {
    use.Dishearten(use.ByLevel(10, 20, 30));
    use.ours.IsArmyChaos = true;
}

// Fails if the side's flag is already set. The chance is 20 plus half the strength, at most 50:
// strength 40 gives 40 percent, and from 60 upwards it stays at 50.
void Shout(Use& use) {
    if (use.ours.HeZhuDiJun > 0 || !Chance(std::min(20 + use.own.Strength / 2, 50))) return use.Fail();
    use.ours.HeZhuDiJun = use.item.Level;
    use.Dishearten(use.ByLevel(10, 20, 30));
}

void Teach(Use& use) {
    use.ours.IsAddExp = true;
    use.ours.ExpLevel = use.item.Level;
}

// Decides only its own success. A tie counts as the better strategist, and a side without one has
// intellect 0.
void Neutralise(Use& use) {
    const auto intellect = [&](Side side) {
        const GeneralPtr strategist = DataManager::Instance().Generals.ValueOr(use.war.GetWiseName(side));
        return strategist ? strategist->Intellect : 0;
    };
    if (!Chance(intellect(use.item.Side) >= intellect(Other(use.item.Side)) ? 80 : 50)) use.Fail();
}

// The horsemen go first.
void Starve(Use& use) {
    // With 40 foot and 100 horse, a loss of 70 leaves 70 men: 40 foot and 30 horse.
    const int men = use.enemy.Men(), lost = RandomInt(men / 2, men), left = men - lost, foot = use.enemy.SoldierCur();
    use.enemy.SetKnightCur(left - foot);
    use.enemy.SetSoldierCur(std::min(foot, left));
    if (const auto skill = LuaDataManager::Wise.Get(std::to_string(use.item.ID)))
        use.war.Lost[Other(use.item.Side)].men["「" + skill->NAME + "」"] += lost;
}

void Persuade(Use& use) {
    // The enemy has been won already: the item stays a success and nothing is drawn again.
    if (use.ours.IsSurrender) return;
    const GamePublic& game = GamePublic::Instance();
    const bool isContest =
        use.war.Duel != Interlude::None || use.war.IsSolo() || game.Interlude.kind != Interlude::None;
    if (isContest || !CanBeSwayed(use.enemy) || game.IsGod(use.enemy.King())) return use.Fail();
    // He must fail to resist by constancy and then give way by loyalty. Constancy 4 and loyalty 60
    // let 60 percent through the first draw and 30 through the second, 18 percent together.
    if (Chance(use.enemy.Constancy * 10) || !Chance((100 - use.enemy.Loyal()) / 2 + 10)) return use.Fail();
    use.ours.IsSurrender = true;
}

// Half as much falls to the enemy, if it falls to him.
void Gamble(Use& use) {
    const bool isLucky = Chance(51);
    GeneralInfo& general = isLucky ? use.own : use.enemy;
    const int gift = isLucky ? 100 : 50;
    switch (RandomInt(0, 3)) {
    case 0:
        // The maximums grow along with the current points: 60 of 100 HP become 120 of 200 for the
        // own general, or 90 of 150 for the enemy.
        general.BaseHP += Percent(general.BaseHP, gift);
        general.BaseMP += Percent(general.BaseMP, gift);
        general.SetCurHP(Percent(general.CurHP(), 100 + gift));
        general.SetCurMP(Percent(general.CurMP(), 100 + gift));
        break;
    case 1: general.SetCurMP(gift / 2); break;
    default: general.Strength += gift;
    }
}

// In a duel the new men wait aside with the others.
void Reinforce(Use& use) {
    const bool isDuel = use.war.IsSolo();
    use.war.SetIsSolo(false);
    // Counted before the ranks are filled, since afterwards no man would be missing.
    use.war.MenCalled[use.item.Side] += use.own.MissingMen();
    use.own.SetSoldierCur(use.own.SoldierMax);
    use.own.SetKnightCur(use.own.KnightMax);
    use.war.SetIsSolo(isDuel);
}

// The strength is gained in any case; only who pays is drawn. Intellect stops at 0, so 20 loses
// 20.
void BurnBoats(Use& use) {
    use.own.Strength += 30;
    GeneralInfo& payer = Chance(51) ? use.own : use.enemy;
    payer.Intellect -= std::min(payer.Intellect, 30);
}

// The chance is half the share of HP lost: 25 left of 100 gives 37 percent. The divisor is at
// least 1, in case the maximum is 0.
void DefyDeath(Use& use) {
    const std::int64_t wounds = use.own.BaseHP - use.own.CurHP();
    if (!Chance(int(50 * wounds / std::max(use.own.BaseHP, 1)))) return use.Fail();
    use.ours.IsReborn = true;
}

constexpr int Always = 100;

// The ids of one row differ only in the level that the MOD's table gives them.
const struct Effect {
    std::array<int, 4> ids;
    int chance;
    // HPWithSkill compares this pointer with BoostHP and Refresh, so those two must stand in the
    // table by name and not inside a lambda.
    void (*apply)(Use&);
} Effects[] = {
    {{1, 18, 38}, Always, [](Use& use) { use.own.SetMorale(use.own.Morale() + use.ByLevel(15, 25, 40)); }},
    {{2, 19, 39}, Always, [](Use& use) { use.Dishearten(use.ByLevel(15, 25, 40)); }},
    {{4, 25, 51}, Always, BreakSpirit},
    {{5, 27, 50}, Always, [](Use& use) { use.own.SetTired(use.own.Tired() - use.ByLevel(15, 25, 40)); }},
    {{6, 34, 55}, Always, SowDoubt},
    {{7, 35, 53}, Always, [](Use& use) { use.Set(use.theirs.ReduceSword, -1, -2, -3); }},
    {{8, 36, 56}, Always, [](Use& use) { use.Set(use.ours.RetainSword, 15, 25, 45); }},
    {{9, 37, 52}, Always, [](Use& use) { use.Set(use.ours.AddSword, 1, 2, 3); }},
    {{10}, Always, [](Use& use) { use.ours.IsFeignDefeat = true; }},
    {{11, 40, 57}, Always, [](Use& use) { use.item.RegainsHP = true; }},
    {{12, 41, 58}, Always, [](Use& use) { use.item.RegainsMP = true; }},
    {{13, 42, 60}, Always, BoostMP},
    {{14, 43, 61}, Always, BoostHP},
    {{WiseSkill::Chaos, 28, 44, 62}, 50, Confuse},
    {{16, 45, 63}, Always, [](Use& use) { use.Set(use.ours.AddSoldierStrong, 1, 2, 3); }},
    {{17, 46, 64}, Always, [](Use& use) { use.Set(use.ours.AddSoldierStrength, 2, 3, 5); }},
    {{20, 48, 66}, Always, Shout},
    {{WiseSkill::Lesson, 47, 65}, Always, Teach},
    {{22, 49, 67}, Always, [](Use& use) { use.own.Strength += use.ByLevel(5, 8, 15); }},
    {{23}, 50, [](Use& use) { use.ours.IsBiJinDiJun = true; }},
    {{WiseSkill::Neutralise}, Always, Neutralise},
    {{26, 54}, 50, [](Use& use) { use.ours.IsBaoWeiDiJun = true; }},
    {{29, 31}, 50, [](Use& use) { use.ours.IsTaiGongZhen = true; }},
    {{30}, Always, Starve},
    {{32}, Always, Persuade},
    {{33}, 50, [](Use& use) { use.ours.IsEasyEscape = true; }},
    {{59}, 50, [](Use& use) { use.theirs.IsSealMagic = true; }},
    {{68}, Always, Refresh},
    {{69}, Always, [](Use& use) { use.item.RegainsHP = use.item.RegainsMP = true; }},
    {{70}, 40, [](Use& use) { use.war.SetIsSolo(true); }},
    {{71}, Always, Gamble},
    {{72}, Always, [](Use& use) { use.own.SetLoyal(use.own.Loyal() + 15); }},
    {{73}, Always, Reinforce},
    {{74}, 50, BurnBoats},
    {{75}, 50, [](Use& use) { use.enemy.Strength -= use.enemy.Strength / 2; }},
    {{76}, 50, [](Use& use) { use.enemy.SetCurHP(use.enemy.CurHP() / 2); }},
    {{77}, 50, [](Use& use) { use.enemy.SetCurMP(use.enemy.CurMP() / 2); }},
    {{78}, Always, [](Use& use) { use.own.DPLose -= use.own.DPLose > 0; }},
    {{79}, Always, DefyDeath},
    {{80}, 67, [](Use& use) { use.enemy.Intellect -= Percent(use.enemy.Intellect, 20); }},
    {{81}, 67, [](Use& use) { use.own.Intellect += Percent(use.own.Intellect, 30); }},
};

// Short rows are filled up with zeros, so id 0 has to be refused or it would match them. The rows
// never move, which lets callers compare two ids by the address of their row.
const Effect* EffectOf(int id) {
    for (const Effect& effect : Effects)
        if (id != 0 && std::ranges::count(effect.ids, id)) return &effect;
    return nullptr;
}

} // namespace

WiseItemPtr WiseItemBase::Apply(int id, ::Side side, int level) {
    const auto item = std::make_shared<WiseItemBase>();
    item->ID = id;
    item->Side = side;
    const Effect* effect = EffectOf(id);
    if (!effect) return item;

    item->Level = level;
    // Set before the effect runs, which may still revoke it through Fail. After a failed draw
    // nothing is applied, but the item is returned all the same.
    item->IsSuccess = effect->chance == Always || Chance(effect->chance);
    if (Use use(*item); item->IsSuccess) effect->apply(use);
    return item;
}

// For level 2, a maximum of 100 and 90 HP, a boost gives 125 and a refresh 100. Any other id, or
// one that the MOD's table lacks, returns hp unchanged.
int HPWithSkill(int id, const GeneralInfo& own, int hp) {
    const Effect* effect = EffectOf(id);
    const auto row = LuaDataManager::Wise.Get(std::to_string(id));
    if (!effect || !row || (effect->apply != BoostHP && effect->apply != Refresh)) return hp;
    const int healed = hp + Percent(own.BaseHP, HealingShare(Utility::GetDataInt(row->WiseLevel)));
    return effect->apply == BoostHP ? healed : std::min(healed, own.BaseHP); // a boost raises the maximum, too
}

void WiseItemBase::Update() {
    if (!RegainsHP && !RegainsMP) return;
    const Use use(*this);
    const float pointsASecond = use.ByLevel(1, 2, 4) / 2.0f;
    // Levels 1, 2 and 3 regain a point in 2, 1 and half a second of game time. One step yields one
    // point at most, as the surplus is dropped.
    if ((m_timeTick += Time::Delta(Clock::Game) * pointsASecond) < 1) return;
    m_timeTick = 0;
    use.own.SetCurHP(use.own.CurHP() + RegainsHP);
    use.own.SetCurMP(use.own.CurMP() + RegainsMP);
}

void WiseItemBase::UnInitialize() {
    // Comparing rows and not ids catches every id that shares the row of Chaos.
    if (EffectOf(ID) == EffectOf(WiseSkill::Chaos)) WarControl::Instance().Wise[Side].IsArmyChaos = false;
}
