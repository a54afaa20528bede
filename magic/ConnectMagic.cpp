/*
 * Hands the magic controls to the battle as callbacks, so the battle needs to know nothing but its
 * ports; it has to run before a battle uses them.
 */
#include "magic/ConnectMagic.h"

#include "battle/BattlePorts.h"
#include "magic/MagicControl.h"
#include "magic/MagicExtendControl.h"

void ConnectMagic() {
    BattlePorts& battle = BattlePorts::Instance();
    battle.beginMagics = &MagicExtendControl::Reset;
    battle.prefetchMagics = &MagicControl::Prefetch;
    battle.castMagic = [](const std::string& id, Side side) { MagicControl::Instance().SetMagic(id, side); };
    battle.effectOf = &MagicControl::EffectOf;
    // The answer goes back through hasBegun.
    battle.trySpecialAttack = [](Side side, bool& hasBegun) {
        hasBegun = MagicExtendControl::Instance().CheckIsCanRelease(side);
    };
    battle.endMagics = [] { MagicControl::Instance().UnInitialize(); };
}
