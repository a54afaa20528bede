#pragma once
#include "battle/rules/MagicEffect.h"
#include "battle/rules/Side.h"
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "world/Pointers.h"

#include <functional>

struct WarHandover;

// How a battle reaches the rooms above it; app/ fills these. It is fought to its end whichever of them are empty.
struct BattlePorts : Singleton<BattlePorts> {
    using Text = const std::string&;

    // Strategists, in the order of one battle.
    Callback beginSkills;    // the two generals have been named
    Callback announceSkills; // ends in WarControl::EnterWarScene
    Callback updateSkills, endSkills;

    // Magic.
    Callback beginMagics; // the two generals have been named
    Callback prefetchMagics;
    Handler<Text, Side> castMagic;
    std::function<MagicEffect(Text)> effectOf = [](Text) { return MagicEffect(); };
    Handler<Side, bool&> trySpecialAttack; // sets the flag when one has begun instead of the blow
    Callback endMagics;

    // The display.
    Callback prefetchDisplay, showDisplay, destroyDisplay;
    Handler<Text, Text, Callback, bool> say; // a general, his line, what follows, whether it closes by itself
    Handler<Text, Side> showCutIn;           // of the general who orders the charge
    Handler<Text> showBanner;                // of a magic or a special attack

    // Who takes what has come of it.
    Handler<WarHandover&> battleOver; // to be applied to its generals; not after a duel
    Handler<WarHandover&> warOver;    // to be settled
    Handler<int> tournamentMatchOver; // WarResult
    Callback tournamentOver;
    Handler<bool> courtshipDuelOver; // whether the player won
};
