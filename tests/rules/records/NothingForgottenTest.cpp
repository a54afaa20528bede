// The saver and the tests of saving walk the same lists of members. These tests ask the compiler and the sources.
#include "engine/Files.h"
#include "engine/Strings.h"
#include "tests/rules/Support.h"
#include "world/World.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The compiler calls this with the format, indent, type and name of each member, and with other lines.
void NoteMember(Names& names, const char*, const auto&... words) {
    if constexpr (sizeof...(words) >= 3) {
        const auto all = std::tie(words...);
        if (std::string_view(std::get<0>(all)) == "  ") names.emplace_back(std::get<2>(all));
    }
}

template<class T> Names DeclaredMembers() {
    Names names;
    T record;
    __builtin_dump_struct(&record, NoteMember, names);
    return names;
}

// `m_curHP` stands in the list as `CurHP`.
template<class T> Names MembersNotListed() {
    Names names = DeclaredMembers<T>();
    EXPECT_THAT(names, testing::Not(IsEmpty()));
    ForEachDataMember<T>([&](const std::string& listed, auto) {
        std::erase_if(
            names, [&](const std::string& name) { return name == listed || ToUpper(name) == ToUpper("m_" + listed); });
    });
    return names;
}

struct Forgetful {
    int Kept = 0;
    Names Forgotten;
    Vec3 AlsoForgotten;
};
DESCRIBE(Forgetful, Kept)

} // namespace

TEST(NothingForgotten, EveryMemberOfASavedRecordIsInItsList) {
    ASSERT_THAT(MembersNotListed<Forgetful>(), ElementsAre("Forgotten", "AlsoForgotten"));
    EXPECT_THAT(MembersNotListed<GeneralInfo>(), IsEmpty());
    EXPECT_THAT(MembersNotListed<KingInfo>(), IsEmpty());
    EXPECT_THAT(MembersNotListed<CityInfo>(), IsEmpty());
    EXPECT_THAT(MembersNotListed<RelationshipInfo>(), IsEmpty());
    EXPECT_THAT(MembersNotListed<DataManager>(), IsEmpty());
    EXPECT_THAT(MembersNotListed<ArmyInfo>(), ElementsAre("SecondsInState", "RunSpeed", "RouteSpeed"));
    EXPECT_THAT(MembersNotListed<World>(), ElementsAre("Interlude", "m_parts"));
}

// Whoever adds one either saves it (a RecordSection, and a line in AllFields) or says here why it may be lost.
TEST(NothingForgotten, EveryPartOfTheWorldIsAccountedFor) {
    const Names saved = {"MyPathfinding", "HistoricalEventsManager",
                         "OwnFaces",      "Accounts",
                         "Annals",        "Tidings",
                         "ScriptMemory",  "LostContent",
                         "Agenda",        "MapNews"};
    // The MOD tells an era again; the camera needn't glide back; nothing saves during a tournament; and what the record
    // editor can undo ends with it.
    const Names mayBeLost = {"EraFacts", "Presence", "TournamentManager", "KeptView", "FormerSelves"};
    std::set<std::string> parts;
    for (const std::string& folder : Files::ListFolders(SourcePath(""))) {
        if (Holds(Names{".git", "build", "content", "tests"}, folder)) continue;
        for (const std::string& file : Files::ListTree(SourcePath(folder))) {
            if (!file.ends_with(".h") && !file.ends_with(".cpp")) continue;
            for (const std::string& line : SplitTrimmed(Files::Read(SourcePath(folder + "/" + file)).value(), '\n'))
                if (const size_t at = line.find(".Part<"); at != line.npos && !line.starts_with("//"))
                    parts.insert(Split(line.substr(at + 6), '>').front());
        }
    }
    for (const Names& accounted : {saved, mayBeLost})
        for (const std::string& name : accounted) EXPECT_TRUE(parts.erase(name)) << name << " is no part any more";
    EXPECT_THAT(parts, IsEmpty());
}
