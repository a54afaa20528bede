/*
 * Hangs a marker component on an object and later answers by looking for that marker with
 * GetAbove. The player's marker outweighs the scripts' one: HasMade is false where both are found.
 */
#include "engine/Untrusted.h"

#include "engine/Object.h"

namespace {

// Counted, because mostly there is none, and scripts ask at each use of an object.
struct PlayersOwn : Component {
    static inline int s_count = 0;

    void Created() override { ++s_count; }
    void Destroyed() override { --s_count; }
};

struct ScriptsOwn : Component {};

} // namespace

void Untrusted::KeepOut(Object& object) {
    object.GetOrAdd<PlayersOwn>();
}

bool Untrusted::IsKeptFrom(const Mortal* mortal) {
    // The two cheap tests spare the cast and the search unless a marker exists and a script runs
    // on this thread.
    if (PlayersOwn::s_count == 0 || !IsRunning()) return false;
    const auto* component = dynamic_cast<const Component*>(mortal);
    const Object* object = component ? &component->Owner() : dynamic_cast<const Object*>(mortal);
    return object && object->GetAbove<PlayersOwn>();
}

void Untrusted::NoteMaker(Object& object) {
    if (IsRunning() && !object.GetAbove<ScriptsOwn>()) object.AddComponent<ScriptsOwn>();
}

bool Untrusted::HasMade(const Object& object) {
    return object.GetAbove<ScriptsOwn>() && !object.GetAbove<PlayersOwn>();
}
