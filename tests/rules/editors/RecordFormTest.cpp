/*
 * Edits table rows without a screen. A RecordForm takes a table name, its key column, one record
 * and the shared rows; the tests write into form.Data, ask the form for its fields and objections,
 * and let Commit put the record back among the rows, which are then stored where the game's
 * loaders have to read them again. The first tests walk through all the real tables, so a change
 * of content can fail them. Later ones describe a small table named "Own" themselves. The rest
 * covers places by period and the kinds of field: what each offers and which value it holds after
 * a choice.
 */
#include "editors/mod/rules/RecordForm.h"
#include "config/LuaDataManager.h"
#include "editors/mod/rules/PlacesByPeriod.h"
#include "editors/mod/rules/References.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/EditKinds.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Loads the table anew on each call, so two forms made here share no rows. Commit changes only
// this loaded copy; a test that wants it written passes form.Table() to Store.
RecordForm FormOf(const std::string& tableName, const std::string& key) {
    const EditedTable& table = EditedTable::Named(tableName);
    const auto rows = std::make_shared<TableMap>(table.Load().value());
    return {tableName, table.key, rows->ValueOr(key), rows};
}

// As the game reads it: neither the order of the fields counts, nor an empty one.
std::map<std::string, std::string> Contents(const TableMap& table) {
    // Keys of the form "row.field" in a sorted map make order vanish: {a: {Y: "", X: "1"}} becomes
    // just "a.X" = "1". A comparison of contents therefore says nothing about the order of rows,
    // which has to be checked through Keys().
    std::map<std::string, std::string> contents;
    for (const auto& [key, record] : table)
        for (const auto& [field, value] : record)
            if (!value.empty()) contents[key + "." + field] = value;
    return contents;
}

// Columns that the game reads and never uses: nobody need see them.
const std::multimap<std::string, std::string> Unused{
    {"City", "FLAGS"},        {"General", "FLAGS"},      {"Item", "WeaponType"},
    {"Magic", "ACTIVE"},      {"Wise", "ACTIVE"},        {"MagicExtend", "Format"},
    {"Things_Flags", "Type"}, {"Things_Flags", "Space"}, {"Things_Flags", "Process"},
};

// A table may have several entries, as Things_Flags has, so the whole equal range is searched. A
// table that isn't listed gives an empty range and the answer false.
bool IsUnused(const std::string& table, const std::string& column) {
    const auto [first, last] = Unused.equal_range(table);
    return std::any_of(first, last, [&](const auto& unused) { return unused.second == column; });
}

// The comparison works both ways: a column without a description fails, and so does a description
// without a column. A column listed in Unused must therefore not be described.
TEST(Descriptions, CoverEveryColumnOfEveryTable) {
    LoadRealTables();
    for (const EditedTable& table : EditedTable::All()) {
        SCOPED_TRACE(table.name);
        const FieldDescriptions descriptions = DescriptionsOf(table.name);
        Names columns;
        for (const EditedColumn& column : table.columns)
            if (!IsUnused(table.name, column.name) &&
                (table.name != "King" || column.name != "Index")) // not in the file
                columns.push_back(column.name);
        EXPECT_THAT(descriptions.Keys(), testing::UnorderedElementsAreArray(columns));
        // The key's description has to come first. A table without a key column takes its first
        // column that is in use instead.
        EXPECT_EQ(descriptions.begin()->first, table.key.empty() ? columns.front() : table.key);
        for (const auto& [property, description] : descriptions) {
            EXPECT_FALSE(description.Name.empty() || description.Description.empty()) << property;
            const EditType type = TypeOf(description);
            // A type that has no EditKind is accepted only if it is None or NoEdit.
            EXPECT_TRUE(EditKind::Of(description) || type == EditType::None || type == EditType::NoEdit) << property;
        }
    }

    // NewKing is checked against the columns of General, less five and plus two. A column added to
    // General must therefore be described for NewKing as well, or be excluded here.
    Names ofNewKing{"FLAGNUM", "SELECT"};
    for (const EditedColumn& column : EditedTable::Named("General").columns)
        if (!Holds(Names{"Status", "Loyal", "POS", "FLAGS", "ThroneName"}, column.name))
            ofNewKing.push_back(column.name);
    EXPECT_THAT(DescriptionsOf("NewKing").Keys(), testing::UnorderedElementsAreArray(ofNewKing));
}

TEST(Descriptions, HaveChoosersThatOfferWhatTheTablesHold) {
    LoadRealTables();
    for (const EditedTable& table : EditedTable::All()) {
        const auto rows = std::make_shared<TableMap>(table.Load().value());
        // The form has an empty record, so what is offered below can't depend on the values of a
        // particular row.
        const RecordForm blank(table.name, table.key, {}, rows);
        for (const auto& [property, description] : DescriptionsOf(table.name)) {
            SCOPED_TRACE(table.name + "." + property);
            using enum EditType;
            const EditType type = TypeOf(description);
            const bool listsAll =
                Holds(std::vector{Config, Selection, KingFlag, Weapon, Horse, Thing, UseBattleArray, UseForce,
                                  GeneralType, WiseName, MagicExtendName, ObjectForceID, ObjectBattleID},
                      type);
            if (!listsAll && type != Num) continue;
            // Zero counts as offered from the start, so a cell that holds "0" passes even where no
            // chooser lists it.
            Names offered{"0"};
            // The offers of both eras are put together, so a value passes if either era offers it.
            // Counting down leaves the shared TimesIndex at 1. For a Num field the loop doesn't
            // run at all, as numbers are judged by ObjectionToNumber.
            for (int era = 2; listsAll && era >= 1; --era) {
                EditedEra::Instance().TimesIndex = era;
                for (const Choice& choice : EditKind::Of(description)->choices({blank, property}))
                    offered.push_back(choice.stored);
            }
            for (const auto& [key, record] : *rows)
                for (const auto& [field, value] : record) {
                    // The elements of a list share one description: Point_Item1 is checked against
                    // that of Point.
                    if (ListNameOf(field) != property || value.empty()) continue;
                    EXPECT_TRUE(listsAll ? Holds(offered, value) : blank.ObjectionToNumber(field, value).empty())
                        << key << ": " << value;
                }
        }
    }
}

TEST(RecordForm, EveryRecordOfEveryTableComesThroughUnchanged) {
    LoadRealTables();
    for (const EditedTable& table : EditedTable::All()) {
        SCOPED_TRACE(table.name);
        const TableMap before = table.Load().value();
        const auto rows = std::make_shared<TableMap>(before);
        // The loop runs over a separate copy because each Commit changes the shared rows. By its
        // end every record has gone through a form once, and all of them are stored together.
        for (const auto& [key, record] : before) {
            RecordForm form(table.name, table.key, record, rows);
            EXPECT_EQ(form.Objection(), "") << key;
            EXPECT_EQ(form.Commit(), key);
        }
        StoreWithReferences(table, *rows);
        // Keys() is compared as a list, so the rows must also keep their order, which Contents
        // ignores.
        EXPECT_EQ(table.Load()->Keys(), before.Keys());
        EXPECT_EQ(Contents(*table.Load()), Contents(before));
    }
    // The game's own loaders have the last word on what was stored. ReadEra adds its complaints to
    // those of LoadConfigs.
    ContentErrors errors = LuaDataManager::LoadConfigs();
    LuaDataManager::ReadEra(1, errors);
    EXPECT_THAT(errors, IsEmpty());
}

TEST(RecordForm, ACopyLeavesWhatTheGameHasOnce) {
    LoadRealTables();
    const TableRecord king{{"Weapon", "铁剑"}, {"Horse", "绿耳"}};
    // The horse is cleared but its field stays in the record, with an empty value.
    EXPECT_EQ(WithoutPersonal(king, DescriptionsOf("General")), (TableRecord{{"Weapon", "铁剑"}, {"Horse", ""}}));
}

TEST(RecordForm, AWholeCopyIsAskedAboutTheLifeThatItHasKept) {
    LoadRealTables();
    const TableRecord king{{"FACE", "a"}, {"STR", "62"}, {"LoyalKing", ""}, {"BLOOD", "宣太后"}, {"Description", "b"}};
    TableRecord copy = king;
    copy.Set("Description", "own");
    // FACE and STR are unchanged too but aren't asked about. LoyalKing is the same but empty, and
    // Description was changed, so only BLOOD remains.
    EXPECT_THAT(LifeCopiedFrom(king, copy, DescriptionsOf("General")), testing::ElementsAre("BLOOD"));
}

TEST(RecordForm, ShowsWhatIsDescribedAndKeepsTheRest) {
    int id = 0;
    for (const char* property : {"Extra", "Point", "Key"})
        LuaDataManager::ConfigPropertyDescription.Put({++id, "Own", property, ToUpper(property)});
    const TableRecord record{{"Secret", "s"}, {"Key", "a"}, {"Point_Item0", "1"}, {"Point_Item1", "2"}};
    const auto table = std::make_shared<TableMap>(TableMap{{"a", record}, {"z", {}}});

    RecordForm form("Own", "", record, table);
    // Secret has no description and isn't shown. The fields that the record has come first, in its
    // own order, and the described one that it lacks comes last, although Extra was described
    // first.
    EXPECT_THAT(form.Fields(), ElementsAre("Key", "Point_Item0", "Point_Item1", "Extra"));
    // Elements are stored from 0 and labelled from 1.
    EXPECT_EQ(form.LabelOf("Point_Item1"), "POINT 2");
    form.Data["Key"] = "b";
    // Data is the form's own copy, so the shared rows stay as they were until Commit.
    EXPECT_EQ((*table)["a"], record);

    form.Commit();
    // The new key takes the place of the old one, before "z". The row keeps its hidden field and
    // gains the described one that it lacked.
    EXPECT_THAT(table->Keys(), ElementsAre("b", "z"));
    EXPECT_EQ((*table)["b"].ValueOr("Secret"), "s");
    EXPECT_TRUE((*table)["b"].Contains("Extra"));
}

TEST(RecordForm, ListsGrowAndShrink) {
    LoadRealTables();
    RecordForm title = FormOf("GeneralPromotion", "甲士"); // which has no skill
    // Setting the first element is enough to make the list appear among the fields.
    title.Data["Wise_Item0"] = "38";
    EXPECT_TRUE(Holds(title.Fields(), "Wise_Item0"));
    title.Commit();
    EditedTable::Named("GeneralPromotion").Store(title.Table());

    RecordForm group = FormOf("MagicGroup", "110");
    EXPECT_FALSE(Holds(group.Fields(), "Group_Item3"));
    // An element is removed by emptying it: the group has Group_Item0 to Group_Item2, and once it
    // is stored and loaded again two are left.
    group.Data["Group_Item2"] = "";
    group.Commit();
    EditedTable::Named("MagicGroup").Store(group.Table());

    EXPECT_THAT(LuaDataManager::LoadConfigs(), IsEmpty());
    EXPECT_THAT(LuaDataManager::GeneralPromotion.At("甲士").Wise, ElementsAre("38"));
    EXPECT_EQ(LuaDataManager::MagicGroup.At("110").Group.size(), 2);
}

TEST(RecordForm, ObjectsToBadInput) {
    LoadRealTables();
    // The last column is only a part of the message to expect. The longest name is four times ten
    // characters and one more, 41 in all, so the limit of 40 counts characters and not bytes, of
    // which UTF-8 needs three for each of these.
    const struct {
        const char *table, *key, *field, *typed, *told;
    } cases[] = {
        {"Item", "青铜剑", "Name", "", "名称 不能为空!"},
        {"Item", "青铜剑", "Name", "  ", "名称 不能为空!"},
        {"Item", "青铜剑", "Name", "柳叶剑", "名称 配置不能重复!"},
        {"Item", "青铜剑", "Name", "剑,盾", "请去掉这些符号"},
        {"Item", "青铜剑", "Name", "剑|盾", "请去掉这些符号"},
        {"Item", "青铜剑", "Name", "剑 ", "请去掉空格"},
        {"Item", "青铜剑", "Name", "空", "请换一个名称"},
        {"Item", "青铜剑", "Name", "一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十甲",
         "最多 40 个字"},
        {"Item", "青铜剑", "TYPE", "", "类别 不能为空!"},
        {"City", "咸阳", "NAME", "咸 阳", "请去掉空格"},
        {"City", "咸阳", "NAME", "未", "请换一个名称"},
        {"General", "白起", "NAME", "禁卫军甲", "请换一个名称"},
        {"General", "白起", "NAME", "盗跖", "请换一个名称"},
        {"General", "白起", "NAME", "玩家所选的势力", "请换一个名称"},
        {"Force", "戈", "AttackSpeed", "1.5s", "攻击间隔 须是数字"},
        {"Force", "戈", "AttackSpeed", "nan", "攻击间隔 须是数字"},
        {"ItemPrice", "青铜剑", "Price", "2O", "价格 须是整数"},
    };
    for (const auto& [table, key, field, typed, told] : cases) {
        // Each case starts from a new form, so one bad value can't cause the objection to the
        // next.
        RecordForm form = FormOf(table, key);
        form.Data[field] = typed;
        EXPECT_THAT(form.Objection(), HasSubstr(told)) << field << "=" << typed;
    }

    const RecordForm general = FormOf("General", "白起");
    // STR goes from 1 to 150, and leading zeros do no harm. BaseMP may be negative, but
    // 99999999999, which is beyond 32 bits, is refused in the same words as text that is no
    // number.
    EXPECT_EQ(general.ObjectionToNumber("STR", "0"), "数值不能小于 1!");
    EXPECT_EQ(general.ObjectionToNumber("STR", "151"), "数值不能大于 150!");
    EXPECT_EQ(general.ObjectionToNumber("STR", "007"), "");
    EXPECT_EQ(general.ObjectionToNumber("BaseMP", "-3"), "");
    for (const char* text : {"9x", "-", "99999999999"})
        EXPECT_THAT(general.ObjectionToNumber("BaseMP", text), HasSubstr("整数"));
}

TEST(RecordForm, ANoteCanFollowItsMagicsPower) {
    LoadRealTables();
    RecordForm form = FormOf("Magic", "1");
    // The power comes from the real table, so the notes below are built around whatever it is now.
    const std::string power = form.Data["ATTACK"];
    const struct {
        std::string note, power, changed;
    } cases[] = {
        {"恢复自身体力" + power + "点。", "444", "恢复自身体力444点。"},
        {"恢复自身体力" + power + "点。", power, ""},
        {"震及1" + power + "步见方。", "444", ""}, // another number
        {power, "444", "444"},
    };
    // All cases use one form, and ATTACK is already 444 when the last one begins, yet the former
    // power is still found in its note. The number looked for is thus the one the form was opened
    // with. An empty answer means that the note needs no change: the power is the same, or its
    // digits are only part of a longer number.
    for (const auto& [note, newPower, changed] : cases) {
        form.Data["NOTE"] = note;
        form.Data["ATTACK"] = newPower;
        EXPECT_EQ(form.NoteWithNewPower(), changed) << note;
    }
}

TEST(PlacesByPeriod, AreOneForEachPeriodOfYears) {
    // Two periods that join without a gap. The second ends in 9999 and is told as open, with a
    // beginning only.
    LuaDataManager::TimesYear.Put({1, -300, -291});
    LuaDataManager::TimesYear.Put({2, -290, 9999});
    EXPECT_THAT(PlacesByPeriod::Lines("咸阳"), ElementsAre("前300年至前291年　咸阳", "前290年起　不出现"));
    // The index counts from 0 and places are separated by blanks. A period before it that has no
    // place yet is filled with 未, so that the new place stays in its position.
    EXPECT_EQ(PlacesByPeriod::With("咸阳", 1, "雍"), "咸阳 雍");
    EXPECT_EQ(PlacesByPeriod::With("", 1, "雍"), "未 雍");
    EXPECT_EQ(PlacesByPeriod::With("咸阳 雍 代", 0, PlacesByPeriod::Nowhere), "未 雍 代") << "what is beyond is kept";
}

// What a field of this kind offers, and holds after a choice.
struct Chooser {
    RecordForm form;

    // The description is registered under the list's name, so a chooser for Group_Item1 gets that
    // of Group. Add has to leave a value that is already there: the formations below start from "方
    // 圆". Every call uses description id 1, and the tests finish with one chooser before they make
    // the next.
    static Chooser For(EditType type, const std::string& field, TableRecord record, const std::string& param1 = "",
                       const std::string& param2 = "") {
        LuaDataManager::ConfigPropertyDescription.Put({1, "Own", ListNameOf(field), "", int(type), param1, param2});
        record.Add(field, "");
        return {{"Own", field, record, std::make_shared<TableMap>()}};
    }
    EditedField Field() const { return {form, form.KeyName()}; }
    // The type must have an EditKind, as the pointer is followed unchecked. None and NoEdit can't
    // be used here.
    const EditKind& Kind() const { return *EditKind::Of(Field().Description()); }
    Names Shown() const {
        Names shown;
        for (const Choice& choice : Kind().choices(Field())) shown.push_back(choice.shown);
        return shown;
    }
    // No value means that the text shown isn't among the choices; an empty string is a real
    // answer, the emptied field.
    std::optional<std::string> After(const std::string& shown) const {
        return Kind().ValueAfter(Field(), Kind().choices(Field()), shown);
    }
};

TEST(EditKinds, ListAndStore) {
    LoadRealTables();
    // The comma in front makes the first choice an empty one, which is shown as 空 and stored as
    // "".
    const auto options = Chooser::For(EditType::Selection, "A", {}, ",x,y");
    EXPECT_THAT(options.Shown(), ElementsAre("空", "x", "y"));
    EXPECT_EQ(options.After("空"), "");
    EXPECT_EQ(options.After("z"), std::nullopt);

    const auto formations = Chooser::For(EditType::BattleArray, "A", {{"A", "方 圆"}});
    EXPECT_EQ(formations.Shown().front(), "冲轭阵");
    // A formation is added to those already held, by its first character and after a blank.
    EXPECT_EQ(formations.After("雁行阵"), "方 圆 雁");

    EXPECT_EQ(Chooser::For(EditType::Lua, "A", {}, "DataForce", "ShortName").After("弩"), "弩");
    // A list that can't be found still offers the empty choice.
    EXPECT_THAT(Chooser::For(EditType::Config, "A", {}, "Config/Lost", "").Shown(), ElementsAre("空"));

    // Rows 1 and 120 get the same name, 甲, and the others are named by their ids. The order is
    // deliberately not that of the numbers.
    TableMap magics;
    for (const char* id : {"1", "2", "4", "120", "3"})
        magics[id] = {{"Sequence", id}, {"NAME", id[0] == '1' ? "甲" : id}};
    EditedTable::Named("Magic").Store(magics);
    const TableRecord group{{"Group_Item0", "4"}};
    // With 4 as the first member, neither 4 itself nor 3, which follows it in the table, is
    // offered. 甲 appears once for its two rows. The second member can't be left empty, while the
    // third can.
    EXPECT_THAT(Chooser::For(EditType::MagicGroup, "Group_Item1", group).Shown(), ElementsAre("甲", "2"));
    EXPECT_THAT(Chooser::For(EditType::MagicGroup, "Group_Item2", group).Shown(), ElementsAre("空", "甲", "2"));
    const auto taught = Chooser::For(EditType::ObjectMagicID, "A", {});
    EXPECT_THAT(taught.Shown(), ElementsAre("甲", "2", "4", "3"));
    // The one name that stands for two rows stores neither row's id alone.
    EXPECT_EQ(taught.After("甲"), "1120");
}

} // namespace
