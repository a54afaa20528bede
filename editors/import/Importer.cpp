/*
 * Plans, converts and stages a player's files, then saves the pack. PlanImport decides from a path
 * what a file becomes, and Import hands these plans to a Converter, whose threads fill one result
 * slot per file in short slices. After each batch StageNextFiles moves the bodies into the open
 * pack in the order of the files, and the pack is saved before the next batch begins. Once the
 * last batch is staged, FitBuiltInContent adjusts the game's own tables ahead of the final save.
 */
#include "editors/import/Importer.h"

#include "core/FileTools.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/Encryption.h"
#include "editors/import/BuiltInTables.h"
#include "editors/import/INIHandler.h"
#include "editors/import/ShpHandler.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/rules/Eras.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"
#include "ui/mods/ModViews.h"
#include "ui/toolkit/ProgressScope.h"

#include <atomic>
#include <chrono>
#include <filesystem>
#include <fmt/core.h>
#include <map>
#include <thread>

namespace fs = std::filesystem;

namespace {

using Kind = ImportFile::Kind;

constexpr size_t FilesBetweenSaves = 5001;      // bounds the bodies that wait in memory
constexpr std::chrono::milliseconds Slice{250}; // of work, after which the progress shows and a stop holds
constexpr size_t MostLinesShown = 200;
constexpr std::uintmax_t LargestTextBytes = 8 << 20;    // the game reads no longer ones
constexpr std::uintmax_t LargestLooseBytes = 512 << 20; // a file with a hole can be of any length

// What has become of one file.
struct Converted {
    bool isImported = false;
    std::vector<std::pair<std::string, Bytes>> bodies; // by key; each moves on into the pack
    std::vector<std::string> faults;
};

// Tables could not name it, or it would land in another folder than it seems to.
void RequirePlainName(const std::string& target) {
    // A name that is not valid UTF-8 does not survive the way to characters and back unchanged.
    if (ToUtf8(ToCharacters(target)) != target) throw std::runtime_error("文件名不是 UTF-8 编码，请改名");
    // Keys of files at the top begin with a slash, and the "./" makes them relative for the check.
    // Trimming catches a target such as "Pics/ ", which has a folder but no name.
    if (target.find('\\') != target.npos || Trim(target).ends_with('/') || !Files::StaysInside("./" + target))
        throw std::runtime_error("文件名不能为空，也不能含有 \\ 或 ..，请改名");
}

Bytes ContentsOf(const std::string& path) {
    if (auto contents = Files::Read(path)) return std::move(*contents);
    throw std::runtime_error("没有这个文件");
}

// A stranger's folder may hold links to the player's own files.
bool LeadsOutOf(const std::string& folder, const std::string& path) {
    if (!fs::is_symlink(path)) return false;
    const fs::path home = fs::canonical(folder), file = fs::canonical(path);
    // Compares whole path steps, so "/mods/ab" does not count as inside "/mods/a". The file is
    // inside when every step of the folder has been matched.
    return std::ranges::mismatch(home, file).in1 != home.end();
}

// Goes through the files, a slice at a time. Touches nothing of the main thread.
struct Converter {
    std::vector<ImportFile> files;
    std::string destDir;
    bool isCompressed;
    // Must stay declared after `files`, whose size it takes. Each thread writes only to the slots
    // of the files it took, so no lock is needed.
    std::vector<Converted> results = std::vector<Converted>(files.size());
    // All files before this one have been dealt with.
    size_t next = 0;

    void ConvertSlice(size_t end) {
        const auto deadline = std::chrono::steady_clock::now() + Slice;
        // Hands out each index once, whichever thread asks.
        std::atomic<size_t> taken = next;
        const auto work = [&] {
            // The time is checked after a file and not before it, so each slice gets at least one
            // file done, even when that takes longer than the slice.
            do {
                const size_t index = taken++;
                if (index >= end) return;
                results[index] = TryToConvert(files[index]);
            } while (std::chrono::steady_clock::now() < deadline);
        };
        std::vector<std::jthread> others;
        // This thread works too, hence the one added: 8 cores and 3 files left give two helpers. A
        // hardware_concurrency of 0, meaning unknown, gives none, and this thread does it all.
        while (others.size() + 1 < std::min<size_t>(std::thread::hardware_concurrency(), end - next))
            others.emplace_back(work);
        work();
        // Destroying the threads joins them. Only then are all the files taken finished, and
        // `taken` is final.
        others.clear();
        // Threads that found nothing left have pushed the counter past `end`.
        next = std::min<size_t>(taken, end);
    }

    // Every standard exception becomes a fault of this one file. It must not escape, since an
    // exception leaving a thread's function ends the program. Bodies that were already made for
    // the file are discarded with it.
    Converted TryToConvert(const ImportFile& file) const try {
        RequirePlainName(file.target);
        return Convert(file);
    } catch (const std::exception& failure) {
        return {.faults = {Utility::Reason(failure)}};
    }

    Converted Convert(const ImportFile& file) const {
        // Set in advance, because a failure throws and TryToConvert then answers with a fresh
        // result. Tables may come in and still bring faults, so a file can count as imported and
        // also appear among those left out.
        Converted result{.isImported = true};
        const auto add = [&](const std::string& key, Bytes body) { result.bodies.emplace_back(key, std::move(body)); };
        switch (file.kind) {
        case Kind::Picture: add(file.target, ShpHandler::Convert(file.path, isCompressed, file.size, file.foot)); break;
        case Kind::Text:
            if (fs::file_size(file.path) > LargestTextBytes) throw std::runtime_error("文件超过 8 MB");
            add(file.target, Encryption::Encrypt(ContentsOf(file.path)));
            break;
        case Kind::Archive:
            add(file.target, ContentsOf(file.path));
            if (result.bodies.back().second.empty()) throw std::runtime_error("文件是空的");
            break;
        case Kind::Loose:
            if (fs::file_size(file.path) > LargestLooseBytes) throw std::runtime_error("文件超过 512 MB");
            // Takes effect at once in the MOD's folder, whereas the bodies of other kinds wait for
            // the pack to be saved.
            Utility::CopyFile(file.path, Files::InAnyCase(Files::Join(destDir, file.target)));
            break;
        case Kind::Tables:
            for (const auto& [key, xml] : INIHandler::HandleINI(file.target, ContentsOf(file.path), result.faults))
                add(key, Encryption::Encrypt(xml));
        }
        return result;
    }
};

// Sounds of several folders go into one, and two threads must not race for a name there.
void DropOverwrittenCopies(std::vector<ImportFile>& files) {
    // Later files overwrite earlier entries: "a/Hit.wav" and "b/Hit.wav" both aim at
    // "Sound/Hit.wav", and only the copy from "b" stays in the list.
    std::map<std::string, std::string> lastPaths;
    for (const ImportFile& file : files)
        if (file.kind == Kind::Loose) lastPaths[file.target] = file.path;
    std::erase_if(
        files, [&](const ImportFile& file) { return file.kind == Kind::Loose && lastPaths[file.target] != file.path; });
}

// With as many of its folders as its target has, which is enough to find it.
std::string ShortNameOf(const ImportFile& file) {
    std::vector<std::string> steps = SplitTrimmed(file.path, '/');
    // A target "Sound/Hit.wav" has two steps, so a path ending in "pack/b/Hit.wav" is shown as
    // "b/Hit.wav".
    const size_t shown = std::clamp<size_t>(SplitTrimmed(file.target, '/').size(), 1, steps.size());
    steps.erase(steps.begin(), steps.end() - shown);
    return ToUtf8(ToCharacters(Join(steps, "/")));
}

Job StageNextFiles(Converter& converter, ImportReport& report) {
    const size_t begin = converter.next, count = converter.files.size();
    // With 12000 files the batches hold 5001, 5001 and 1998.
    const size_t end = std::min(begin + FilesBetweenSaves, count);
    while (converter.next < end) {
        ProgressControl::ShowProgress(static_cast<float>(converter.next) / count,
                                      fmt::format("正在导入第 {} 个文件，共 {} 个", converter.next + 1, count));
        // The job waits here for the slice to end, so the converter is not read while threads
        // write to it.
        co_await InWorker([&] { converter.ConvertSlice(end); });
    }
    Dm02ToModHandler::Change([&](Pack& pack) {
        for (size_t i = begin; i < end; ++i) {
            Converted& result = converter.results[i];
            report.imported += result.isImported;
            // Only the body moves out. The key stays in the result, where FitBuiltInContent looks
            // for it after the last batch.
            for (auto& [key, body] : result.bodies) pack.Put(key, std::move(body));
            for (const std::string& fault : result.faults)
                Log::Error(report.leftOut.emplace_back(ShortNameOf(converter.files[i]) + ": " + fault));
        }
    });
}

// Makes what the MOD takes from the game agree with what has come in.
void FitBuiltInContent(const Converter& converter, ImportReport& report) {
    // Gathered over all batches and not just the last, as a table may refer to items from any of
    // them.
    Names all, tables;
    bool isTimesInfoImported = false;
    for (size_t i = 0; i < converter.files.size(); ++i)
        for (const auto& [key, body] : converter.results[i].bodies) {
            all.push_back(key);
            if (converter.files[i].kind == Kind::Tables) tables.push_back(key);
            isTimesInfoImported |= SameIgnoringCase(key, "Config/Extend/TimesInfo");
        }
    // Has to come before CompleteSheets, which can bring the game's rows into a table that the INI
    // file left empty.
    for (const std::string& table : tables)
        if (const auto rows = ModEditorHelper::LoadRows(table); rows && rows->empty())
            report.emptied.push_back(Utility::FileNameOf(table));
    Eras::Adopt(tables, isTimesInfoImported);
    BuiltInTables::CompleteSheets(tables);
    report.fitted = BuiltInTables::FitToCatalogue(all);
}

} // namespace

std::string ImportReport::Text() const {
    std::string text = imported ? fmt::format("已导入 {} 个文件。", imported) : "没有导入任何文件。";
    if (fitted) text += fmt::format("\n游戏自带的 {} 张表（物价、奖品等）已按导入的物品和技能调整。", fitted);
    if (!emptied.empty()) text += "\n注意：INI 文件中没有这些表的内容，它们现在是空的：" + Join(emptied, "、");
    if (leftOut.empty()) return text;
    text += "\n\n以下内容未能导入，请修正后再导入一次：";
    for (size_t i = 0; i < std::min(leftOut.size(), MostLinesShown); ++i) text += "\n" + leftOut[i];
    // With 250 entries, 200 are shown and this line counts the other 50.
    if (leftOut.size() > MostLinesShown)
        text += fmt::format("\n另有 {} 项，见错误日志。", leftOut.size() - MostLinesShown);
    return text;
}

std::optional<ImportFile> Dm02ToModHandler::PlanImport(const std::string& srcDir, const std::string& name) {
    const std::string path = Files::Join(srcDir, name), extension = Utility::UpperExtension(name);
    const std::string fileName = Utility::FileNameOf(name), stem = name.substr(0, name.size() - extension.size());
    const bool isAtTop = fileName == name;
    // "face.png" at the top gets the key "/face", and "Pics/face.png" gets "Pics/face".
    const std::string key = isAtTop ? "/" + stem : stem;

    if (extension == ".INI" && isAtTop) return ImportFile{Kind::Tables, path, stem};
    if (extension == ".SHP" || extension == ".PNG" || extension == ".JPG") return ImportFile{Kind::Picture, path, key};
    // Tested before the texts, so a template with one of their extensions is copied loose and not
    // put into the pack.
    if (ModViews::IsTemplate(name)) return ImportFile{Kind::Loose, path, name};
    if ((extension == ".XML" || extension == ".TXT") && !isAtTop && !ToUpper(name).ends_with(".INFO.TXT"))
        return ImportFile{Kind::Text, path, key};
    if (extension == ".ASSETBUNDLE") return ImportFile{Kind::Archive, path, key};
    if (extension == ".MP3") return ImportFile{Kind::Loose, path, "Music/" + fileName};
    if (extension == ".WAV") return ImportFile{Kind::Loose, path, "Sound/" + fileName};
    if (extension == ".LUA") return ImportFile{Kind::Loose, path, name};
    return std::nullopt;
}

// The folders are taken by value, since a job can outlast the caller's strings. The report is only
// referred to and has to live until the job ends.
Job Dm02ToModHandler::Import(std::string srcDir, std::string destDir, bool isCompressed, ImportReport& report) {
    const ProgressScope progress("");
    ProgressControl::ShowProgress(0, "正在查找文件...");
    std::vector<ImportFile> files;
    co_await InWorker([&] {
        for (const std::string& name : Files::ListTree(srcDir)) {
            auto file = PlanImport(srcDir, name);
            if (file && LeadsOutOf(srcDir, file->path))
                Log::Error(report.leftOut.emplace_back(name + ": 是指向所选目录之外的链接"));
            else if (file)
                files.push_back(std::move(*file));
        }
    });
    co_await Import(std::move(files), destDir, isCompressed, report);
}

Job Dm02ToModHandler::Import(std::vector<ImportFile> files, std::string destDir, bool isCompressed,
                             ImportReport& report) {
    const ProgressScope progress("");
    DropOverwrittenCopies(files);
    Converter converter{std::move(files), destDir, isCompressed};
    // The body also runs for an empty list: without faults, the tables are then fitted and the
    // pack saved.
    do {
        co_await StageNextFiles(converter, report);
        // Goes on to the loop's condition, and so to the next batch if there is one. Nothing is
        // saved until some file has come in.
        if (report.HaveAllFailed()) continue;
        if (converter.next == converter.files.size()) FitBuiltInContent(converter, report);
        co_await ModEditorHelper::SaveToPak(destDir, report.isSaved);
        // Files of later batches are then not converted at all.
        if (!report.isSaved) co_return;
    } while (converter.next < converter.files.size());
}
