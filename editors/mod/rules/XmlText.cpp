/*
 * Turns XML text into a pugixml document and back, in memory and as UTF-8 both ways.
 */
#include "editors/mod/rules/XmlText.h"

#include "engine/Log.h"
#include "engine/Strings.h"

#include <pugixml.hpp>
#include <sstream>

namespace {

// Without parse_wconv_attribute pugixml leaves line breaks in attributes instead of making blanks
// of them. parse_ws_pcdata_single keeps a text of blanks alone where it is its element's only
// content.
constexpr unsigned ParseOptions = (pugi::parse_default | pugi::parse_ws_pcdata_single) & ~pugi::parse_wconv_attribute;

} // namespace

bool XmlText::Parse(const std::string& path, const std::optional<std::string>& text, pugi::xml_document& document) {
    const std::string_view trimmed = text ? Trim(*text) : "";
    if (trimmed.empty()) return false;
    const auto result = document.load_buffer(trimmed.data(), trimmed.size(), ParseOptions, pugi::encoding_utf8);
    if (!result) Log::Error(path + ".xml: " + result.description());
    return result;
}

std::string XmlText::Of(const pugi::xml_document& document, unsigned form) {
    std::ostringstream text;
    document.save(text, "  ", pugi::format_indent | form, pugi::encoding_utf8);
    return text.str();
}
