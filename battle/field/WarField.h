#pragma once
#include "battle/rules/Grid.h"
#include "battle/rules/MagicEffect.h"
#include "core/OrderedMap.h"

#include <string>
#include <vector>

class GeneralControl;
class SoldierControl;
struct DataMagic;
using Soldiers = std::vector<Ref<SoldierControl>>;

constexpr float DuelUnits = 200; // generals so near each other are left room

// The visit may take the soldier out of the list.
template<class F> void Walk(const Soldiers& soldiers, F visit) {
    for (size_t i = 0; i < soldiers.size();) {
        const Ref<SoldierControl> soldier = soldiers[i];
        if (SoldierControl* man = soldier.Get()) visit(*man);
        i += i < soldiers.size() && soldiers[i] == soldier;
    }
}

// The men of a battle, where they stand, and whom a blow hits. WarControl is one.
class WarField {
public:
    Ref<GeneralControl> leftGeneral, rightGeneral;
    Ref<GeneralControl> m_aideLeft, m_aideRight; // mostly none
    // Who still fights. Hurting a soldier may take him out of the list: use Walk to do that.
    Soldiers leftSoliders, rightSoliders;
    // The outermost columns that the two sides hold.
    int soliderMinPosLeft = 0, soliderMaxPosRight = 0;
    // Of the spell under way: the soldiers that it has hit, and how many there were. Whoever casts sets them.
    int m_hitSoldier = 0, m_maxSoldier = 0;
    std::string SpellName; // of the magic that strikes now, or has struck last

    // Throws between battles.
    GeneralControl& GeneralOf(Side side) const;
    Ref<GeneralControl> AideOf(Side side) const { return side == Side::Left ? m_aideLeft : m_aideRight; }
    Soldiers& SoldiersOf(Side side) { return side == Side::Left ? leftSoliders : rightSoliders; }
    const Soldiers& SoldiersOf(Side side) const { return side == Side::Left ? leftSoliders : rightSoliders; }

    // A new soldier joins his side, and then one of its blocks.
    void AddSolider(Side side, Ref<SoldierControl> soldier);
    void AddFrontSolider(Side side, Ref<SoldierControl> soldier) { m_front[side].push_back(soldier); }
    void AddBackSolider(Side side, Ref<SoldierControl> soldier) { m_back[side].push_back(soldier); }
    // His general has one man less.
    void RemoveSolider(Ref<SoldierControl> soldier);
    Ref<SoldierControl> GetRandomSolider(Side side) const; // may be none
    Vec3 GetArmyCentrePoint(Side side) const;              // the general's place if he is alone
    std::vector<Vec3> GetSoldierPoints(Side side) const;
    // They stand still for five seconds.
    void SetSoldierMagicLock(Side side);
    void CheckArmyMorale(Side side);

    // The foremost soldiers of the two have come upon each other.
    bool HaveMet() const;
    // Neither general has ordered the charge yet.
    bool DoBothWait() const;
    // Its general waits, and the enemy's comes for him.
    bool IsInDanger(Side side) const;
    // The middle between two generals who meet; none while they have nothing to do with each other.
    std::optional<float> DuelX() const;

    // Where the side has most to see: its general if he fights, else where most of its men do. While nobody does, its
    // middle, or the general if he is ahead of that, and whoever is coming, if both can be seen at once. While both
    // armies wait, their front ranks stand for them.
    // seenShare: WarSceneView::SeenShare.
    float FocusX(Side side, float seenShare) const;
    // Who looks there sees nobody.
    bool IsDeserted(float x, float seenShare) const;

    const MagicEffect& EffectOf(const DataMagic& magic) const;
    // False while nobody is near enough for one that works around its caster, or he lacks no men whom it could call.
    bool WouldWork(const MagicEffect& effect, Side caster) const;

    // As the last step left it.
    const Grid& Cells() const { return m_grid; }

    // side: who strikes. dir: towards which end. range: cells. All answer whether an enemy stood there.
    bool OnGenenralHitChecking(Side side, int damage, Side dir, int range, int xPos, int yPos);
    bool OnSoliderHitChecking(Side side, const std::string& force, Side dir, int range, int xPos, int yPos);
    // A square of this width around the place.
    bool OnMagicHitChecking(Side side, int gDamage, Vec3 pos, int region, bool isFire = false);
    // The rectangle's y and height run along z.
    bool OnMagicHitChecking(Side side, int gDamage, Rect region, bool isFire = false);

protected:
    // One step of everybody, then the grid anew.
    void UpdateMen();
    void Retarget();
    void ClearField();

    PerSide<Soldiers> m_front, m_back;

private:
    struct Blow;

    float FrontX(Side side) const;
    bool Strike(const Blow& blow, Span span);
    bool CheckDamage(const Blow& blow, Span span);
    void RebuildGrid();
    void ChooseTarget(SoldierControl& soldier) const;
    void PreferNearGeneral(SoldierControl& soldier) const;

    mutable OrderedMap<std::string, MagicEffect> m_effects; // by magic, as far as anybody has asked
    Grid m_grid;
    PerSide<int> m_checksToFlight;
};
