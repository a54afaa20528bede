/*
 * Covers small helpers and the error log: tolerant parsing of numbers and points, hit tests,
 * functions meant for scripts, folder deletion and Debugging. Where the log's content is tested,
 * Debugging::Init comes first, messages go in through Log, Note or a script, TakeErrors collects
 * the errors, and the file at GetLogPath is read back.
 */
#include "core/Debugging.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/Numbers.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "tests/rules/Support.h"

#include <filesystem>
#include <thread>

using namespace Utility;
using testing::ElementsAre;

namespace {

TEST(Numbers, TheTolerantReaderNeverFails) {
    // At most nine characters are read, sign included: 1234567890 becomes 123456789, and
    // -000000001 loses its final 1 and becomes 0.
    const std::pair<const char*, int> cases[] = {
        {"", 0},     {" 42 ", 42}, {"+7", 7},  {"-7", -7},        {"1.5", 0},
        {"12ab", 0}, {"九", 0},    {"+-1", 0}, {"-000000001", 0}, {"1234567890", 123456789}};
    for (const auto& [text, number] : cases) EXPECT_EQ(GetDataInt(text), number) << text;
}

TEST(Numbers, LongOnesAreWrittenInGroupsOfThree) {
    // The minus sign must not count as a digit, or -999 would get a comma. INT64_MIN has no
    // positive counterpart in 64 bits, so it can't simply be negated first.
    const std::pair<std::int64_t, const char*> cases[] = {{0, "0"},
                                                          {-999, "-999"},
                                                          {1000, "1,000"},
                                                          {-100000, "-100,000"},
                                                          {2490000, "2,490,000"},
                                                          {INT64_MIN, "-9,223,372,036,854,775,808"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(Utility::Grouped(number), text);
}

TEST(Numbers, PointsAreReadFromTexts) {
    // A comma and a space each separate, so "1, 2" has an empty part in the middle, read as 0. A
    // lone number gives the zero point, and a fourth is ignored.
    const std::pair<const char*, Vec3> cases[] = {
        {"1,2", {1, 2}}, {"1 2.5 3 4", {1, 2.5f, 3}}, {"7", {}}, {"1,,2", {1, 0, 2}}, {"1, 2", {1, 0, 2}}};
    for (const auto& [text, point] : cases) EXPECT_EQ(GetPoint(text), point) << text;
    EXPECT_EQ(StringToVector3("(1, -2,3)"), (Vec3{1, -2, 3}));
    for (const char* text : {"1,x", "nan,1"}) EXPECT_THROW(GetPoint(text), std::runtime_error) << text;
    for (const char* text : {"", "(1,2)", "(1,,2)"}) EXPECT_THROW(StringToVector3(text), std::runtime_error) << text;
}

TEST(Numbers, EdgesAndCornersCountOnce) {
    EXPECT_TRUE(PointInRect({4, 0}, {4, 4}, {0, 0}));
    EXPECT_FALSE(PointInRect({4.1f, 0}, {4, 4}, {0, 0}));
    // A ray to the right from (-2, 0) passes through two corners, and one from (-2, 1) just
    // touches (0, 1). Counting a shared corner inconsistently for its two edges could make such a
    // point look enclosed.
    const std::vector<Vec2> diamond = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    EXPECT_TRUE(PointInPolygon({0, 0}, diamond));
    EXPECT_FALSE(PointInPolygon({-2, 0}, diamond));
    EXPECT_FALSE(PointInPolygon({-2, 1}, diamond));
    EXPECT_FALSE(PointInPolygon({0, 0}, {{1, -1}, {1, 1}}));
}

TEST(Numbers, ScriptsCannotTrapOrReadOutside) {
    EXPECT_EQ(MathMod(-7, 3), -1);
    // INT_MIN % -1 overflows in C++ and can trap the processor, so it needs an answer of its own.
    EXPECT_EQ(MathMod(INT_MIN, -1), 0);
    EXPECT_THROW(MathMod(1, 0), std::runtime_error);
    // Lengths and offsets count UTF-16 units: 𠮷 takes two, so this text measures 1 + 1 + 2 = 4,
    // and offset 2 below skips just that character.
    EXPECT_EQ(GetStringLength("a白𠮷"), 4);
    EXPECT_EQ(GetSubString("𠮷白起x", 2, 2), "白起");
    EXPECT_THROW(GetSubString("白起", 1, INT_MAX), std::out_of_range);
}

TEST(FileTools, DeletesNothingBehindALink) {
    const std::string root = Folders::Data();
    for (const char* name : {"a/x", "b/deep/y"}) Files::Replace(root + name, name);
    std::filesystem::create_directory_symlink(root + "a", root + "b/link");
    DeleteFolder(root + "b");
    DeleteFolder(root + "b");
    EXPECT_THAT(Files::ListFolders(root), ElementsAre("a"));
    EXPECT_TRUE(Files::Exists(root + "a/x"));
}

TEST(Debugging, KeepsErrorsAndNotesInItsFormat) {
    Debugging::Init();
    Log::Debug("chatter");
    Debugging::Note("seed 1");
    Log::Error("坏了");
    std::thread([] { Log::Error("in a worker"); }).join();
    TakeErrors();
    const auto entry = [](std::string thread, std::string text, std::string title = "error") {
        return "[0-9-]{10} [0-9:]{8} \\[logs]-\\[" + title + "]  \\[Thread:" + thread + "]  " + text +
               "\ncall stack: \\[]\ntime\\(ms\\): \\[[0-9:]{5}]\n";
    };
    // The pattern must match the entire file, which also shows that the Debug line was left out.
    // The worker's thread number may be anything from 2 up.
    EXPECT_THAT(Files::Read(Debugging::GetLogPath()).value(),
                testing::MatchesRegex(entry("1", "seed 1", "info") + entry("1", "坏了") +
                                      entry("([2-9]|[0-9]{2,})", "in a worker")));
}

TEST(Debugging, CountsWhatRepeatsAndTellsWhereItCameFrom) {
    Debugging::Init();
    auto& scripts = ScriptRuntime::Instance();
    const Value script =
        scripts.Compile("Mine.lua", "local function f()\n Debugging.LogError('又坏了')\nend\nfor i = 1, 600 do f() end",
                        scripts.Globals());
    Guarded("hook", [&] { scripts.Call(script, {}); });
    EXPECT_EQ(TakeErrors().size(), 600u);
    const std::string log = Files::Read(Debugging::GetLogPath()).value();
    // All 600 errors are collected, yet the file gets three entries of three lines each, one
    // marked as the hundredth. The call stack runs inwards: the hook, the script's loop, then the
    // call inside f.
    EXPECT_EQ(Split(Trim(log), '\n').size(), 3 * 3u);
    EXPECT_THAT(log, testing::HasSubstr("（第 100 次）"));
    EXPECT_THAT(log, testing::HasSubstr("call stack: [hook.script.Mine.lua:4.Mine.lua:2.]"));
}

// His terminal would put that into the clipboard, and wipe the screen.
TEST(Debugging, WritesNothingThatATerminalObeys) {
    Debugging::Init();
    testing::internal::CaptureStderr();
    // Control characters, U+009B and the carriage return included, each become one U+FFFD, while
    // newline and tab stay. The exact match on stderr shows too that the note goes to the file
    // alone.
    Log::Error("\x1B]52;c;Y3VybA==\a\x1B[2J\u009B2J坏了\r\n\t第二行");
    Debugging::Note("\x1B[2J against 白起");
    TakeErrors();
    const std::string plain = "\uFFFD]52;c;Y3VybA==\uFFFD\uFFFD[2J\uFFFD2J坏了\uFFFD\n\t第二行";
    EXPECT_EQ(testing::internal::GetCapturedStderr(), plain + '\n');
    const std::string log = Files::Read(Debugging::GetLogPath()).value();
    EXPECT_THAT(log, testing::HasSubstr(plain));
    EXPECT_EQ(log.find('\x1B'), log.npos);
}

TEST(Debugging, StartsAfreshWhenTheFileIsLargeOrOfAnotherDay) {
    const std::string path = Debugging::GetLogPath();
    const auto isKept = [&](size_t bytes, int daysOld) {
        Files::Replace(path, Bytes(bytes, 'x'));
        std::filesystem::last_write_time(path, std::filesystem::last_write_time(path) - std::chrono::days(daysOld));
        Debugging::Init();
        // A log started afresh holds just its own path and a newline, so anything else means that
        // the old content survived.
        return Files::Read(path) != path + '\n';
    };
    EXPECT_TRUE(isKept(5'242'880, 0));
    EXPECT_FALSE(isKept(5'242'881, 0));
    EXPECT_FALSE(isKept(10, 2));
    // One of the two ages falls on today's date a year back, leap day or not; comparing day and
    // month alone would keep that file.
    EXPECT_FALSE(isKept(10, 365) || isKept(10, 366)) << "of the same day a year ago";
}

} // namespace
