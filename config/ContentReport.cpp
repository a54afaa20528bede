/*
 * Turns what is wrong with tables into sentences that name the table, the row and the column.
 * RowCheck finds a column's name by the address of its field and hands the fault to ContentReport,
 * where both forms of Say end in Add, which counts by file and builds the sentence. KeySet judges
 * names and suggests the nearest one. LogAndTell comes last: it logs each error and joins the
 * distinct texts.
 */
#include "config/ContentReport.h"

#include "config/LuaDataManager.h"
#include "config/TableTitles.h"
#include "config/XmlAttributes.h"
#include "engine/Resources.h"
#include "engine/Strings.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

std::string Asking(const std::string& nearest) {
    return nearest.empty() ? "" : "，是不是「" + nearest + "」？";
}

// Then the MOD's author has deleted it, not mistyped it.
bool IsOfTheGame(const std::string& name) {
    // Searches the raw text for the name between its quotes, so a name that is only part of a
    // longer one does not match. A file that cannot be read counts as empty.
    const auto isIn = [&](const std::string& table) {
        const std::string text = Resources::BuiltIn()->ReadText("Config/dm02/" + table).value_or("");
        return text.find('"' + name + '"') != text.npos;
    };
    // Eras count from 1 without a gap: the first number that has no City file ends the search.
    for (int era = 1; Resources::BuiltIn()->Has(fmt::format("Config/dm02/Times{}_City", era)); ++era)
        if (isIn(fmt::format("Times{}_City", era)) || isIn(fmt::format("Times{}_General", era))) return true;
    return isIn("Item");
}

std::string WholeTable(const std::string& file) {
    const std::string title = TableTitle(TableInFile(file));
    return title.empty() ? file : "「" + title + "」表";
}

// As the workshop's form of that table labels it.
std::string LabelOf(std::string_view table, const std::string& column) {
    std::string label = " " + column;
    // The search goes on after a match, so the last row with a name for this column wins.
    for (const auto& [id, row] : LuaDataManager::ConfigPropertyDescription)
        if (row->Config == table && row->Property == column && !row->Name.empty()) label = row->Name;
    return label;
}

} // namespace

std::string LogAndTell(const ContentErrors& errors) {
    std::vector<std::string> lines;
    for (const ContentError& error : errors) {
        Log::Error(error.LogLine());
        if (std::ranges::count(lines, error.text) == 0) lines.push_back(error.text); // two rows may share a fault
    }
    return Join(lines, "\n");
}

// Both functions copy the keys instead of moving them, because m_isEmpty is set last and still has
// to see them.
KeySet::KeySet(std::string kind, std::vector<std::string> keys)
    : m_kind(std::move(kind)), m_has([keys](const std::string& key) { return std::ranges::count(keys, key) > 0; }),
      m_list([keys] { return keys; }), m_isEmpty(keys.empty()) {}

KeySet::KeySet(std::string kind, std::span<const int> keys)
    : m_kind(std::move(kind)), m_has([keys = std::vector(keys.begin(), keys.end())](const std::string& key) {
          const int number = ParseNumber<int>(key).value_or(0); // what is none has its own line
          return number == 0 || std::ranges::count(keys, number) > 0;
      }),
      m_isEmpty(keys.empty()) {}

std::string KeySet::Objection(const std::string& key) const {
    // IsOfTheGame is asked only once there is a suggestion to hold back, since it searches whole
    // files.
    const std::string nearest = m_list && !ParseNumber<int>(key) ? Nearest(key, m_list()) : "";
    return NotOfKind(key, m_kind) + (nearest.empty() || IsOfTheGame(key) ? "" : Asking(nearest));
}

Fault NothingReads(const std::string& name, const std::vector<std::string>& knownNames) {
    return {name, "不是游戏认识的栏目" + Asking(Nearest(name, knownNames))};
}

bool ContentReport::IsFull(const std::string& file) const {
    const auto count = m_counts.find(file);
    // Fifty errors do not make a file full yet. The 51st raises the count past the limit and
    // becomes the closing line, and from then on this is true.
    return count != m_counts.end() && count->second > MostErrorsOfFile;
}

void ContentReport::Say(const Place& place, const Fault& fault) {
    Add(place, WholeTable(place.file), fault);
}

void ContentReport::Say(const Place& place, const std::string& rowName, const Fault& fault) {
    const std::string table = TableInFile(place.file), title = TableTitle(table);
    Add(place, fmt::format("{}「{}」", title.empty() ? table : title, rowName), fault);
}

void ContentReport::Add(const Place& place, const std::string& subject, const Fault& fault) {
    constexpr size_t LongestCharacters = 500;
    if (IsFull(place.file)) return;
    // Counts before the comparison with the last error below, so repeats that are not stored use
    // up the limit, too.
    if (++m_counts[place.file] > MostErrorsOfFile)
        return m_errors.push_back({place.file, WholeTable(place.file) + "还有更多问题，请先改正以上各项"});
    ContentError error{place.file, subject};
    if (place.line > 0) error.place += ":" + std::to_string(place.line);
    if (!fault.column.empty()) {
        error.place += " " + fault.column;
        error.text += "的" + (fault.label.empty() ? LabelOf(TableInFile(place.file), fault.column) : fault.label);
    }
    // In UTF-8 the bytes of Chinese characters are negative as signed char, and those of ASCII are
    // not. After "Price" a space follows; after 」, which ends in the byte 0x8D, none does. The
    // cast is needed because plain char is unsigned on some platforms.
    const bool isLatin = static_cast<signed char>(error.text.back()) > 0; // and stands apart from Chinese
    error.text += (isLatin && !fault.what.starts_with("「") ? " " : "") + fault.what;
    // The size is in bytes but the cut is in characters: 200 Chinese characters are 600 bytes,
    // come in here and stay whole. Cutting the bytes could split a character.
    if (error.text.size() > LongestCharacters)
        error.text = ToUtf8(ToCharacters(error.text).substr(0, LongestCharacters));
    // One wrong name often stands several times in a list.
    if (m_errors.empty() || m_errors.back() != error) m_errors.push_back(std::move(error));
}

ContentReport::Place ContentReport::PlaceOf(const void* row) const {
    const auto found = m_places.find(row);
    return found == m_places.end() ? Place{} : found->second;
}

std::string RowCheck::NameOf(const void* column) const {
    // Compares addresses, not values: a copy of the field would not be found, and the fault would
    // name no column.
    for (const Column& candidate : m_columns())
        if (candidate.Address() == column) return candidate.name;
    return "";
}

void RowCheck::PartIn(const void* column, const std::string& key, const KeySet& keys) const {
    if (!keys.Allows(key) && !m_isFull()) SayOf(column, keys.Objection(key));
}

void RowCheck::Number(const std::string& column) const {
    if (!column.empty() && !ParseNumber<int>(column)) SayOf(&column, NotOfKind(column, KindOfValue(0)));
}
