#include "engine/Files.h"
#include "engine/Strings.h"
#include "tests/rules/Support.h"

#include <map>
#include <set>

namespace {

using Rights = std::map<std::string, std::set<std::string>>;

// From the rows "| `world/` | what lives there | config |": each folder with all that it may include.
Rights ReadRights() {
    Rights rights;
    std::set<std::string> above;
    for (const std::string& line : Split(Files::Read(SourcePath("docs/architecture.md")).value(), '\n')) {
        const std::vector<std::string> cells = SplitTrimmed(line, '|');
        if (cells.size() != 3 || !cells[0].starts_with('`') || !cells[0].ends_with("/`")) continue;
        const std::string folder = cells[0].substr(1, cells[0].size() - 3);
        std::set<std::string>& allowed = rights[folder] = {folder};
        if (cells[2].starts_with("everything")) allowed.insert(above.begin(), above.end());
        for (const std::string& below : SplitTrimmed(cells[2], ','))
            if (rights.contains(below)) allowed.insert(rights[below].begin(), rights[below].end());
        above.insert(folder);
    }
    return rights;
}

} // namespace

TEST(Layers, AFolderIncludesOnlyWhatTheArchitectureAllows) {
    constexpr std::string_view Include = "#include \"";
    const Rights rights = ReadRights();
    ASSERT_THAT(rights.at("world"), testing::ElementsAre("config", "core", "engine", "world"));
    int includes = 0;
    for (const auto& [folder, allowed] : rights) {
        for (const std::string& file : Files::ListTree(SourcePath(folder))) {
            if (!file.ends_with(".h") && !file.ends_with(".cpp")) continue;
            const std::string path = Files::Join(folder, file);
            for (const std::string& line : SplitTrimmed(Files::Read(SourcePath(path)).value(), '\n')) {
                if (!line.starts_with(Include)) continue;
                ++includes;
                EXPECT_TRUE(allowed.contains(Split(line.substr(Include.size()), '/')[0])) << path << ": " << line;
            }
        }
    }
    EXPECT_GT(includes, 100);
}
