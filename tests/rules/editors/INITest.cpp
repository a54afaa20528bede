/*
 * Checks how INI files become the game's XML tables. Big5 bytes are decoded to UTF-8,
 * INIFileReader picks out the sections of one name, and INIHandler turns them into tables while
 * adding what it cannot take over to a list of faults. The helpers flatten sections and tables
 * into short strings, so order and omissions show in one comparison.
 */
#include "editors/import/INIFileReader.h"
#include "editors/import/INIHandler.h"
#include "engine/Strings.h"
#include "tests/rules/Support.h"

#include <pugixml.hpp>

using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// "a=1 b=2 | a=3"
std::string Read(const std::string& name, const std::string& content) {
    std::vector<std::string> sections;
    for (const auto& section : INIFileReader::ReadSection(name, content)) {
        std::vector<std::string> entries;
        for (const auto& [key, value] : section) entries.push_back(key + "=" + value);
        sections.push_back(Join(entries, " "));
    }
    return Join(sections, " | ");
}

TEST(INIFileReader, ReadsTheSectionsOfAName) {
    // Besides trimming and comments, the cases fix these rules: a line with two equals signs is
    // dropped, one with an empty key is kept, and repeated keys in a MAGIC section are joined by
    // commas. Empty sections vanish, and a commented header opens none, so x=3 still belongs to B.
    // The XX stands for a number or for nothing, but City02 in mixed case does not match.
    const std::string cases[][3] = {
        {"A", "x=0\n[A]\r\n NAME = 廉颇 ; first\r\nPower=10//old\r\n\u3000B\u3000=\n", "NAME=廉颇 Power=10 B="},
        {"A", "[A]\nA=1=2\nplain\n=5\nsequence=3", "=5 Sequence=3"},
        {"MAGIC", "[magic] ; any case\nLevel=1\nMP=4\nLevel=2\nLevel=3", "Level=1,2,3 MP=4"},
        {"A", "[A]\nx=1\n[A]\n[B]\nx=2\n;[A]\nx=3\n[A]\nx=4", "x=1 | x=4"},
        {"CITYXX", "[CITY01]\nx=1\n[City02]\nx=2\n[CITY]\nx=3\n[cityxx]\nx=4", "x=1 | x=3 | x=4"},
        {"SYSTEM", "[SYSTEM01]\nx=1\n[\n[]", ""},
    };
    for (const auto& [name, content, sections] : cases) EXPECT_EQ(Read(name, content), sections) << content;
}

TEST(INIFileReader, DecodesBig5IntoSimplifiedCharacters) {
    EXPECT_EQ(Dm02ToModHandler::Big5ToUtf8("\xBB\xAF\xB0\xEA=1\r\n\xB3\x5C"),
              "赵国=1\r\n许"); // 5C is no backslash there
    // The s suffix keeps the text from ending at the zero byte. A lead byte before a line break is
    // replaced alone, so the break survives.
    EXPECT_EQ(Dm02ToModHandler::Big5ToUtf8("a\xFF\0b\xA4\n\xBB"s), "a\uFFFD\uFFFDb\uFFFD\n\uFFFD");
    EXPECT_EQ(Dm02ToModHandler::Big5ToUtf8("\x81\x5B="), "\uFFFD=") << "one character of two bytes";
}

class INIConversion : public testing::Test {
protected:
    // "Table: a=1 b=2 | a=3" for records, "Table: <a>1" for texts.
    std::vector<std::string> Convert(const std::string& name, const std::string& content) {
        std::vector<std::string> tables;
        for (const auto& [path, xml] : INIHandler::HandleINI(name, content, faults)) {
            pugi::xml_document document;
            EXPECT_TRUE(document.load_string(xml.c_str())) << xml;
            std::vector<std::string> rows;
            for (pugi::xml_node row : document.child("root")) rows.push_back(TextOf(row));
            tables.push_back(ReplaceAll(path, "Config/dm02/", "") + ": " + Join(rows, " | "));
        }
        return tables;
    }
    static std::string TextOf(pugi::xml_node row) {
        // The s suffix makes this a comparison of strings; two bare char pointers would compare
        // addresses.
        if (row.name() != "RECORD"s) return "<"s + row.name() + ">" + row.child_value();
        std::vector<std::string> fields;
        for (pugi::xml_attribute field : row.attributes()) fields.push_back(field.name() + "="s + field.value());
        return Join(fields, " ");
    }

    std::vector<std::string> faults;
};

TEST_F(INIConversion, MakesTheTablesThatAFilesNameStandsFor) {
    EXPECT_THAT(Convert("Magic", "[MAGIC]\nSEQUENCE=1\nNOTE=<\"&\nMP=\n[MAGIC]\nSequence=\n[WISE]\nNAME=x"),
                ElementsAre("Magic: Sequence=1 NOTE=<\"& MP=", "Wise: "));
    EXPECT_THAT(Convert("MESSAGE", "[MESSAGE]\nA=1\nB=\n=2\n[MESSAGE]\nC=3"), ElementsAre("Message: <A>1"));
    EXPECT_THAT(Convert("DUNMAR", "[SYSTEM]\nA=1\n[TERRAIN]\nSequence=0\n[ITEM]\nName=x\n[ITEM]\nSequence=2"),
                ElementsAre("Dunmar_System: <A>1", "Terrain: Sequence=0", "Item: Sequence=2"));
    // The first GENERAL section is left out. A general without WISESKILL receives 1, 11, while one
    // with an empty value keeps it empty. Path has no section but still yields an empty table.
    EXPECT_THAT(Convert("times2", "[SYSTEM]\nYEAR=1\n[KING01]\nN=k\n[CITY7]\nN=c\n[GENERAL]\nN=0\n[GENERAL]\nN=1\n"
                                  "[GENERAL]\nWISESKILL=\nN=2"),
                ElementsAre("times2_System: <YEAR>1", "times2_King: N=k", "times2_City: N=c",
                            "times2_Path: ", "times2_General: N=1 WISESKILL=1, 11 | WISESKILL= N=2"));
    EXPECT_THAT(faults, testing::IsEmpty());
}

TEST_F(INIConversion, SortsThingsByTheirNumber) {
    std::string content;
    // Numbers that fit no table are dropped, here 51, 0, x, 60, 175, 450 and 51002; the others
    // keep their order within a table.
    for (const std::string& number : Split("850 51 0 x 60 175 450 54 50 10000 750 51001 51002 650", ' '))
        content += "[OBJECT]\nSequence=" + number + "\n";
    EXPECT_THAT(Convert("THINGS", content),
                ElementsAre("Things_Troop: Sequence=54", "Things_Flags: Sequence=50",
                            "Things_General: Sequence=850 | Sequence=650", "Things_Weapon: Sequence=750",
                            "Things_Magic: Sequence=10000 | Sequence=51001"));
}

TEST_F(INIConversion, TellsWhatItCannotTakeOverAndKeepsTheRest) {
    EXPECT_THAT(Convert("DUNMAR", "; \xFF\n[ITEM]\nSequence=1\n2nd=x\na b=y\nN=a\xFFz\n[ITEM]\nSequence=2\n2nd=x"),
                ElementsAre("Terrain: ", "Item: Sequence=1 N=a\uFFFDz | Sequence=2"));
    EXPECT_THAT(faults, ElementsAre(HasSubstr("第 6 行"), HasSubstr("[SYSTEM]"), HasSubstr("2nd"), HasSubstr("a b")));
}

} // namespace
