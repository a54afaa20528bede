/*
 * Runs work on other threads and its callbacks on the thread that delivers. Run lists each task in
 * g_tasks, and Deliver takes the finished ones out. No lock guards the list, so both belong on one
 * thread, while InParts keeps its futures to itself.
 */
#include "engine/Workers.h"

#include <SDL_thread.h>
#include <future>
#include <list>

namespace {

struct Task {
    std::future<void> work;
    Callback done;
};

std::list<Task> g_tasks;
bool g_waitEachFrame = false;

// SDL frees what it keeps for a thread only when the thread is its own.
void WorkAndTidy(const std::function<void()>& work) {
    struct Tidy {
        ~Tidy() { SDL_TLSCleanup(); }
    } const tidy;
    work();
}

void Deliver(bool wait) {
    std::list<Task> finished;
    for (auto next = g_tasks.begin(); next != g_tasks.end();) {
        // Steps on before the splice, which carries the node over to the other list.
        auto task = next++;
        if (wait || task->work.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
            finished.splice(finished.end(), g_tasks, task);
    }
    // The callbacks run after the search, so a `done` may call Run.
    for (Task& task : finished) {
        Guarded("worker", [&] { task.work.get(); });
        task.done();
    }
}

} // namespace

void Workers::Run(std::function<void()> work, Callback done) {
    g_tasks.push_back({std::async(std::launch::async, WorkAndTidy, std::move(work)), std::move(done)});
}

void Workers::InParts(int parts, const std::function<void(int)>& work) {
    std::vector<std::future<void>> others;
    for (int part = 1; part < parts; ++part)
        others.push_back(std::async(std::launch::async, WorkAndTidy, [&work, part] { work(part); }));
    work(0);
    for (std::future<void>& other : others) other.get();
}

void Workers::SetWaitEachFrame(bool wait) {
    g_waitEachFrame = wait;
}

void Workers::DeliverFinished() {
    Deliver(g_waitEachFrame);
}

// Loops, because a callback may have begun more work.
void Workers::WaitForAll() {
    while (!g_tasks.empty()) Deliver(true);
}
