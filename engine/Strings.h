#pragma once
#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// Texts are UTF-8. Nothing here follows the system's locale.

std::string_view Trim(std::string_view text); // white space, and a leading byte-order mark
std::string ToUpper(std::string_view text);   // ASCII letters only
bool SameIgnoringCase(std::string_view a, std::string_view b);
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

// Keeps empty pieces; the empty text is one empty piece.
std::vector<std::string> Split(std::string_view text, char separator);
// The pieces that are left after trimming each.
std::vector<std::string> SplitTrimmed(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);

// Takes the first character off a text that is not empty; a broken byte gives U+FFFD.
char32_t TakeCharacter(std::string_view& text);
std::u32string ToCharacters(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

// The whole text, with blanks around it and a sign allowed; else none.
template<class Number> std::optional<Number> ParseNumber(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}
// "true" or "false" in any case, with blanks around it allowed; else none.
std::optional<bool> ParseBool(std::string_view text);

// The candidate that is the fewest edits away, if that is at most half its characters; else empty.
std::string Nearest(std::string_view text, const std::vector<std::string>& candidates);
// For the end of a complaint about an unknown name: `; did you mean "x"?` with the nearest, or nothing.
std::string Suggestion(std::string_view text, const std::vector<std::string>& candidates);

// As the source spells it, with its namespaces.
std::string ClassName(const std::type_info& type);
