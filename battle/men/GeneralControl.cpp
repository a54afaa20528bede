/*
 * Runs a general through a battle: he looks along his row for enemies, swings, casts spells, takes
 * wounds and dies. Looking and striking are apart in time: CheckLocationState finds an enemy and
 * starts the attack, and a timer ticked in Step lands the blow later. Wounds come in through
 * OnDamage, which has the rules judge them, shows the result and leads to Fall when no health is
 * left. A second timer then ends the dying, which decides the war for a general but only removes
 * an aide. Health and magic points are kept in the shared GeneralInfo, not here.
 */
#include "battle/men/GeneralControl.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/FieldSounds.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/ManBody.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/GamePublic.h"

namespace {

constexpr int ReachCells = 4, PursuitReachCells = 8;
constexpr float BlowSeconds = 0.2f, AttackSeconds = 0.4f;
constexpr float HeavyShare = 0.03f; // of his health: a blow that one feels

// The side is the one that gets hurt. Leads are the enemy's value less his own, so 90 against 70
// gives 20, and a negative lead means that the enemy is the weaker.
Threat ThreatTo(Side side) {
    const WarControl& war = WarControl::Instance();
    const GamePublic& game = GamePublic::Instance();
    const GeneralInfo &own = *war.GeneralOf(side).m_generalInfo, &enemy = *war.GeneralOf(Other(side)).m_generalInfo;
    return {.strengthLead = enemy.Strength - own.Strength,
            .intellectLead = enemy.Intellect - own.Intellect,
            .intellect = enemy.Intellect,
            .cityDefense = war.GetCityDefense(Other(side)),
            .soldierStrength = war.Wise[Other(side)].AddSoldierStrength,
            .difficulty = game.Difficulty(),
            .isGod = game.IsGod(enemy.King()),
            .allowsSeckill = game.IsSeckill,
            .hasStrongSoldiers = game.IsSoldier};
}

} // namespace

GeneralControl& GeneralControl::Make(const std::string& name, Side side, Vec3 position, bool isAide) {
    const GeneralInfo& info = General(name);
    auto& general = NewObject(name, position).AddComponent<GeneralControl>();
    general.side = side;
    general.manType = ManType::General;
    general.m_generalName = name;
    general.m_generalInfo = DataManager::Instance().GetGeneralInfo(name);
    general.m_isAide = isAide;
    general.m_speed = RidingSpeed(info);
    Look look = LookOfGeneral(info, side, WarControl::Instance().Liveries[side]);
    look.standard.isAides = isAide;
    general.m_body = ManBody::AddTo(general.Owner(), look);
    // Needs the side and the general's info, so both are set above.
    general.LearnSpells();
    general.TakeStand();
    return general;
}

void GeneralControl::Step() {
    if (m_blow.Tick()) Strike();
    if (m_deathEnd.Tick()) EndDying();
    HumanEntity::Step();
}

void GeneralControl::SetRun() {
    // Without this a dead general would be put back into running.
    if (IsDead()) return;
    Face(Other(side));
    ChangeState(ManState::Run);
}

void GeneralControl::SetRunBack() {
    m_isRunBack = true;
    SetEscape();
}

void GeneralControl::SetArmyAssault() {
    PlayAnimationSpell1();
    armyAssaultFlag = true;
}

// The left general casts unprompted in any case, the right one only when the fight is automatic.
bool GeneralControl::ActsByHimself() const {
    return side == Side::Left || GamePublic::Instance().IsAutoFight;
}

void GeneralControl::CheckLocationState() {
    HumanEntity::CheckLocationState();
    // Only a man who stands or runs looks for a fight, so an attack or a spell under way is not
    // broken off here.
    if ((State() != ManState::Idle && State() != ManState::Run) || WarControl::Instance().IsDecided()) return;
    // Cleared before each look, since LookAlong leaves isFighting alone when it finds nobody.
    isStopped = isFighting = false;
    // The first direction is drawn by lot, so with enemies on both sides neither is favoured. The
    // second is looked at only if the first is empty.
    const int first = DrawPercent() > 50 ? 1 : -1;
    if (LookAlong(first) || LookAlong(-first)) ChangeState(ManState::Attack);
}

// Searches up to four cells of his own row for an enemy and remembers whether he is in front or
// behind.
bool GeneralControl::LookAlong(int direction) {
    const Grid& grid = WarControl::Instance().Cells();
    const bool isAhead = direction == Forward(side);
    for (int cells = 1; cells <= ReachCells; ++cells) {
        const Cell cell{locationX + direction * cells, locationY};
        // Columns start at 1: from column 3 looking left, only 2 and 1 are searched.
        if (cell.column < 1) break;
        if (grid.SideAt(cell) == Other(side)) {
            isHitFront = isAhead;
            return isFighting = true;
        }
        // One of his own side in the very next cell ahead holds him up. The cell may also give
        // himself, who must not count.
        if (isAhead && cells == 1) isStopped = grid.SideAt(cell) == side && grid.At(cell).Get() != this;
    }
    return false;
}

// It lands even if he has been told something else since he swung.
void GeneralControl::Strike() {
    WarControl& war = WarControl::Instance();
    // The longer reach of 8 cells holds only for a blow to the front while the enemy general is
    // escaping.
    const int reach = isHitFront && war.GeneralOf(Other(side)).isEscape ? PursuitReachCells : ReachCells;
    war.OnGenenralHitChecking(side, RollBlow(m_generalInfo->Strength, isHitFront),
                              isHitFront ? Facing() : Other(Facing()), reach, locationX, locationY);
}

void GeneralControl::LearnSpells() {
    const WarControl& war = WarControl::Instance();
    std::vector<int> skills = m_generalInfo->GetSkills();
    for (int skill : war.GetAideGroupSkill(side)) skills.push_back(skill);
    // Goes through the list backwards, and SpellAtHand takes the first that fits, so later skills
    // come first. Own skills 3 and 5 with 9 from the aide group give the order 9, 5, 3.
    for (auto skill = skills.rbegin(); skill != skills.rend(); ++skill) {
        const auto magic = LuaDataManager::Magic.Get(std::to_string(*skill));
        // A skill without an entry in the magic data is passed over.
        if (!magic) continue;
        Spell& spell = m_spells.emplace_back(Spell{magic, Utility::GetDataInt(magic->MP)});
        if (war.EffectOf(*magic).kind == MagicEffect::Heals) spell.heals = Utility::GetDataInt(magic->ATTACK);
    }
}

void GeneralControl::CheckMagicRelease() {
    WarControl& war = WarControl::Instance();
    if (!ActsByHimself() || IsDead() || isEscape || war.Phase() != WarPhase::Running) return;
    // He also waits while the enemy general is in the midst of MagicExtend.
    if (!war.IsCanReleaseMagic(side) || war.GeneralOf(Other(side)).State() == ManState::MagicExtend) return;
    if (const auto magic = SpellAtHand()) BattlePorts::Instance().castMagic(magic->Sequence, side);
}

Shared<const DataMagic> GeneralControl::SpellAtHand(const Suits& suits) const {
    const GeneralInfo& info = *m_generalInfo;
    const auto spell = std::ranges::find_if(m_spells, [&](const Spell& one) {
        // A healing spell is held back until all of it is of use: with a full health of 100 and a
        // heal of 30 he casts at 69 but not at 70. An empty suits lets every spell through.
        return one.cost <= info.CurMP() && (!one.heals || info.CurHP() + *one.heals < info.BaseHP) &&
               (!suits || suits(*one.magic));
    });
    return spell == m_spells.end() ? nullptr : spell->magic;
}

// True only if the blow got through; one that is ignored or parried gives false. He cannot be hurt
// while he casts or once the war is decided.
bool GeneralControl::OnDamage(int damage, int type, bool isFire) {
    WarControl& war = WarControl::Instance();
    if (war.IsDecided() || IsDead() || State() == ManState::Magic || State() == ManState::MagicExtend) return false;
    // Comes before the wound is judged, so even a parried blow sets him on fire.
    if (isFire) SetOnFire();
    // One magic may reach him several times, but only the first counts until the flag is cleared.
    // A parried hit uses it up too.
    if (type == MagicDamage && std::exchange(m_isHitByMagic, true)) return false;

    const Wound wound = WoundBy(damage, type);
    if (wound.kind == Wound::Parried) {
        // In a fight a parry passes unseen, so that it does not break his attack. The same holds
        // for the Hit state below.
        if (isFighting) return false;
        ChangeState(ManState::Defense);
        war.m_warScene->ShowParry(Position());
        return false;
    }
    war.m_warScene->ShowHit(Position(), true);
    m_body->Reel();
    const int health = m_generalInfo->CurHP();
    m_generalInfo->SetCurHP(health - (wound.kind == Wound::Kills ? OnSecKill() : wound.damage));
    // Read back after the change, so the number shown is what he really lost.
    const int loss = health - m_generalInfo->CurHP();
    // Written at every wound and before Fall, so at his death the record names the last one.
    if (!m_isAide) NoteWound(type, wound.kind == Wound::Kills);
    // Heavy means at least 3% of full health, 30 of 1000, and never from a soldier.
    war.m_warScene->ShowWound(Position(), loss, type != SoldierDamage && loss >= m_generalInfo->BaseHP * HeavyShare);
    if (m_generalInfo->CurHP() == 0)
        Fall();
    else if (!isFighting)
        ChangeState(ManState::Hit);
    return true;
}

void GeneralControl::NoteWound(int type, bool wasFelledAtOnce) const {
    WarControl& war = WarControl::Instance();
    // Whatever is neither magic nor a general's blow is put down to the troops that the enemy
    // general uses.
    const std::string& force = type == MagicDamage     ? SoldierControl::ByMagic
                               : type == GeneralDamage ? SoldierControl::ByGeneral
                                                       : war.GeneralOf(Other(side)).m_generalInfo->UseForce;
    Losses& lost = war.Lost[side];
    lost.felledBy = war.NameOfAttacker(side, force);
    lost.wasFelledAtOnce = wasFelledAtOnce;
}

Wound GeneralControl::WoundBy(int damage, int type) {
    const Threat threat = ThreatTo(side);
    // A general's blow gets a second draw of its own for the kill; the other types use one roll
    // for everything.
    const int roll = DrawPercent(), killRoll = type == GeneralDamage ? DrawPercent() : roll;
    Wound wound{Wound::Hurts, damage};
    if (type == GeneralDamage) wound = WoundByGeneral(threat, damage, roll, killRoll, m_isCheck);
    // The damage passed in plays no part here: a soldier's wound follows from the threat and the
    // roll alone.
    if (type == SoldierDamage) wound = WoundBySoldier(threat, roll);
    if (type == MagicDamage) wound = WoundByMagic(threat, damage, roll, m_isMagicCheck);
    if (wound.kind == Wound::Kills) Log::Debug("randSeckill: " + std::to_string(killRoll));
    return wound;
}

int GeneralControl::OnSecKill() {
    WarControl::Instance().m_warScene->ShowSeckill(Position());
    // Hands back all the health he has left, so that OnDamage's subtraction comes to zero.
    return m_generalInfo->CurHP();
}

void GeneralControl::Fall() {
    WarControl& war = WarControl::Instance();
    // A rebirth is used up by the exchange and fills his health before any state changes, so he
    // never starts to die. An aide is tested first and so cannot spend his general's.
    if (!m_isAide && std::exchange(war.Wise[side].IsReborn, false))
        return m_generalInfo->SetCurHP(m_generalInfo->BaseHP);
    // Must come before the change to Die, which replaces the state asked for here.
    if (State() == ManState::Escape) Face(Other(Facing()));
    ChangeState(ManState::Die);
    if (m_isAide)
        m_generalInfo->IsActive = false;
    else
        war.OnGeneralDead(side);
    war.SetCameraMoveTo({Position().x, 0, CameraRestZ});
    FieldSounds::Yell(*m_generalInfo);
}

void GeneralControl::EndDying() {
    WarControl& war = WarControl::Instance();
    // The death of a general loses the war for his side. An aide's only empties his place, and the
    // fight goes on.
    if (!m_isAide) return war.OnWarResult(side, false);
    (side == Side::Left ? war.m_aideLeft : war.m_aideRight) = nullptr;
    war.ReturnToFight();
}

void GeneralControl::PlayAnimationAttack() {
    m_body->Swing(isHitFront, BlowSeconds);
    // The blow lands halfway through the attack, at 0.2 of 0.4 seconds, when Step calls Strike.
    // The body gets the same time, so that the swing and the hit agree.
    m_blow.Start(BlowSeconds);
    m_attackEnd.Start(AttackSeconds);
}

void GeneralControl::PlayAnimationSpell1() {
    m_body->Cast();
}

void GeneralControl::PlayAnimationPain() {
    m_body->Flinch();
}

void GeneralControl::PlayAnimationShot1() {
    m_body->Shoot();
}
