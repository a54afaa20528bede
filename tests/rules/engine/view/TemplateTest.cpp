/*
 * Checks how Template turns XML into objects and components: filling listed fields, copying,
 * naming mistakes with file and line, and showing sample data. Two small components, TestList and
 * TestRow, note in Created what had been filled by then. Templates are put into memory under a
 * path and built from it, and complaints are collected and compared through TakeErrors, which also
 * empties the list for the next check.
 */
#include "engine/view/Button.h"
#include "engine/view/Elements.h"
#include "engine/view/Scroll.h"
#include "engine/view/ScrollBar.h"
#include "engine/view/Text.h"
#include "tests/rules/engine/view/ViewFixture.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Has a field for each way a template can fill one: an element it cannot do without, optional
// ones, a list and a plain value. Any component type fits m_example.
struct TestList : Component {
    Ref<Button> m_close;
    std::vector<Ref<Object>> m_tabs;
    Ref<Text> m_title;
    Ref<ScrollBar> m_bar;
    Ref<Component> m_example;
    int m_type = 0;
    bool wasReady = false;

    // Remembers whether the needed element and the value were already there when Created ran.
    void Created() override { wasReady = m_close && m_type == 3; }
};
// A field listed here must be given by the template or an error is logged; those under MAYBE may
// stay empty.
ELEMENTS(TestList, m_close)
MAYBE(TestList, m_tabs, m_title, m_bar, m_example)
DESCRIBE(TestList, m_type)
COMPONENT(TestList)

struct TestRow : Component {
    Ref<Text> m_name;
    Ref<TestList> m_list;
    bool cameBeforeList = false;

    // True when the row already knows its list but the list's own Created has not run yet, which
    // means that inner components are created first.
    void Created() override { cameBeforeList = m_list && !m_list->wasReady; }
};
ELEMENTS(TestRow, m_name, m_list)
COMPONENT(TestRow)

constexpr const char* ListView = R"(
    <View component="TestList" m_type="3">
      <Button field="m_close"/>
      <Button field="m_title"><Text text="列国"/></Button>
      <Group field="m_tabs" name="first"><Group field="m_tabs" name="second"/></Group>
      <Scroll bar="m_bar">
        <Content name="rows">
          <Group name="row" component="TestRow" hidden="true" y="-20" height="40"><Text field="m_name" text="秦"/></Group>
        </Content>
      </Scroll>
    </View>)";

} // namespace

using Templates = ViewFixture;

TEST_F(Templates, FillComponentsBeforeTheyAreCreated) {
    const TestList& list = *Show(ListView).Get<TestList>();
    EXPECT_TRUE(list.wasReady);
    // The field is set on the Button, but a Text is wanted, so the Text inside it is taken.
    EXPECT_EQ(list.m_title->GetText(), "列国");
    // Elements with the same field are gathered in the order they are written, the nested one
    // included.
    EXPECT_THAT(list.m_tabs, ElementsAre(Ref(Element("first")), Ref(Element("second"))));
    EXPECT_TRUE(list.m_bar);
    // No element names m_list; the row finds the TestList that it stands in.
    EXPECT_EQ(The<TestRow>("row").m_list.Get(), &list);
    EXPECT_TRUE(The<TestRow>("row").cameBeforeList);
}

TEST_F(Templates, ACopyIsBuiltAnewAndStandsAsTheOriginalDoes) {
    Show(ListView);
    Object& original = Element("row");
    // The text is changed on the original only, to show that a copy takes its contents from the
    // template, while size, place, scale and being hidden come from the original as it stands now.
    original.Get<TestRow>()->m_name->SetText("changed");
    original.Get<Box>()->SetHeight(60);
    original.SetPosition({5, -70});
    original.Scale = {2, 2, 1};

    Object& copy = *Template::Copy(original, Element("rows"));
    EXPECT_FALSE(copy.Active());
    EXPECT_EQ(copy.Get<Box>()->OnCanvas(), original.Get<Box>()->OnCanvas());
    EXPECT_EQ(copy.Get<TestRow>()->m_name->GetText(), "秦");
    // The list is found from the new parent, although only the row is built anew.
    EXPECT_TRUE(copy.Get<TestRow>()->m_list);

    // An object that was not built from a template has nothing to be built from again, so the
    // answer is null and an error.
    EXPECT_FALSE(Template::Copy(Object::Create("plain"), {}));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("\"plain\" cannot be copied")));
}

TEST_F(Templates, AComponentCanBeAddedByItsName) {
    Object& object = Object::Create("it");
    EXPECT_EQ(AddComponentByName(object, "TestList"), object.Get<TestList>());
    EXPECT_EQ(AddComponentByName(object, "Nothing"), nullptr);
    // The unknown name has added nothing.
    EXPECT_EQ(object.Components().size(), 1);
}

TEST_F(Templates, NameFileAndLineOfWhatIsWrongAndBuildTheRest) {
    AddText("parts/Loop", R"(<View><Use view="parts/Loop"/></View>)");
    AddText("parts/Word", "<View>\n\n\n<Text text=\"{text}\" size=\"{size=20}\"/></View>");
    // Each element is written on the second line of its view, hence ":2:". A wrong value passed to
    // a part is reported where the part uses it, as with size="big" in parts/Word.xml:4.
    const std::pair<std::string, std::string> cases[] = {
        {R"(<Imag/>)", R"(:2: no element is called Imag; did you mean "Image"?)"},
        {R"(<Text colour="ink0"/>)", R"(:2: Text has no attribute colour; did you mean "color"?)"},
        {R"(<Text color="cinabar"/>)", R"(did you mean "cinnabar"?)"},
        {R"(<Text width="wide"/>)", R"(:2: width="wide" should be a number)"},
        {R"(<Text bold="yes"/>)", R"(:2: bold="yes" should be true or false)"},
        {R"(<Text size="1" size="2"/>)", ":2: size stands twice"},
        {R"(<Text>秦</Text>)", R"(:2: "秦" stands outside an attribute)"},
        {R"(<Group left="0" right="0" width="9"/>)", ":2: left, right, width, x: one too many"},
        {R"(<Group top="0"/>)", ":2: Group needs a height"},
        {R"(<Group m_type="1"/>)", ":2: m_type needs a component on the same element"},
        {R"(<Use view="parts/None"/>)", R"(:2: there is no view "parts/None")"},
        {R"(<Use view="parts/Loop"/>)", "parts/Loop.xml:1: the parts use each other in a circle"},
        {R"(<Use view="parts/Word"/>)", R"(:2: parts/Word needs text="...")"},
        {R"(<Use view="parts/Word" text="" tint="1"/>)", ":2: parts/Word has no {tint}"},
        {R"(<Use view="parts/Word" text="" size="big"/>)", R"(parts/Word.xml:4: size="big" should be a number)"},
        {R"(<Group component="Later"><Group field="m_any"/></Group>)", ":2: no component is called Later"},
        {R"(<Group field="m_titel"/>)", R"(:2: TestList lists no field m_titel; did you mean "m_title"?)"},
        {R"(<Group field="m_title"/>)", ":2: m_title of TestList cannot hold this Group"},
        {R"(<Button field="m_close"/>)", ":2: m_close of TestList holds only one element"},
        {R"(<Group component="TestRow"/>)", R"(:2: TestRow wants an element with field="m_name")"},
        {R"(<Button component="TestList" m_type="x"/>)", R"(:2: m_type of TestList cannot be "x")"},
        {R"(<Button component="TestList" m_kind="1"/>)", ":2: TestList has no value m_kind"},
    };
    for (const auto& [element, error] : cases) {
        // TestList needs m_close, so every view brings one and only the tested mistake is
        // reported. It also makes the case with a second m_close one too many.
        Object& view = Show("<View component=\"TestList\"><Button field=\"m_close\"/>\n" + element +
                            "<Group name=\"rest\"/></View>");
        // Builds the same template a second time; the single error expected below shows that a
        // complaint is not repeated.
        Template::Copy(view, {});
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(error))) << "once, however often it is built";
        // The faulty element must not stop what comes after it from being built.
        EXPECT_TRUE(view.Child("rest")) << element;
    }
}

TEST_F(Templates, WhatIsNoTemplateBuildsNothing) {
    AddText("Cut", "<View>\n<Group>\n</View>");
    AddText("Loose", "<Group/>");
    AddText("Empty", "");
    for (const char* path : {"Cut", "Loose", "Empty", "Missing"}) EXPECT_FALSE(Template::Build(path, {})) << path;
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Cut.xml:3: "), HasSubstr("Loose.xml:1: one View"),
                                          HasSubstr("Empty.xml:1: "), HasSubstr("no view \"Missing\"")));
}

TEST_F(Templates, ShowSamplesOnlyWhenAsked) {
    // The columns used here are the name, the owner in the third, and the place in the last two.
    AddText("map/cities", "# name\n咸阳\t-\t秦\t1024\t768\n郢\t-\t楚\t2048\t3072\n");
    AddText("Sample", R"(
        <View component="NotBuiltYet">
          <Scroll name="window" width="400" height="100">
            <Content name="rows" sample-rows="3" sample-columns="2" sample-step="100 80" sample-offset="-50 -40">
              <Text sample="白起|王翦" hidden="true" width="90" height="80"/>
            </Content>
          </Scroll>
          <Group name="map" width="400" height="300" sample-map="秦">
            <Group name="own" hidden="true" width="1" height="1"/><Group name="other" hidden="true" width="1" height="1"/>
          </Group>
        </View>)");
    const Object& view = *Template::BuildWithSamples("Sample", Views::Root());
    const auto& rows = view.Child("window/rows")->Children();
    ASSERT_EQ(rows.size(), 3);
    EXPECT_EQ(rows[0]->Get<Text>()->GetText(), "白起");
    EXPECT_EQ(rows[2]->Get<Text>()->GetText(), "王翦");
    // Three samples in two columns: the second stands one step of 100 to the right, -50 + 100 =
    // 50, and the third starts a new line at -40 - 80 = -120.
    EXPECT_EQ(rows[1]->Position(), (Vec3{50, -40}));
    EXPECT_EQ(rows[2]->Position(), (Vec3{-50, -120}));
    // Two lines of 80 make 160, of which the window shows 100.
    EXPECT_EQ(view.Child("window")->Get<Scroll>()->MostOffset(), 60);
    // Places are scaled to the group: 1024 of 4096 across 400 is 100, and 768 of 3072 across 300
    // is 75. The city of the state named in sample-map goes to "own", the one of another state to
    // "other".
    EXPECT_EQ(view.Child("map/own")->Position(), (Vec3{100, 75}));
    EXPECT_EQ(view.Child("map/other")->Position(), (Vec3{200, 300}));
    // With samples an unknown component is let pass; the ordinary build below reports it and
    // leaves the sample text out.
    EXPECT_THAT(TakeErrors(), testing::IsEmpty());

    EXPECT_EQ(Template::Build("Sample", {})->Child("window/rows/Text")->Get<Text>()->GetText(), "");
    EXPECT_EQ(TakeErrors().size(), 1);
}

TEST_F(Templates, AskForNumberedTextsAndTellTheirPictures) {
    for (const char* name : {"b-normal", "b-pressed", "b-on", "icon/castle"}) AddPicture(name, Red);
    Template::SetLanguageTexts([](int id) { return std::to_string(id) + "年"; });
    const Object& view = Show(R"(<View><Button picture="b"><Text name="it" id="152" icon="castle"/></Button></View>)");
    // The function is set for all templates and would otherwise outlast this test.
    Template::SetLanguageTexts({});
    EXPECT_EQ(The<Text>("it").GetText(), "152年");
    // Only the pictures a plain button can show are named; "b-on" exists but is not among them.
    EXPECT_THAT(Template::PictureNames(Template::PathOf(view)), ElementsAre("b-normal", "b-pressed", "icon/castle"));
}
