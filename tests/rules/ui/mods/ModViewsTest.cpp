/*
 * Writes view files into a MOD's folder, loads them and builds views to see whose version appears.
 * The built-in views say 自带, so WordOf tells at once whether the MOD's replacement is in use.
 * Files take effect with ModViews::Load, which answers the faults it found, and ModViews::Forget
 * brings the built-in views back. The later tests cover faulty files, views that may not be
 * replaced and files that would grow without limit.
 */
#include "ui/mods/ModViews.h"

#include "core/Folders.h"
#include "engine/view/Elements.h"
#include "engine/view/Text.h"
#include "tests/rules/engine/view/ViewFixture.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Wants one element, so a view that names this component but has no m_close is faulty.
struct TestTreasury : Component {
    Ref<Object> m_close;
};
ELEMENTS(TestTreasury, m_close)
COMPONENT(TestTreasury)

class ModViewsTest : public ViewFixture {
protected:
    ModViewsTest() {
        for (const char* path : {"Prefabs/Treasury", "Prefabs/UI_New/StartMenu"})
            AddText(path, R"(<View component="TestTreasury"><Text text="自带"/><Group field="m_close"/></View>)");
        AddText("parts/Word", R"(<View><Text text="{text}"/></View>)");
        Folders::SetModName("Ba");
    }

    // Writes below the folder of the MOD named in the constructor; nothing reads it until Load.
    static void Put(const std::string& file, std::string_view text) { Files::Replace(Folders::Mod() + file, text); }

    // Of its first text; empty when it builds nothing.
    static std::string WordOf(const char* path) {
        const Ref<Object> view = Template::Build(path, Views::Root());
        return view ? Views::Look(*view).text : "";
    }
};

} // namespace

TEST_F(ModViewsTest, AMODReplacesAndAddsViewsUntilItIsLeft) {
    // Spelled in other case than the built-in path and still replaces it. It uses a part that is
    // written only two lines later, which does no harm before Load.
    Put("prefabs/treasury.XML",
        R"(<View component="TestTreasury"><Use view="parts/Ba" word="巴国"/><Group field="m_close"/></View>)");
    // A view that the game does not have, made with a built-in part.
    Put("Prefabs/Ba/Market.xml", R"(<View><Use view="parts/Word" text="市集"/></View>)");
    Put("parts/Ba.xml", R"(<View><Text text="{word}"/></View>)");
    // The files are there, but not loaded yet.
    EXPECT_EQ(WordOf("Prefabs/Treasury"), "自带");
    EXPECT_THAT(ModViews::Load(), IsEmpty());
    EXPECT_EQ(WordOf("Prefabs/Treasury"), "巴国");
    EXPECT_EQ(WordOf("Prefabs/Ba/Market"), "市集");

    ModViews::Forget();
    EXPECT_EQ(WordOf("Prefabs/Treasury"), "自带");
    // An added view has no built-in one to fall back to, so it is gone.
    EXPECT_FALSE(Template::Exists("Prefabs/Ba/Market"));
}

TEST_F(ModViewsTest, TheBuiltInOneStandsInForAFaultyOne) {
    // Its fault is in the second line, and must be reported under this file rather than the view
    // that uses it.
    Put("parts/Faulty.xml", "<View>\n<Text colour=\"ink0\" text=\"巴国\"/></View>");
    // In turn: a tag left open, the wanted element missing, the component missing, a fault in a
    // part, and 2 MB of blanks against a limit of 1024 KB.
    const std::pair<std::string, std::string> cases[] = {
        {"<View>\n<Text text=\"巴国\"></View>", "Prefabs/Treasury.xml:2: "},
        {"<View component=\"TestTreasury\">\n<Text text=\"巴国\"/></View>", "Treasury.xml:1: TestTreasury wants"},
        {"<View><Text text=\"巴国\"/></View>", "needs component=\"TestTreasury\""},
        {R"(<View component="TestTreasury"><Group field="m_close"/><Use view="parts/Faulty"/></View>)",
         "parts/Faulty.xml:2: Text has no attribute colour"},
        {std::string(2 << 20, ' '), "超过 1024 KB"},
    };
    for (const auto& [xml, fault] : cases) {
        Put("Prefabs/Treasury.xml", xml);
        // Just one message for each case, though the faulty part lies there throughout: it counts
        // only once a view uses it.
        EXPECT_THAT(ModViews::Load(), ElementsAre(HasSubstr(fault)));
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(fault)));
        EXPECT_EQ(WordOf("Prefabs/Treasury"), "自带") << fault;
    }
    Put("Prefabs/Treasury.xml",
        "<View component=\"TestTreasury\"><Text text=\"好\"/><Group field=\"m_close\"/></View>");
    // There is no built-in view of this name, so it is built without the attribute that is not
    // known.
    Put("Prefabs/New.xml", "<View><Text colour=\"ink0\" text=\"巴国\"/></View>");
    EXPECT_THAT(ModViews::Load(), ElementsAre(HasSubstr("New.xml:1: Text has no attribute colour")));
    EXPECT_EQ(WordOf("Prefabs/New"), "巴国") << "the rest of it is built";
    EXPECT_EQ(WordOf("Prefabs/Treasury"), "好");
    TakeErrors();
}

TEST_F(ModViewsTest, NoMODChangesWhatLeadsOutOfIt) {
    // Has the right component and element, and is refused for its name alone, in whatever case it
    // is written.
    Put("Prefabs/UI_New/startmenu.xml", R"(<View component="TestTreasury"><Group field="m_close"/></View>)");
    // A MOD may use this built-in part, but has to give its own another name.
    Put("parts/Word.xml", "<View/>");
    EXPECT_THAT(ModViews::Load(), ElementsAre(HasSubstr("不能替换"), HasSubstr("另取一个名字")));
    TakeErrors();
    EXPECT_EQ(WordOf("Prefabs/UI_New/StartMenu"), "自带");
}

TEST_F(ModViewsTest, AFileCannotUnfoldWithoutEnd) {
    const auto times = [](int count, const std::string& text) {
        std::string all;
        for (int i = 0; i < count; ++i) all += text;
        return all;
    };
    // Each level uses the one below fifty times and hands on eight copies of its text. Seven
    // levels up that would be 50^7 texts of 2 * 8^7 = 4194304 characters each, from files that are
    // themselves small.
    Put("parts/L0.xml", "<View><Text text=\"{a}\"/></View>");
    for (int level = 1; level < 8; ++level) {
        const std::string below = std::to_string(level - 1);
        Put("parts/L" + std::to_string(level) + ".xml",
            "<View>" + times(50, "<Use view=\"parts/L" + below + "\" a=\"{a}{a}{a}{a}{a}{a}{a}{a}\"/>") + "</View>");
    }
    Put("Prefabs/Many.xml", R"(<View><Use view="parts/L7" a="ha"/></View>)");
    // About 650 KB, so it passes the limit on size and has to be stopped for its depth.
    Put("Prefabs/Deep.xml", times(50'000, "<View>") + times(50'000, "</View>"));
    EXPECT_THAT(ModViews::Load(), ElementsAre(HasSubstr("too deep"), HasSubstr("Many.xml:1: the MOD's views unfold")));

    // Each view unfolds to 90 * 2500 = 225000 characters, which is little. Together the 89 views
    // make about 20 million, so the limit has to count over the whole MOD and stops the last one.
    Put("parts/Long.xml", "<View>" + times(90, "<Text text=\"{a}\"/>") + "</View>");
    for (int i = 10; i < 99; ++i)
        Put("Prefabs/Long" + std::to_string(i) + ".xml",
            "<View><Use view=\"parts/Long\" a=\"" + std::string(2500, 'x') + "\"/></View>");
    EXPECT_THAT(ModViews::Load(), testing::Contains(HasSubstr("Long98.xml:1: the MOD's views unfold")));
    TakeErrors();
}
