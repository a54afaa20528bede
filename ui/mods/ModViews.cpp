/*
 * Lets the MOD in use replace view templates by laying an overlay over the built-in ones. Load
 * collects the MOD's template files, drops those that are refused or cannot be read, and checks
 * the rest while all of them lie in the overlay. It then sets a second overlay that leaves out
 * faulty templates with a built-in counterpart. Paths lose their extension on the way, and
 * comparisons of names ignore case.
 */
#include "ui/mods/ModViews.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/view/Template.h"

#include <fmt/core.h>

#include <algorithm>
#include <functional>
#include <map>

namespace {

constexpr size_t LargestBytes = 1 << 20;
constexpr std::string_view Extension = ".xml";

// A closing "/" stands for all that lies in that folder.
constexpr std::string_view Protected[] = {
    // from the start to the list of MODs
    "Prefabs/UI/LogoScenePanel", "Prefabs/UI/SplashScreenPanel", "Prefabs/UI/Movie", "Prefabs/UI_New/StartMenu",
    "Prefabs/UI/ChangeMusicPanel", "Prefabs/UI/SelectTimesCS", "Prefabs/UI/DownloadManager",
    // from any screen back to the start menu
    "Prefabs/UI_New/SettingPanel", "Prefabs/UI/FadePanel", "Prefabs/UI/Progress",
    // what asks the player, or tells him what is wrong
    "Prefabs/UI/MessageBox", "Prefabs/UI/RulesPanel", "Prefabs/UI/ScrollViewPanel", "Prefabs/UI/TextInputPanel",
    "Prefabs/UI/BrowserPanel",
    // the workshop and its editors
    "Prefabs/UI/ModEditor/", "Prefabs/UI/SetGeneralSkillPanel", "Prefabs/UI/HistoricalEvents", "Prefabs/UI/CheatMaker",
    "Prefabs/UI/CheatMakerList", "Prefabs/UI/FacePicker", "Prefabs/UI/ModelPicker"};

std::string Fault(std::string_view path, std::string_view what) {
    return fmt::format("{}{}: {}", path, Extension, what);
}

bool IsPart(std::string_view path) {
    return ToUpper(path).starts_with("PARTS/");
}

// Why the game does not take this file; mostly empty.
std::string WhyRefused(const std::string& path) {
    if (ModViews::IsProtected(path)) return Fault(path, "这个界面不能替换：玩家要靠它离开或修改模组");
    if (IsPart(path) && Resources::BuiltIn()->Has(path))
        return Fault(path, "游戏自带的界面也用这个部件，请给自己的部件另取一个名字");
    return {};
}

std::shared_ptr<MemoryResources> ReadTemplates(const std::vector<std::string>& paths,
                                               std::vector<std::string>& faults) {
    auto templates = std::make_shared<MemoryResources>();
    for (const std::string& path : paths) {
        std::string fault;
        try {
            // The path comes without its extension and is given a lower-case one here, while
            // IsTemplate also accepts .XML, so the real spelling has to be looked up on disk.
            const std::string file = Files::InAnyCase(Folders::Mod() + path + std::string(Extension));
            fault = WhyRefused(path);
            if (fault.empty()) templates->Add(path, Utility::ReadUpTo(LargestBytes, file).value_or(""));
        } catch (const std::exception& error) {
            // A file that throws costs only itself; the loop goes on with the next one.
            fault = Fault(path, error.what());
        }
        if (fault.empty()) continue;
        Log::Error(fault);
        faults.push_back(std::move(fault));
    }
    return templates;
}

// The program looks for its own class on the root.
std::vector<std::string> FaultsOf(const std::string& path, const std::string& builtInClass) {
    std::vector<std::string> faults = Template::Check(path);
    // An empty class means that there is nothing built in to match, or that it names no class, so
    // any root will do.
    if (!faults.empty() || builtInClass.empty() || Template::ClassOf(path) == builtInClass) return faults;
    faults.push_back(Fault(path, fmt::format("the outermost element needs component=\"{}\"", builtInClass)));
    Log::Error(faults.front());
    return faults;
}

} // namespace

bool ModViews::IsProtected(std::string_view path) {
    const std::string wanted = ToUpper(path);
    // An entry with a closing slash matches by its beginning, so prefabs/ui/modeditor/Any is
    // protected. The others must match whole: Prefabs/UI/MessageBox does not cover
    // Prefabs/UI/MessageBox2.
    return std::ranges::any_of(Protected, [&](std::string_view entry) {
        return entry.ends_with('/') ? wanted.starts_with(ToUpper(entry)) : wanted == ToUpper(entry);
    });
}

std::vector<std::string> ModViews::Load() {
    // Has to come first: with the former overlay still set, ClassOf below could read a MOD's
    // template instead of the built-in one.
    Forget();
    std::vector<std::string> faults;
    if (Folders::ModName().empty()) return faults;
    std::vector<std::string> paths = FilesIn(Folders::Mod());
    // FilesIn returns only names that end in the extension, in whatever case, so cutting its
    // length is enough.
    for (std::string& path : paths) path.resize(path.size() - Extension.size());
    if (paths.empty()) return faults;

    std::map<std::string, std::string> builtInClasses;
    for (const std::string& path : paths)
        if (Resources::BuiltIn()->Has(path)) builtInClasses[path] = Template::ClassOf(path);

    const auto templates = ReadTemplates(paths, faults);
    // All templates that were read go in before the first check, so that one which uses another of
    // the same MOD finds it.
    Template::SetOverlay(templates);
    auto sound = std::make_shared<MemoryResources>();
    for (const std::string& path : paths) {
        if (!templates->Has(path)) continue;
        std::vector<std::string> found;
        if (!IsPart(path)) found = FaultsOf(path, builtInClasses[path]); // a part where it is used, its braces filled
        // A faulty template under a new path is kept, for nothing built in could stand in for it;
        // its faults are reported all the same.
        if (found.empty() || !Resources::BuiltIn()->Has(path)) sound->Add(path, *templates->ReadText(path));
        faults.insert(faults.end(), found.begin(), found.end());
    }
    Template::SetOverlay(sound);
    return faults;
}

void ModViews::Forget() {
    Template::SetOverlay(nullptr);
}

bool ModViews::IsTemplate(std::string_view file) {
    const std::string name = ToUpper(file);
    return (name.starts_with("PREFABS/") || IsPart(name)) && name.ends_with(ToUpper(Extension));
}

std::vector<std::string> ModViews::FilesIn(const std::string& modFolder) {
    std::vector<std::string> files = Files::ListTree(modFolder);
    std::erase_if(files, std::not_fn(IsTemplate));
    return files;
}
