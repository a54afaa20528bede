/*
 * Exercises the small building blocks that the rest relies on: member descriptions, the ordered
 * map, the state machine, file replacement, preferences and text functions. Each test stands alone
 * and mostly runs a short sequence of calls in which later expectations depend on earlier changes.
 * Errors that are logged rather than thrown are collected with TakeErrors.
 */
#include "core/Folders.h"
#include "core/OrderedMap.h"
#include "core/StateManager.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Strings.h"
#include "tests/rules/Support.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Officer {
    std::string Name;
    int Loyal() const { return m_loyal; }
    void SetLoyal(int loyal) { m_loyal = std::min(loyal, 100); }
    void Salute() {}
    int m_loyal = 0;
};
DESCRIBE(Officer, Name, Loyal, Salute)

struct NotingState : IState {
    // The states write into a string owned by the test, which must outlive them.
    NotingState(std::string name, std::string& calls) : name(name), calls(calls) {}
    std::string Name() const override { return name; }
    void OnEnter() override { calls += "+" + name; }
    void OnExit() override { calls += "-" + name; }
    // Asked of the state being left, so any state here refuses to give way to "locked".
    bool IfCanChangeToState(const IState& next) override { return next.Name() != "locked"; }
    std::string name;
    std::string& calls;
};

} // namespace

TEST(Describe, WritingThroughAnAccessorRunsItsRule) {
    Officer officer;
    std::string names;
    // Salute is described too but is not a data member, so it must not appear among the names.
    ForEachDataMember<Officer>([&](const char* name, auto member) {
        names += name;
        // The choice has to be made at compile time, because Name is a plain string and could not
        // take 250.
        if constexpr (IsAccessor<decltype(member)>) WriteMember(officer, member, 250);
    });
    EXPECT_EQ(names, "NameLoyal");
    EXPECT_EQ(officer.Loyal(), 100);
}

// Setting or renaming an existing key keeps its place, and renaming to a taken key is refused.
// Only removing "c" and adding it again moves it to the end. The copy was taken before that, so it
// still has "c" first with the value 4.
TEST(OrderedMap, KeepsPlacesThroughChangesAndCopies) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    map.Set("c", 4);
    EXPECT_TRUE(map.Rename("a", "z"));
    EXPECT_FALSE(map.Rename("z", "b"));
    auto copy = map;
    map.Remove("c");
    map["c"] = 5;
    EXPECT_THAT(map.Keys(), ElementsAre("z", "b", "c"));
    EXPECT_THAT(copy.Keys(), ElementsAre("c", "z", "b"));
    EXPECT_EQ(copy.ValueOr("c"), 4);
    EXPECT_FALSE(copy.Find("a"));
}

// An alias occupies its name: neither a second alias nor another entry may take "x". The entry
// itself may be renamed to its own alias, and its former name "a" then still finds it. Removing it
// by either name ends both.
TEST(OrderedMap, AnAliasFindsItsEntryUntilThatIsGone) {
    OrderedMap<std::string, int> map{{"a", 1}, {"b", 2}};
    EXPECT_TRUE(map.AddAlias("a", "x"));
    EXPECT_FALSE(map.AddAlias("b", "x"));
    EXPECT_FALSE(map.Rename("b", "x"));
    auto copy = map;
    EXPECT_TRUE(map.Rename("a", "x"));
    EXPECT_THAT(map.Keys(), ElementsAre("x", "b"));
    EXPECT_EQ(map.ValueOr("a"), 1);
    EXPECT_TRUE(map.Remove("a"));
    EXPECT_FALSE(map.Contains("x"));
    EXPECT_EQ(copy.ValueOr("x"), 1);
}

TEST(StateManager, ChangesOnlyToWhatIsKnownAndAllowed) {
    std::string calls;
    StateManager machine;
    // "locked" is added as well, so that its refusal comes from the current state and not from an
    // unknown name.
    for (auto name : {"a", "b", "locked"}) machine.AddState(std::make_shared<NotingState>(name, calls));
    for (auto name : {"a", "locked", "nowhere", "b", "b"}) machine.ChangeState(name);
    // Changing from "b" to "b" is a real change: it leaves the state and enters it again.
    EXPECT_EQ(calls, "+a-a+b-b+b");
    EXPECT_THAT(TakeErrors(), ElementsAre("Function:ChangeState, no this state! nowhere"));
}

TEST(Files, AReplacementThatIsGivenUpChangesNothing) {
    const std::string path = Folders::Data() + "存档/a.bin";
    Files::Replace(path, "old");
    // The temporary ends with this statement without being completed, so the old text must stay
    // and no half-written file may remain in the folder.
    Files::Replacement(path).Write("half");
    EXPECT_EQ(Files::Read(path), "old");
    EXPECT_THAT(Files::ListTree(Folders::Data()), ElementsAre("存档/a.bin"));
}

// Two dots matter only as a whole path part, and a backslash separates parts just as a slash does.
TEST(Files, NamesThatLeaveTheirFolderAreRefused) {
    for (auto name : {"a", "a/b..c", "..a"}) EXPECT_TRUE(Files::StaysInside(name)) << name;
    for (auto name : {"", "..", "a/../../b", "/etc/passwd", "a\\..\\..\\b"})
        EXPECT_FALSE(Files::StaysInside(name)) << name;
}

TEST(Preferences, LastAcrossRunsAndSurviveDamage) {
    const std::string path = Folders::Data() + "Preferences.xml";
    Preferences::Open(path);
    Preferences::SetString("MOD", "长平 <\"2\">");
    Preferences::Save();
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetString("MOD"), "长平 <\"2\">");
    EXPECT_EQ(Preferences::GetInt("MOD", 7), 7);
    // Another process is imitated by changing the file behind the open preferences. Saving must
    // write only what was changed here, Difficulty, and keep the foreign MOD.
    Files::Replace(path, R"(<Preferences><Entry key="MOD" value="of another window"/></Preferences>)");
    Preferences::SetInt("Difficulty", 2);
    Preferences::Save();
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetString("MOD") + Preferences::GetString("Difficulty"), "of another window2");
    // A damaged file leads to defaults and one logged error, not to a failed start.
    Files::Replace(path, "<Pref");
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetString("MOD", "default"), "default");
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("设置文件已损坏")));
}

TEST(Strings, CountCharactersNotBytes) {
    EXPECT_EQ(ToUtf8(ToCharacters("aé秦𠀀")), "aé秦𠀀");
    // The first two bytes begin a three-byte character that never ends. They become one
    // replacement character, and the z after them survives.
    EXPECT_EQ(ToCharacters("\xE7\xA7z"), U"\uFFFDz");
    // One of two characters differs here, which is near enough; with no character in common the
    // answer is empty.
    EXPECT_EQ(Nearest("长茅", {"短剑", "长矛"}), "长矛");
    EXPECT_EQ(Nearest("铁锤", {"短剑", "长矛"}), "");
}
