/*
 * Runs scripts that hog time, memory or stack through Evaluate, and checks that each ends in an
 * error soon and that the next script still runs. Further tests look for ways out of the sandbox
 * and compare its functions and patterns with those of a plain Lua interpreter. Evaluate gives
 * errors back as text, so they are matched like answers. The scripts share one ScriptRuntime: what
 * they leave in globals stays and takes up memory until ForgetScripts is called.
 */
#include "core/Random.h"
#include "tests/rules/Support.h"
#include "tests/rules/core/Scripts.h"

#include <lua.hpp>

#include <ctime>

using testing::HasSubstr;
using testing::StartsWith;

namespace {

#if __has_feature(address_sanitizer)
// The address sanitizer slows everything down, so the same scripts get more time under it.
constexpr double MostStoppingSeconds = 20;
#else
constexpr double MostStoppingSeconds = 1;
#endif

// Where fresh memory is slow to come by, a hog meets either limit first.
constexpr const char *TooLong = "runs too long", *TooLarge = "too much memory", *Stopped = "was stopped";

// The source must be a single line, because the test expects the error at test.lua:1. The
// complaint is a part of that error's text.
struct Attack {
    const char *name, *source, *complaint;
};

// GoogleTest finds this by the argument's type and names a failing case with it, instead of
// dumping the struct's bytes.
void PrintTo(const Attack& attack, std::ostream* out) {
    *out << attack.name;
}

// Several entries spread their work over pieces that are short on their own. TreeOfShortCoroutines
// starts two coroutines at each of some 60 levels, which makes about 2^60 of them, so time has to
// be counted over the whole run and not for each coroutine. Those with pcall or xpcall check that
// a script can't catch the stop and go on: LoopInPcall would otherwise start its inner loop again
// forever. Others stay inside one native call, such as a pattern match, where no Lua instruction
// runs that could be counted.
const Attack Attacks[] = {
    {"Loop", "while true do end", TooLong},
    {"NativeFunctionOverASparseTable",
     "local t = {} for i = 29, 0, -1 do t[2 ^ i] = 1 end t[3] = 1 while true do table.foreachi(t, math.randomseed) end",
     TooLong},
    {"TailCalls", "local function f() return f() end f()", TooLong},
    {"LoopInPcall", "while true do pcall(function() while true do end end) end", TooLong},
    {"PcallAtTheEnd", "return pcall(function() while true do end end)", TooLong},
    {"LoopInErrorHandler", "local function f() while true do end end xpcall(f, f)", TooLong},
    {"LoopInCoroutines", "while true do coroutine.resume(coroutine.create(function() while true do end end)) end",
     TooLong},
    {"TreeOfShortCoroutines",
     "local w = coroutine.wrap local function f(n) if n < 60 then w(f)(n + 1) w(f)(n + 1) end end f(0)", TooLong},
    {"LoopInMetamethod", "return setmetatable({}, { __index = function() while true do end end }).x", TooLong},
    {"LoopOverNatives", "while true do local v = Vector3(1, 2, 3) + Vector3.one end", TooLong},
    {"LoopOverCollections", "local t = {} for i = 1, 2e5 do t[i] = {} end while true do collectgarbage() end", TooLong},
    {"ComparingLongTexts",
     "local a = ('\\0'):rep(4e6) local b = a .. 'x' while true do local _ = a < b or a < b, a <= b and a <= b and a <= "
     "b and a <= b and a <= b and a <= b end",
     TooLong},
    {"SortingLongTexts",
     "local a, t = ('\\0'):rep(4e6), {} local b = a .. 'x' for i = 1, 1e4 do t[i] = i % 2 == 0 and a or b end "
     "table.sort(t)",
     TooLong},
    {"SortWithoutOrder", "table.sort({ 1, 2, 3, 4, 5 }, function() return true end)", "invalid order"},
    {"RepeatingNothing", "while true do (''):rep(2^31 - 1) end", TooLong},
    {"InsertingFarAhead", "table.insert({}, -2^31 + 1, 1)", TooLong},
    {"BacktrackingFind", "('a'):rep(50):find(('a*'):rep(50) .. 'b')", TooLong},
    {"BacktrackingMatch", "string.match(('a'):rep(40), ('a?'):rep(40) .. ('a'):rep(40) .. 'b')", TooLong},
    {"BacktrackingGmatch", "for _ in ('a'):rep(1e5):gmatch('.-.-.-.-b') do end", TooLong},
    {"BacktrackingGsub", "('('):rep(1e6):gsub('%b()', '')", TooLong},
    {"LongSet", "('a'):rep(1e6):find('[' .. ('b'):rep(1e6) .. ']')", TooLong},
    {"EmptyReplacements", "('a'):rep(1e6):gsub('(b?)', ('%1'):rep(1e6))", TooLong},
    {"PlainFind", "local a, b = ('a'):rep(4e6), ('a'):rep(2e6) .. 'b' while true do a:find(b, 1, true) end", TooLong},
    {"DeepPattern", "('a'):rep(3e5):find(('a?'):rep(3e5))", "too complex"},
    {"DoublingText", "local s = 'x' while true do s = s .. s end", TooLarge},
    {"HugeRepeat", "('x'):rep(2^30)", TooLarge},
    {"ManyTexts", "local s, t = ('x'):rep(1e6), {} for i = 1, 1e9 do t[i] = i .. s end", Stopped},
    {"ChainOfTables", "local t while true do t = { t, 1, 2, 3, 4, 5, 6, 7 } end", Stopped},
    {"HogInPcall", "while true do pcall(string.rep, 'x', 2^30) end", TooLarge},
    {"GrowingGsub", "('a'):rep(1e4):gsub('.', { a = ('b'):rep(1e6) })", TooLarge},
    {"OneTextManyTimes", "local s, t = ('x'):rep(4e6), {} for i = 1, 7000 do t[i] = s end Object.Find(unpack(t))",
     Stopped},
    {"FloodingTheLog", "local s = ('x'):rep(1e6) while true do print(s) end", TooLong},
    {"Recursion", "local function f() return 1 + f() end f()", "stack overflow"},
    {"RecursionThroughGsub", "local function f() ('x'):gsub('.', f) end f()", "stack overflow"},
    {"RecursionThroughCoroutines", "local function f() coroutine.wrap(f)() end f()", "stack overflow"},
    {"NestedObjects", "local o while true do o = Object.Create('x', o) end", "nested too deeply"},
    {"TowerOfObjects", "local o = Object.Create('x') while true do o:SetParent(Object.Create('x')) o = o.Parent end",
     "nested too deeply"},
    {"NestedLists", "local o = Object.Create('x') o.Children:Add(o.Children)", "can only be read"},
    {"ManyTimers", "while true do TimerManager.WaitForSeconds(1, print) end", "too many timers"},
    {"ResumingAtTheCap",
     "local t, many = {}, {} for i = 1, 7000 do many[i] = i end "
     "while true do local c = coroutine.create(function() coroutine.yield() end) t[#t + 1] = c "
     "coroutine.resume(c, unpack(many)) end",
     Stopped},
    {"WideUnpack", "unpack({}, 0, 2^31 - 1)", "too many results"},
    {"OpeningAFile", "io.open('/etc/passwd')", "global 'io'"},
    {"StartingAProcess", "os.execute('true')", "field 'execute'"},
};

class HostileScript : public testing::TestWithParam<Attack> {};

// The same lines in an interpreter as its library makes it.
std::string EvaluatePlainly(const std::string& source) {
    const std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), lua_close);
    luaL_openlibs(lua.get());
    EXPECT_FALSE(luaL_dostring(lua.get(), source.c_str()));
    // The length is passed along because the text may hold zero bytes, as the output of
    // string.dump does. The string is copied before the interpreter closes and frees the original.
    return {lua_tostring(lua.get(), -1), lua_objlen(lua.get(), -1)};
}

} // namespace

TEST_P(HostileScript, IsStoppedWithinASecondAndTheNextOneRuns) {
    // std::clock measures processor time, so other work on the machine doesn't count against the
    // limit.
    const std::clock_t start = std::clock();
    const std::string answer = Evaluate(GetParam().source);
    EXPECT_LT(double(std::clock() - start) / CLOCKS_PER_SEC, MostStoppingSeconds);
    EXPECT_THAT(answer, StartsWith("error: test.lua:1: "));
    EXPECT_THAT(answer, HasSubstr(GetParam().complaint));
    // Besides showing that the limits start anew, this collects what the stopped script left
    // behind, so the check below measures what is really still held.
    EXPECT_EQ(Evaluate("collectgarbage() return ('a b'):match('%a$')"), "b");
    EXPECT_LT(ScriptRuntime::Instance().UsedBytes(), 8 << 20);
}

INSTANTIATE_TEST_SUITE_P(Sandbox, HostileScript, testing::ValuesIn(Attacks));

TEST(Sandbox, StopsWhatHasNoOneLineSource) {
    std::string chain = "local a return a";
    for (int i = 0; i < 400'000; ++i) chain += " and a";
    std::string sparse = "local t = { 1, 2, 3, 4";
    // Lua's search for the length doubles its way up from the four listed items and so lands on
    // just these keys: 5, 10, 20 and on to 5 << 27 = 671,088,640. #t is therefore huge although
    // the table has 32 entries, and removing the first item means shifting hundreds of millions of
    // places.
    for (int power = 0; power < 28; ++power) sparse += ", [" + std::to_string(5 << power) + "] = 1";
    sparse += " } assert(#t > 1e8) table.remove(t, 1)";
    for (const std::string& source : {chain, sparse, "return " + std::string(100'000, '(')}) {
        const std::clock_t start = std::clock();
        // The parentheses meet the parser's limit on nesting; the other two run out of time.
        EXPECT_THAT(Evaluate(source), testing::ContainsRegex("too long|too many syntax levels"));
        EXPECT_LT(double(std::clock() - start) / CLOCKS_PER_SEC, MostStoppingSeconds);
    }
}

TEST(Sandbox, OneLongTextIsNotCopiedOutWithoutEnd) {
    // Lua holds the 4 MB text once, but copying each of the 500 references out to C++ would take 2
    // GB. The refusal must come both for returned values and for Entries on the global table, and
    // must leave the runtime usable.
    const std::string many = "local s, t = ('x'):rep(4e6), {} for i = 1, 500 do t[i] = s end Many = t ";
    EXPECT_THAT(Evaluate(many + "return unpack(t)"), HasSubstr("too much data"));
    EXPECT_EQ(Evaluate("return 1"), "1");
    EXPECT_THROW(ScriptRuntime::Instance().Globals()["Many"].Entries(), ScriptError);
    ScriptRuntime::Instance().ForgetScripts();
    EXPECT_EQ(Evaluate("return 1"), "1");
}

TEST(Sandbox, HasNoWayOut) {
    // The answer nil for a name such as debug.getinfo means that the table is there without that
    // field, since indexing a missing table would give an error text instead.
    for (const char* name : {"io",
                             "os.execute",
                             "os.exit",
                             "os.getenv",
                             "os.remove",
                             "os.rename",
                             "os.tmpname",
                             "os.setlocale",
                             "require",
                             "dofile",
                             "loadfile",
                             "load",
                             "loadstring",
                             "getfenv",
                             "setfenv",
                             "newproxy",
                             "string.dump",
                             "('').dump",
                             "package.loadlib",
                             "package.loaded",
                             "debug.getinfo",
                             "debug.sethook",
                             "debug.getregistry",
                             "getmetatable(_G)",
                             "_G._G.io"})
        EXPECT_EQ(Evaluate(std::string("return ") + name), "nil") << name;
    // Lua's getmetatable answers with the __metatable field if there is one; false there keeps
    // scripts from reaching and changing the shared metatables.
    EXPECT_EQ(Evaluate("return getmetatable(''), getmetatable(Object), getmetatable(Vector3.one)"),
              "False,False,False");
    // package.seeall lets a table see the globals, which must be the same reduced set.
    EXPECT_EQ(Evaluate("local t = {} package.seeall(t) return t.io, t._G == _G"), "nil,True");
    // In Lua 5.1 each coroutine has a global table of its own, so a new one must not start with a
    // fuller set.
    EXPECT_EQ(Evaluate("return coroutine.wrap(function() return io end)()"), "nil");
    EXPECT_THAT(Evaluate("pcall(module, 'x') setmetatable(Object, {})"), HasSubstr("table expected"));
    // Precompiled code skips the checks of Lua's compiler, so the runtime must refuse it even when
    // it comes from a genuine interpreter.
    EXPECT_THAT(Evaluate(EvaluatePlainly("return string.dump(function() end)")), HasSubstr("only source text"));
}

TEST(Sandbox, AHogThatKeepsItsMemoryLeavesRoomForOthers) {
    // Kept is a global, so its texts of 1 MB each outlive the stopped script. The limit therefore
    // applies to what a single run adds: the next script can still build its 2 MB on top, and only
    // ForgetScripts brings the use back below 1 MiB.
    EXPECT_THAT(Evaluate("Kept = {} local s = ('x'):rep(1e6) for i = 1, 1e9 do Kept[i] = i .. s end"),
                HasSubstr(Stopped));
    EXPECT_LT(ScriptRuntime::Instance().UsedBytes(), Watchdog::MostGrowthBytes + (1 << 20));
    EXPECT_EQ(Evaluate("return #('y'):rep(2e6)"), "2000000");
    ScriptRuntime::Instance().ForgetScripts();
    EXPECT_LT(ScriptRuntime::Instance().UsedBytes(), 1 << 20);
}

TEST(Sandbox, ItsOwnFunctionsBehaveAsLuasDo) {
    // No results are written down, because the plain interpreter supplies them. The first source,
    // for example, sorts, inserts and removes its way to 9, 3, 2, 0 and answers 93200. The
    // coroutine one gives 258false, the last part coming from resuming a finished coroutine.
    const char* sources[] = {
        "local t = { 3, 1, 2 } table.sort(t) table.insert(t, 1, 0) table.insert(t, 9) table.remove(t, 2) "
        "table.sort(t, function(a, b) return a > b end) return table.concat(t) .. table.remove(t)",
        "local f = coroutine.wrap(function(a) local b = coroutine.yield(a + 1, 5) return b * 2 end) "
        "return table.concat({ f(1) }) .. f(4) .. tostring(pcall(f))",
        "return select(2, xpcall(function() error({ n = 4 }) end, function(e) return e.n + 1 end)) .. ('ab'):rep(2)",
        "local s = '' for i, v in ipairs({ 4, 5, nil, 7 }) do s = s .. i .. v end for k in pairs({ x = 1 }) do "
        "s = s .. k end return s .. select('#', unpack({ 1, 2, 3 }, 2)) .. select('#', unpack({}))",
        "local G = _G module('A.B', package.seeall) x = tostring(1) return G.A.B.x .. _NAME .. tostring(G.x)",
    };
    for (const char* source : sources) EXPECT_EQ(Evaluate(source), EvaluatePlainly(source)) << source;
}

TEST(Sandbox, PatternsMatchAsLuasOwnDo) {
    // Some pieces, such as "[", "%" and the lone parentheses, make malformed patterns, on which
    // both sides must fail alike. No piece contains a quote or a backslash, so they can go into
    // Lua strings as they are.
    const std::vector<std::string> pieces = {"a",    "b",    ".",      "%a",    "%d",  "%s",     "%W",  "%p", "%x",
                                             "[ab]", "[^a]", "[a-c1]", "[%d(]", "[]]", "[a-]",   "%(",  "*",  "+",
                                             "-",    "?",    "*",      "(",     ")",   "(a*)",   "(.)", "()", "%1",
                                             "^",    "$",    "%b()",   "[",     "%",   "%f[%w]", "%z",  "%u", "(%w-)"};
    const std::string letters = "aaabb1 ()]-Z";
    // The fixed seed makes a failing round come back on the next run.
    Random random(7);
    for (int round = 0; round < 20; ++round) {
        // Each try begins with a newline, the text and the pattern, so splitting at newlines gives
        // one line per try and a mismatch names its own input. Errors are noted just as "fails",
        // which leaves their wording free to differ. The table holds b = false and the function
        // may return nil; in both cases gsub must keep the matched text.
        std::string source = R"(
            local lines = {}
            local function note(ok, ...) lines[#lines + 1] = ok and table.concat({ ... }, ",") or "fails" end
            local function all(text, pattern)
                local found = {}
                for a, b in text:gmatch(pattern) do found[#found + 1] = a .. "/" .. tostring(b) end
                return unpack(found)
            end
            local function try(text, pattern, start)
                note(true, "\n" .. text, pattern, start)
                note(pcall(string.find, text, pattern, start))
                note(pcall(string.match, text, pattern))
                note(pcall(all, text, pattern))
                note(pcall(string.gsub, text, pattern, "<%0%1%%>"))
                note(pcall(string.gsub, text, pattern, { a = "A", b = false }, 2))
                note(pcall(string.gsub, text, pattern, function(a, b) return b end))
            end
        )";
        for (int i = 0; i < 300; ++i) {
            std::string text, pattern;
            for (int count = random.Range(0, 9); count > 0; --count) text += random.Pick(letters);
            for (int count = random.Range(0, 6); count > 0; --count) pattern += random.Pick(pieces);
            source += "try('" + text + "', '" + pattern + "', " + std::to_string(random.Range(-4, 5)) + ")\n";
        }
        source += "return table.concat(lines, ' ; ')";
        const auto own = Split(Evaluate(source), '\n'), plain = Split(EvaluatePlainly(source), '\n');
        // If the script was stopped, own[0] holds the error.
        ASSERT_EQ(own.size(), plain.size()) << own[0];
        for (size_t line = 0; line < own.size(); ++line) ASSERT_EQ(own[line], plain[line]);
    }
}

TEST(Sandbox, DrawsFollowTheRulesSeed) {
    // The script's own seeding must have no effect, or two runs within the same second would draw
    // the same numbers. Random::SeedAll(1) brings the first draws back, so the test relies on
    // starting from that seed.
    const char* source = "math.randomseed(os.time()) return math.random(), math.random(6), math.random(-3, 3)";
    const std::string first = Evaluate(source);
    EXPECT_NE(Evaluate(source), first);
    Random::SeedAll(1);
    EXPECT_EQ(Evaluate(source), first);
    // Both bounds are included: 99 draws from 2 to 4 reach either end but neither 1 nor 5.
    EXPECT_EQ(Evaluate("local seen = {} for i = 1, 99 do seen[math.random(2, 4)] = 1 end "
                       "return seen[1], seen[2], seen[4], seen[5]"),
              "nil,1,1,nil");
}
