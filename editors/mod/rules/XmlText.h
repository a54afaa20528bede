#pragma once
#include <optional>
#include <string>

namespace pugi {
class xml_document;
}

// XML as the workshop finds it in a pack, and puts it there.
namespace XmlText {

// False when there is none, or when it is malformed, which is logged. Attributes keep their line breaks, as they do for
// the game.
bool Parse(const std::string& path, const std::optional<std::string>& text, pugi::xml_document& document);
// Indented. form: format_write_bom for a table, format_no_declaration for events.
std::string Of(const pugi::xml_document& document, unsigned form);

} // namespace XmlText
