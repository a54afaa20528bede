#pragma once
#include "engine/view/TemplateNode.h"

// Which elements and attributes there are. For engine/view only.
namespace TemplateFormat {

// In the order of the enumerations that they name.
constexpr std::string_view Orders = "hud screen cutin event dialogue command splash message fade";
constexpr std::string_view Fits = "stretch cover contain native tile";
constexpr std::string_view States = "normal highlighted pressed disabled";
constexpr std::string_view Aligns = "left center right", VerticalAligns = "top middle bottom";

// The number of a word among such choices; none if it is not there.
std::optional<int> IndexIn(std::string_view choices, std::string_view word);

template<class Enum> Enum Choice(std::string_view choices, std::string_view word) {
    return Enum(IndexIn(choices, word).value_or(0));
}

bool Knows(std::string_view tag, std::string_view attribute);
// Complains of what is wrong in this one element and takes it out. An unknown element becomes a Group.
void Check(TemplateNode& node);

} // namespace TemplateFormat
