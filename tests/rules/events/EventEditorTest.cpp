/*
 * Plays the editor for historical events by taps, typing and the back button, and compares the
 * result with the events held by HistoricalEventsManager. The first tests check the entry forms
 * alone: which kinds there are, what a cell offers and when an entry is whole. The others add
 * events to the emptied manager, open the editor and walk through its pages, waiting after each
 * tap until the next page has come. Some save and load a record in between, to see that what was
 * edited survives.
 */
#include "config/GlobalConfig.h"
#include "core/Folders.h"
#include "core/pack/Pack.h"
#include "engine/draw/Bitmap.h"
#include "engine/view/Field.h"
#include "engine/view/Views.h"
#include "events/editor/HistoricalEventsUIControl.h"
#include "events/editor/rules/EntryForms.h"
#include "records/RecordController.h"
#include "tests/rules/ui/Player.h"
#include "tests/rules/world/Realm.h"
#include "world/events/EraEvents.h"
#include "world/events/HistoricalEventsManager.h"

using namespace HistoricalEventsDefine;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

HistoricalEventsManager& Manager() {
    return HistoricalEventsManager::Instance();
}

NameData Named(std::string name) {
    return {DataNameType::Particular, std::move(name)};
}

// The entry is a copy to which the cells refer while the names are gathered. The cell must be one
// with a list; one for free text has no choices to ask.
Names Offered(ConditionData entry, int cell) {
    return CellsOf(entry).at(cell).field->choices->For(entry);
}

// A player in a real era whose manager holds only the events a test adds. Open shows the editor,
// Go walks through it by taps, and the Set overloads fill a cell by hand and in a model alike, so
// that the two can be compared.
class EventEditor : public Player {
protected:
    EventEditor() {
        BeginRealEra(1);
        // The era brings events of its own; they are dropped so that rows and indices count from
        // the test's events.
        Manager() = {};
    }

    static Data& Add(Data event) {
        // The editor refuses an event without a description, so tests that do not care get one.
        if (event.Descript.empty()) event.Descript = "描述";
        // The reference holds as long as the manager's list keeps the event; emptying the manager
        // ends it.
        return *Manager().m_listEvent.emplace_back(std::make_shared<Data>(std::move(event)));
    }

    void Open(bool editsSystemEvents = true) {
        // Saving only stores the callback, so a test decides when the save has ended. Closing is
        // noted as "closed" for Heard.
        HistoricalEventsUIControl::Show(
            {editsSystemEvents, [this](Callback done) { m_onSaved = done; }, Note("closed")});
        Settle();
    }

    void Settle() { PlaySeconds(1); }
    // Each in turn, waiting for the page that it leads to.
    void Go(std::initializer_list<std::string> way) {
        for (const std::string& what : way) {
            // A '_' in second place, as in "m_cellsRoot", marks the path of an element in the
            // editor. Anything else, such as a label or "MessageBox/m_buttonOK", is tapped as it
            // stands.
            Tap(what.find('_') == 1 ? "HistoricalEvents/" + what : what);
            Settle();
        }
    }
    void Leave() {
        Back();
        Settle();
    }
    void OpenCell(const std::string& cell) { Go({"m_cellsRoot/" + cell}); }
    void Pick(const std::string& cell, const std::string& name) {
        OpenCell(cell);
        // Typing narrows the list, which brings the name into reach for the tap.
        Type(name);
        Go({name});
    }
    void Fill(const std::string& field, const std::string& text) {
        // Puts the text in directly, without tapping the field or opening a keyboard page.
        Ref(Views::Find("HistoricalEvents/" + field)->Get<Field>())->SetText(text);
    }
    void ExpectMessage(const std::string& text) {
        EXPECT_TRUE(Sees(text)) << text;
        // Closes the message by going back, so the page beneath is in front again.
        Leave();
    }

    static bool CanTap(const std::string& element) {
        // The element has to exist; the question is only whether a tap would reach it.
        return Views::Look(*Views::Find("HistoricalEvents/" + element)).reach == Views::Reach::Tappable;
    }

    // Each gives the cell a value of its own by taps, and the same to the model.
    void Set(const FormCell& cell, const ConditionData& entry, NameData& model) {
        if (!cell.field->choices) {
            // Quotes, tags, braces, commas, bars and a line break are what a careless reader or
            // writer of the record would trip over. A label has one line, so the break is expected
            // to vanish there.
            const std::string text = "<他说> & \"两\n行\", {Name}|";
            model = Named(cell.field->isLabel ? ReplaceAll(text, "\n", "") : text);
            OpenCell(cell.name);
            Type(text);
            return Go({"m_textEditor/m_buttonOK"});
        }
        const Names names = cell.field->choices->For(entry);
        // The counter walks through the names, so neighbouring cells get different ones. The enemy
        // king is fixed because an alliance then offers that king's cities; one without any would
        // leave an empty list and a division by zero.
        model = Named(cell.name == std::string("EnemyKing") ? "齐湣王" : names.at(++m_cells % names.size()));
        Pick(cell.name, model.Value);
    }
    void Set(const FormCell& cell, const ConditionData&, NumData& model) {
        ++m_cells;
        // The first cell gives type 1 + 1 and value 7 - 100 = -93, entered below as 大于等于 and -93.
        // The order of the three labels has to match that of DataNumType.
        model = {DataNumType(1 + m_cells % 3), m_cells * 7 - 100};
        OpenCell(cell.name);
        Go({std::array{"等于", "大于等于", "小于等于"}[m_cells % 3]});
        Fill("m_numEditor/m_inputValue", std::to_string(model.Value));
        Go({"m_numEditor/m_buttonOK"});
    }
    void Set(const FormCell& cell, const ConditionData&, BoolData& model) {
        // Odd counts give 是 and even ones 否, so both values are used as the cells go by.
        model = {++m_cells % 2 ? DataBoolType::True : DataBoolType::False};
        OpenCell(cell.name);
        Go({m_cells % 2 ? "是" : "否", "m_boolEditor/m_buttonOK"});
    }

    Callback m_onSaved;
    int m_cells = 0;
};

} // namespace

TEST(EntryForms, EachKindIsOfferedOnceAndEachNameFromAList) {
    int kinds = 0;
    ForEachKind([&]<class Record>() {
        ++kinds;
        ConditionData entry(Record{});
        // The cells point into this entry, so it has to live as long as they are used.
        for (const FormCell& cell : CellsOf(entry))
            if (!TableOfCell(entry.Type, cell.name).empty())
                EXPECT_TRUE(cell.field->choices) << entry.ToString() << " " << cell.name;
    });
    // As many kinds as forms; a kind without a form or a second form for one would upset the
    // count.
    EXPECT_EQ(kinds, std::ssize(EntryForms()));
}

TEST(EntryForms, EachKindHasItsIcon) {
    Pack::OpenBuiltIn();
    for (const EntryForm& form : EntryForms())
        EXPECT_TRUE(Picture::Find(std::string("icon/") + form.icon)) << form.icon;
}

TEST(EntryForms, AnEntryNeedsItsRequiredCells) {
    const NameData a = Named("甲"), b = Named("乙"), blank = Named("");
    const NumData three{DataNumType::Equal, 3};
    // An empty complaint means that the entry is whole. A particular name that is blank counts as
    // not set, and so does a text whose type is None, even if something was typed. Where one of
    // several cells is enough, a name alone still draws a complaint.
    const std::pair<ConditionData, std::string> cases[] = {
        {KingData{.CityNum = three}, "请设置君主的名字!"},
        {KingData{blank}, "请设置君主的名字!"},
        {KingData{a}, ""},
        {CityData{.KingName = a}, "请设置城市的名字!"},
        {GeneralData{}, "请设置武将的名字!"},
        {HistoryTimeData{}, "不能同时为空!"},
        {HistoryTimeData{.MonthNum = three}, ""},
        {RandomData{}, "不能为空!"},
        {KingUpData{a}, "不能同时为空!"},
        {GeneralStatusData{a}, "不能同时为空!"},
        {GeneralStatusData{.Name = a}, ""},
        {KingStatusData{a, b}, "不能为空!"},
        {DialogueData{a, NameData{DataNameType::None, "typed, but not confirmed"}}, "不能为空!"},
        {AllianceData{a}, "不能同时为空!"},
        {AllianceData{a, a}, "势力相同!"},
        {AllianceData{a, b}, ""},
        {SoloData{a, b}, ""},
        {CityShowData{a}, "不能同时为空!"},
    };
    for (const auto& [entry, complaint] : cases) // then comes which of them
        EXPECT_EQ(Split(CheckEntry(entry).text, '\n').at(0), complaint) << entry.ToString();
}

TEST(EntryForms, EachCellOffersItsOwnNames) {
    FoundRealm();
    LuaDataManager::Item.Clear();
    // Speed counts tenfold in the sum: 4 + 5 + 10 = 19 for this one, which is just allowed as an
    // award, while the next has 2 * 10 = 20 and is too strong.
    LuaDataManager::Item.Put({.Name = "c19", .TYPE = "JEWEL_HORSE", .STR = "4", .MaxMP = "5", .Speed = "1"});
    LuaDataManager::Item.Put({.Name = "b20", .TYPE = "JEWEL_WEAPON", .Speed = "2"});
    LuaDataManager::Item.Put({.Name = "a", .TYPE = "JEWEL_MISC"});
    EXPECT_THAT(Offered(KingData{}, 7), ElementsAre("a", "b20", "c19"));
    EXPECT_THAT(Offered(GeneralData{}, 10), ElementsAre("b20", "c19"));
    EXPECT_THAT(Offered(ThingAwardData{}, 0), ElementsAre("c19"));
    const Choices& awards = *FormOf(ConditionType::ThingAward)->fields.begin()->choices;
    // Part of a name is enough to be told why it is not offered.
    EXPECT_EQ(awards.WhyNone("b2"), "「b20」合计 20，超过了 19，不能作为奖励；可先在「物品」里减弱它");
    EXPECT_EQ(awards.WhyNone("a"), "「a」是用品，不能作为奖励");

    EXPECT_EQ(Offered(KingData{}, 0).at(0), GlobalConfig::PlayerName);
    // The cities offered are those of the chosen enemy king, so a king without a city leaves
    // nothing to choose.
    EXPECT_THAT(Offered(AllianceData{.EnemyKing = Named("Qin")}, 2), ElementsAre("Xian", "Yong"));
    EXPECT_THAT(Offered(AllianceData{.EnemyKing = Named("Bai")}, 2), IsEmpty());
    const Names percents = Offered(RandomData{}, 0), flags = Offered(KingStatusData{}, 2);
    EXPECT_THAT((Names{percents[0], percents[9], percents.back(), flags[0], flags.back()}),
                ElementsAre("01", "10", "99", "101", "116"));
}

TEST_F(EventEditor, EveryKindOfEntryMadeByTapsIsTheSameAfterSavingAndLoading) {
    // Cells that name an event need one to offer. It also puts the new event at index 1.
    Add({.Name = "前事"});
    Open();
    Go({"新建事件", "m_inputEventTitle"});
    Type("甲, 乙|<丙>");
    Go({"m_inputEventDescript"});
    Type("两\n行");
    // The picture page starts at the first picture, so one step forward leads to index 1.
    Go({"m_toggleIsRepeat", "m_leftAnchor/m_buttonBG", "下一张", "选定"});

    Names expected;
    for (const EntryForm& form : EntryForms()) {
        // Conditions and results are added from two different lists, and the form's type tells
        // which one has it.
        Go({HistoricalEventsManager::IsCondition(form.type) ? "新增条件" : "新增结果", form.title});
        ConditionData model = NewEntry(form.type);
        for (const FormCell& cell : CellsOf(model))
            std::visit([&](auto* value) { Set(cell, model, *value); }, cell.cell);
        // Kinds without cells to fill are added by the tap on their title and have no panel to
        // confirm.
        if (form.HasPanel()) Go({"m_panel/m_buttonOK"});
        expected.push_back(model.ToString());
        EXPECT_TRUE(Sees(expected.back())) << "the new row is in view: " << expected.back();
    }
    Go({"确定"});

    ASSERT_TRUE(RecordController::Instance().SaveRecord(1));
    // Emptied before loading, so that whatever is found afterwards comes from the record.
    Manager() = {};
    ASSERT_TRUE(RecordController::Instance().LoadRecord(1).done);
    const Data& event = *Manager().m_listEvent.at(1);
    EXPECT_THAT((Names{event.Name, event.Descript, event.Picture}),
                ElementsAre("甲, 乙|<丙>", "两\n行", HistoricalEventsManager::EventPictures().at(1)));
    EXPECT_TRUE(event.IsRepeat);
    Names loaded;
    for (const ConditionData& entry : event.ListCondition) loaded.push_back(entry.ToString());
    EXPECT_EQ(loaded, expected);
    // A kind without a panel still has to be stored as true.
    EXPECT_THAT(loaded, Contains("【条件】游戏失败: 是"));
}

TEST_F(EventEditor, AYearIsTakenAsTheGameWritesItAndOneThatNeverComesIsDoubted) {
    // The same typed year may be doubted or not, depending on the comparison: 前310 is over, so
    // "equal" can no longer come true, while "at least" still can. A positive 299 lies beyond the
    // end of the game and draws a hint about writing 前.
    const struct {
        std::string comparison, typed, taken, doubt;
    } cases[] = {{"等于", "公元前299年", "等于 -299", ""},
                 {"等于", "-300", "等于 -300", ""},
                 {"大于等于", "前310", "大于等于 -310", ""},
                 {"等于", "前310", "等于 -310", "前310年已经过去，这个事件不会发生。"},
                 {"小于等于", "-301", "小于等于 -301", "前301年已经过去，这个事件不会发生。"},
                 {"等于", "299", "等于 299",
                  "公元 299年还在 599 年之后，这个事件多半不会发生。\n公元前的年份前面要写「前」，例如「前299」。"}};
    for (const auto& [comparison, typed, taken, doubt] : cases) {
        Data& event = Add({.Name = typed + comparison});
        Open();
        Go({"编辑", "新增条件", "年份与月份"});
        OpenCell("YearNum");
        Type(typed);
        Go({comparison, "m_numEditor/m_buttonOK", "m_panel/m_buttonOK"});
        // A doubted entry is not added before the player insists; one without doubt is there at
        // once.
        EXPECT_EQ(event.ListCondition.empty(), !doubt.empty()) << typed;
        if (!doubt.empty()) {
            EXPECT_TRUE(Sees(doubt)) << doubt;
            Go({"仍这样写"});
        }
        EXPECT_TRUE(Sees("【条件】年份: " + taken + ", 月份: 无")) << taken;
        // Leaves the next case with a single event, so that 编辑 can mean no other.
        Manager() = {};
    }
}

TEST_F(EventEditor, ANewEventJoinsTheListOnlyWhenItIsWhole) {
    Add({.Name = "旧事"});
    Open();
    Go({"新建事件", "确定"});
    ExpectMessage("名称不能为空!");
    // The title is already taken, but that is said only at the end, once description and condition
    // are there.
    Fill("m_inputEventTitle", "旧事");
    Go({"确定"});
    ExpectMessage("描述不能为空!");
    Fill("m_inputEventDescript", "又来");
    Go({"确定"});
    ExpectMessage("请添加条件!");
    Go({"新增条件", "君主状况", "确定"});
    ExpectMessage("请设置君主的名字!");
    // Gives up the king's entry, which is still without a name, and goes back to choose a kind
    // that needs no cells.
    Leave();
    Go({"游戏成功", "确定"});
    ExpectMessage("事件标题 旧事 已经存在!!!");
    // Leaving a new event drops it: the list still has one, and nothing waits to be saved.
    Leave();
    EXPECT_EQ(Manager().m_listEvent.size(), 1u);
    EXPECT_FALSE(Sees("修改尚未保存"));
}

TEST_F(EventEditor, BackTakesOneStepAtATimeAndKeepsWhatAnOldEntryWasGiven) {
    Data& event = Add({.Name = "事", .ListCondition = {HistoryTimeData{{DataNumType::Greater, 5}}}});
    Open();
    Go({"编辑", "编辑"});
    OpenCell("MonthNum");
    // The number is typed but not confirmed; going back keeps it all the same, compared as "equal"
    // because nothing else was chosen.
    Type("3");
    Leave();
    EXPECT_TRUE(Sees("等于 3")) << "the label follows";
    OpenCell("YearNum");
    // Too large a number becomes 0, and the comparison the entry had before stays.
    Type("99999999999");
    EXPECT_TRUE(Sees("这个数太大了，将按 0 计"));
    Leave();
    Leave();
    EXPECT_TRUE(Sees("【条件】年份: 大于等于 0, 月份: 等于 3"));

    Go({"编辑"});
    OpenCell("MonthNum");
    Go({"等于", "m_numEditor/m_buttonOK", "确定"});
    EXPECT_TRUE(Sees("【条件】年份: 大于等于 0, 月份: 等于 3")) << "a second tap keeps what is on";
    Go({"编辑"});
    OpenCell("MonthNum");
    Go({"无", "m_numEditor/m_buttonOK", "确定"});
    EXPECT_TRUE(Sees("【条件】年份: 大于等于 0, 月份: 无"));

    Go({"新增结果", "人物对话"});
    OpenCell("Message");
    // Unlike a number, a text must be confirmed: an empty one is refused, and going back from an
    // unconfirmed one first asks.
    Go({"m_textEditor/m_buttonOK"});
    ExpectMessage("输入不能为空!");
    Type("臣愿往");
    Leave();
    // Going back from the question means staying with the text; only its OK button leaves and
    // drops what was typed.
    ExpectMessage("写下的文字还没有点「确定」，不会生效。\n仍要离开吗？");
    EXPECT_TRUE(CanTap("m_textEditor/m_inputValue")) << "the text is still there";
    Leave();
    Go({"MessageBox/m_buttonOK"});
    EXPECT_TRUE(Sees("内容 *"));
    for (const char* then : {"新增结果", "编辑事件"}) {
        Leave();
        EXPECT_TRUE(Sees(then)) << then;
    }
    // The dialogue never became whole, so backing out of its pages has added nothing.
    EXPECT_EQ(event.ListCondition.size(), 1u);

    Go({"m_leftAnchor/m_buttonBG"});
    Leave();
    EXPECT_TRUE(CanTap("m_inputEventTitle"));
    // The second back comes without waiting for the page to change, and both must count: one
    // leaves the event, the other the list.
    Back();
    Leave();
    EXPECT_EQ(Heard(), "closed") << "twice in quick succession";
    EXPECT_FALSE(HistoricalEventsUIControl::Instance());
}

TEST_F(EventEditor, WhatBackLeavesUncheckedStillLoads) {
    Add({.Name = "事", .ListCondition = {GeneralDeadData{Named("白起")}, ConditionData(ConditionType(99))}});
    Open();
    // Row2 is an entry of kind 99, which has no form. Tapping it must leave the page as it is, or
    // the tap on Row1 would go astray.
    Go({"编辑", "m_uiEditor/Row2", "m_uiEditor/Row1"});
    OpenCell("Name");
    // The first row of the names clears the cell, which an old entry may keep after going back
    // although it is then not whole.
    Go({"m_nameEditor/Row1"});
    Leave();
    Fill("m_inputEventTitle", "");
    Leave();
    EXPECT_TRUE(Sees("(无标题)"));

    ASSERT_TRUE(RecordController::Instance().SaveRecord(1));
    ASSERT_TRUE(RecordController::Instance().LoadRecord(1).done);
    EXPECT_EQ(Manager().m_listEvent.at(0)->ListCondition.at(0).ToString(), "【结果】武将死亡: 无");
}

TEST_F(EventEditor, ADoubleTapAddsOneEntry) {
    Data& event = Add({.Name = "事"});
    Open();
    Go({"编辑", "新增条件"});
    // The place is taken beforehand, since the first tap already starts to lead away from the
    // button.
    const Vec2 place = PlaceOf("游戏失败");
    TapAt(place);
    TapAt(place);
    Settle();
    EXPECT_EQ(event.ListCondition.size(), 1u);
}

TEST_F(EventEditor, InASavedGameTheErasEventsAndFinishedOnesCanOnlyBeViewed) {
    const std::vector<ConditionData> entries{RandomData{Named("50")}};
    // The three rows are an event of the era, one that has happened, and one that has happened but
    // may repeat. The last never counts as finished.
    Add({.IsSystem = true, .Name = "剧本", .ListCondition = entries});
    Add({.IsHappen = true, .Name = "往事", .ListCondition = entries});
    Add({.IsRepeat = true, .IsHappen = true, .Name = "常事", .ListCondition = entries});
    const auto deletable = [] {
        std::string rows;
        for (const std::string row : {"1", "2", "3"})
            if (CanTap("m_uiList/Row" + row + "/ButtonDelete")) rows += row;
        return rows;
    };
    Open(true);
    EXPECT_EQ(deletable(), "123");
    // Without the right to edit the era's events, only the repeating one can still be deleted.
    Open(false);
    EXPECT_EQ(deletable(), "3");
    EXPECT_TRUE(Sees("往事 (已完成)") && Sees("常事"));

    // Such an event still opens, and so do its entry and its picture, but without the means to
    // change them.
    Go({"剧本", "m_uiEditor/Row1", "m_leftAnchor/m_buttonBG"});
    EXPECT_TRUE(Sees("查看事件") && !Sees("下一张"));
    for (const char* control : {"m_inputEventTitle", "m_inputEventDescript", "m_toggleIsRepeat", "m_buttonResult",
                                "m_uiEditor/Row1/ButtonDelete"})
        EXPECT_FALSE(CanTap(control)) << control;
}

TEST_F(EventEditor, ReservedGeneralsFollowTheEdits) {
    const Names free = DataManager::Instance().GetSearchGeneralList();
    Add({.Name = "来投"});
    Open();
    Go({"编辑", "新增结果", "武将加入"});
    Pick("Name", free.at(0));
    // The first tap confirms the entry's panel, the second the event itself.
    Go({"确定", "确定"});
    EXPECT_THAT(DataManager::Instance().GetSearchGeneralList(), Not(Contains(free[0])));

    Go({"编辑", "编辑"});
    Pick("Name", free.at(1));
    Leave();
    Leave();
    // Exactly one general is reserved: the new one took the place of the old, even though the
    // pages were left by going back.
    EXPECT_THAT(Manager().m_listGeneralStatus, ElementsAre(free[1]));

    Go({"删除", "取消"});
    EXPECT_THAT(Manager().m_listGeneralStatus, ElementsAre(free[1]));
    Go({"删除", "MessageBox/m_buttonOK"});
    // Deleting the event frees its general, and the list is the same as before, order included.
    EXPECT_EQ(DataManager::Instance().GetSearchGeneralList(), free);
}

TEST_F(EventEditor, EntriesFollowARenamedEventAndAreNamedBeforeItIsDeleted) {
    Add({.Name = "白起"});
    const NameData name = Named("白起");
    // The name belongs to a general and to an event alike. In the duel the first cell means the
    // general and the last the event, so only the last may follow when the event is renamed.
    const Data& user = Add({.Name = "后事", .ListCondition = {HappenEventData{name}, SoloData{name, {}, {}, name}}});
    Open();
    for (const char* title : {"后事", "白起", "伊阙"}) { // the first is taken
        Go({"m_uiList/Row1/ButtonEdit"});
        Fill("m_inputEventTitle", title);
        Leave();
    }
    EXPECT_EQ(user.ListCondition[0].ToString(), "【条件】前置事件触发: 伊阙");
    EXPECT_EQ(user.ListCondition[1].ToString(), "【结果】武将: 白起, 单挑无, 胜利事件:无, 失败事件: 伊阙");
    // Taking the rename back has to reach the entries of other events as well.
    Go({"改回「伊阙」"});
    EXPECT_EQ(user.ListCondition[0].ToString(), "【条件】前置事件触发: 白起");

    Go({"m_inputSearch"});
    // The search hides the other event, so the one tap on 删除 can only mean this one.
    Type("白");
    EXPECT_FALSE(Sees("后事"));
    Go({"删除"});
    EXPECT_TRUE(Sees("确定要删除吗?\n「白起」\n这些事件还用到它：后事"));
}

TEST_F(EventEditor, ACopyIsAnEventOfItsOwnWhoseEntriesCanChangePlaces) {
    const Data& model =
        Add({.IsSystem = true, .IsHappen = true, .Name = "甲", .ListCondition = {RandomData{Named("5")}}});
    Open();
    // A copy starts without a name, as two events may not share one.
    Go({"照抄", "确定"});
    ExpectMessage("名称不能为空!");
    Fill("m_inputEventTitle", "乙");
    Go({"新增结果", "武将死亡"});
    Pick("Name", "白起");
    Go({"确定"});
    // The first entry has nothing above it to change places with.
    EXPECT_FALSE(CanTap("m_uiEditor/Row1/ButtonUp"));
    Go({"m_uiEditor/Row2/ButtonUp", "确定"});

    const Data& copy = *Manager().m_listEvent.at(1);
    EXPECT_EQ(copy.ListCondition.at(0).ToString(), "【结果】武将死亡: 白起");
    EXPECT_EQ(copy.ListCondition.at(1).ToString(), "【条件】随机概率百分比: 5");
    // The copy has neither happened nor belongs to the era, whatever its model did; the model
    // keeps its single entry.
    EXPECT_FALSE(copy.IsHappen || copy.IsSystem);
    EXPECT_EQ(model.Name + model.ListCondition.at(0).ToString(), "甲【条件】随机概率百分比: 5");
    EXPECT_EQ(model.ListCondition.size(), 1u);
}

TEST_F(EventEditor, ADeletedEventComesBackToItsPlace) {
    for (const char* name : {"甲", "乙", "丙"}) Add({.Name = name});
    const auto events = Manager().m_listEvent;
    Open();
    // After 乙 is gone 丙 moves up, so the second row is deleted twice.
    Go({"m_uiList/Row2/ButtonDelete", "MessageBox/m_buttonOK", "m_uiList/Row2/ButtonDelete", "MessageBox/m_buttonOK"});
    EXPECT_THAT(Manager().m_listEvent, ElementsAre(events[0]));
    Go({"找回「丙」", "找回「乙」"});
    // Compares the pointers, so these are the same events in their old places and not copies of
    // them. With that, nothing is left to save.
    EXPECT_EQ(Manager().m_listEvent, events);
    EXPECT_FALSE(Sees("找回") || Sees("修改尚未保存") || Sees("恢复原有"));
}

TEST_F(EventEditor, TheGamesOwnEventsCanBeHadBack) {
    std::vector<EventPtr> own;
    for (const char* name : {"甲", "乙", "丙"}) {
        // Copies of their own, so that changes to the manager's events do not reach what counts as
        // the former state.
        own.push_back(std::make_shared<Data>(Add({.Name = name})));
        own.back()->ListCondition.clear();
    }
    HistoricalEventsUIControl::Show(
        {.editsSystemEvents = true, .save = [](Callback) {}, .formerEvents = [own] { return own; }});
    Settle();
    Go({"恢复原有"});
    ExpectMessage("没有可恢复的：游戏原有的事件都在，也没有改动。");
    Manager().m_listEvent[2]->Descript = "改";
    Go({"m_uiList/Row2/ButtonDelete", "MessageBox/m_buttonOK", "恢复原有"});
    // Only the deleted and the altered event are offered; the first is untouched and not listed.
    EXPECT_TRUE(Sees("已删除") && Sees("已改动") && !Sees("甲已"));
    Go({"乙", "恢复原有", "丙"});
    const auto& events = Manager().m_listEvent;
    ASSERT_EQ(events.size(), 3u);
    EXPECT_FALSE(Sees("找回「乙」")) << "it is there again";
    // 乙 is back between the others, and 丙 has its old description again.
    EXPECT_THAT(std::tuple(events[1]->Name, events[2]->Descript), testing::FieldsAre("乙", "描述"));
}

TEST_F(EventEditor, SuccessIsToldOnlyOnceTheSaveHasEnded) {
    Add({.Name = "事"});
    Open();
    Go({"删除", "MessageBox/m_buttonOK", "保存"});
    // The callback has not been called yet, so the change still counts as unsaved.
    EXPECT_TRUE(Sees("修改尚未保存") && !Sees("保存成功!"));
    m_onSaved();
    Settle();
    ExpectMessage("保存成功!");
    EXPECT_FALSE(Sees("修改尚未保存"));

    // The window is left before the save ends; the callback must do without it and still tell of
    // the success.
    Go({"保存", "返回"});
    m_onSaved();
    Settle();
    EXPECT_TRUE(Sees("保存成功!")) << "after the window has closed";
}

TEST_F(EventEditor, AModWithoutEventPicturesLeavesThePictureEmpty) {
    LuaDataManager::EventsBG.Clear();
    ASSERT_THAT(HistoricalEventsManager::EventPictures(), IsEmpty());
    const Data& event = Add({.Name = "事"});
    Open();
    // Stepping either way through an empty list has to leave the picture as it is.
    Go({"编辑", "m_leftAnchor/m_buttonBG", "上一张", "下一张", "选定"});
    EXPECT_EQ(event.Picture, "");
}

TEST_F(EventEditor, ThePictureStepsRoundTheListOrComesFromAFile) {
    const std::string home = Folders::Home();
    // Points the home folder into the test's storage, so no real files are read or written; the
    // old value is put back at the end.
    setenv("HOME", (Folders::Storage() + "home").c_str(), true);
    Files::Replace(Folders::Home() + "good.png", Bitmap(8, 8).EncodePng());
    // Only the beginning of a PNG, which cannot be read as a picture.
    Files::Replace(Folders::Home() + "torn.png", "\x89PNG");
    const Names pictures = HistoricalEventsManager::EventPictures();
    const Data& event = Add({.Name = "事"});
    Open();
    Go({"编辑"});
    EXPECT_EQ(event.Picture, pictures.front());
    // One step back from the first picture leads round to the last. The torn file is then chosen
    // but not taken, so the last one stays.
    Go({"m_leftAnchor/m_buttonBG", "上一张", "本地图片", "torn.png", "选定", "确定"});
    EXPECT_EQ(event.Picture, pictures.back());
    Go({"m_leftAnchor/m_buttonBG", "本地图片", "good.png", "选定"});
    // A picture from a file is stored by its name without the ending.
    EXPECT_EQ(event.Picture, "~/Scene/good");
    // A file's picture has no place in the list, so the next one is the first. The step is written
    // to the event at once, without 选定.
    Go({"m_leftAnchor/m_buttonBG", "下一张"});
    EXPECT_EQ(event.Picture, pictures.front());
    setenv("HOME", home.c_str(), true);
}
