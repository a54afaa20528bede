#pragma once
#include "battle/rules/WarHandover.h"
#include "core/Singleton.h"

// The war that was handed over, and the field battle that is being fought in it.
class WarControl : public WarHandover, public Singleton<WarControl> {};
