#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "world/Pointers.h"

// What the rules tell the world map. It listens while it is shown.
struct MapEvents : Singleton<MapEvents> {
    Handler<const std::string&> cityChangedHands;
    Handler<ArmyPtr> armyChangedHands;
    Handler<ArmyPtr> armyGone; // it has left the registry
};
