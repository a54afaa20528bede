/*
 * Hands out the world held by GamePublic's instance as the current one.
 */
#include "world/World.h"

#include "world/GamePublic.h"

World& World::Current() {
    return GamePublic::Instance();
}
