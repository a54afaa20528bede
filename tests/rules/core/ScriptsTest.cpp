/*
 * Feeds Lua sources to the script runtime and compares what comes back: result texts, failures of
 * loading, and the errors that TakeErrors hands over. Scripts leave their traces in globals such
 * as Order, Sum or Told, and a later Evaluate reads them, because it compiles its source against
 * the runtime's current globals. Mod tests first write files into the mod's folder and then call
 * SwitchTo, which loads the game's scripts before the mod's. Timers and states need frames to pass
 * before their effect can be read.
 */
#include "tests/rules/core/Scripts.h"

#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "core/script/LuaScriptsLoader.h"
#include "tests/rules/Support.h"

using namespace LuaFunctionHelper;
using namespace LuaScriptsLoader;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// The name may hold folders of its own, as "C/Deep/D.lua" does.
void WriteModScript(const std::string& mod, const std::string& name, std::string_view text) {
    Files::Replace(Folders::Mod(mod) + "Scripts/" + name, text);
}

// The name has to be set first, for LoadExtendConfig runs the scripts of the mod that is current.
// The game's own scripts must load without a failure, so what is answered concerns the mod alone.
Failures SwitchTo(const std::string& mod) {
    Folders::SetModName(mod);
    EXPECT_THAT(Load(), IsEmpty());
    return LoadExtendConfig();
}

} // namespace

TEST(Value, ReadsAsText) {
    // As doubles, 0.1 + 0.2 is 0.30000000000000004, so the text has to round. Whole numbers get
    // neither a decimal point nor an exponent, minus zero loses its sign, and nil reads as empty
    // text.
    const std::pair<Value, const char*> cases[] = {{12.0, "12"},       {0.5, "0.5"},           {-0.0, "0"},
                                                   {0.1 + 0.2, "0.3"}, {true, "True"},         {false, "False"},
                                                   {{}, ""},           {1e12, "1000000000000"}};
    for (const auto& [value, text] : cases) EXPECT_EQ(value.Text(), text);
}

TEST(Hooks, TakeArgumentsAndGiveAllResults) {
    LuaScriptsLoader::Run({"Hooks.lua", "module(..., package.seeall)\n"
                                        "function Echo(a, b, c) return c.y, b, a, { 5, 6, x = 7 } end\n"
                                        "local function Inner() error({}) end\n"
                                        "function Fail() Inner() end\n"
                                        "function Spin() while true do end end"});
    // The nil stands in the middle both of the arguments and of the results. It must keep its
    // place, or c would not be the vector, whose y is 2.
    const Values results = CallFunction("Hooks.Echo", {"李牧", nullptr, Vec3{1, 2, 3}}).value();
    ASSERT_THAT(results, ElementsAre(Value(2), Value(), Value("李牧"), testing::_));
    EXPECT_THAT(results[3].Items(), ElementsAre(Value(5), Value(6)));
    // Items gives the list part, 5 and 6, while Count includes the named field x as well.
    EXPECT_EQ(results[3].Count(), 3);
    EXPECT_EQ(results[3]["x"], Value(7));

    EXPECT_FALSE(HasFunction("Hooks.print")) << "a module sees the globals, but they are not its hooks";
    // Spin is called twice but reported once. Fail throws a table, which has no text of its own,
    // so the message says just that and gives the line of Inner and then that of its caller.
    for (const char* name : {"Hooks.Missing", "Nobody.Echo", "Hooks.Fail", "Hooks.Spin", "Hooks.Spin"})
        EXPECT_FALSE(CallFunction(name));
    EXPECT_THAT(TakeErrors(), ElementsAre("函数未找到 : Hooks.Missing", "函数未找到 : Nobody.Echo",
                                          "Hooks.Fail: Hooks.lua:3: the script failed with a table\n  from Hooks.lua:4",
                                          StartsWith("Hooks.Spin: Hooks.lua:5: the script runs too long")));
}

TEST(ScriptsLoader, TheGamesOwnScriptsGiveTablesAndTheFirstScreen) {
    ASSERT_THAT(Load(), IsEmpty());
    EXPECT_EQ(CallFunction("EnterScene.EnterScene"), Values{"StartMenuScene"});
    EXPECT_EQ(GetLuaTable("DataBattle", "Data")["方"]["Name"].Text(), "方阵");
    EXPECT_EQ(GetTable("DataGlobalConfig", "Data", 1)["PathShape"].Text(), "Shape");
    // A row that is absent from a known table is plain nil. Only a table that does not exist is
    // logged, which is why one error is expected below.
    EXPECT_TRUE(GetLuaTable("DataBattle", "Data", 99).IsNil());
    EXPECT_TRUE(GetLuaTable("DataNothing", "Data").IsNil());
    EXPECT_THAT(TakeErrors(), ElementsAre("Table 找不到 : DataNothing.Data"));
}

TEST(ScriptsLoader, RunsAnArchiveInItsOrderAndNamesADamagedOne) {
    const std::string path = Folders::Data() + LuaOutName;
    // The text starts with a UTF-8 byte order mark, which has to be skipped before Lua can compile
    // the rest. Each script gets its bare name as "...", without folder or extension, so "ZA"
    // shows the archive's order and not the alphabet's.
    const Bytes archive = WriteArchive({{"Scripts/Z.lua", "\xEF\xBB\xBF"
                                                          "Order = ..."},
                                        {"x/A.lua", "Order = Order .. ..."}});
    Files::Replace(path, archive);
    EXPECT_THAT(Load(path), IsEmpty());
    EXPECT_EQ(Evaluate("return Order"), "ZA");

    Files::Replace(path, archive.substr(0, archive.size() / 2));
    EXPECT_THAT(Load(path), ElementsAre(StartsWith(path)));
    EXPECT_THAT(Load(path + "x"), ElementsAre(HasSubstr("missing")));
    EXPECT_EQ(TakeErrors().size(), 2);
    // Scripts are told apart by their file names alone, so two folders cannot both bring a
    // Same.lua.
    EXPECT_THROW(WriteArchive({{"a/Same.lua", ""}, {"b/Same.lua", ""}}), std::runtime_error);
}

TEST(ScriptsLoader, AModsFailingScriptIsNamedAndSkipped) {
    // The second line does not compile, so this script does not run at all. B and D do run up to
    // their failure, and what they did until then stays: B sets "b", D adds "d" before it is
    // stopped, E adds "e".
    WriteModScript("M", "A.lua", "Order = 'a'\nlocal = 1");
    WriteModScript("M", "B.lua", "Order = 'b'\n\nNothing()");
    WriteModScript("M", "C/Deep/D.lua", "Order = Order .. 'd' while true do end");
    WriteModScript("M", "E.lua", "Order = Order .. 'e'");
    WriteModScript("M", "Again.lua", "GamePublic.InitLua()");
    WriteModScript("M", "F.txt", "not a script");
    EXPECT_THAT(SwitchTo("M"),
                ElementsAre(StartsWith("M/Scripts/A.lua:2: "), HasSubstr("loaded already"),
                            StartsWith("M/Scripts/B.lua:3: "), StartsWith("M/Scripts/C/Deep/D.lua:1: ")));
    EXPECT_EQ(TakeErrors().size(), 4);
    EXPECT_EQ(Evaluate("return Order"), "bde");
}

TEST(ScriptsLoader, NothingOfTheFormerModStaysInForce) {
    WriteModScript("Old", "Excel/DataBattle.lua", "module(..., package.seeall) Data = { Old = {} } Extra = 1");
    // Changes everything a script can reach: a game function, a timer, a state, Lua's own
    // libraries and the metatable of the globals.
    WriteModScript("Old", "Rules.lua", R"(
        function EnterScene.EnterScene() return "WarScene" end
        TimerManager.AddTimer(0, -1, false, function() Ticked = true end)
        GameStatesManager.AddState({ Name = "Own", OnEnter = function() Entered = "old" end })
        string.upper, math.floor, Object = nil
        setmetatable(_G, { __index = function() return "ghost" end }))");
    Files::Replace(Folders::Mod("New") + "SCRIPTS/RULES.LUA", // as other systems may write it
                   R"(GameStatesManager.AddState({ Name = "Own", OnEnter = function() Entered = "new" end }))");
    ASSERT_THAT(SwitchTo("Old"), IsEmpty());
    // A function of the old scripts that native code still holds. After the switch, calling it
    // must give no results instead of running old code.
    const Value handedOver = ScriptRuntime::Instance().Globals()["EnterScene"]["EnterScene"];
    // The mod's table takes the place of the game's and is not merged with it, so its single row
    // is all there is.
    EXPECT_EQ(GetLuaTable("DataBattle", "Data").Count(), 1);

    ASSERT_THAT(SwitchTo("New"), IsEmpty());
    // Had the old timer survived, it would set Ticked in these frames. Had the metatable survived,
    // Ticked would read "ghost" instead of nil.
    RunFrames(3);
    GameStatesManager::Instance().ChangeState("Own");
    EXPECT_EQ(CallFunction("EnterScene.EnterScene"), Values{"StartMenuScene"});
    EXPECT_EQ(Evaluate("return DataBattle.Data.Old, DataBattle.Extra, Ticked, Entered, ('a'):upper(), math.floor(1.5), "
                       "Object.Find('x')"),
              "nil,nil,nil,new,A,1,nil");
    EXPECT_EQ(handedOver.Call(), Values{});

    const Value current = ScriptRuntime::Instance().Globals()["EnterScene"]["EnterScene"];
    // The change of name alone puts the loaded scripts out of force, even functions fetched a
    // moment ago, although nothing has been loaded since.
    Folders::SetModName("Old"); // as the workshop does, which runs no scripts
    GameStatesManager::Instance().ChangeState("Own");
    EXPECT_TRUE(current.Call().empty() && current.CallBack().empty() && !CallFunction("EnterScene.EnterScene"));
}

TEST(ScriptTimers, PassTheirArgumentsAndTellWhereAFailingOneWasSet) {
    // The first timer runs three times and adds 2 * 5 each time, which makes 30. The timers that
    // would call error are stopped or paused before they are due. Fail stands on the third line of
    // the source and its timer is set on the fourth, as the report below says.
    Evaluate(
        "Sum = 0 TimerManager.Instance:AddTimerLua(0.1, 3, false, function(a, b) Sum = Sum + a * b end, { 2, 5 })\n"
        "TimerManager.Stop(TimerManager.WaitForSeconds(0.1, error)) TimerManager.Stop(nil)\n"
        "TimerManager.AddTimer(0.1, 0, false, error):Pause() "
        "local function Fail() error('late') end\n"
        "TimerManager.AddTimer(0.1, -1, false, Fail)");
    RunSeconds(1);
    EXPECT_EQ(Evaluate("return Sum"), "30");
    EXPECT_THAT(TakeErrors(),
                ElementsAre(testing::EndsWith("test.lua:3: late\nin a timer that was set\n  from test.lua:4")));
}

TEST(ScriptStates, RunInANativeMachine) {
    // The states find their methods through a metatable, so the machine must look them up as Lua
    // does. A refuses to give way to C, which leaves no trace. B is then passed as a state and not
    // by its name, and adds "-A+B".
    EXPECT_EQ(Evaluate(R"(
        local trail, class = "", {}
        function class:OnEnter() trail = trail .. "+" .. self.Name end
        function class:OnExit() trail = trail .. "-" .. self.Name end
        function class:IfCanChangeToState(next) return next.Name ~= "C" end
        local machine = StateManager()
        for _, name in ipairs({ "A", "B", "C" }) do machine:AddState(setmetatable({ Name = name }, { __index = class })) end
        machine:ChangeState("A") machine:Update() machine:ChangeState("C")
        machine:ChangeState(machine:GetState("B"))
        return trail, machine.OldState.Name)"),
              "+A-A+B,A");
}

TEST(ScriptStates, OneThatHadToBeStoppedDoesNotHoldUpEveryFrame) {
    Evaluate("GameStatesManager.AddState({ Name = 'Spin', Update = function() while true do end end }) "
             "GameStatesManager.ChangeState('Spin')");
    // Three frames give one error: once stopped for running too long, the Update is not run again.
    for (int frame = 0; frame < 3; ++frame) GameStatesManager::Instance().Update();
    EXPECT_THAT(TakeErrors(), ElementsAre(StartsWith("Spin.Update: test.lua:1: the script runs too long")));
}

TEST(ScriptLog, FormatsAndKeepsLevels) {
    // Places count from 0, so {1} is the 2 and {0} is the text "{1}". Inserted text is not
    // searched for places again, and {2}, which has no value, stays as it is. Without a level,
    // "quiet" does not reach the errors.
    Evaluate("Debugging.Log('quiet') Debugging.Log('loud', 3) Debugging.Log('{1}{0}{2}', { '{1}', 2 }) "
             "Debugging.LogError(1.5) Debugging.LogWarning('w') Debugging.Log(Vector3(1, 2.5, 3), 3)");
    EXPECT_THAT(TakeErrors(), ElementsAre("loud", "2{1}{2}", "1.5", "x=1,y=2.5,z=3"));
}

TEST(Property, TellsOfEveryChange) {
    ASSERT_THAT(Load(), IsEmpty());
    // Each change is told as its type, 0 for changed, 1 for added and 2 for removed, then the old
    // value, the new one and the index, which is -1 outside of lists. Watched is a global, so the
    // sources below can use it.
    Evaluate(R"(function Watched(property)
        Told = ""
        property:AddValueChangeEvent(function(_, c)
            Told = Told .. ("%d:%s>%s@%d "):format(c.m_changeType, tostring(c.m_oldValue), tostring(c.m_newValue), c.m_index)
        end)
        return property
    end)");
    EXPECT_EQ(Evaluate("local p = Watched(Property.Of(1)) p.Value = 2 return Told, p.Value"), "0:1>2@-1 ,2");
    // Clear removes from the end, so b at 1 is told before c at 0.
    EXPECT_EQ(Evaluate("local p = Watched(Property.Of({ 'a' })) p:Add('b') p[0] = 'c' p:Clear() return Told, p.Count"),
              "1:nil>b@1 0:a>c@0 2:b>nil@1 2:c>nil@0 ,0");
    // Assigning to x, a key that was never added, changes nothing and tells nothing. It only logs
    // the first of the errors below.
    EXPECT_EQ(Evaluate("local p = Watched(Property.New(PropertyType.DictionaryType)) p:Add('k', 1) p.k = 2 p.x = 3 "
                       "p:Remove('k') return Told"),
              "1:nil>1@-1 0:1>2@-1 2:2>nil@-1 ");
    EXPECT_EQ(Evaluate("local p = Property.Of({}) return p.Value, p[0]"), "nil,nil");
    EXPECT_THAT(TakeErrors(), ElementsAre("Function:SetDictionaryValue, is not contain key!",
                                          "Function:GetValue, PropertyType Error! Current type isListValueType",
                                          "Function:GetArrayValue, ArgumentOutOfRangeException!"));
}
