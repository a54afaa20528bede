#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"

#include <utility>

// For whoever holds unsaved work: the next time the window is to be closed, one of these runs instead, and is emptied.
struct QuitGuard : Singleton<QuitGuard> {
    // For what a failed save has left in the open pack, whichever editor is in front.
    Callback AskAboutPack;
    Callback Ask; // an editor's
    Callback AskAboutCampaign;

    // False when nobody asks.
    bool Intercept() {
        const Callback ask = std::exchange(AskAboutPack ? AskAboutPack : Ask ? Ask : AskAboutCampaign, {});
        const bool asks = bool(ask);
        ask();
        return asks;
    }
};
