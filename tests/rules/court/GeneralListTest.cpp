/*
 * Taps the column heads of two panels and compares the rows on screen with an order written down
 * for each head. The Columns table serves twice: the fixture deals out values from it so that each
 * order comes about, and the check looks up the tapped word in it. Two further tests build small
 * views from text, for a misspelt sort key and for a row with few columns.
 */
#include "court/people/GeneralList.h"

#include "battle_ui/dispatch/CityBattlePanel_New.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "engine/Files.h"
#include "tests/rules/engine/view/ViewFixture.h"
#include "tests/rules/ui/Player.h"
#include "tests/rules/world/Realm.h"

using testing::ElementsAre, testing::StartsWith;

namespace {

// The expected order and the setter that brings it about. Names need no setter, as they sort by
// themselves. The last column stores 9 - value, so its first general gets "5" and its last "8":
// that text sorts upwards, while the numbers sort downwards.
struct Column {
    const char* head;
    Names sorted;
    void (*give)(GeneralInfo&, int value);
};

// No two columns sort alike.
const Column Columns[] = {
    {"姓名", {"Bai", "Li", "Qin", "Wang"}, [](GeneralInfo&, int) {}},
    {"等级", {"Wang", "Qin", "Li", "Bai"}, [](GeneralInfo& g, int value) { g.Level = value; }},
    {"武力", {"Bai", "Wang", "Li", "Qin"}, [](GeneralInfo& g, int value) { g.Strength = value; }},
    {"智力", {"Li", "Bai", "Wang", "Qin"}, [](GeneralInfo& g, int value) { g.Intellect = value; }},
    {"体力", {"Qin", "Bai", "Li", "Wang"}, [](GeneralInfo& g, int value) { g.SetCurHP(value); }},
    {"技力", {"Li", "Wang", "Qin", "Bai"}, [](GeneralInfo& g, int value) { g.SetCurMP(value); }},
    {"忠诚", {"Wang", "Bai", "Qin", "Li"}, [](GeneralInfo& g, int value) { g.SetLoyal(value); }},
    {"疲劳", {"Qin", "Wang", "Bai", "Li"}, [](GeneralInfo& g, int value) { g.SetTired(value); }},
    {"士气", {"Wang", "Li", "Bai", "Qin"}, [](GeneralInfo& g, int value) { g.SetMorale(value); }},
    {"兵力", {"Li", "Qin", "Bai", "Wang"}, [](GeneralInfo& g, int value) { g.SetSoldierCur(value); }},
    {"兵种", {"Qin", "Li", "Wang", "Bai"}, [](GeneralInfo& g, int value) { g.UseForce = std::to_string(9 - value); }},
};

class GeneralListTemplates : public ViewFixture {};

class GeneralLists : public Player {
protected:
    // This order matches none of the sorted ones, so a head that does nothing is noticed.
    const Names generals{"Qin", "Bai", "Wang", "Li"};

    GeneralLists() {
        FoundRealm();
        City("Xian").Generals = generals;
        // The maxima come first, so that the current values of 1 to 4 dealt out below lie within
        // them.
        for (const std::string& name : generals)
            General(name).BaseHP = General(name).BaseMP = General(name).SoldierMax = 9;
        // The first in a column's order gets 4, the last 1.
        for (const Column& column : Columns)
            for (int place = 0; place < 4; ++place) column.give(General(column.sorted[place]), 4 - place);
    }

    // Reads what the rows show, not the list behind them. It asks for exactly four rows, one for
    // each general, and the view must be open.
    static Names Listed(const std::string& view) {
        Names names;
        for (const char* row : {"/Row1", "/Row2", "/Row3", "/Row4"})
            names.push_back(Ref(Views::Find(view + row + "/m_textName"))->Get<Text>()->GetText());
        return names;
    }

    void ExpectEachHeadSorts(const std::string& view, const std::vector<Ref<ColumnHead>>& heads) {
        // With few or no heads the loop would prove little or nothing.
        EXPECT_GE(heads.size(), 8u);
        for (const Ref<ColumnHead> head : heads) {
            const std::string word = Text::Of(head->Owner())->GetText();
            const Column* column = std::ranges::find(Columns, word, &Column::head);
            // A head that is new to the panel fails here until Columns has an order for it.
            ASSERT_NE(column, std::end(Columns)) << "what does " << word << " sort by?";
            Tap(word);
            EXPECT_EQ(Listed(view), column->sorted) << view << ": " << word;
        }
    }
};

} // namespace

TEST_F(GeneralLists, SortByEachOfTheirHeads) {
    GeneralSelectPanel_New::Show(generals, {});
    PlaySeconds(1);
    ExpectEachHeadSorts("GeneralSelectPanel", GeneralSelectPanel_New::Instance()->m_listTitle);
    // Tap gets only a word, and both panels draw their heads from the same Columns, so the first
    // is closed before the second opens.
    GeneralSelectPanel_New::DestroyView();

    CityBattlePanel_New::Show("Xian");
    PlaySeconds(1);
    ExpectEachHeadSorts("CityBattlePanel", CityBattlePanel_New::Instance()->m_listTitle);
}

TEST_F(GeneralListTemplates, AHeadWithoutAKnownKeyIsNamedWhereItIsUsed) {
    // The head's real template is used, so its own check of the key is what gets tested.
    AddText("parts/ColumnHead", *Files::Read(SourcePath("content/views/parts/ColumnHead.xml")));
    AddPicture("ui/row", Palette::White);
    Show("<View>\n<Use view=\"parts/ColumnHead\" key=\"level\" text=\"等级\"/>\n"
         "<Use view=\"parts/ColumnHead\" key=\"strengh\" text=\"武力\"/></View>");
    EXPECT_THAT(TakeErrors(),
                ElementsAre(StartsWith("Views/View1.xml:3: the head \"武力\" has no sort key \"strengh\"; "
                                       "did you mean \"strength\"?")));
}

TEST_F(GeneralListTemplates, AGeneralsRowMayShowAnyColumns) {
    FoundRealm();
    GeneralInfo& general = General("Bai");
    general.Weapon = "Sword";
    // The row has only two of its fields here, and Show has to manage without the others.
    Show(R"(<View component="GeneralRow"><Text field="m_textWeapon"/><Text field="m_textCity"/></View>)");
    const auto row = Views::Find("View1")->Get<GeneralRow>();
    row->Show(general);
    EXPECT_EQ(row->m_textWeapon->GetText() + " " + row->m_textCity->GetText(), "Sword Xian");
    // The same row is filled again, so the former general's city must be replaced.
    row->Show(General("Wang"));
    EXPECT_EQ(row->m_textCity->GetText(), "行军中");
}
