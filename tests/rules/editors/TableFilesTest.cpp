/*
 * Checks that tables survive being written and read in each of their forms: XML rows, XML inner
 * text and Lua scripts. A test stages a text or a table under a name, loads it again and compares
 * keys, order and values. Loading answers with no value if a file is missing or broken, and what
 * went wrong with a broken one is collected through TakeErrors.
 */
#include "editors/mod/rules/TableFiles.h"
#include "core/Folders.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Files.h"
#include "tests/rules/Support.h"

using namespace ModEditorHelper;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

TEST(TableFiles, ListsBecomeNumberedFieldsAndALaterRowTakesTheEarliersPlace) {
    StageText("T", R"(<any><!-- --><R K="a" X="1"/><R K="b"><P>1</P><P>2</P><Q>3</Q><P>4</P></R><R X="no key"/>
                      <R K="a" X="2"/></any>)");
    // The row without a K is left out, and the second "a" replaces the first in its place. Child
    // elements are numbered for each name separately, so the P after Q is P_Item2.
    const TableMap table = LoadConfig("T", "K").value();
    EXPECT_THAT(table.Keys(), ElementsAre("a", "b"));
    EXPECT_EQ(table.ValueOr("a").ValueOr("X"), "2");
    EXPECT_THAT(table.ValueOr("b").Keys(), ElementsAre("K", "P_Item0", "P_Item1", "Q_Item0", "P_Item2"));
    // Without a key name a row's first attribute serves as its key.
    EXPECT_THAT(LoadConfig("T")->Keys(), ElementsAre("a", "b", "no key"));

    EXPECT_FALSE(LoadConfig("Missing"));
    StageText("T", "<root><R K='a'></root>");
    EXPECT_FALSE(LoadConfig("T"));
    // There is just this one error, from the broken file. The missing one was not reported.
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("T.xml")));
}

TEST(TableFiles, ALineBreakThatWasTypedIntoAnAttributeStays) {
    StageText("T", "<root><R K='a' X='1\n2'/></root>");
    EXPECT_EQ(LoadConfig("T")->ValueOr("a").ValueOr("X"), "1\n2");
}

TEST(TableFiles, WhatTheGameCouldNotReadAgainIsNotStaged) {
    // Grows until it passes 8 << 20, that is 8388608 bytes.
    std::string pasted;
    while (pasted.size() <= 8 << 20) pasted += "史记曰：秦王政二十六年，初并天下。";
    // The text staged before must still be there after the refusal.
    StageText("T", "<root/>");
    EXPECT_THAT(
        [&] {
            StageConfig("T", {{"戈", {{"Name", "戈"}, {"Description", pasted}}}});
        },
        testing::ThrowsMessage<std::exception>(HasSubstr("「史记曰：秦王政二十六年，」")));
    EXPECT_EQ(LoadText("T"), "<root/>");
}

class AnyText : public testing::TestWithParam<const char*> {};
// Chosen for what the two formats treat specially: blanks and line breaks at the edge, XML's own
// characters, and brackets that could open or close a Lua [[ ]] string early.
INSTANTIATE_TEST_SUITE_P(TableFiles, AnyText,
                         testing::Values("", " ", "白起", "a\nb", "\nb", "<&\"'\\>", "a]]b", "a]", "[[a", "]=]]",
                                         "a\tb"));

TEST_P(AnyText, ComesBackFromEveryFormOfTable) {
    // The text is part of the key too, so it has to survive as a name and not only as a value.
    const std::string text = GetParam(), key = "k" + text;
    const TableMap table{{key, {{"K", key}, {"end", text}, {"L_Item0", text}, {"L_Item1", "x"}}}};
    StageConfig("T", table);
    EXPECT_EQ(LoadConfig("T", "K"), table);

    const TextMap texts{{"A", text}};
    StageConfigInnerText("T", texts);
    EXPECT_EQ(LoadConfigInnerText("T"), texts);

    LuaScriptsLoader::LoadScripts(LuaScriptsLoader::ReadGameScripts(SourcePath("content")));
    SaveConfigLua("DataTrial", table, "K");
    const TableRecord record = LoadConfigLua("DataTrial", "K").value().ValueOr(key);
    EXPECT_EQ(record.ValueOr("K"), key);
    // The default "lost" tells a field that has vanished from one that came back empty.
    EXPECT_EQ(record.ValueOr("end", "lost"), text);
    // Lists in a script count from 1, so what went in as L_Item0 comes back as L_Item1.
    EXPECT_EQ(record.ValueOr("L_Item1", "lost"), text);
    EXPECT_EQ(record.ValueOr("L_Item2"), "x");
}

TEST(TableFiles, AScriptTableKeepsItsFormToTheCharacter) {
    // The key column isn't repeated inside the braces. Numbered fields of one name are gathered
    // into one list, and the closing differs: B ends in a list and closes without a blank, while C
    // ends in a plain field and has one.
    SaveConfigLua("DataTrial",
                  {{"A", {{"K", "A"}, {"Name", "Alpha"}, {"Level", "3"}}},
                   {"B", {{"K", "B"}, {"X", "1"}, {"S_Item1", "a"}, {"S_Item2", "b"}}},
                   {"C", {{"K", "C"}, {"S_Item1", "a"}, {"T_Item1", "b"}, {"X", "1"}}},
                   {"D", {{"K", "D"}}}},
                  "K");
    EXPECT_EQ(Files::Read(Folders::Mod() + "Scripts/Excel/DataTrial.lua"),
              "module(..., package.seeall);\r\n\r\nData = \r\n{\n"
              "\t[\"A\"] = { Name = [[Alpha]], Level = [[3]], },\n"
              "\t[\"B\"] = { X = [[1]], S = { [[a]], [[b]] },},\n"
              "\t[\"C\"] = { S = { [[a]]},T = { [[b]]},X = [[1]], },\n"
              "\t[\"D\"] = { },\n}\n");
}

TEST(TableFiles, ABrokenScriptTableIsNotOfferedInItsFormerState) {
    LuaScriptsLoader::LoadScripts(LuaScriptsLoader::ReadGameScripts(SourcePath("content")));
    EXPECT_TRUE(LoadConfigLua("DataForce", "ShortName"));
    // Replaced after it was loaded successfully, so the loader must not answer with the table it
    // already has.
    Files::Replace(Folders::Mod() + "Scripts/Excel/DataForce.lua", "Data = {");
    EXPECT_FALSE(LoadConfigLua("DataForce", "ShortName"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("DataForce.lua")));
}

} // namespace
