/*
 * Runs Lua against a small realm and checks that scripts meet the same rules as C++ code. The
 * asserts inside a script judge what Lua sees, and the expectations after it read the same world
 * from C++. FoundRealm must come first, since the scripts look up generals, kings and cities by
 * name.
 */
#include "core/script/LuaScriptsLoader.h"
#include "records/RecordController.h"
#include "tests/rules/world/Realm.h"
#include "world/Invariants.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A script that fails is in the log, and so fails the test.
void RunScript(const char* text) {
    LuaScriptsLoader::Run({"Test.lua", text});
}

} // namespace

TEST(WorldInScripts, FieldsRunTheRules) {
    FoundRealm();
    LuaDataManager::TimesYear.Put({1, 0, 9});
    // An assignment from Lua is more than a store: Loyal set to 120 reads back as 100, and setting
    // City enters Bai in Yong's Generals. The child reaches level 9, so a sort by level puts it
    // first, both in a registry list, which counts from 0, and in a plain Lua table.
    // table.foreachi stops at the first result that is not nil, so it returns the first name.
    RunScript(R"(
        local game = GamePublic.Instance
        local registry = game.DataManager
        local bai, qin = registry:GetGeneralInfo("Bai"), registry:GetKingInfo(game.CurrentKing)
        bai.Loyal = 120
        bai.City = "Yong"
        assert(bai.Loyal == 100 and registry.Citys["Yong"].Generals[1] == "Bai")
        assert(qin.TotalSoldier == 50 and qin.Prisons.Count == 2 and registry.Armys[0].SoldierNum == 20)
        qin:ObjectsAdd("nag")
        assert(qin:GetObjectsNum("nag") == 1 and bai:GetLevelExperience(3) == 377)
        assert(bai:GetLevelExperience(-2^31) == bai:GetLevelExperience(0))
        local hp, gathered = bai:OnDataLevelUp(25, 100, 25)
        assert(hp == 103 and gathered == 50)
        assert(registry:GetBattleList()[0] == "square")

        local child = GeneralInfo()
        child:Clone("Bai")
        child.Name = "Child"
        registry:SetGeneralInfo("Child", child)
        child:JoinToTheKing("Wei")
        child:SetLevel(9)
        local names = registry:GetKingInfo("Wei").Generals
        assert(names.Count == 2)
        names = registry:GetAllGeneralList()
        Utility.SortGenerals(names, "level")
        assert(names[0] == "Child")
        names = {"Bai", "Child"}
        Utility.SortGenerals(names, "level")
        assert(table.foreachi(names, function(i, name) return name end) == "Child")
        assert(registry:GetWiseDescription("") == "" and string.gfind("a b", "%a")() == "a")
        assert(Utility.GetSpellByOneChar("白起") == 201 and Utility.GetSort("白起"):CompareTo(Utility.GetSort("廉颇")) == -1)
        assert(game.TimesYearData[1].To == 9)

        game.Difficulty = 2
        UserInfoControl.Instance.Money = 40
        assert(not pcall(function() game.Mod = "../elsewhere" end))
    )");
    EXPECT_EQ(Game().Difficulty(), 2);
    EXPECT_EQ(Game().Gold, 40);
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(WorldInScripts, WhatTheyKeepOutlivesALoad) {
    FoundRealm();
    Names shown;
    RecordScreens::Instance().showMessage = [&](const std::string& text) { shown.push_back(text); };
    // Without "local" these names are global, so the next script still finds them. Slot 3 is saved
    // before Bai changes to Wei; after the load the kept bai still says Wei, while the registry's
    // Bai is back with Qin.
    RunScript(R"(
        records, registry = RecordController.Instance, GamePublic.Instance.DataManager
        bai = registry:GetGeneralInfo("Bai")
        assert(records:SaveRecord(3, function(done) saved = done end).GeneralsNum == 5)
        bai:ChangeTheKing("Wei")
    )");
    RunFrames(1);
    // Slot 5 now holds text that is no record, while slot 4 was never written. Head lines count
    // from 0: slot 3 is lines[2], its five generals written as 005.
    Files::Replace(RecordController::PathOf(5), "scribble");
    RunScript(R"(
        assert(saved and records:LoadRecord(3) and not records:LoadRecord(4) and not records:LoadRecord(5))
        assert(bai.King == "Wei" and registry:GetGeneralInfo("Bai").King == "Qin")
        local lines = {}
        records:GetHeadInfo_LUA(function(index, text) lines[index] = text end)
        assert(lines[2]:find("武将005") and lines[9] == RecordController.EmptyString)
        assert(RecordController.SaveDir == RecordController.Dir .. "Save/")
        records:SaveGeneralDataTemplate({Bai = bai})
        assert(records:LoadGeneralDataTemplate()["Bai"].Strength == 50)
    )");
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("文件已损坏")));
    EXPECT_THAT(shown, ElementsAre(HasSubstr("加载存档失败:文件已损坏"))) << "and nothing of the empty slot";
}
