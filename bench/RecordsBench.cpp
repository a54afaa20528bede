#include "bench/Limit.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Workers.h"
#include "records/RecordController.h"
#include "records/RecordFile.h"
#include "tests/rules/world/Verbs.h"

#include <filesystem>

namespace {

// Thirty restless years into the first era, in a home folder of its own. The argument is the least number of generals:
// 0 is the game's own, for which the limits are set; 1000 shows how a large MOD fares.
class LateCampaign {
public:
    explicit LateCampaign(benchmark::State& state) {
        setenv("DUNMERE_HOME", mkdtemp(m_home.data()), true);
        Pack::OpenBuiltIn();
        LuaScriptsLoader::Load();
        LuaDataManager::LoadConfigs();
        Random::SeedAll(1);
        if (!Game().LoadTimesInfo(1)) throw std::runtime_error("the first era does not load");

        DataManager& registry = Game().DataManager;
        const Names originals = registry.GetAllGeneralList();
        for (size_t i = 0; std::ssize(registry.Generals) < state.range(); ++i) {
            const std::string& original = originals[i % originals.size()];
            auto copy = std::make_shared<GeneralInfo>();
            copy->Clone(original);
            copy->Name = original + std::to_string(i);
            copy->Description = General(original).Description;
            copy->Status = GeneralStatus::Free;
            registry.SetGeneralInfo(copy->Name, copy);
        }
        Turmoil turmoil(1);
        for (int year = 0; year < 30; ++year) turmoil.Year(static_cast<int>(registry.Generals.size()));
        state.counters["generals"] = static_cast<double>(registry.Generals.size());
    }

    ~LateCampaign() {
        ResetSingletons();
        unsetenv("DUNMERE_HOME");
        std::filesystem::remove_all(m_home);
    }

private:
    std::string m_home = std::filesystem::temp_directory_path() / "dunmere-bench-XXXXXX";
};

void Save(int slot) {
    RecordController::Instance().SaveRecord(slot);
    Workers::WaitForAll();
}

void Records_Snapshot(benchmark::State& state) {
    const LateCampaign campaign(state);
    for (auto _ : state) {
        RecordFile file(*RecordHeadInfo::OfCampaign());
        benchmark::DoNotOptimize(file);
    }
    LimitMs(state, 10);
}
BENCHMARK(Records_Snapshot)->Arg(0)->Arg(1000);

// The CPU column is the game's thread, which may take 2 ms beyond the snapshot; the time is until the file is written.
void Records_Save(benchmark::State& state) {
    const LateCampaign campaign(state);
    for (auto _ : state) Save(1);
    LimitCpuMs(state, 10 + 2);
    Limit(state, "kB", Files::Read(RecordController::PathOf(1)).value().size() / 1000.0, 120);
}
SIZED_BENCHMARK(Records_Save)->Arg(0)->Arg(1000)->Iterations(10);

void Records_Load(benchmark::State& state) {
    const LateCampaign campaign(state);
    Save(1);
    for (auto _ : state)
        if (!RecordController::Instance().LoadRecord(1)) return state.SkipWithError("the save does not load");
    LimitMs(state, 150);
}
BENCHMARK(Records_Load)->Arg(0)->Arg(1000);

// The CPU column is what opening the record screen waits for; the time is until a worker has checked every file.
void Records_ListFullSlots(benchmark::State& state) {
    const LateCampaign campaign(state);
    Save(RecordController::AUTO_SAVE_INDEX);
    for (int slot = 1; slot <= RecordController::MAX_RECORD; ++slot) Save(slot);
    for (auto _ : state) {
        benchmark::DoNotOptimize(RecordController::Instance().ListSlots(true));
        Workers::WaitForAll();
    }
    LimitCpuMs(state, 50);
}
BENCHMARK(Records_ListFullSlots)->Arg(0)->Arg(1000)->Iterations(20);

void World_KingsPrisonsAndSoldiers(benchmark::State& state) {
    const LateCampaign campaign(state);
    const DataManager& registry = Game().DataManager;
    for (auto _ : state) {
        size_t sum = registry.GetKingList().size();
        for (const auto& [name, king] : registry.Kings) sum += king->Prisons().size() + king->TotalSoldier();
        for (const auto& [name, city] : registry.Citys) sum += city->Prisons().size() + city->TotalSoldier();
        benchmark::DoNotOptimize(sum);
    }
    LimitMs(state, 5);
}
BENCHMARK(World_KingsPrisonsAndSoldiers)->Arg(0)->Arg(1000);

void World_BeginEra(benchmark::State& state) {
    const LateCampaign campaign(state);
    for (auto _ : state) benchmark::DoNotOptimize(Game().LoadTimesInfo(1).done);
    LimitMs(state, 50);
}
BENCHMARK(World_BeginEra)->Arg(0);

} // namespace
