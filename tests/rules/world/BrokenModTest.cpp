/*
 * Spoils the CONFIG/ tables of the built-in pack at random and checks that a campaign still begins
 * and keeps its invariants, with the faults told. For each seed the spoilt copies become the
 * overlay, then the configs load, an era begins, and routes are asked from the first city to every
 * city. The seed alone drives the damage, so the trace names the case to repeat.
 */
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "core/pack/Pack.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"
#include "world/GamePublic.h"
#include "world/Invariants.h"
#include "world/MyPathfinding.h"

namespace {

// Gives some attributes a value that they should not have: nonsense, or that of another attribute.
std::string Spoilt(std::string xml, Random& random) {
    const std::vector<std::string> nonsense = {"", "x", "-1", "0", "2147483647", "99999999999", "1,", ", ,", "盗跖"};
    // Gives the offset and length of the text between an attribute's quotes. The search starts
    // beyond the first '>', so what stands before it is never spoilt. (0, 0) means that no
    // attribute follows the random place.
    const auto anyValue = [&] {
        const size_t begin = xml.find("=\"", random.Range(xml.find('>'), xml.size()));
        return begin == xml.npos ? std::pair(0ul, 0ul) : std::pair(begin + 2, xml.find('"', begin + 2) - begin - 2);
    };
    // A text of 4000 characters gets 4000 / 1500 + 1 = 3 attempts, and even the shortest gets one.
    for (size_t left = xml.size() / 1500 + 1; left > 0; --left) {
        const auto [from, length] = anyValue();
        // The value is copied out before the replacement, which shifts every later offset. The
        // next attempt therefore searches anew.
        const std::string value = random.Range(0, 2) ? random.Pick(nonsense) : xml.substr(from, length);
        if (const auto [to, old] = anyValue(); to > 0) xml.replace(to, old, value);
    }
    return xml;
}

} // namespace

TEST(BrokenMod, ACampaignBeginsWithWhatIsSound) {
    LoadRealTables();
    const auto names = Pack::Open(Pack::BuiltInPath()).Keys();
    for (int seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(seed);
        Random random(seed);
        auto mod = std::make_shared<MemoryResources>();
        for (const std::string& name : names)
            if (name.starts_with("CONFIG/")) mod->Add(name, Spoilt(*Resources::BuiltIn()->ReadText(name), random));
        Resources::SetOverlay(mod);

        EXPECT_THAT(LuaDataManager::LoadConfigs(), testing::Not(testing::IsEmpty()));
        // Odd seeds begin era 2 and even seeds era 1.
        const Outcome begun = GamePublic::Instance().LoadTimesInfo(1 + seed % 2);
        ASSERT_TRUE(begun.done) << begun.text;
        EXPECT_THAT(CheckInvariants(), testing::IsEmpty());
        const Names cities = DataManager::Instance().GetCityList();
        for (const std::string& city : cities) MyPathfinding::Instance().GetRoute(cities.front(), city);
        TakeErrors();
    }
}
