/*
 * Puts the text of a file into a row's field: Take visits the pointer that the column holds, and
 * the overload of Fill for that type reads the text or answers what is wrong.
 */
#include "config/Columns.h"

#include "config/XmlAttributes.h"
#include "core/Numbers.h"
#include "engine/Strings.h"

namespace {

template<class T> std::string Fill(std::string_view text, T& value) {
    return Trim(text).empty() || FromText(text, value) ? "" : NotOfKind(text, KindOfValue(value));
}

std::string Fill(std::string_view text, std::string& value) {
    value = text;
    return "";
}

std::string Fill(std::string_view text, Vec3& value) try {
    value = Utility::GetPoint(text);
    return "";
} catch (const std::exception&) {
    return NotOfKind(text, KindOfPoint);
}

template<class T> std::string Fill(std::string_view text, std::vector<T>& list) {
    // The item is added before its text is read, so a blank number still takes its place as 0.
    return Fill(text, list.emplace_back());
}

} // namespace

const void* Column::Address() const {
    return std::visit([](const void* address) { return address; }, field);
}

std::string Column::Take(std::string_view text) const {
    return std::visit([&](auto* value) { return Fill(text, *value); }, field);
}
