/*
 * Pins down the order of what happens in one step of the scene, and what becomes of objects, jobs,
 * tweens and timers when something is hidden, destroyed, reset or thrown in the middle of it.
 * Small components and coroutines append words to a string that the test owns. Comparing the whole
 * string shows a call that is missing, doubled or out of turn. The clocks move by steps of a
 * thirtieth of a second, so the tests can count frames instead of waiting.
 */
#include "engine/Frame.h"
#include "core/Singleton.h"
#include "core/TimerManager.h"
#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/Tween.h"
#include "engine/Workers.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/Support.h"

#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Writes down each call it gets. It keeps a reference to the test's string, so the string has to
// outlive the component, including its Destroyed call.
struct Witness : Component {
    explicit Witness(std::string& calls) : calls(calls) {}
    void Created() override { calls += "created "; }
    void Started() override { calls += "started "; }
    void Step() override { calls += "step "; }
    void LateStep() override { calls += "late "; }
    void Destroyed() override { calls += "destroyed "; }
    void Note() { calls += "note "; }
    std::string& calls;
};

struct Thrower : Component {
    void Step() override { throw std::runtime_error("out of arrows"); }
};

// Runs a test's own code from inside the scene's calls, to change the scene while it is being
// walked through.
struct Meddler : Component {
    Meddler(Handler<bool> onActive, Callback onDestroyed) : onActive(onActive), onDestroyed(onDestroyed) {}
    void ActiveChanged(bool active) override { onActive(active); }
    void Destroyed() override { onDestroyed(); }
    Handler<bool> onActive;
    Callback onDestroyed;
};

Object& WhenShownOrHidden(Object& object, Handler<bool> call) {
    return object.AddComponent<Meddler>(call, nullptr).Owner();
}

Object& WhenDestroyed(Object& object, Callback call) {
    return object.AddComponent<Meddler>(nullptr, call).Owner();
}

// The parameter is taken by value and so lives in the coroutine's frame. The pointer's use count
// therefore tells whether the frame still exists, and a value of -1 tells that the job went on
// after its pause.
Job Holding(std::shared_ptr<int> held, Pause pause) {
    co_await pause;
    *held = -1;
}

Job After(Pause pause, std::string* calls, std::string word) {
    co_await pause;
    *calls += word;
}

// The error is thrown on a worker's thread and comes out of the co_await in the job.
Job Failing() {
    co_await InWorker([] { throw std::runtime_error("disk full"); });
}

// The first failure is caught and its text noted. The second leaves the job, so the words after it
// must not appear.
Job Catching(std::string* calls) {
    try {
        co_await Failing();
    } catch (const std::exception& error) {
        *calls += error.what();
    }
    co_await Failing();
    *calls += " not reached";
}

} // namespace

TEST(Frame, RunsItsStagesInOrder) {
    std::string calls;
    auto& object = Object::Create("a");
    object.AddComponent<Witness>(calls);
    // The calls are registered in another order than the one they must run in, so the expected
    // string cannot come about by mere order of adding.
    TimerManager::Instance().WaitForSeconds(0, [&] { calls += "timer "; });
    StartJob(object, After(EndOfFrame(), &calls, "end "));
    StartTween(object, {.done = [&] { calls += "tween "; }});
    StartJob(object, After(NextFrame(), &calls, "job "));
    Frame::Step({[&] { calls += "input "; }, [&] { calls += "draw "; }});
    object.Destroy();
    EXPECT_EQ(calls, "created input started timer step job tween late draw end destroyed ");
}

TEST(Frame, DestroyingTakesEverythingAlong) {
    std::string calls;
    Ref<Object> parent = Object::Create("parent");
    Ref<Witness> witness = Object::Create("child", parent).AddComponent<Witness>(calls);
    // A handler bound to a component's method follows the component's life: it turns empty when
    // the component is destroyed, and the endless timer below then has nothing to call.
    Callback handler(witness.Get(), &Witness::Note);
    EXPECT_EQ(handler, Callback(witness.Get(), &Witness::Note));
    TimerManager::Instance().AddTimer(0, -1, false, handler);
    StartJob(witness, After(NextFrame(), &calls, "job "));
    StartTween(witness, {.done = [&] { calls += "tween "; }});

    parent->Destroy();
    EXPECT_FALSE(parent || witness || handler);
    RunFrames(2);
    // New objects might take up the place of the dead ones in memory. The old references must stay
    // empty even then.
    Object::Create("heir").AddComponent<Component>();
    EXPECT_FALSE(parent || witness);
    EXPECT_ANY_THROW(witness->Note());
    EXPECT_EQ(calls, "created destroyed ");
}

TEST(Frame, HiddenObjectsWaitWithTheirStart) {
    std::string calls;
    auto& parent = Object::Create("parent");
    Object::Create("child", parent).AddComponent<Witness>(calls);
    // The child is hidden through its parent before its first frame. It was created at once, but
    // its start waits until it is shown.
    parent.SetActive(false);
    RunFrames(2);
    EXPECT_EQ(calls, "created ");
    parent.SetActive(true);
    RunFrames(1);
    parent.Destroy();
    EXPECT_EQ(calls, "created started step late destroyed ");
}

TEST(Frame, NothingIsDrawnBeforeItsStart) {
    std::string calls;
    auto& object = Object::Create("a");
    const auto add = [&] { object.AddComponent<Witness>(calls); };
    // This adds a component after the stage of the steps, and the next line adds one after the
    // drawing. Both are started within the same frame, the first of them before the drawing, but
    // neither is stepped in it.
    StartTween(object, {.done = add});
    TimerManager::Instance().WaitForEndOfFrame(add);
    Frame::Step({.draw = [&] { calls += "draw "; }});
    EXPECT_EQ(std::string(calls), "created started draw created started ");
    object.Destroy();
}

TEST(Frame, HidingReachesAllWhateverItsCallsDo) {
    auto& parent = Object::Create("parent");
    auto& fleeting = Object::Create("fleeting", parent);
    // The object destroys itself while its parent is telling the children that they are hidden.
    // Its sibling must still be reached.
    WhenShownOrHidden(fleeting, [&] { fleeting.Destroy(); });
    auto& next = Object::Create("next", parent);
    parent.SetActive(false);
    EXPECT_FALSE(next.ActiveInTree());

    std::string heard;
    // When the parent is shown, the first listener hides the object again. The second has then
    // missed the showing, so it must hear of neither change.
    WhenShownOrHidden(next, [&] { next.SetActive(false); });
    WhenShownOrHidden(next, [&](bool active) { heard += active ? "shown " : "hidden "; });
    parent.SetActive(true);
    EXPECT_EQ(heard, "") << "it was hidden again before its turn";
}

TEST(Frame, DestroyingEndsEachComponentOnceWhateverItsCallsDo) {
    std::string calls;
    auto& parent = Object::Create("parent");
    // Destroying the child calls for the parent's end, which comes back to the child while it is
    // still ending. The child's components must not be ended a second time for that.
    auto& child = WhenDestroyed(Object::Create("child", parent), [&] { parent.Destroy(); });
    WhenDestroyed(child, [&] { calls += "second "; });
    WhenDestroyed(Object::Create("grandchild", child),
                  [&] { WhenDestroyed(Object::Create("latecomer", child), [&] { calls += "latecomer "; }); });
    child.Destroy();
    EXPECT_EQ(calls, "second latecomer ");
    EXPECT_THAT(Scene::Roots(), testing::IsEmpty());
}

TEST(Frame, OnlyWhatHasNotBegunToEndCanBeRescued) {
    auto& parent = Object::Create("parent");
    Ref<Object> first = Object::Create("first", parent), second = Object::Create("second", parent);
    // While the first child ends, the second has not begun to and can be moved out to the roots.
    // The first can no longer be moved.
    WhenDestroyed(*first, [&] {
        second->SetParent({});
        EXPECT_ANY_THROW(first->SetParent({}));
    });
    parent.Destroy();
    EXPECT_TRUE(second && !first);
    // A reference to a dead object is refused as a parent. It is not taken for the empty one,
    // which would make a root.
    EXPECT_ANY_THROW(Object::Create("orphan", first));
    EXPECT_ANY_THROW(second->SetParent(first));
    second->Destroy();
    EXPECT_THAT(Scene::Roots(), testing::IsEmpty());
}

TEST(Frame, ResetLeavesNothingRunning) {
    // Without the wait in each frame, the worker's job may still be running when the reset begins,
    // so the reset itself has to wait for it.
    Workers::SetWaitEachFrame(false);
    const auto held = std::make_shared<int>();
    // The owner is no part of the scene and outlives the reset, so its job and tween do not end by
    // the death of their owner. The reset has to drop them itself.
    Mortal outsider;
    StartJob(outsider, Holding(held, Seconds(9, Clock::Real)));
    StartTween(outsider, {.seconds = 9, .done = [held] {}});
    WhenDestroyed(Object::Create("a"), [held] {
        // Destroying "a" starts work in the middle of the reset, and the callback of that work
        // creates a new object. Both must be dealt with before Reset returns.
        Workers::Run([] { std::this_thread::sleep_for(std::chrono::milliseconds(20)); },
                     [held] { *held = 1, Object::Create("b"); });
    });
    Frame::Reset();
    Workers::SetWaitEachFrame(true);
    // The 1 comes from the worker's callback; a job that was resumed would have left -1. The count
    // of 1 shows that the job, the tween and the worker have let go of their copies.
    EXPECT_EQ(*held, 1);
    EXPECT_EQ(held.use_count(), 1);
    EXPECT_THAT(Scene::Roots(), testing::IsEmpty());
}

TEST(Handler, KeepsItsStateAndItsFunctionThroughACall) {
    int seen = 0;
    // The long string makes each copy of the function allocate. No allocation during the call
    // means that the function is run in place, and the count reaching 2 means that its state is
    // kept.
    Callback count = [&seen, calls = 0, ballast = std::string(99, 'x')]() mutable { seen = ++calls; };
    count();
    EXPECT_EQ(CountAllocations(std::cref(count)), 0);
    EXPECT_EQ(seen, 2);

    auto held = std::make_shared<int>();
    const std::weak_ptr<int> watch = held;
    count = [&count, watch, held = std::move(held)] {
        // The function drops itself while it runs. What it holds must live until the call returns,
        // and no longer.
        count = nullptr;
        EXPECT_FALSE(watch.expired());
    };
    count();
    EXPECT_TRUE(watch.expired());
}

TEST(Frame, AnExceptionEndsOnlyItsOwnCall) {
    std::string calls;
    auto& archer = Object::Create("archer");
    // The thrower is added first, so its error comes before the witness has its turn in the same
    // step.
    archer.AddComponent<Thrower>();
    archer.AddComponent<Witness>(calls);
    RunFrames(1);
    archer.Destroy();
    EXPECT_THAT(calls, HasSubstr("step late"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Thrower on \"archer\": out of arrows")));
}

TEST(Frame, OnlyMoversAreBlended) {
    auto& object = Object::Create("a");
    object.MoveTo({10});
    // A move is drawn between the old place and the new one, here halfway from 0 to 10. A position
    // that is set is a jump and is shown at once, and a step ends the blending of a move.
    EXPECT_EQ(object.DrawnPosition(0.5f).x, 5);
    object.SetPosition({20});
    EXPECT_EQ(object.DrawnPosition(0.5f).x, 20);
    object.MoveTo({30});
    RunFrames(1);
    EXPECT_EQ(object.DrawnPosition(0.5f).x, 30);
}

TEST(Job, WaitsOnTheClockThatItNames) {
    std::string calls;
    auto& owner = Object::Create("a");
    StartJob(owner, After(Seconds(1, Clock::Game), &calls, "game "));
    StartJob(owner, After(Seconds(1, Clock::Real), &calls, "real "));
    StartJob(owner, After(Seconds(1, Clock::Real), &calls, "stopped ")).Stop();
    Time::SetScale(0);
    // With the scale at 0 the game's clock stands still. The real one reaches its second with the
    // 30th step, and at double scale the game's second takes 15.
    RunFrames(29);
    EXPECT_EQ(calls, "");
    RunFrames(1);
    EXPECT_EQ(calls, "real ");
    Time::SetScale(2);
    RunFrames(15);
    EXPECT_EQ(calls, "real game ");
}

TEST(Job, FailuresTravelFromWorkersAndInnerJobs) {
    std::string calls;
    RunningJob job = StartJob(Object::Create("a"), Catching(&calls));
    RunFrames(2);
    EXPECT_EQ(calls, "disk full");
    EXPECT_FALSE(job.IsRunning());
    EXPECT_THAT(TakeErrors(), ElementsAre("job: disk full"));
    // Run at once there is no owner and no log in between: the second failure reaches the caller.
    EXPECT_THROW(RunAtOnce(Catching(&calls)), std::runtime_error);
}

TEST(Job, KeepsItsLocalsForAWorkerThatOutlivesTheOwner) {
    Workers::SetWaitEachFrame(false);
    const auto held = std::make_shared<int>();
    std::atomic<bool> mayEnd = false;
    auto& owner = Object::Create("a");
    // The worker reads the flag by reference, so it has to end before this test does.
    StartJob(owner, Holding(held, InWorker([&] { mayEnd.wait(false); })));
    owner.Destroy();
    RunFrames(2);
    // One count is the test's own, the other belongs to the coroutine's frame, which is kept
    // although its owner is gone because the worker still uses it.
    EXPECT_EQ(held.use_count(), 2);
    mayEnd = true;
    mayEnd.notify_one();
    Workers::SetWaitEachFrame(true);
    RunFrames(1);
    EXPECT_EQ(held.use_count(), 1);
    EXPECT_EQ(*held, 0) << "it does not go on";
}

TEST(Tween, EndsExactlyAndCallsBackOnce) {
    float value = -1;
    int ends = 0;
    StartTween(
        Object::Create("a"),
        {.seconds = 0.25f, .ease = Ease::OutCubic, .apply = [&](float s) { value = s; }, .done = [&] { ++ends; }});
    EXPECT_EQ(value, 0);
    RunFrames(4);
    // Four steps are 0.133 of 0.25 seconds, or 0.533 of the way, and 1 - (1 - 0.533)^3 = 0.898.
    // The end at 7.5 steps falls between two, yet the last value must be exactly 1.
    EXPECT_NEAR(value, 0.898, 0.001);
    RunFrames(10);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(ends, 1);
}

TEST(Timers, FireAsOftenAsAsked) {
    struct Case {
        int loop;
        bool scaled;
        int calls;
    };
    Time::SetScale(2);
    // A loop of 0 fires once just like 1, and -1 goes on until it is stopped. At double scale the
    // scaled timer fires ten times in the same span, and the extra 0.1 second keeps the last
    // firing clear of rounding.
    for (auto [loop, scaled, expected] :
         {Case{0, false, 1}, {1, false, 1}, {3, false, 3}, {-1, false, 5}, {-1, true, 10}}) {
        int calls = 0;
        auto timer = TimerManager::Instance().AddTimer(1, loop, scaled, [&] { ++calls; });
        RunSeconds(5.1f);
        TimerManager::Instance().Stop(timer);
        EXPECT_EQ(calls, expected) << "loop " << loop;
    }
}

TEST(Timers, CountFromTheEndOfTheStepThatAddsThem) {
    auto& timers = TimerManager::Instance();
    bool fired = false;
    // A timer of 0.1 second takes three steps. The step that adds it does not count, so it fires
    // in the third one after.
    Frame::Step({[&] { timers.WaitForSeconds(0.1f, [&] { fired = true; }); }});
    RunFrames(2);
    EXPECT_FALSE(fired);
    RunFrames(1);
    EXPECT_TRUE(fired);
}

TEST(Timers, SurviveWhatTheirCallsDo) {
    auto& timers = TimerManager::Instance();
    std::string calls;
    timers.WaitForSeconds(0, [&] { calls += "dropped "; });
    // The timer added before this one must not fire, so this one has to be called first and take
    // it off the list. The timer it adds after clearing must survive and wait for the next frame.
    timers.WaitForSeconds(0, [&] {
        timers.UnInitialize();
        timers.WaitForSeconds(0, [&] { calls += "next frame"; });
    });
    timers.AddTimer(0, -1, false, [] { throw std::runtime_error("once"); });
    RunFrames(1);
    EXPECT_EQ(calls, "");
    RunFrames(3);
    EXPECT_EQ(calls, "next frame");
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("once")));
}

TEST(Frame, ARunWithStallsReachesTheSameStateAsOneWithout) {
    // The step in which a timer fires and the clock's reading then, with the wall's time going by in such leaps.
    const auto run = [](std::vector<double> leaps) {
        // Both runs must begin with fresh clocks and timers, or the second would go on from the
        // first one's step count.
        Frame::Reset();
        ResetSingletons();
        std::optional<std::pair<long, double>> fired;
        TimerManager::Instance().WaitForSeconds(0.7f, [&] { fired = {Time::StepCount(), Time::Now(Clock::Game)}; });
        double now = 0;
        Frame::Pace pace(now);
        for (size_t frame = 0; !fired; now += leaps[frame++ % leaps.size()]) {
            const int due = pace.TakeDue(now);
            // After a stall such as the 2.5 seconds, at most three steps are made up for. The game
            // falls behind the wall's time, but its own steps and clock stay the same.
            EXPECT_LE(due, 3);
            RunFrames(due);
        }
        return *fired;
    };
    EXPECT_EQ(run({0.016}), run({0.004, 0.09, 0.016, 2.5}));
}

TEST(Frame, ThePaceIsThirtyStepsASecond) {
    Frame::Pace pace(0);
    int steps = 0;
    // A reading of 7 ms is shorter than a step, so what is left over has to be carried on to the
    // next reading.
    for (double now = 0; now < 10; now += 0.007) steps += pace.TakeDue(now);
    EXPECT_NEAR(steps, 300, 1);
}
