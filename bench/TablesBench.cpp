/*
 * Times a load of the built-in tables as a whole, and then its unpacking and its XML parsing
 * alone, so that a slow load can be put down to one of them. Each benchmark calls OpenGame before
 * its loop, which keeps the opening of the pack and the scripts out of the figures. Tables_Load
 * alone has a limit; the others are there to compare.
 */
#include "bench/Limit.h"
#include "config/LuaDataManager.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"

#include <pugixml.hpp>

namespace {

void OpenGame() {
    Pack::OpenBuiltIn();
    LuaScriptsLoader::Load();
}

// Those that a start reads.
std::vector<std::string> TableNames() {
    std::vector<std::string> names = Pack::Open(Pack::BuiltInPath()).Keys();
    // The prefixes are compared with regard to case, so this relies on Keys() giving names in
    // capitals.
    std::erase_if(names, [](const std::string& name) {
        return !name.starts_with("CONFIG/") || name.starts_with("CONFIG/DM02/TIMES") ||
               name.starts_with("CONFIG/EXTEND/HISTORYEVENTS") || name.ends_with("/MAGICEFFECTS");
    });
    return names;
}

// Unpacked, parsed, read into rows and checked.
void Tables_Load(benchmark::State& state) {
    OpenGame();
    for (auto _ : state)
        if (const ContentErrors errors = LuaDataManager::LoadConfigs(); !errors.empty())
            return state.SkipWithError(errors.front().text.c_str());
    LimitMs(state, 10);
}
// Counts the processor time of all threads in the process, not of the calling one alone.
BENCHMARK(Tables_Load)->MeasureProcessCPUTime();

void Tables_UnpackAlone(benchmark::State& state) {
    OpenGame();
    const auto names = TableNames();
    for (auto _ : state)
        for (const std::string& name : names) benchmark::DoNotOptimize(Resources::BuiltIn()->ReadText(name));
}
BENCHMARK(Tables_UnpackAlone);

void Tables_PugixmlAlone(benchmark::State& state) {
    OpenGame();
    std::vector<std::string> texts;
    // Unpacked before the loop, so that only the parsing is timed.
    for (const std::string& name : TableNames()) texts.push_back(Resources::BuiltIn()->ReadText(name).value());
    for (auto _ : state)
        for (const std::string& text : texts) {
            pugi::xml_document document;
            benchmark::DoNotOptimize(document.load_buffer(text.data(), text.size()));
        }
}
BENCHMARK(Tables_PugixmlAlone);

void Tables_ReadEra(benchmark::State& state) {
    OpenGame();
    ContentErrors errors = LuaDataManager::LoadConfigs();
    for (auto _ : state) benchmark::DoNotOptimize(LuaDataManager::ReadEra(1, errors));
}
BENCHMARK(Tables_ReadEra);

} // namespace
