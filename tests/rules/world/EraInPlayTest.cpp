/*
 * Checks that tables, map size and marching speed belong to the current era, whatever made it
 * current. A fingerprint of era 2 under a mod is taken once, as the tables that scripts see and
 * the steps of a real march. Then each way of leaving the era or coming back is tried, and the
 * fingerprint must be the same again. A second test checks that a map size set by a script gives
 * way when a map loads.
 */
#include "world/EraInPlay.h"
#include "campaign/map/WorldMapScene.h"
#include "campaign/rules/Challenge.h"
#include "campaign/rules/Marches.h"
#include "core/GameStatesManager.h"
#include "editors/mod/map/EditedMapScene.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/record/CheatMakerState.h"
#include "engine/Resources.h"
#include "engine/draw/Camera.h"
#include "records/RecordController.h"
#include "records/RecordSection.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/ui/Player.h"
#include "tests/rules/world/Realm.h"
#include "ui/toolkit/InputManager.h"

#include <pugixml.hpp>

using testing::HasSubstr;

namespace {

// The second era has a larger map, on which armies are slower.
void OpenMod() {
    // Only the size of the picture matters here, so its content is empty.
    auto mod = std::make_shared<MemoryResources>();
    mod->AddPicture("Shape/MAP/CHINAMAP_TIMES2", {4000, 3000}, "");
    Resources::SetOverlay(mod);
}

// As scripts see them, but for the year.
std::string Tables() {
    // The year is read in C++ and the rest through Lua, so both views of the tables are compared.
    // The last number is the x of the map's corner, minus half the width: -1024 for a map of 2048.
    return "from " + EraInPlay::Tables().TimesSystem.YEAR + ": " +
           Evaluate(R"(local tables, map = LuaDataManager, GlobalConfig.Data
        return tables.King.Count, tables.City.Count, tables.General.Count, tables.Path.Count,
               map.MapSizeX, map.MapSizeY, Utility.GetMapPosition(Vector3(0, 0, 0)).x)");
}

// Marches one general between two fixed cities and counts the steps, which change with the map,
// the roads and the speed. Pathfinding is initialized first so that the route is found on the map
// of the era now in play.
int StepsFromXianyangToYong() {
    EXPECT_EQ(Evaluate("MyPathfinding.Instance:Initialize()"), "");
    const ArmyPtr army = MarchOut(City("咸阳"), {City("咸阳").Generals.back()});
    EXPECT_TRUE(SendArmy(*army, "雍"));
    // The limit ends the loop for an army that never arrives.
    int steps = 0;
    while (army->IsInPlay() && steps < 10'000) StepArmy(*army, 0.03f), ++steps;
    return steps;
}

std::string Seen() {
    return Tables() + " and " + std::to_string(StepsFromXianyangToYong()) + " steps";
}

// Reads the tables right after the load and drops the text: the era has then been looked at before
// a test changes it again.
void Begin(int era) {
    ASSERT_TRUE(Game().LoadTimesInfo(era));
    Tables();
}

void Save(int slot) {
    RecordController::Instance().SaveRecord(slot);
}

Outcome Load(int slot) {
    return RecordController::Instance().LoadRecord(slot);
}

// A state with nothing in it, to return to when the record editor is left.
struct Menu : IState {
    std::string Name() const override { return "Menu"; }
};

class WorldInPlay : public Player {
protected:
    WorldInPlay() {
        InputManager::Instance().SetSceneCamera(m_camera);
        auto& screens = GameStatesManager::Instance();
        screens.AddState(std::make_shared<Menu>());
        screens.AddState(std::make_shared<CheatMakerState>());
        screens.ChangeState("Menu");
    }

private:
    // Initialized before the constructor's body runs, which hands it to the input manager.
    Camera& m_camera = Object::Create("Camera", Object::Create("Scene Root")).AddComponent<Camera>();
};

} // namespace

// Slot 1 is saved in era 1 before the mod opens. The ways below rely on that record to bring in an
// era other than the one in play.
TEST_F(WorldInPlay, HasItsEraMapAndRoadsWhicheverWayItBecameTheCurrentOne) {
    BeginRealEra(1);
    Save(1);
    OpenMod();
    const std::string first = Seen();
    Begin(2);
    const std::string second = Seen();
    // The two fingerprints must differ in year and width, or a stale era would go unnoticed below.
    ASSERT_THAT(first, testing::AllOf(HasSubstr("-300"), HasSubstr("2048")));
    ASSERT_THAT(second, testing::AllOf(HasSubstr("-260"), HasSubstr("4000"), HasSubstr("-2000")));

    // Each way starts in era 2 with the mod open and must end there too, though most pass through
    // era 1 or another map.
    const std::pair<const char*, void (*)()> ways[] = {
        {"a new campaign", [] { Begin(1), Begin(2); }},
        {"a refused campaign",
         [] {
             EXPECT_FALSE(Game().LoadTimesInfo(9));
             TakeErrors();
         }},
        {"a load",
         [] {
             Save(2);
             Begin(1);
             EXPECT_TRUE(Load(2));
         }},
        {"a refused load",
         [] {
             // Reads the tables before it throws, so the load fails when it is under way and the
             // era being loaded may already have been used.
             const auto refuse = [](pugi::xml_node) { Tables(), throw std::runtime_error("no"); };
             const RecordSection::Registration last({.order = 9000, .write = [](pugi::xml_node) {}, .read = refuse});
             EXPECT_FALSE(Load(1));
             TakeErrors();
         }},
        {"a challenge",
         [] {
             const ArmyPtr army = MarchOut(City("咸阳"), {City("咸阳").Generals.back()});
             Save(100);
             EXPECT_TRUE(EnterChallenge(*army, *LuaDataManager::Fuben.Get("涿鹿"), 100));
             EXPECT_THAT(Tables(), testing::Not(HasSubstr("-260")));
             EXPECT_TRUE(LeaveChallenge(false));
         }},
        {"the record editor",
         [] {
             // The editor opens the record of slot 1, so era 1 answers while it is open. Going
             // back to the menu must bring back the campaign's era.
             CheatMakerState::Open(1);
             EXPECT_THAT(Tables(), HasSubstr("-300"));
             GameStatesManager::Instance().ChangeState("Menu");
         }},
        {"another MOD",
         [] {
             // Without the mod, era 2 has the smaller map. Opening it again must bring back 4000,
             // not the size just seen.
             Resources::SetOverlay(nullptr);
             EXPECT_THAT(Tables(), HasSubstr("2048"));
             OpenMod();
         }},
        {"the editor of maps",
         [] {
             // The editor shows the map of era 1 while the campaign stays in era 2, so closing it
             // must undo the change of size.
             EditedEra::Instance().TimesIndex = 1;
             EditedMapScene& scene = EditedMapScene::Open();
             EXPECT_EQ(scene.Size(), Vec2(2048, 1536));
             scene.Close();
         }},
        {"an exception",
         [] {
             // Era 1 begins in another world, and the exception leaves the scope by unwinding. The
             // first world must then be current again with its own era.
             World other;
             EXPECT_THROW(
                 {
                     World::Scope scope(other);
                     Begin(1);
                     throw 1;
                 },
                 int);
         }},
    };
    // Era 2 begins afresh for each way, so that one way's failure does not carry over to the next.
    for (const auto& [way, take] : ways) {
        SCOPED_TRACE(way);
        Begin(2);
        take();
        Play();
        EXPECT_EQ(Seen(), second);
    }
}

// Here no mod is open, so every map that loads is 2048 by 1536.
TEST_F(WorldInPlay, HasTheSizeThatAScriptSetsUntilAMapPictureLoads) {
    const std::pair<const char*, void (*)()> maps[] = {
        {"the campaign's", [] { WorldMapScene::Build().Destroy(); }},
        {"the editor's", [] { EditedMapScene::Open().Close(); }},
        {"another era's", [] { EXPECT_TRUE(Game().LoadTimesInfo(1001) && Game().LoadTimesInfo(1)); }},
    };
    BeginRealEra(1);
    // Starts with "local" and is also appended to an assignment, where the space after 3000 keeps
    // the two statements apart.
    const std::string seen = "local map = GlobalConfig.Data return map.MapSizeX, map.MapSizeY, "
                             "Utility.GetMapPosition(Vector3(0, 0, 0)).x";
    for (const auto& [whose, load] : maps) {
        SCOPED_TRACE(whose);
        // The script's width counts at once: half of 3000 gives -1500. The height stays as it was.
        EXPECT_EQ(Evaluate("GlobalConfig.Data.MapSizeX = 3000 " + seen), "3000,1536,-1500");
        load();
        EXPECT_EQ(Evaluate(seen), "2048,1536,-1024");
    }
}
