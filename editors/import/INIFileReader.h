#pragma once
#include "core/OrderedMap.h"

#include <optional>
#include <string>

// The INI files of the older PC edition. Safe to call from workers.

namespace Dm02ToModHandler {

constexpr std::string_view BrokenCharacter = "\uFFFD";

// Also turns traditional characters into simplified ones. What is no Big5 gives BrokenCharacter.
std::string Big5ToUtf8(std::string_view bytes);

} // namespace Dm02ToModHandler

namespace INIFileReader {

using Section = OrderedMap<std::string, std::string>;

// Without the white space around it, and without a comment, which begins at ";" or "//".
std::string_view Trim(std::string_view line);
// None for a line that is no "[name]".
std::optional<std::string_view> GetSectionName(std::string_view line);
// None unless the line has exactly one "=".
std::optional<std::pair<std::string, std::string>> GetKeyAndValue(std::string_view line);

// Those of this name, in any case, that have a key; "KINGXX" stands for all that begin with "KING". The values of a
// repeated key are joined with ",".
std::vector<Section> ReadSection(std::string_view sectionName, std::string_view content);

} // namespace INIFileReader
