#include "core/script/Bind.h"
#include "engine/Files.h"

namespace {

// From the sources, because the pack has forgotten the case of their names.
std::vector<std::string> TemplatePaths() {
    std::vector<std::string> paths;
    for (const std::string& file : Files::ListTree(VIEWS_FOLDER "/Prefabs"))
        paths.push_back("Prefabs/" + file.substr(0, file.rfind('.')));
    return paths;
}

} // namespace

SCRIPT_MORE(play) {
    script.Add("templates", TemplatePaths);
}
