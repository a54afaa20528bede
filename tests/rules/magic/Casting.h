#pragma once
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "core/Random.h"
#include "magic/ConnectMagic.h"
#include "magic/MagicControl.h"
#include "tests/play/Battlefield.h"
#include "tests/rules/world/Realm.h"

// A running battle between equals, in which nobody acts by himself: only frames pass, not the battle's own steps.
class Casting : public testing::Test {
protected:
    static constexpr int FullHP = 1000, FullMP = 200;

    Casting() {
        BeginRealEra(1);
        ConnectMagic();
        Game().IsSeckill = false;
    }

    // The other side's general stands in the middle of the field, amid his men; the caster's have all fallen.
    void Begin(Side caster, int enemyMen, float distance = 500, const std::string& aide = {}) {
        m_side = caster;
        BeginBattle({.left = "廉颇", .right = "白起", .men = 0, .aide = aide});
        SkipOpening();
        for (GeneralInfo* general : {&Own(), &Enemy()}) {
            general->Intellect = general->Strength = 80;
            general->BaseHP = FullHP, general->BaseMP = FullMP, general->SoldierMax = 100;
            general->SetCurHP(FullHP), general->SetCurMP(FullMP), general->SetMorale(50);
        }
        Caster().SetPosition({-Forward(caster) * distance, 0, 0});
        Target().SetPosition({});
        Enemy().SetSoldierCur(enemyMen);
        for (int i = 0; i < enemyMen; ++i) {
            const Vec3 place{-135.0f + 30 * (i % 10), 0, -135.0f + 30 * (i / 10)};
            War().AddSolider(Other(caster), SoldierControl::Make(Enemy().UseForce, Other(caster), place, false));
        }
    }

    void Cast(const std::string& id) const { MagicControl::Instance().SetMagic(id, m_side); }
    // The facts a second after his magic or special attack has ended. If it is held, then after each of its steps, and
    // once for longer than any lasts.
    std::string FactsAfterwards(bool isHeld) const {
        int step = 0;
        for (; War().Phase() == WarPhase::Magic || Caster().State() == ManState::MagicExtend; ++step) {
            RunFrames(1);
            if (!isHeld) continue;
            War().SetIsPause(true);
            Random::Looks() = Random(step); // what is only seen goes on
            RunFrames(step == 20 ? 300 : step % 4);
            War().SetIsPause(false);
        }
        RunSeconds(1);
        return std::to_string(step) + " steps, " + BattleFacts();
    }
    // The seconds until the battle is given back.
    static float AwaitEnd() {
        int steps = 0;
        for (; War().Phase() == WarPhase::Magic && steps < 60 * 30; ++steps) RunFrames(1);
        return steps / 30.0f;
    }

    static WarControl& War() { return WarControl::Instance(); }
    GeneralControl& Caster() const { return War().GeneralOf(m_side); }
    GeneralControl& Target() const { return War().GeneralOf(Other(m_side)); }
    GeneralInfo& Own() const { return *Caster().m_generalInfo; }
    GeneralInfo& Enemy() const { return *Target().m_generalInfo; }
    int Damage() const { return FullHP - Enemy().CurHP(); }

    template<class T> static int CountBelow(const Object& object = War().m_warScene->Owner()) {
        int count = object.Get<T>() != nullptr;
        for (const Object* child : object.Children()) count += CountBelow<T>(*child);
        return count;
    }

private:
    Side m_side = Side::Right;
};
