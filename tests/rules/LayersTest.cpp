/*
 * Holds the sources to docs/architecture.md, which is read as text while the tests run, so a
 * changed table changes the rules. ReadRights turns the table into the folders that each folder
 * may include, and the tests go through the sources of these folders. One compares direct
 * includes, one follows chains of includes to the screen, one looks up the screens named in
 * strings. Each also demands a least number of finds, because a search that reads nothing would
 * otherwise pass.
 */
#include "app/GameScreens.h"
#include "core/GameStatesManager.h"
#include "engine/Files.h"
#include "engine/Strings.h"
#include "tests/rules/Support.h"

#include <map>
#include <regex>
#include <set>

namespace {

using Rights = std::map<std::string, std::set<std::string>>;

// From the rows "| `world/` | what lives there | config |": each folder with all that it may include.
Rights ReadRights() {
    Rights rights;
    // The folders of the rows read so far. "everything" means these, so the order of the table
    // matters.
    std::set<std::string> above;
    for (const std::string& line : Split(Files::Read(SourcePath("docs/architecture.md")).value(), '\n')) {
        const std::vector<std::string> cells = SplitTrimmed(line, '|');
        // Headings, rulers and other tables fall out here.
        if (cells.size() != 3 || !cells[0].starts_with('`') || !cells[0].ends_with("/`")) continue;
        // "`world/`" has 8 characters; the 5 from the second on are "world".
        const std::string folder = cells[0].substr(1, cells[0].size() - 3);
        std::set<std::string>& allowed = rights[folder] = {folder};
        if (cells[2].starts_with("everything")) allowed.insert(above.begin(), above.end());
        // Takes over all that the named folder may include, not just the folder itself. Words that
        // name no earlier row are passed over.
        for (const std::string& below : SplitTrimmed(cells[2], ','))
            if (rights.contains(below)) allowed.insert(rights[below].begin(), rights[below].end());
        above.insert(folder);
    }
    return rights;
}

std::vector<std::string> SourcesIn(const std::string& folder) {
    std::vector<std::string> paths;
    for (const std::string& file : Files::ListTree(SourcePath(folder)))
        if (file.ends_with(".h") || file.ends_with(".cpp")) paths.push_back(Files::Join(folder, file));
    return paths;
}

// Just the includes in quotes, as they are written; those in angle brackets are not ours. Trimmed
// lines let indented ones count too.
std::vector<std::string> IncludesOf(const std::string& path) {
    std::vector<std::string> includes;
    for (const std::string& line : SplitTrimmed(Files::Read(SourcePath(path)).value(), '\n'))
        if (line.starts_with("#include \"")) includes.push_back(Split(line, '"')[1]);
    return includes;
}

// "a.cpp -> b.h -> ui/c.h", or nothing. `blind` collects the files that lead to no screen.
std::string WayToScreen(const std::string& path, std::set<std::string>& blind) {
    if (path.starts_with("ui/") || path.starts_with("engine/view/") || path.starts_with("engine/draw/")) return path;
    // A file seen before is not searched again. This ends circles of includes and, with one set
    // for many calls, saves reading a file twice.
    if (!blind.insert(path).second) return {};
    for (const std::string& include : IncludesOf(path))
        if (const std::string way = WayToScreen(include, blind); !way.empty()) return path + " -> " + way;
    return {};
}

} // namespace

TEST(Layers, AFolderIncludesOnlyWhatTheArchitectureAllows) {
    const Rights rights = ReadRights();
    // One known row shows that the table was understood, including the rights that come through
    // other folders.
    ASSERT_THAT(rights.at("world"), testing::ElementsAre("config", "core", "engine", "world"));
    int includes = 0;
    for (const auto& [folder, allowed] : rights) {
        for (const std::string& path : SourcesIn(folder)) {
            for (const std::string& include : IncludesOf(path)) {
                ++includes;
                // "core/pack/Pack.h" counts as "core".
                EXPECT_TRUE(allowed.contains(Split(include, '/')[0])) << path << " includes " << include;
            }
        }
    }
    EXPECT_GT(includes, 100);
}

TEST(Layers, RulesCannotSeeTheScreen) {
    std::set<std::string> blind;
    for (const auto& [folder, allowed] : ReadRights()) {
        if (folder == "tests") continue;
        for (const std::string& path : SourcesIn(folder))
            if (folder == "world" || folder == "records" || path.find("/rules/") != path.npos)
                EXPECT_EQ(WayToScreen(path, blind), "");
    }
    EXPECT_GT(blind.size(), 50u);
    // The counterpart: from the program's own header a way must be found, or the search would
    // prove nothing.
    EXPECT_NE(WayToScreen("app/Program.h", blind), "");
}

// Screens are changed by name, so that none includes the next one.
TEST(Layers, EveryScreenThatTheCodeNamesIsThere) {
    // The registered screens are what the names are checked against, so this comes first.
    RegisterGameScreens();
    const std::regex screen("\"([A-Za-z]+State)\"");
    std::set<std::string> named;
    for (const auto& [folder, allowed] : ReadRights()) {
        for (const std::string& path : SourcesIn(folder)) {
            if (folder == "tests" || path.ends_with("Scripts.cpp")) continue; // names of their own
            // The matches point into this text, so it has to outlive the loop.
            const Bytes text = Files::Read(SourcePath(path)).value();
            for (std::sregex_iterator found(text.begin(), text.end(), screen), end; found != end; ++found) {
                named.insert((*found)[1]);
                EXPECT_TRUE(GameStatesManager::Instance().ContainsState((*found)[1])) << path << ": " << (*found)[1];
            }
        }
    }
    EXPECT_GT(named.size(), 10u);
}
