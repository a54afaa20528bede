#include "config/ContentReport.h"

#include "config/XmlAttributes.h"
#include "engine/Strings.h"

#include <algorithm>
#include <fmt/format.h>

KeySet::KeySet(std::string name, std::vector<std::string> keys)
    : m_name(std::move(name)), m_has([keys](const std::string& key) { return std::ranges::count(keys, key) > 0; }),
      m_list([keys] { return keys; }), m_isEmpty(keys.empty()) {}

std::string KeySet::Objection(std::string_view column, const std::string& key) const {
    const bool suggests = m_list && !ParseNumber<int>(key);
    return fmt::format("{} \"{}\" is not in {}{}", column, key, m_name, suggests ? Suggestion(key, m_list()) : "");
}

std::string NothingReads(std::string_view name, const std::vector<std::string>& knownNames) {
    return fmt::format("nothing reads {}{}", name, Suggestion(name, knownNames));
}

bool ContentReport::IsFull(const std::string& file) const {
    const auto count = m_counts.find(file);
    return count != m_counts.end() && count->second > MostErrorsOfFile;
}

void ContentReport::Say(const Place& place, const std::string& what) {
    constexpr size_t LongestCharacters = 500;
    if (IsFull(place.file)) return;
    if (++m_counts[place.file] > MostErrorsOfFile)
        return m_errors.push_back(place.file + ": has more errors; mend these first");
    std::string error = place.line > 0 ? fmt::format("{}:{}: {}", place.file, place.line, what)
                                       : fmt::format("{}: {}", place.file, what);
    if (error.size() > LongestCharacters) error = ToUtf8(ToCharacters(error).substr(0, LongestCharacters));
    // One wrong name often stands several times in a list.
    if (m_errors.empty() || m_errors.back() != error) m_errors.push_back(std::move(error));
}

void ContentReport::Say(const Place& place, std::string_view noun, const std::string& name, const std::string& what) {
    Say(place, fmt::format("{} \"{}\": {}", noun, name, what));
}

ContentReport::Place ContentReport::PlaceOf(const void* row) const {
    const auto found = m_places.find(row);
    return found == m_places.end() ? Place{} : found->second;
}

std::string RowCheck::NameOf(const void* column) const {
    for (const Column& candidate : m_columns())
        if (candidate.Address() == column) return candidate.name;
    return "";
}

void RowCheck::PartIn(const void* column, const std::string& key, const KeySet& keys) const {
    if (!keys.Allows(key) && !m_isFull()) Say(keys.Objection(NameOf(column), key));
}

void RowCheck::PartIn(const void* column, int key, const KeySet& keys) const {
    if (key != 0) PartIn(column, std::to_string(key), keys);
}

void RowCheck::Number(const std::string& column) const {
    if (!column.empty() && !ParseNumber<int>(column)) Say(BadValueText(NameOf(&column), column, KindOfValue(0)));
}
