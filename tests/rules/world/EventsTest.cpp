/*
 * Tests historical events from their XML to their effects: reading and writing, conditions, the
 * order in which events happen, reserved generals, the player's answers and foretold heirs. An
 * event holds a list of entries, in which conditions and results stand side by side. The helpers
 * build such entries, and the fixture puts them straight into the manager's list. Its carryOut
 * hook only notes the names of the events, so a test reads what happened, and in which order, from
 * one string.
 */
#include "config/GlobalConfig.h"
#include "engine/Resources.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"
#include "world/GamePublic.h"
#include "world/StoryEvents.h"
#include "world/events/EventXml.h"
#include "world/events/HistoricalEventsManager.h"
#include "world/events/NextAccession.h"

#include <sstream>

using namespace HistoricalEventsDefine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

NameData Is(std::string name) {
    return {DataNameType::Particular, std::move(name)};
}
// Takes a long so that sizes and totals can be passed without a cast at each call.
NumData Exactly(long value) {
    return {DataNumType::Equal, static_cast<int>(value)};
}
// The bound itself counts, although the type is called Greater: AtLeast(-300) holds in the year
// -300.
NumData AtLeast(int value) {
    return {DataNumType::Greater, value};
}
// Includes the bound as well: AtMost(0) holds in month 0.
NumData AtMost(int value) {
    return {DataNumType::Lesser, value};
}
constexpr BoolData Yes{DataBoolType::True}, No{DataBoolType::False};

HistoricalEventsManager& Manager() {
    return HistoricalEventsManager::Instance();
}

// Prints the children without indentation or line breaks, so that two documents compare equal
// whatever their layout.
std::string Printed(pugi::xml_node parent) {
    std::ostringstream text;
    for (pugi::xml_node child : parent.children()) child.print(text, "", pugi::format_raw);
    return text.str();
}

std::string Saved() {
    pugi::xml_document document;
    Manager().SaveEvents(document);
    return Printed(document);
}

// Takes several elements side by side without a root, each of them one event. They are added to
// those already in the list.
void Load(const std::string& elements) {
    pugi::xml_document document;
    ASSERT_TRUE(document.load_string(elements.c_str()));
    for (pugi::xml_node element : document.children()) Manager().LoadEvents(element);
}

// In the first era, as 秦, with no events but those of the test.
class Events : public testing::Test {
protected:
    // The order matters: beginning the era loads its own events, which are then thrown away with
    // the manager's whole state.
    void SetUp() override {
        LoadRealTables();
        ASSERT_TRUE(GamePublic::Instance().LoadTimesInfo(1).done);
        Manager() = {};
        StoryEvents::Instance().carryOut = [this](EventPtr event) { m_happened += event->Name; };
    }

    // Bypasses the XML, so generals are not reserved until a test calls ReserveGenerals.
    static void Add(std::string name, std::vector<ConditionData> entries, bool repeats = false) {
        Manager().m_listEvent.push_back(
            std::make_shared<Data>(Data{.IsRepeat = repeats, .Name = name, .ListCondition = entries}));
    }

    // Asks whether an event with this single entry would happen now. Both lists are cleared first,
    // so that no earlier event can answer in its place; the empty name leaves m_happened as it is.
    static bool Holds(ConditionData condition) {
        Manager().m_listEvent.clear();
        Manager().m_listHappenEvent.clear();
        Add("", {condition});
        return Manager().CheckEvents();
    }

    // Names of the events carried out, run together in order: "ab" means a, then b.
    std::string m_happened;
};

} // namespace

// Saving what was loaded must give the text of the built-in file, and loading that text must give
// the same events and the same reserved generals.
TEST(EventXml, TheErasEventsAreSoundAndComeBackAsTheyWere) {
    LoadRealTables();
    for (int era : {1, 2}) {
        EXPECT_EQ(GamePublic::Instance().LoadTimesInfo(era).text, "");
        const std::string name = "Config/Extend/HistoryEvents" + std::to_string(era);
        pugi::xml_document file;
        file.load_string(Resources::BuiltIn()->ReadText(name)->c_str());
        const std::string saved = Saved();
        ASSERT_NE(saved, "");
        EXPECT_EQ(saved, Printed(file.document_element()));

        const Names reserved = Manager().m_listGeneralStatus;
        // A second world starts without events, so what is saved from it can only come from the
        // text just loaded.
        World other;
        World::Scope scope(other);
        Load(saved);
        EXPECT_EQ(Saved(), saved);
        EXPECT_EQ(Manager().m_listGeneralStatus, reserved);
    }
}

// Builds one event with an entry of each kind and sends it through the XML. Its name and text hold
// characters that need escaping, and a line break.
TEST(EventXml, EveryKindKeepsEveryCell) {
    auto event = std::make_shared<Data>(Data{true, true, true, "<名> & \"号\"", "两\n行", "SCENE/CITY"});
    int cells = 0;
    ForEachKind([&]<class Record>() {
        Record record;
        ForEachDataMember<Record>([&]<class Cell>(const char*, Cell Record::*cell) {
            (record.*cell).Type = decltype(Cell::Type)(1);
            // Each cell gets a number of its own, so two cells that change places are noticed.
            // Flags have no value besides their type.
            if constexpr (!std::is_same_v<Cell, BoolData>) FromText(ToText(++cells), (record.*cell).Value);
        });
        event->ListCondition.push_back(record);
    });
    // Types without a record describe themselves with an empty text, but the type must still
    // survive the round trip.
    for (int type : {-1, 0, 8, 99}) EXPECT_EQ(event->ListCondition.emplace_back(ConditionType(type)).ToString(), "");
    Manager().m_listEvent = {event};
    const std::string saved = Saved();
    EXPECT_THAT(saved, testing::HasSubstr(R"(<ListCondition Type="6"><GameFinish><IsOver Type="1"/></GameFinish>)"));
    EXPECT_THAT(saved, testing::HasSubstr(R"(<ListCondition Type="22"><GeneralMove>)")) << "a number keeps its kind";
    // The original stays at index 0, so the copy read from the text is at 1.
    Load(saved);

    const Data& copy = *Manager().m_listEvent.at(1);
    EXPECT_TRUE(copy.IsHappen && copy.IsRepeat && copy.IsSystem);
    EXPECT_EQ(copy.Name + copy.Descript, event->Name + event->Descript);
    for (size_t i = 0; i < event->ListCondition.size(); ++i) {
        EXPECT_EQ(copy.ListCondition.at(i).Type, event->ListCondition[i].Type);
        EXPECT_EQ(copy.ListCondition[i].ToString(), event->ListCondition[i].ToString());
    }
}

// A cell left at its default is printed as 无, like the month here, and the kind of a name decides
// whether its value is shown: MyKing hides the "甲".
TEST(EventXml, EntriesDescribeThemselves) {
    EXPECT_EQ(ConditionData(HistoryTimeData{AtLeast(-296)}).ToString(), "【条件】年份: 大于等于 -296, 月份: 无");
    EXPECT_EQ(ConditionData(DialogueData{NameData{DataNameType::MyKing, "甲"}, Is("{GeneralName}")}).ToString(),
              "【对话】人物对话: 我方势力, 内容:{GeneralName}");
    EXPECT_EQ(ConditionData(CityShowData{Is("代"), No}).ToString(), "【结果】城市显示隐藏: 代, 是否显示:否");
}

// An event that has happened reserves nobody unless it repeats, so 乙 is missing and 丙 is there.
// Two events that bring the same man reserve him twice.
TEST(EventXml, OnlyEventsThatCanStillHappenReserveAGeneral) {
    const auto joins = [](const std::string& flags, const std::string& name) {
        return "<E " + flags + "><ListCondition Type='12'><GeneralStatus><Name Type='1' Value='" + name +
               "'/></GeneralStatus></ListCondition></E>";
    };
    Load(joins("", "甲") + joins("IsHappen='true'", "乙") + joins("IsHappen='true' IsRepeat='true'", "丙") +
         joins("", "甲"));
    EXPECT_THAT(Manager().m_listGeneralStatus, ElementsAre("甲", "丙", "甲"));

    // Loading the events of an era replaces what was there, even if the era has none: the reserved
    // generals and the flag of the last campaign must go.
    Manager().IsGameFinish = true;
    ContentErrors errors;
    Manager().LoadTimesEvents(7, errors);
    EXPECT_THAT(errors, IsEmpty()) << "an era needs no events";
    EXPECT_FALSE(Manager().IsReserved("甲") || Manager().IsGameFinish);
}

TEST_F(Events, FaultsOfAnErasFileAreToldAndTheRestIsKept) {
    auto mod = std::make_shared<MemoryResources>();
    mod->Add("Config/Extend/HistoryEvents1", R"(<root><E Name="会盟" IsHappen="True" IsRepeat="perhaps">
        <ListCondition Type="2"><CityNode><Name Type="1" Value="邯郸城"/>
            <MoneyNum Type="2" Value="lots"/><Moneynum/><KingName Type="1" Value="盗跖"/></CityNode></ListCondition>
        <ListCondition Type="21"><HappenEvent><Name Type="1" Value="会猎"/></HappenEvent></ListCondition>
        <ListCondition Type="19"/></E></root>)");
    Resources::SetOverlay(mod);
    ContentErrors errors;
    Manager().LoadTimesEvents(1, errors);
    EXPECT_THAT(
        LinesOf(errors),
        ElementsAre(
            "HistoryEvents1.xml:1: 历史事件「会盟」的 IsRepeat「perhaps」不是 True 或 False",
            "HistoryEvents1.xml:3: 历史事件「会盟」的 Value「lots」不是整数",
            "HistoryEvents1.xml:5: 历史事件「会盟」的 ListCondition（类型 19）缺少 <Solo>",
            "HistoryEvents1.xml:2 Name: 历史事件「会盟」的城市「邯郸城」不是本时代的城市，是不是「邯郸」？",
            "HistoryEvents1.xml:3 Moneynum: 历史事件「会盟」的 Moneynum 不是游戏认识的栏目，是不是「MoneyNum」？",
            "HistoryEvents1.xml:4 Name: 历史事件「会盟」的历史事件「会猎」不是本时代的事件，是不是「会盟」？"));
    const Data& event = *Manager().m_listEvent.at(0);
    // An event from the era's file starts as a system event that has not happened, even though
    // this one says IsHappen="True".
    EXPECT_TRUE(event.IsSystem && !event.IsHappen);
    // The entry without its <Solo> element still gets a default record of its kind.
    EXPECT_TRUE(event.ListCondition.at(2).Get<SoloData>());
}

// Each record below describes the world exactly, so it holds as a whole. Changing any one cell
// must then make it fail, which shows that no cell is ignored or compared with another's fact.
TEST_F(Events, EachCellAsksForItsOwnFact) {
    auto& world = DataManager::Instance();
    const std::string qin = "秦昭襄王";
    KingInfo& king = *world.Kings[qin];
    // Gives the king an object, so that the record's last cell has something to find.
    king.ObjectsDic = {{"虎符", 3}};
    const CityInfo& city = *world.Citys["咸阳"];
    const GeneralInfo& man = *world.Generals[qin];

    // PlayerName stands for whoever the player is, here the king of 秦.
    const KingData force{Is(GlobalConfig::PlayerName),
                         Exactly(13),
                         Exactly(king.Generals.size()),
                         Exactly(0),
                         No,
                         Yes,
                         Exactly(1),
                         Is("虎符")};
    const CityData capital{Is("咸阳"),
                           Is(qin),
                           Exactly(city.Generals.size()),
                           Exactly(city.TotalSoldier()),
                           Is(qin),
                           Is("樗里疾"),
                           Exactly(620000),
                           Exactly(city.Defense),
                           Exactly(24000),
                           Exactly(0)};
    const GeneralData ruler{Is(qin),
                            Is(qin),
                            Is("咸阳"),
                            Yes,
                            No,
                            Exactly(man.Loyal()),
                            Exactly(man.Level),
                            Exactly(man.Strength),
                            Exactly(man.Intellect),
                            Exactly(man.Men()),
                            Is(man.Horse),
                            No};
    // The untouched record must hold first, or a later failure would prove nothing about the
    // changed cell.
    const auto tryEachCell = [&]<class Record>(const Record& sound) {
        EXPECT_TRUE(Holds(sound)) << NameOf<Record>();
        ForEachDataMember<Record>([&]<class Cell>(const char* name, Cell Record::*cell) {
            Record spoilt = sound;
            // A flag is turned round. For the others, += 1 makes a number one larger and appends a
            // character to a name, so neither matches any more.
            if constexpr (std::is_same_v<Cell, BoolData>)
                spoilt.*cell = (sound.*cell).Type == Yes.Type ? No : Yes;
            else
                (spoilt.*cell).Value += 1;
            EXPECT_FALSE(Holds(spoilt)) << NameOf<Record>() << "." << name;
        });
    };
    tryEachCell(force);
    tryEachCell(capital);
    tryEachCell(ruler);
    tryEachCell(HistoryTimeData{Exactly(-300), Exactly(0)});
    // One of the spoilt names makes a lookup of a city fail, which is told as an error and is
    // expected.
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::StartsWith("GetCityInfo:")));

    EXPECT_TRUE(Holds(HistoryTimeData{AtLeast(-300), AtMost(0)}));
    EXPECT_FALSE(Holds(HistoryTimeData{AtLeast(-299)}) || Holds(HistoryTimeData{AtMost(-301)}));
    // MyKing ignores the name given with it, so it does not stand for the player here, and a
    // record that names nobody holds for nobody.
    EXPECT_FALSE(Holds(KingData{NameData{DataNameType::MyKing, qin}}) || Holds(CityData{}) || Holds(GeneralData{}));
    EXPECT_FALSE(Holds(ThingAwardData{Is("虎符")})) << "without a condition it never happens";
}

// The event is written with the name he will bear as king. Loading replaces it by the name he has
// now, so the condition finds the living general.
TEST_F(Events, MayNameAPrinceAsTheKingWhoHeWillBe) {
    pugi::xml_document file;
    const NameData king{DataNameType::Particular, "韩釐王"};
    WriteEvent(file.append_child("HistoryEvents"), {.ListCondition = {GeneralData{.Name = king}}});
    Manager().LoadEvents(file.first_child());
    EXPECT_EQ(Manager().m_listEvent.at(0)->ListCondition.at(0).Get<GeneralData>()->Name.Value, "公子咎");
    EXPECT_TRUE(Manager().CheckEvents());
}

// b waits for a but stands before it in the list, so the first check passes over b and takes a.
// The following checks then find b and r.
TEST_F(Events, OneHappensAtEachCheckInTheOrderOfTheList) {
    Add("b", {HappenEventData{Is("a")}});
    Add("a", {DialogueData{}, HistoryTimeData{}});
    Add("r", {HistoryTimeData{}}, true);
    // While scenes are turned off, no event happens, even if its conditions are met.
    GamePublic::Instance().IsShowScene = false;
    EXPECT_FALSE(Manager().CheckEvents());
    GamePublic::Instance().IsShowScene = true;
    EXPECT_TRUE(Manager().CheckEvents());
    EXPECT_EQ(m_happened, "a");
    // r repeats and its condition is always met, so the loop ends only because following checks do
    // not take the same event twice. The limit of 10 stops it if they do.
    for (int i = 0; i < 10 && Manager().CheckFollowingEvents();) ++i;
    EXPECT_EQ(m_happened, "abr") << "closing the view must not bring the same event again";
    Manager().CheckEvents();
    EXPECT_EQ(m_happened, "abrr");
}

// Conditions are asked in order up to the first that fails. x fails on the year and never looks at
// the game-over flag; y takes the finish flag and then fails on the year, so "won" no longer finds
// it. "lost" takes the other flag, and cannot repeat at the second check because it is gone.
TEST_F(Events, TheFirstConditionThatLooksAtAFlagTakesIt) {
    Manager().IsGameFinish = Manager().IsGameOver = true;
    Add("x", {HistoryTimeData{AtLeast(0)}, GameOverData{}});
    Add("y", {GameFinishData{}, HistoryTimeData{AtLeast(0)}});
    Add("won", {GameFinishData{}});
    Add("lost", {GameOverData{}}, true);
    Manager().CheckEvents();
    Manager().CheckEvents();
    EXPECT_EQ(m_happened, "lost");
}

// The name of the fallen king is used up by the first event that asks for him. The event about
// another king leaves it alone, "fall" takes it, and then neither the third event nor a repeat of
// "fall" finds it.
TEST_F(Events, TheFirstThatAsksWhoHasFallenHearsOfIt) {
    Add("of another without a place", {KingData{.Name = Is("中山王尚"), .CityNum = AtMost(0), .Active = Yes}});
    Add("fall", {KingData{.Name = Is("楚怀王"), .Active = Yes}}, true);
    Add("the same fall", {KingData{.Name = Is("楚怀王"), .Active = Yes}});
    Manager().KingOverName = "楚怀王";
    Manager().CheckEvents();
    Manager().CheckEvents();
    EXPECT_EQ(m_happened, "fall");
}

// It is the year -300. A general is reserved while the conditions of his event can still come
// true: AtMost(-301) never can again, while AtLeast(-301) is true already.
TEST_F(Events, AGeneralIsKeptOnlyWhileTheOneThatBringsHimMayHappen) {
    const struct {
        const char* condition;
        ConditionData entry;
        bool isKept;
    } cases[] = {
        {"in this year", HistoryTimeData{Exactly(-300)}, true},
        {"in the last", HistoryTimeData{Exactly(-301)}, false},
        {"not after the last", HistoryTimeData{AtMost(-301)}, false},
        {"since the last", HistoryTimeData{AtLeast(-301)}, true},
        {"a king", KingData{Is("楚怀王")}, true},
        {"a king who has fallen", KingData{Is("乐毅")}, false},
        {"a king who is still to rise", KingData{Is("公子章")}, true},
        {"a king whom the player is not", KingData{.Name = Is("楚怀王"), .IsSelect = Yes}, false},
        {"a king to whose throne the player may come", KingData{.Name = Is("公子章"), .IsSelect = Yes}, true},
        {"another than the player", KingData{.Name = Is("秦昭襄王"), .IsSelect = No}, false},
        {"an event that has been missed", HappenEventData{Is("late")}, false},
    };
    for (const auto& [condition, entry, isKept] : cases) {
        // The helper events are added anew for each case. "late" was due in -301 and is missed, so
        // 乐毅 never becomes king through it. "rise" is due in -290, so 公子章 still may.
        Manager() = {};
        Add("late", {HistoryTimeData{Exactly(-301)}, KingUpData{Is("赵武灵王"), Is("乐毅")}});
        Add("rise", {HistoryTimeData{Exactly(-290)}, KingUpData{Is("赵武灵王"), Is("公子章")}});
        Add("joining", {entry, GeneralStatusData{{}, Is("毛遂")}});
        Manager().ReserveGenerals();
        EXPECT_EQ(Manager().IsReserved("毛遂"), isKept) << condition;
    }
}

// The event "joining" has no condition, so it happens only when an answer leads to it. The general
// whom it brings is reserved as long as "yes" is still possible.
TEST_F(Events, ThePlayersAnswerDecidesWhatFollows) {
    const ConditionData question = ChoiceData{Is("?"), Is("yes"), Is("no"), Is("joining"), {}};
    Add("question", {HistoryTimeData{}, question});
    Add("joining", {GeneralStatusData{{}, Is("毛遂")}});
    Manager().ReserveGenerals();
    EXPECT_TRUE(Manager().IsReserved("毛遂"));
    EXPECT_TRUE(Manager().CheckEvents());
    // The event stays in the list of what happened because the hook does not remove it, so the
    // reference holds through both answers.
    const Data& asked = *Manager().m_listHappenEvent.at(0);
    Manager().FollowAnswer(asked, false);
    EXPECT_EQ(m_happened, "question");
    EXPECT_FALSE(Manager().IsReserved("毛遂")) << "nothing leads there any more";
    Manager().FollowAnswer(asked, true);
    EXPECT_EQ(m_happened, "questionjoining");
}

// Two checks put "question" and "later" in line before the player has answered.
TEST_F(Events, WhatAnAnswerLeadsToIsToldBeforeWhatElseIsInLine) {
    Add("question", {HistoryTimeData{}, ChoiceData{Is("?"), Is("yes"), Is("no"), Is("answer"), {}}});
    Add("later", {HistoryTimeData{}});
    Add("answer", {});
    for (int i = 0; i < 2; ++i) Manager().CheckFollowingEvents();
    std::vector<EventPtr>& inLine = Manager().m_listHappenEvent;
    // Copying the pointer keeps the event alive once it is taken out of the line. The answer then
    // goes in front of "later", which was there first.
    const EventPtr asked = inLine.front();
    inLine.erase(inLine.begin());
    Manager().FollowAnswer(*asked, true);
    EXPECT_THAT(inLine, ElementsAre(Manager().FindEvent("answer"), Manager().FindEvent("later")));
}

// It is the year -300, so an accession in -299 is foretold and one in -298 is not yet. The other
// conditions must already be met, and one that depends on luck does not count, even at 99.
TEST_F(Events, AnHeirIsForetoldAYearAhead) {
    const auto heir = [](std::vector<ConditionData> conditions) {
        Manager() = {};
        // The accession is a result and goes after the conditions that lead to it.
        conditions.push_back(KingUpData{Is("秦昭襄王"), Is("安国君")});
        Add("accession", conditions);
        return FindNextHeir();
    };
    EXPECT_EQ(heir({HistoryTimeData{Exactly(-298)}}), "");
    EXPECT_EQ(heir({HistoryTimeData{Exactly(-299)}, KingData{Is("乐毅")}}), "") << "he rules nothing";
    EXPECT_EQ(heir({HistoryTimeData{Exactly(-299)}, RandomData{Is("99")}}), "") << "luck";
    EXPECT_EQ(heir({HistoryTimeData{Exactly(-299)}}), "安国君");
    Manager().m_listEvent.front()->IsHappen = true;
    EXPECT_EQ(FindNextHeir(), "");
    // Looking a year ahead must leave the campaign's own year as it was.
    EXPECT_EQ(World::Current().CurrentYear, -300);
}

// The draw is from 0 to 99 and hits up to and including the chance. "30" thus hits 31 times in
// 100, about 620 of 2000, and "0" still hits about 20 times. Only "-1" never hits, and a chance
// left at its default always does.
TEST_F(Events, AChanceIsDrawnAnewEachTime) {
    const auto hits = [](NameData chance) {
        int count = 0;
        for (int i = 0; i < 2000; ++i) count += Holds(RandomData{chance});
        return count;
    };
    EXPECT_NEAR(hits(Is("30")), 620, 70);
    EXPECT_NEAR(hits(Is("0")), 20, 15);
    EXPECT_EQ(hits(Is("-1")), 0);
    EXPECT_EQ(hits(Is("99")), 2000);
    EXPECT_EQ(hits({}), 2000);
}
