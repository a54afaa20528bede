#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "world/Pointers.h"

struct WarReport;

// How the campaign reaches the screens above it; app/ fills these.
struct CampaignPorts : Singleton<CampaignPorts> {
    Handler<const std::string&> showDispatch;   // of that city
    Handler<const std::string&> sendBestFrom;   // there; only the target is asked
    Handler<const std::string&> showWarPreview; // of the war that WarControl holds, with his king's words on it
    // Of a war that he hasn't fought to its end. Calls back when he has read it.
    Handler<const WarReport&, const Callback&> showOutcome;
    Callback offerTournament;
};
