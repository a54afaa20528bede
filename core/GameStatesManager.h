#pragma once
#include "core/Singleton.h"
#include "core/StateManager.h"

// The game's screens, changed by name so that no screen includes the next one. app/ registers them.
class GameStatesManager : public StateManager, public Singleton<GameStatesManager> {};
