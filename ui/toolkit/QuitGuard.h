#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"

// For an editor that holds unsaved work: the next time the window is to be closed, `Ask` runs instead, and is emptied.
struct QuitGuard : Singleton<QuitGuard> {
    Callback Ask;
};
