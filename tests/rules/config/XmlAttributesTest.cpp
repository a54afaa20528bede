/*
 * Checks how the described members of an object become XML attributes and are read back. One test
 * writes a Scout into a node and compares the raw text; the others go through Read, which parses a
 * single element and hands it to ReadAttributes. The complaint callback decides what a bad value
 * does: the default throws, another one may let reading go on.
 */
#include "config/XmlAttributes.h"
#include "tests/rules/Support.h"

#include <sstream>

using testing::ElementsAre;

namespace {

struct Scout {
    std::string Name;
    bool Mounted = false;
    Vec3 Place;
    std::vector<int> Skills;
    std::vector<std::string> Friends;
    int Loyal() const { return m_loyal; }
    // The cap shows whether reading goes through the setter: an attribute of 250 must end as 100.
    void SetLoyal(int loyal) { m_loyal = std::min(loyal, 100); }
    int m_loyal = 0;
};
DESCRIBE(Scout, Name, Mounted, Place, Skills, Friends, Loyal)

Scout Read(const std::string& attributes, const XmlComplaint& complain = RefuseXml) {
    pugi::xml_document document;
    document.load_string(("<Scout " + attributes + "/>").c_str());
    Scout scout;
    ReadAttributes(document.first_child(), scout, complain);
    return scout;
}

} // namespace

TEST(XmlAttributes, AreWrittenInTheOrderOfTheDescription) {
    pugi::xml_document document;
    WriteAttributes(document.append_child("Scout"), Scout{"甲", true, {12.34f, -5, 0}, {1, -2}, {}, 70});
    std::ostringstream text;
    document.first_child().print(text, "", pugi::format_raw);
    EXPECT_EQ(text.str(),
              R"x(<Scout Name="甲" Mounted="True" Place="(12.3, -5.0, 0.0)" Skills="1,-2" Friends="" Loyal="70"/>)x");
}

// Spaces around a value, a plus sign and any letter case of a truth value are accepted. An empty
// attribute is a list without items, but an empty place between two commas is kept as an item of
// its own.
TEST(XmlAttributes, AreReadThroughTheRulesOfAccessors) {
    const Scout scout = Read("Loyal=' +250 ' Mounted=' tRUE' Place='(1, 2.5,3)' Skills='' Friends='乙,,丙'");
    EXPECT_EQ(scout.Loyal(), 100);
    EXPECT_TRUE(scout.Mounted);
    EXPECT_EQ(scout.Place, (Vec3{1, 2.5f, 3}));
    EXPECT_TRUE(scout.Skills.empty());
    EXPECT_THAT(scout.Friends, ElementsAre("乙", "", "丙"));
}

TEST(XmlAttributes, ABadValueIsRefusedOrPassedOver) {
    // 2147483648 is one more than the largest 32-bit int.
    for (const std::string bad : {"Loyal=''", "Loyal='2147483648'", "Mounted='1'", "Skills='1,,2'", "Place=''",
                                  "Place='(1, 2)'", "Place='(nan, 0, 0)'"}) {
        EXPECT_THROW(Read(bad), std::runtime_error) << bad;
        int complaints = 0;
        // The good attribute stands after the bad one, so it arrives only if reading continues
        // past the complaint.
        EXPECT_THAT(Read(bad + " Friends='乙'", [&](auto, auto&) { ++complaints; }).Friends, ElementsAre("乙"));
        EXPECT_EQ(complaints, 1) << bad;
    }
    EXPECT_THAT([] { Read("Name='甲' Loyal='x'"); },
                testing::ThrowsMessage<std::runtime_error>(R"(Scout "甲": Loyal「x」不是整数)"));
}
