#pragma once
#include "engine/Handler.h"
#include "engine/Job.h"

// Tells the share of a work that is done, 0 to 1.
using ReportProgress = std::function<void(float)>;

// Like InWorker, for work that the player watches: `onProgress` hears the latest report each frame, on the main
// thread, and 1 at the end. When the job is stopped the work runs on to its end.
Job WorkWithProgress(std::function<void(const ReportProgress&)> work, Handler<float> onProgress);
