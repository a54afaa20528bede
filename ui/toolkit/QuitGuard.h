#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"

#include <utility>

// For an editor that holds unsaved work: the next time the window is to be closed, `Ask` runs instead, and is emptied.
struct QuitGuard : Singleton<QuitGuard> {
    Callback Ask;
    // For what a failed save has left in the open pack, whichever editor is in front. It comes first.
    Callback AskAboutPack;

    // False when nobody asks.
    bool Intercept() {
        const Callback ask = std::exchange(AskAboutPack ? AskAboutPack : Ask, {});
        const bool asks = bool(ask);
        ask();
        return asks;
    }
};
