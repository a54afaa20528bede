/*
 * Decodes the bytes of an INI file into UTF-8 text with simplified characters, and collects from
 * such text the sections of one name. ReadSection walks the decoded text line by line and leans on
 * the smaller functions to strip comments, recognise headers and split entries. Trim and
 * GetSectionName return views into the line they are given, so that line must outlive them, while
 * keys and values are copied out.
 */
#include "editors/import/INIFileReader.h"

#include "engine/Strings.h"
#include "ui/platform/PlatformManager.h"

#include <algorithm>
#include <iconv.h>
#include <memory>

namespace {

constexpr std::string_view WideBlank = "\u3000";

// Of the character that begins there, whether Big5 has it or not.
size_t CharacterBytes(std::string_view big5) {
    const auto isWithin = [&](size_t at, int first, int last) {
        return at < big5.size() && (unsigned char)big5[at] >= first && (unsigned char)big5[at] <= last;
    };
    // A first byte without a fitting second one counts alone, so what follows it survives: of 0xA4
    // 0x0A only 0xA4 is lost, and the line still ends.
    return isWithin(0, 0x81, 0xFE) && (isWithin(1, 0x40, 0x7E) || isWithin(1, 0xA1, 0xFE)) ? 2 : 1;
}

std::string Decode(iconv_t decoder, std::string big5) {
    using Dm02ToModHandler::BrokenCharacter;
    std::ranges::replace(big5, '\0', '\xFF'); // no text holds it, and it would cut this one short
    // Room for the worst case, in which each byte of the input turns into the three bytes of
    // BrokenCharacter.
    std::string text(big5.size() * BrokenCharacter.size(), '\0');
    char *in = big5.data(), *out = text.data();
    size_t inLeft = big5.size(), outLeft = text.size();
    while (iconv(decoder, &in, &inLeft, &out, &outLeft) == size_t(-1)) {
        // iconv has stopped at the start of what it cannot convert. At least one byte is skipped
        // here, so the loop comes to an end.
        const size_t broken = CharacterBytes({in, inLeft});
        in += broken;
        inLeft -= broken;
        out += BrokenCharacter.copy(out, outLeft);
        outLeft -= BrokenCharacter.size();
    }
    return text.substr(0, text.size() - outLeft);
}

std::string_view WithoutBlanks(std::string_view text) {
    // Ordinary and wide blanks may alternate, so each wide one removed is followed by another
    // Trim.
    for (text = Trim(text); text.starts_with(WideBlank);) text = Trim(text.substr(WideBlank.size()));
    while (text.ends_with(WideBlank)) text = Trim(text.substr(0, text.size() - WideBlank.size()));
    return text;
}

bool IsWanted(std::string_view name, std::string_view wanted) {
    return SameIgnoringCase(name, wanted) ||
           (wanted.ends_with("XX") && name.starts_with(wanted.substr(0, wanted.size() - 2)));
}

} // namespace

std::string Dm02ToModHandler::Big5ToUtf8(std::string_view bytes) {
    const iconv_t opened = iconv_open("UTF-8", "BIG5");
    if (opened == reinterpret_cast<iconv_t>(-1)) throw std::runtime_error("系统的 iconv 不支持 Big5 编码");
    const std::unique_ptr<void, int (*)(iconv_t)> decoder(opened, iconv_close);
    return PlatformManager::ToSimplified(Decode(decoder.get(), std::string(bytes)));
}

std::string_view INIFileReader::Trim(std::string_view line) {
    // A marker that is absent gives npos, the largest value, so the smaller result is the first
    // marker, or the whole line if there is none.
    return WithoutBlanks(line.substr(0, std::min(line.find(';'), line.find("//"))));
}

std::optional<std::string_view> INIFileReader::GetSectionName(std::string_view line) {
    if (!line.starts_with('[') || !line.ends_with(']')) return std::nullopt;
    return line.substr(1, line.size() - 2);
}

std::optional<std::pair<std::string, std::string>> INIFileReader::GetKeyAndValue(std::string_view line) {
    const size_t sign = line.find('=');
    if (sign == line.npos || sign != line.rfind('=')) return std::nullopt;
    const std::string_view key = WithoutBlanks(line.substr(0, sign)), value = WithoutBlanks(line.substr(sign + 1));
    // One spelling for this key, because the selections in INIHandler.cpp ask for exactly
    // "Sequence".
    return std::pair{std::string(SameIgnoringCase(key, "Sequence") ? "Sequence" : key), std::string(value)};
}

std::vector<INIFileReader::Section> INIFileReader::ReadSection(std::string_view sectionName, std::string_view content) {
    std::vector<Section> sections;
    bool isWanted = false;
    for (const std::string& whole : Split(content, '\n')) {
        const std::string_view line = Trim(whole);
        if (const auto name = GetSectionName(line)) {
            // Entries under a header of another name, or before the first header, are dropped.
            // While this is true, sections.back() exists.
            isWanted = IsWanted(*name, sectionName);
            if (isWanted) sections.emplace_back();
        } else if (const auto entry = isWanted ? GetKeyAndValue(line) : std::nullopt) {
            const auto& [key, value] = *entry;
            if (!sections.back().Add(key, value)) sections.back()[key] += "," + value;
        }
    }
    std::erase_if(sections, [](const Section& section) { return section.empty(); });
    return sections;
}
