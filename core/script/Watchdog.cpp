#include "core/script/Watchdog.h"

#include "core/script/Value.h"
#include "engine/Clock.h"

#include <fstream>
#include <lua.hpp>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <utility>

namespace {

// So few, because one step may compare two long texts.
constexpr int StepsBetweenLooks = 16;
// Once a script has made something so large, comparing it may take a twentieth of a second.
constexpr size_t HugeBlockBytes = 1 << 20;
constexpr int StepsBetweenLooksAfterHugeBlock = 4;
constexpr int MostTracedLevels = 12;

// Steps alone do not see the time that native functions take. Processor time, so that a busy machine stops nothing.
constexpr double UsualProcessorSeconds = 0.4;
#if __has_feature(address_sanitizer)
constexpr double MostProcessorSeconds = 25 * UsualProcessorSeconds;
constexpr bool WeighsProgram = false;
#else
constexpr double MostProcessorSeconds = UsualProcessorSeconds;
constexpr bool WeighsProgram = true;
#endif
// Loading a campaign on a slow machine is not the fault of the script that asks for it.
constexpr double MostSecondsOfOneNative = MostProcessorSeconds / 4;
// Reading the processor's clock costs a system call: short scripts never do.
constexpr double SecondsBetweenLooks = 0.01;
constexpr double MostShare = 0.5, MostDebtSeconds = 3;

double SecondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec + time.tv_nsec * 1e-9;
}

// In memory, without the files that it shares.
size_t ProgramBytes() {
    size_t all = 0, resident = 0, shared = 0;
    char buffer[128]; // or the stream would allocate its own, in the middle of any frame
    std::ifstream figures;
    figures.rdbuf()->pubsetbuf(buffer, sizeof buffer);
    figures.open("/proc/self/statm");
    figures >> all >> resident >> shared;
    return (resident - shared) * sysconf(_SC_PAGESIZE);
}

// Empty for a level that is no script function. Allocates nothing in the interpreter.
std::string PlaceAt(lua_State* lua, int level) {
    lua_Debug frame{};
    if (!lua_getstack(lua, level, &frame) || !lua_getinfo(lua, "Sl", &frame) || frame.currentline <= 0) return {};
    return std::string(frame.source + 1) + ":" + std::to_string(frame.currentline);
}

// Coroutines that it makes afterwards inherit this.
void LookEvery(int steps, lua_State* lua) {
    const auto look = [](lua_State* running, lua_Debug*) { Watchdog::Of(running).Spend(lua_gethookcount(running)); };
    lua_sethook(lua, look, LUA_MASKCOUNT, steps);
}

} // namespace

lua_State* Watchdog::NewState() {
    Running = lua_newstate(Allocate, this);
    LookEvery(StepsBetweenLooks, Running);
    return Running;
}

Watchdog& Watchdog::Of(lua_State* lua) {
    void* self = nullptr;
    lua_getallocf(lua, &self);
    return *static_cast<Watchdog*>(self);
}

void* Watchdog::Allocate(void* self, void* block, size_t oldSize, size_t newSize) {
    auto& dog = *static_cast<Watchdog*>(self);
    const size_t usedBytes = dog.m_usedBytes - oldSize + newSize;
    if (dog.m_isCapped && newSize > oldSize && (newSize > MostBytesInOneBlock || usedBytes > dog.m_allowedBytes)) {
        dog.Exceed("the script takes too much memory");
        return nullptr;
    }
    if (dog.m_isCapped && newSize >= HugeBlockBytes) LookEvery(StepsBetweenLooksAfterHugeBlock, dog.Running);
    void* moved = nullptr;
    if (newSize == 0)
        std::free(block);
    else if (!(moved = std::realloc(block, newSize)))
        return nullptr;
    dog.m_usedBytes = usedBytes;
    return moved;
}

void Watchdog::Spend(long steps) {
    Charge(steps);
    Check();
}

void Watchdog::Check() {
    if (!IsExceeded()) return;
    {
        const Lift lift(*this);
        lua_pushstring(Running, m_complaint.c_str());
    }
    lua_error(Running);
}

bool Watchdog::IsExceeded() {
    if (m_depth == 0) return false;
    CountTime(MostProcessorSeconds);
    if (m_steps > MostSteps || m_spentSeconds >= MostProcessorSeconds) Exceed("the script runs too long");
    if (m_usedBytes > m_allowedBytes) Exceed("the script takes too much memory");
    return !m_complaint.empty();
}

void Watchdog::PayForCopy(long steps) {
    Charge(steps);
    if (m_steps <= MostSteps) return;
    if (m_depth == 0) m_steps = 0; // the next reader begins afresh
    throw ScriptError("the scripts hand over too much data");
}

void Watchdog::EnterNative() {
    if (m_depth == 0)
        m_steps = 0;
    else
        CountTime(MostProcessorSeconds);
}

void Watchdog::LeaveNative() {
    if (m_depth > 0) CountTime(MostSecondsOfOneNative);
    Check();
}

void Watchdog::CountTime(double mostSeconds) {
    const double now = SecondsOf(CLOCK_MONOTONIC_COARSE);
    if (WeighsProgram && now >= m_nextWeighingSeconds) WeighProgram(now);
    if (now < m_nextLookSeconds) return;
    m_nextLookSeconds = now + SecondsBetweenLooks;
    const double former = std::exchange(m_processorClockSeconds, SecondsOf(CLOCK_THREAD_CPUTIME_ID));
    if (former <= 0) return;
    // The game's own scripts come to an end, even on a processor that is many times slower.
    const double share = ScriptPlace(Running).starts_with("Scripts/") ? 0.1 : 1;
    m_spentSeconds += share * std::min(m_processorClockSeconds - former, mostSeconds);
}

// Scripts that take nothing more may go on in a program that is too large.
void Watchdog::WeighProgram(double now) {
    constexpr size_t NoiseBytes = 1 << 20;
    m_nextWeighingSeconds = now + 2 * SecondsBetweenLooks;
    const size_t bytes = ProgramBytes();
    const bool hasGrown = bytes > m_programBytes + NoiseBytes;
    if (hasGrown || bytes < m_programBytes) m_programBytes = bytes;
    if (hasGrown && bytes > MostProgramBytes) Exceed("the script takes too much memory");
}

// In true time on both sides, so that a busy machine changes no share. A step counts at least as long as it should
// last: a game that is played without a display runs faster than any clock.
std::vector<std::string> Watchdog::Overdrawn(const std::string& file, double moreSeconds) {
    const double seconds = std::min(moreSeconds, MostProcessorSeconds) * UsualProcessorSeconds / MostProcessorSeconds;
    m_secondsOfFiles[file] += seconds;
    m_debtSeconds += seconds;
    const double steps = Time::Now(Clock::Real), now = SecondsOf(CLOCK_MONOTONIC);
    if (steps == m_countedStepSeconds && m_debtSeconds <= MostDebtSeconds) return {};
    const double lasted = std::max(steps - m_countedStepSeconds, now - m_countedSeconds);
    m_countedStepSeconds = steps, m_countedSeconds = now;
    m_debtSeconds -= MostShare * lasted;

    std::vector<std::string> worst;
    if (m_debtSeconds > MostDebtSeconds) {
        while (m_debtSeconds > 0 && !m_secondsOfFiles.empty()) {
            const auto most =
                std::ranges::max_element(m_secondsOfFiles, {}, &std::pair<const std::string, double>::second);
            if (most->second <= 0) break;
            m_debtSeconds -= most->second;
            worst.push_back(most->first);
            m_secondsOfFiles.erase(most);
        }
    }
    if (m_debtSeconds <= 0) {
        m_debtSeconds = 0;
        for (auto& [name, spent] : m_secondsOfFiles) spent = 0; // kept, or each count would allocate anew
    }
    return worst;
}

void Watchdog::Exceed(const char* what) {
    if (m_complaint.empty()) m_complaint = ScriptPlace(Running) + what + " and was stopped";
}

Watchdog::Watch::Watch(Watchdog& dog) : m_dog(dog), m_wasCapped(dog.m_isCapped) {
    dog.m_isCapped = true;
    if (dog.m_depth++ > 0) return;
    dog.m_steps = 0;
    dog.m_allowedBytes = std::min(dog.m_usedBytes + MostGrowthBytes, MostBytes);
    dog.m_nextLookSeconds = SecondsOf(CLOCK_MONOTONIC_COARSE) + SecondsBetweenLooks;
    dog.m_processorClockSeconds = dog.m_spentSeconds = 0;
    dog.m_complaint.clear();
}

Watchdog::Watch::~Watch() {
    m_dog.m_isCapped = m_wasCapped;
    if (--m_dog.m_depth == 0) m_dog.m_steps = 0;
}

std::string ScriptPlace(lua_State* lua) {
    for (int level = 0; level < MostTracedLevels; ++level)
        if (const std::string place = PlaceAt(lua, level); !place.empty()) return place + ": ";
    return {};
}

std::string ScriptTraceback(lua_State* lua, int skipped) {
    std::string lines;
    for (int level = 0; level < MostTracedLevels; ++level)
        if (const std::string place = PlaceAt(lua, level); !place.empty() && skipped-- <= 0)
            lines += "\n  from " + place;
    return lines;
}
