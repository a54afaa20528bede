/*
 * Measures how long the court's screens take to appear in a very large realm, and how long it
 * takes to equip many generals at once. FoundCourt loads the first era and swells the player's
 * force with copies of its generals and with items. OpenCourtScreen then opens one screen over the
 * capital, and the table of OPENING lines registers a benchmark for each. They run a single
 * iteration, because a second opening would find things already loaded.
 */
#include "bench/Limit.h"
#include "bench/Screen.h"
#include "config/LuaDataManager.h"
#include "core/script/LuaScriptsLoader.h"
#include "court/items/ItemInfoViewControl.h"
#include "court/items/ItemsPanel_New.h"
#include "court/people/GeneralPanel_New.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "court/people/InternalAffairsPanel_New.h"
#include "court/people/PrisonerPanel_New.h"
#include "court/people/SkillPanel_New.h"
#include "court/rules/Equipment.h"
#include "court/rules/Player.h"
#include "world/GamePublic.h"

namespace {

// The first era's first king with so many generals, and as many pieces of every item.
void FoundCourt(int generals) {
    LuaScriptsLoader::Load();
    LuaDataManager::LoadConfigs();
    if (!GamePublic::Instance().LoadTimesInfo(1)) throw std::runtime_error("the first era does not load");

    // The list is taken before any copy is registered, so copies are made of originals only.
    const Names originals = DataManager::Instance().GetAllGeneralList();
    // The generals whom the force already has count too: a king with 20 needs 980 copies for 1000.
    // The running number keeps the names apart, so that originals A and B give A0, B1, A2 and so
    // on.
    for (size_t i = 0; std::ssize(PlayerForce().Generals) < generals; ++i) {
        const GeneralInfo& original = General(originals[i % originals.size()]);
        auto copy = std::make_shared<GeneralInfo>();
        // Clone comes first, and the lines after it set what has to differ from the original or be
        // certain.
        copy->Clone(original.Name);
        copy->Name = original.Name + std::to_string(i);
        copy->Type = original.Type;
        copy->Level = 60;
        copy->UseTime[copy->Weapon] = 20;
        DataManager::Instance().SetGeneralInfo(copy->Name, copy);
        copy->JoinToTheKing(PlayerKing());
    }
    for (const auto& [name, item] : LuaDataManager::Item) PlayerForce().ObjectsAdd(name, generals);
}

// From the tap in the capital to the first frame, the first time in a run.
void OpenCourtScreen(benchmark::State& state, std::function<void()> open) {
    const Screen screen;
    FoundCourt(1000);
    InternalAffairsPanel_New::Show();
    // Lets the capital finish its own opening, which would otherwise be counted with the screen's.
    for (int i = 0; i < 30; ++i) screen.Step();
    for (auto _ : state) {
        open();
        screen.Step();
    }
    LimitMs(state, 50);
}

// For screens opened by their prefab's path alone. The name is captured by value, since the
// function outlives this call.
std::function<void()> ByPath(std::string name) {
    return [name] { UIManager::Instance().ShowView("Prefabs/UI/" + name); };
}

#define OPENING(name, ...) BENCHMARK_CAPTURE(OpenCourtScreen, name, __VA_ARGS__)->Iterations(1)
// The bodies of these functions run inside the timed loop, after FoundCourt, so they may ask for
// the player's force, which is not there yet when the benchmarks are registered.
OPENING(Generals, [] { GeneralPanel_New::Show(PlayerForce().Generals, true); });
OPENING(Picker, [] { GeneralSelectPanel_New::Show(PlayerForce().Generals, {}); });
OPENING(Skills, [] { SkillPanel_New::Show(PlayerKing(), {}); });
OPENING(Prisoners, [] { PrisonerPanel_New::Show(PlayerForce().Generals); });
OPENING(Warehouse, [] { ItemsPanel_New::Show(PlayerKing(), {}); });
OPENING(Item, [] { ItemInfoViewControl::Show(General(PlayerKing()).Weapon); });
OPENING(Titles, ByPath("PromotionPanel"));
OPENING(Market, ByPath("ItemViewPanel"));
OPENING(Forge, ByPath("DuanzaoPanel"));
OPENING(Exclusions, ByPath("HeChengExceptionPanel"));
OPENING(Family, ByPath("RelationshipPanel"));
OPENING(Plots, ByPath("UsePlotPanel"));
OPENING(Alliance, ByPath("AllianceUIPanel"));
OPENING(Gift, ByPath("GiftUIPanel"));
OPENING(CoinShop, ByPath("Shop"));
OPENING(Recharge, ByPath("RechargeShop"));

void EquipTwoHundredGenerals(benchmark::State& state) {
    const Screen screen;
    FoundCourt(200);
    // The counter shows how much EquipAll answered, so a fast run that equipped nobody would be
    // noticed.
    for (auto _ : state) state.counters["equipped"] = Equipment::EquipAll().size();
    LimitMs(state, 20);
}
BENCHMARK(EquipTwoHundredGenerals)->Iterations(1);

} // namespace
