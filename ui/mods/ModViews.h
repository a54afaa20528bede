#pragma once
#include <string>
#include <string_view>
#include <vector>

// The view templates that a MOD brings: XML files in its folder, below Prefabs/ and parts/, under the paths of the ones
// that they replace, or under new ones (docs/views.md).
namespace ModViews {

// What the player needs to leave a MOD or to mend it is built in for good.
bool IsProtected(std::string_view path);

// Those of the MOD in use take the place of the former one's. Where one is faulty the built-in one stands in, if there
// is one. Answers what is wrong, a line each, which is also logged.
std::vector<std::string> Load();
void Forget();

// Whether a file, named from the MOD's folder on, is such a template.
bool IsTemplate(std::string_view file);
std::vector<std::string> FilesIn(const std::string& modFolder);

} // namespace ModViews
