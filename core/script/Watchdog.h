#pragma once
#include "engine/Untrusted.h"

#include <cstddef>
#include <map>
#include <string>
#include <vector>

struct lua_State;

// Stops a script that runs or grows without end. The limits count from the moment that the program calls a script
// until that call returns, with all that it calls on the way. A limit that is exceeded stays so until then: whatever
// catches errors must call Check afterwards.
class Watchdog {
public:
    static constexpr long MostSteps = 30'000'000;
    static constexpr size_t MostBytesInOneBlock = 4 << 20; // a text, or a table of 260,000 items
    static constexpr size_t MostGrowthBytes = 32 << 20;
    static constexpr size_t MostBytes = 256 << 20; // of all scripts together

    // What scripts put into the game's lists, texts and objects is in none of these: it shows in the program's size.
    static constexpr size_t MostProgramBytes = 1536 << 20;
    // Of a text or a list that a script hands to the game. Some rules take the square of a list's length.
    static constexpr size_t LongestTextBytes = 64 << 10, MostItems = 10'000;

    // A new interpreter under this watchdog, which must outlive it.
    lua_State* NewState();
    static Watchdog& Of(lua_State* lua);

    // The coroutine that runs, else the main thread: whoever works on a stack uses this one's.
    lua_State* Running = nullptr;

    // These two raise the script's error.
    void Spend(long steps);
    void Check();
    // Raises nothing; the next Check will.
    void Charge(long steps) { m_steps += steps; }
    // For native code that copies a script's data, also after the script has returned: one long text may stand in a
    // table many thousand times. Throws ScriptError.
    void PayForCopy(long steps);
    // Around a native function. The second is a Check.
    void EnterNative();
    void LeaveNative();
    bool IsExceeded();
    const std::string& Complaint() const { return m_complaint; }
    size_t UsedBytes() const { return m_usedBytes; }

    // Around a call of a script.
    class Watch {
    public:
        explicit Watch(Watchdog& dog);
        ~Watch();
        bool IsOutermost() const { return m_dog.m_depth == 1; }

    private:
        Untrusted m_untrusted;
        Watchdog& m_dog;
        bool m_wasCapped;
    };

    // Scripts may take half of the time, and for some seconds more. Answers the files that have to stop
    // then, those that took the most; mostly none.
    std::vector<std::string> Overdrawn(const std::string& file, double moreSeconds);

    // Around native code that a script calls. It is refused no memory, so that no script error unwinds it.
    class Lift {
    public:
        explicit Lift(Watchdog& dog) : m_dog(dog), m_wasCapped(dog.m_isCapped) { dog.m_isCapped = false; }
        ~Lift() { m_dog.m_isCapped = m_wasCapped; }

    private:
        Watchdog& m_dog;
        bool m_wasCapped;
    };

private:
    static void* Allocate(void* self, void* block, size_t oldSize, size_t newSize);
    void CountTime(double mostSeconds);
    void WeighProgram(double now);
    void Exceed(const char* what);

    int m_depth = 0;
    bool m_isCapped = false;
    long m_steps = 0;
    size_t m_usedBytes = 0, m_allowedBytes = 0;
    double m_nextLookSeconds = 0, m_processorClockSeconds = 0, m_spentSeconds = 0;
    double m_nextWeighingSeconds = 0;
    size_t m_programBytes = 0;
    std::map<std::string, double> m_secondsOfFiles; // since all of them last kept to their share
    double m_debtSeconds = 0, m_countedStepSeconds = 0, m_countedSeconds = 0;
    std::string m_complaint;
};

// "file:line: " of the innermost script function; empty when none runs.
std::string ScriptPlace(lua_State* lua);
// One line for each of the innermost script functions, each beginning with a line break.
std::string ScriptTraceback(lua_State* lua, int skipped = 0);
