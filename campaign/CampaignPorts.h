#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "world/Pointers.h"

// How the campaign reaches the screens above it; app/ fills these.
struct CampaignPorts : Singleton<CampaignPorts> {
    Handler<const std::string&> showDispatch; // of that city
    Callback showWarPreview;                  // of the war that WarControl holds
    Callback showTournament;                  // while it is empty, none is offered

    Handler<ArmyPtr, const std::string&> offerChallenge; // the player's army has come to its gate
    Handler<const std::string&> endChallenge;            // "End" or "GameOver"
};
