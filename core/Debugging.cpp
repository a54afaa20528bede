/*
 * Keeps a log file by listening to Log, and thins out messages that repeat. A message passes from
 * Hear, which counts it, to Write, which prints it, and errors go on to Keep, which stores and
 * appends them. Notes enter at Keep directly. One mutex guards the counts and the pending entries
 * against messages from several threads; Init has to run before anything is recorded.
 */
#include "core/Debugging.h"

#include "core/Folders.h"
#include "core/Singleton.h"
#include "engine/Log.h"
#include "engine/PlainText.h"

#include <atomic>
#include <deque>
#include <filesystem>
#include <fmt/chrono.h>
#include <fstream>
#include <mutex>
#include <optional>
#include <sys/stat.h>
#include <unordered_map>

namespace {

constexpr off_t LargestFileBytes = 5 << 20;
constexpr size_t MostPendingEntries = 1000, MostCountedTexts = 10'000;

// In the order in which they first asked, from 1.
int ThreadNumber() {
    // The counter is shared by all threads, while `number` is set once in each, at its first call.
    static std::atomic<int> threads;
    thread_local const int number = ++threads;
    return number;
}

// The count must be above 0, since 0 would be divided for ever. 100 goes to 10 and then 1, which
// is a power; 120 stops at 12, which is not.
bool IsPowerOfTen(long count) {
    while (count % 10 == 0) count /= 10;
    return count == 1;
}

bool IsStale(const std::string& path) {
    struct stat file {};
    // A file that is not there is not stale; Append makes it when the first entry comes.
    if (stat(path.c_str(), &file) != 0) return false;
    const auto day = [](std::time_t time) { return fmt::format("{:%F}", fmt::localtime(time)); };
    return file.st_size > LargestFileBytes || day(file.st_mtime) != day(std::time(nullptr));
}

// A file that cannot be written is passed over: there is nowhere left to report that.
class LogFile : public Singleton<LogFile> {
public:
    void Open() {
        // The old listener goes before the path, counts and entries are changed, since that
        // happens without the lock. The new one is set last, when all of them are ready.
        m_listener.reset();
        m_path = Debugging::GetLogPath();
        if (IsStale(m_path)) std::ofstream(m_path) << m_path << '\n';
        m_counts.clear();
        m_pending = {"m_outPath:" + m_path};
        m_listener.emplace([this](Log::Level level, std::string_view text) { Hear(level, text); });
    }

    void Note(std::string_view text) {
        std::lock_guard lock(m_mutex);
        // A listener means that Open has run; without one there is no path to write to yet.
        if (m_listener) Keep("info", text);
    }

    void WritePending() {
        std::lock_guard lock(m_mutex);
        for (const std::string& entry : m_pending) Append(entry);
        m_pending.clear();
    }

private:
    void Hear(Log::Level level, std::string_view text) {
        if (level < Log::Level::Warning) return;
        std::lock_guard lock(m_mutex);
        // Forgetting all counts bounds the memory. A text heard before then counts as new and is
        // written once more.
        if (m_counts.size() >= MostCountedTexts) m_counts.clear();
        const long count = ++m_counts[std::hash<std::string_view>()(text)];
        if (count == 1)
            Write(level, text);
        else if (IsPowerOfTen(count))
            Write(level, fmt::format("（第 {} 次）{}", count, text));
    }

    // Write, Keep and Append rely on the caller holding m_mutex. They must not lock it themselves,
    // as a std::mutex cannot be taken twice by one thread.
    void Write(Log::Level level, std::string_view text) {
        std::fputs(fmt::format("{}\n", text).c_str(), stderr);
        if (level == Log::Level::Error) Keep("error", text);
    }

    void Keep(std::string_view title, std::string_view text) {
        m_pending.push_back(PlainText(fmt::format(
            "{0:%Y-%m-%d %H:%M:%S} [logs]-[{4}]  [Thread:{1}]  {2}\ncall stack: [{3}]\ntime(ms): [{0:%H:%M}]",
            fmt::localtime(std::time(nullptr)), ThreadNumber(), text, Log::Call::Stack(), title)));
        // Written at once, so that an entry is in the file even if the program ends soon after.
        // The queue only serves WritePending and drops its oldest entry beyond 1000.
        Append(m_pending.back());
        if (m_pending.size() > MostPendingEntries) m_pending.pop_front();
    }

    void Append(const std::string& entry) const {
        std::error_code ignored;
        std::filesystem::create_directories(std::filesystem::path(m_path).parent_path(), ignored);
        // `ate` moves to the end on opening, so that tellp gives the file's size before anything
        // is written. If the file cannot be opened, tellp gives -1 and the size test fails.
        std::ofstream file(m_path, std::ios::app | std::ios::ate);
        // Opening it anew without `app` empties the file, which then begins with its own path as
        // in Open.
        if (file.tellp() > LargestFileBytes) (file = std::ofstream(m_path)) << m_path << '\n';
        file << entry << '\n';
    }

    std::mutex m_mutex;
    std::string m_path;
    std::deque<std::string> m_pending;
    std::unordered_map<size_t, long> m_counts; // by the hash of the text
    std::optional<Log::Listener> m_listener;   // last, so that it goes first
};

} // namespace

void Debugging::Init() {
    // Asked early so that the thread calling Init gets number 1, provided no other has asked
    // before.
    ThreadNumber();
    LogFile::Instance().Open();
}

std::string Debugging::GetLogPath() {
    return Folders::Data() + "日志文件.txt";
}

void Debugging::Note(const std::string& text) {
    LogFile::Instance().Note(text);
}

void Debugging::WriteInTxt() {
    LogFile::Instance().WritePending();
}
