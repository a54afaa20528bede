/*
 * Decides whether a blow that is due becomes a special attack instead, and plays that attack as
 * one job. A request has to pass several gates in turn: no attack running, battle open, distance,
 * cool-down, chance, and a list that is not empty. The row picked from the table is then copied
 * into an Attack, which travels with the job through its stages of pictures; HP and MP change in
 * the last. Both sides share one job and one time of release, so an attack by either holds the
 * other back.
 */
#include "magic/MagicExtendControl.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "magic/MagicControl.h"
#include "magic/Piece.h"
#include "magic/rules/SpecialAttacks.h"
#include "world/GeneralInfo.h"
#include "world/Options.h"

namespace {

constexpr float ReachUnits = 80;
constexpr int AreaUnits = 100;

// Compared with the row's Attrib as plain numbers, so the order is fixed: Heals is 2,
// DrainsAndHeals is 5.
enum Attrib { Hurts, HitsArea, Heals, RestoresMagic, HurtsAndHeals, DrainsAndHeals };

struct Attack {
    XMLDataMagicExtend row;
    Side side;

    GeneralControl& Own() const { return WarControl::Instance().GeneralOf(side); }
    GeneralControl& Enemy() const { return WarControl::Instance().GeneralOf(Other(side)); }
    float Direction() const { return row.Direction == int(Other(side)) ? -1 : 1; }

    // None for a stage that it does not have.
    Ref<Piece> Show(int stage, Vec3 place) const {
        const WarControl& war = WarControl::Instance();
        const auto clip = stage ? LuaDataManager::MagicExtendAnimConfig.Get(stage) : nullptr;
        // A decided battle gives an empty Ref too. Ended returns at once on one, so a stage
        // without a clip costs no time.
        if (!clip || war.IsDecided()) return {};
        // The row counts in tenths: 10 is full size, 5 is half. This replaces the usual scale of a
        // piece.
        const float scale = row.Scale / 10.0f;
        Piece& piece = Piece::Make(*war.m_warScene->m_manRoot, {clip->Directory, clip->Anim}, place, false);
        return piece.Scaled({Direction() * scale, scale, scale}).InFront().VanishAtEnd();
    }

    Vec3 HitPlace() const {
        Vec3 offset;
        Guarded("Offset of the special attack " + row.Name, [&] { offset = Utility::GetPoint(row.Offset); });
        return Enemy().Position() + Vec3{offset.x * Direction(), offset.y, offset.z};
    }

    void OnHit() const {
        GeneralInfo &own = *Own().m_generalInfo, &enemy = *Enemy().m_generalInfo;
        const int kind = row.Attrib, amount = row.Attack;
        WarControl::Instance().SpellName = row.Name;
        // The tests overlap. With an amount of 30, HurtsAndHeals deals 30 damage and also adds 30
        // to the caster's HP, while DrainsAndHeals takes 30 from the enemy's MP but adds it to the
        // caster's HP.
        if (kind == Hurts || kind == HurtsAndHeals) Enemy().OnDamage(amount, MagicDamage);
        if (kind == HitsArea) WarControl::Instance().OnMagicHitChecking(side, amount, Enemy().Position(), AreaUnits);
        if (kind == DrainsAndHeals) enemy.SetCurMP(enemy.CurMP() - amount);
        if (kind == Heals || kind == HurtsAndHeals || kind == DrainsAndHeals) own.SetCurHP(own.CurHP() + amount);
        if (kind == RestoresMagic) own.SetCurMP(own.CurMP() + amount);
        MagicControl::ClearHitMarks();
    }
};

// The attack is taken by value because the job outlives the caller's copy.
Job Play(Attack attack) {
    GeneralControl& own = attack.Own();
    own.PlayAnimationSpell1();
    own.ChangeState(ManState::MagicExtend);
    co_await Ended(attack.Show(attack.row.Release, own.Position()));
    co_await Ended(attack.Show(attack.row.Fly, (own.Position() + attack.Enemy().Position()) * 0.5f));
    if (const Ref<Piece> hit = attack.Show(attack.row.Hit, attack.HitPlace())) {
        hit->Animation->SetOnEvent([attack] { attack.OnHit(); });
        co_await Ended(hit);
    } else if (!WarControl::Instance().IsDecided()) {
        // Without a hit clip the blow falls at once. A decided battle shows no piece either, hence
        // the second question before anything is changed.
        attack.OnHit();
    }
    own.Recover(ManState::MagicExtend);
}

} // namespace

bool MagicExtendControl::CheckIsCanRelease(Side side) {
    const WarControl& war = WarControl::Instance();
    if (m_attack.IsRunning() || war.IsDecided()) return false;
    if (war.GeneralOf(side).DistanceTo(war.GeneralOf(Other(side))) > ReachUnits) return false;

    const GeneralInfo &own = *war.GeneralOf(side).m_generalInfo, &enemy = *war.GeneralOf(Other(side)).m_generalInfo;
    const bool byIntellect = Options::Current().IsIntellect;
    const double now = Time::Now(Clock::Unpaused);
    // Before the first attack there is no time stored, and so no cool-down.
    if (m_releaseTime && now - *m_releaseTime < SpecialAttacks::CoolDown(own, enemy, byIntellect)) return false;
    const int chance = SpecialAttacks::Chance(own, enemy, byIntellect);
    if (chance == 0 || DrawPercent() >= chance) return false;
    const std::vector<int> attacks = SpecialAttacks::Of(own);
    if (attacks.empty()) return false;

    // Stored only once all gates are passed: a failed draw does not start the cool-down, and
    // neither does a direct call of Show.
    m_releaseTime = now;
    Show(side, Random::Rules().Pick(attacks));
    return true;
}

void MagicExtendControl::Show(Side side, int magicID) {
    const Attack attack{LuaDataManager::MagicExtend.At(magicID), side};
    BattlePorts::Instance().showBanner((side == Side::Left ? "敌方必杀技: " : "我方必杀技: ") + attack.row.Name);
    m_attack = StartJob(attack.Own(), Play(attack));
}
