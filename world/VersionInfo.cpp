/*
 * Fills the described fields from lines of text in order, picking a Read overload by each field's
 * type, and works on a fresh object that replaces the old values only if each number parsed.
 */
#include "world/VersionInfo.h"

#include "engine/Strings.h"

namespace {

bool Read(std::string_view line, std::string& field) {
    field = Trim(line);
    return true;
}

bool Read(std::string_view line, int& field) {
    const std::optional<int> number = ParseNumber<int>(line);
    field = number.value_or(0);
    return number.has_value();
}

} // namespace

bool VersionInfo::LoadConfig(const std::string& text) {
    const std::vector<std::string> lines = Split(Trim(text), '\n');
    VersionInfo read;
    size_t next = 0;
    bool isSound = true;
    ForEachDataMember<VersionInfo>([&](const char*, auto member) {
        // Fields past the last line keep their defaults, not the values they had before the call.
        if (next < lines.size()) isSound &= Read(lines[next++], read.*member);
    });
    if (isSound) *this = std::move(read);
    return isSound;
}
