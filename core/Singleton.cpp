/*
 * Keeps a stack of reset functions and empties it from the back.
 */
#include "core/Singleton.h"

#include <vector>

namespace {

std::vector<void (*)()>& Resets() {
    static std::vector<void (*)()> resets;
    return resets;
}

} // namespace

void RememberSingleton(void (*reset)()) {
    Resets().push_back(reset);
}

void ResetSingletons() {
    while (!Resets().empty()) {
        auto reset = Resets().back();
        // Popped before the call, so a singleton made during the reset is registered and dropped
        // too.
        Resets().pop_back();
        reset();
    }
}
