#pragma once
#include <string>

// The log file, "日志文件.txt" among the user data. It hears Log and keeps the errors; warnings only reach the console.
// A text that comes again is counted, and written only the 10th, 100th, 1000th ... time. An entry reads:
//   2025-03-01 18:04:59 [logs]-[error]  [Thread:1]  the message
//   call stack: [input.callback.script.Core.lua:12.]
//   time(ms): [18:04]
class Debugging {
public:
    static constexpr int LV_DEBUG = 0, LV_INFO = 1, LV_WARING = 2, LV_ERROR = 3, LV_NONE = 4;

    // Begins to listen, until the singletons are reset. A file of another day starts afresh, and so does one that
    // passes 5 MB, whenever that is. Call it on the main thread.
    static void Init();
    static std::string GetLogPath();
    // Writes an entry under "[info]": what a player's report needs although nothing is wrong.
    static void Note(const std::string& text);

    // For scripts.
    static int CurrentDebugLevel() { return LV_ERROR; }
    static bool IsValid(int level) { return level >= LV_DEBUG && level <= LV_NONE; }
    // Writes the latest entries of this run a second time.
    static void WriteInTxt();
};
