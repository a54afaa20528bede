#pragma once
#include "engine/Handler.h"

#include <functional>

// Work beside the main thread. It must touch no object, Ref, record or script: hand it values.
namespace Workers {

// `done` runs on the main thread, at the end of a frame. An exception in `work` is logged, and `done` still runs.
void Run(std::function<void()> work, Callback done = {});

// Calls it with 0 to parts - 1, beside each other, and returns when all are done. Also for use inside such work.
void InParts(int parts, const std::function<void(int)>& work);

// Driven by hand, each frame waits for the work that was begun in it, so that runs are alike.
void SetWaitEachFrame(bool wait);

// For the frame.
void DeliverFinished();
void WaitForAll();

} // namespace Workers
