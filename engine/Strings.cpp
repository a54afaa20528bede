/*
 * Text helpers for trimming, splitting, case, UTF-8 and name suggestions. Case is folded by Upper,
 * which leaves bytes outside a to z alone, so UTF-8 sequences survive it. Nearest decodes both
 * names before comparing them, so that an edit counts as one character and not as several bytes.
 */
#include "engine/Strings.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <cxxabi.h>
#include <memory>
#include <numeric>
#include <utility>

namespace {

char Upper(char letter) {
    return letter >= 'a' && letter <= 'z' ? letter - 'a' + 'A' : letter;
}

// Levenshtein distance in a single row: row[i] is the cost of turning the part of `a` read so far
// into the first i characters of `b`, and `diagonal` keeps the value of row[i - 1] from before
// this round. For "AB" and "B" the row goes from 0 1 to 1 1 to 2 1, so the answer is 1.
size_t EditsBetween(const std::u32string& a, const std::u32string& b) {
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (char32_t character : a) {
        size_t diagonal = row[0]++;
        for (size_t i = 1; i < row.size(); ++i)
            diagonal =
                std::exchange(row[i], std::min({row[i] + 1, row[i - 1] + 1, diagonal + (character != b[i - 1])}));
    }
    return row.back();
}

} // namespace

std::string_view Trim(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n\v\f", Mark = "\xEF\xBB\xBF";
    // The mark goes first, so that blanks right behind it are trimmed too.
    if (text.starts_with(Mark)) text.remove_prefix(Mark.size());
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    // If nothing but blanks was there, find_last_not_of gives npos, and adding 1 wraps to 0: the
    // result is empty.
    return text.substr(0, text.find_last_not_of(Blanks) + 1);
}

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    for (char& letter : upper) letter = Upper(letter);
    return upper;
}

bool SameIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Upper(x) == Upper(y); });
}

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    // An empty `from` would match at 0 for ever, hence the test. Replaced text is not searched
    // again: "aaa" with "aa" to "a" gives "aa".
    for (size_t at; !from.empty() && (at = text.find(from)) != text.npos; text.remove_prefix(at + from.size()))
        result.append(text.substr(0, at)).append(to);
    return result.append(text);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + 1))
        pieces.emplace_back(text.substr(0, at));
    pieces.emplace_back(text);
    return pieces;
}

std::vector<std::string> SplitTrimmed(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (const std::string& piece : Split(text, separator))
        if (!Trim(piece).empty()) pieces.emplace_back(Trim(piece));
    return pieces;
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    // The first piece is told by its address, not its value, so equal pieces still get their
    // separators.
    for (const std::string& piece : pieces) text.append(&piece == pieces.data() ? "" : separator).append(piece);
    return text;
}

char32_t TakeCharacter(std::string_view& text) {
    constexpr char32_t Broken = 0xFFFD;
    const unsigned char first = text.front();
    text.remove_prefix(1);
    // The leading one bits give the length of the sequence: none for ASCII, one for a stray
    // continuation byte, two to four for a first byte. E2 has three, so its low four bits are
    // kept; E2 82 AC then builds 0x2, 0x82 and 0x20AC.
    const int length = std::countl_one(first);
    if (length == 0) return first;
    if (length == 1 || length > 4) return Broken;
    char32_t character = first & (0x7F >> length);
    for (int i = 1; i < length; ++i, text.remove_prefix(1)) {
        // The byte that does not fit stays in the text and starts the next character: C3 followed
        // by "A" gives U+FFFD, then "A".
        if (text.empty() || (text.front() & 0xC0) != 0x80) return Broken;
        character = character << 6 | (text.front() & 0x3F);
    }
    return character;
}

std::u32string ToCharacters(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += TakeCharacter(text);
    return characters;
}

std::string ToUtf8(std::u32string_view characters) {
    std::string text;
    for (char32_t character : characters) {
        const int following = (character >= 0x80) + (character >= 0x800) + (character >= 0x10000);
        // The cast keeps the low byte of the shifted 0xFF80, which is the length mark: C0, E0 or
        // F0 for one, two or three following bytes. U+20AC has two, so E0 | 2 gives E2, and the
        // loop adds 82 and AC.
        text += static_cast<char>(following ? 0xFF80 >> following | character >> 6 * following : character);
        for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
    }
    return text;
}

std::optional<bool> ParseBool(std::string_view text) {
    if (SameIgnoringCase(Trim(text), "true")) return true;
    if (SameIgnoringCase(Trim(text), "false")) return false;
    return std::nullopt;
}

std::string Nearest(std::string_view text, const std::vector<std::string>& candidates) {
    constexpr size_t LongestNameBytes = 200; // the work grows with the product of two lengths
    if (text.size() > LongestNameBytes) return {};
    const std::u32string wanted = ToCharacters(ToUpper(text));
    // One more than is allowed, as only a smaller count is accepted: five characters start at 3,
    // so two edits pass. On a tie the earlier candidate stays.
    size_t fewest = wanted.size() / 2 + 1;
    std::string nearest;
    for (const std::string& candidate : candidates) {
        if (candidate.size() > LongestNameBytes) continue;
        const size_t edits = EditsBetween(wanted, ToCharacters(ToUpper(candidate)));
        if (edits >= fewest) continue;
        fewest = edits;
        nearest = candidate;
    }
    return nearest;
}

std::string Suggestion(std::string_view text, const std::vector<std::string>& candidates) {
    const std::string nearest = Nearest(text, candidates);
    return nearest.empty() ? "" : "; did you mean \"" + nearest + "\"?";
}

std::string ClassName(const std::type_info& type) {
    // __cxa_demangle allocates with malloc, so std::free must release it; if it returns null, the
    // raw name is used.
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    return name ? name.get() : type.name();
}
