/*
 * Runs work on a worker while a second job passes on its reports.
 */
#include "core/WorkWithProgress.h"

namespace {

// Ends with the job that it belongs to.
struct Watcher : Mortal {
    // Atomic, as the worker writes it while the main thread reads.
    std::atomic<float> share = 0;

    Job Tell(Handler<float> onProgress) {
        while (true) {
            onProgress(share);
            co_await NextFrame();
        }
    }
};

} // namespace

Job WorkWithProgress(std::function<void(const ReportProgress&)> work, Handler<float> onProgress) {
    Watcher watcher;
    RunningJob telling = StartJob(&watcher, watcher.Tell(onProgress));
    co_await InWorker([&] { work([&](float share) { watcher.share = share; }); });
    // Stopped first, so no older share follows the final 1.
    telling.Stop();
    onProgress(1);
}
