/*
 * Matches Lua patterns by backtracking and gives scripts the results as find, match, gmatch and
 * gsub. A search makes a Matcher and calls TryAt place by place until one fits; PushCapture and
 * PushCaptures then read the captures of that last try, so they must come before the next TryAt.
 * Inside, Try walks along the pattern and hands captures and repetitions to helpers, which call
 * Try again for the rest. The steps add up in the Matcher and are paid to the watchdog in batches,
 * so that a long search can be stopped.
 */
#include "core/script/Patterns.h"

#include "core/script/Watchdog.h"

#include <lua.hpp>

#include <algorithm>
#include <array>
#include <cstring>
#include <string_view>
#include <utility>

namespace {

constexpr size_t None = std::string_view::npos;
// Each parenthesis and each repetition on the way nests one more Try, while plain items do not;
// the limit keeps the native stack small.
constexpr int DeepestNesting = 200;
constexpr long StepsPaidAtOnce = 1000;

// The view points into Lua's own string, so it holds only while that string stays in its slot. A
// number is turned into a string in the slot itself.
std::string_view TextArgument(lua_State* lua, int index) {
    size_t size = 0;
    const char* text = luaL_checklstring(lua, index, &size);
    return {text, size};
}

// By ASCII, whatever the system's locale.
bool IsInClass(unsigned char c, char name) {
    const bool lower = c >= 'a' && c <= 'z', upper = c >= 'A' && c <= 'Z', digit = c >= '0' && c <= '9';
    const bool isNegated = name >= 'A' && name <= 'Z';
    // A capital letter is looked up as its small one and the answer is flipped by `!= isNegated`.
    // What is no class stands for itself, so "%." fits only a dot.
    switch (isNegated ? name - 'A' + 'a' : name) {
    case 'a': return (lower || upper) != isNegated;
    case 'c': return (c < ' ' || c == 127) != isNegated;
    case 'd': return digit != isNegated;
    case 'l': return lower != isNegated;
    case 'p': return (c > ' ' && c < 127 && !lower && !upper && !digit) != isNegated;
    case 's': return (c == ' ' || (c >= '\t' && c <= '\r')) != isNegated;
    case 'u': return upper != isNegated;
    case 'w': return (lower || upper || digit) != isNegated;
    case 'x': return (digit || ((c | 32) >= 'a' && (c | 32) <= 'f')) != isNegated;
    case 'z': return (c == 0) != isNegated;
    default: return c == static_cast<unsigned char>(name);
    }
}

// `set` is what stands between the brackets.
bool IsInSet(unsigned char c, std::string_view set) {
    const bool isNegated = set.starts_with('^');
    for (size_t i = isNegated; i < set.size(); ++i) {
        const unsigned char first = set[i];
        bool fits = c == first;
        if (first == '%') {
            // A range can swallow the first half of an escape: in "[a-%%]" it runs from 'a' to
            // '%', and the second '%' is then last in the set. It is read together with the ']'
            // that closes the set.
            fits = IsInClass(c, ++i < set.size() ? set[i] : ']');
        } else if (i + 2 < set.size() && set[i + 1] == '-') {
            i += 2;
            fits = c >= first && c <= static_cast<unsigned char>(set[i]);
        }
        if (fits) return !isNegated;
    }
    return isNegated;
}

// Places are offsets into the text; a try answers where its match ends, or None.
class Matcher {
public:
    Matcher(lua_State* lua, std::string_view text, std::string_view pattern)
        : m_lua(lua), m_text(text), m_pattern(pattern) {}
    // Books the steps of a last, unfilled batch, so that many short searches count as well.
    ~Matcher() { Watchdog::Of(m_lua).Charge(m_unpaidSteps); }

    // Starts from no captures, as those of an earlier place mean nothing here, and keeps both ends
    // for PushCapture.
    size_t TryAt(size_t place) {
        m_captureCount = 0;
        m_start = place;
        return m_end = Try(place, m_pattern, 0);
    }

    // Of the last try. A pattern without captures has the whole match as its first.
    void PushCapture(int number) {
        // Number 0 passes even without captures, because the whole match then stands in for it.
        if (number > 0 && number >= m_captureCount) Fail("invalid capture index");
        const Capture capture = m_captureCount ? m_captures[number] : Capture{m_start, m_end};
        // A "(" without its ")" does not stop a try: "(a" matches "a", and the open capture is
        // noticed only here.
        if (capture.end == None) Fail("unfinished capture");
        if (capture.isPosition) return lua_pushinteger(m_lua, capture.start + 1);
        lua_pushlstring(m_lua, m_text.data() + capture.start, capture.end - capture.start);
    }

    // With atLeast 1 a pattern without captures yields the whole match; with 0 it yields nothing.
    int PushCaptures(int atLeast) {
        const int count = std::max(m_captureCount, atLeast);
        luaL_checkstack(m_lua, count, "too many captures");
        for (int number = 0; number < count; ++number) PushCapture(number);
        return count;
    }

    void Pay(long steps) {
        if ((m_unpaidSteps += steps) < StepsPaidAtOnce) return;
        // The sum is set to zero before Spend runs, so an error raised there does not make the
        // destructor book the same steps again.
        Watchdog::Of(m_lua).Spend(std::exchange(m_unpaidSteps, 0));
    }

private:
    // An `end` of None marks a capture still open. A position capture gets its end at once, so
    // CloseCapture passes over it.
    struct Capture {
        size_t start = 0, end = None;
        bool isPosition = false;
    };

    // Does not come back: luaL_error leaves the running function, and the checks that call this
    // rely on it.
    void Fail(const char* message) const { luaL_error(m_lua, "%s", message); }

    // Takes what matches one character off the pattern: a letter, ".", a class or a set.
    std::string_view TakeItem(std::string_view& pattern) {
        size_t size = 1;
        if (pattern[0] == '%') {
            if (++size > pattern.size()) Fail("malformed pattern (ends with '%')");
        } else if (pattern[0] == '[') {
            size += pattern.starts_with("[^");
            // The first character is taken before the test for ']', so "[]]" is a set holding ']'.
            // A '%' takes the next character along, which keeps "%]" from closing the set.
            do {
                size += size < pattern.size() && pattern[size] == '%' ? 2 : 1;
                if (size >= pattern.size()) Fail("malformed pattern (missing ']')");
            } while (pattern[size] != ']');
            ++size;
        }
        Pay(size);
        const std::string_view item = pattern.substr(0, size);
        pattern.remove_prefix(size);
        return item;
    }

    bool Fits(unsigned char c, std::string_view item) {
        // A long set costs more to compare, so the price grows with it: "[a-z]" has 5 characters
        // and costs 2 steps.
        Pay(1 + item.size() / 4);
        if (item[0] == '%') return IsInClass(c, item[1]);
        if (item[0] == '[') return IsInSet(c, item.substr(1, item.size() - 2));
        return item[0] == '.' || c == static_cast<unsigned char>(item[0]);
    }

    bool FitsAt(size_t place, std::string_view item) { return place < m_text.size() && Fits(m_text[place], item); }

    // Returns where the whole of `pattern` ends when matched from `place`, or None. Single items
    // are handled in the loop; captures and repetitions return from it, since they must see
    // whether the rest fits before they settle.
    size_t Try(size_t place, std::string_view pattern, int depth) {
        if (++depth > DeepestNesting) Fail("pattern too complex");
        Pay(1);
        while (place != None && !pattern.empty()) {
            if (pattern[0] == '(') return OpenCapture(place, pattern.substr(1), depth);
            if (pattern[0] == ')') return CloseCapture(place, pattern.substr(1), depth);
            // Only a "$" that ends the pattern means the end of the text; elsewhere it falls
            // through and stands for itself.
            if (pattern == "$") return place == m_text.size() ? place : None;
            const std::string_view item = TakeItem(pattern);
            if (item == "%b") {
                place = SkipBalanced(place, pattern);
            } else if (item == "%f") {
                place = StandAtFrontier(place, pattern);
            } else if (item[0] == '%' && IsInClass(item[1], 'd')) {
                // "%1" becomes index 0, and "%0" becomes -1, which SkipCaptured refuses.
                place = SkipCaptured(place, item[1] - '1');
            } else if (pattern.empty() || !std::memchr("?*+-", pattern[0], 4)) {
                // No repetition sign follows. The search for one is limited to 4 bytes, so that a
                // zero byte in the pattern is not taken for a sign.
                place = FitsAt(place, item) ? place + 1 : None;
            } else {
                return Repeat(place, item, pattern[0], pattern.substr(1), depth);
            }
        }
        return place;
    }

    size_t Repeat(size_t place, std::string_view item, char how, std::string_view rest, int depth) {
        if (how == '-') {
            // The shortest first: the rest is tried before each further character is taken, until
            // it fits or the item does not.
            for (;; ++place)
                if (const size_t end = Try(place, rest, depth); end != None || !FitsAt(place, item)) return end;
        }
        const size_t least = how == '+', most = how == '?' ? 1 : None;
        size_t count = 0;
        while (count < most && FitsAt(place + count, item)) ++count;
        // The longest first, then one fewer each time. For "a*ab" on "aaab" the count is 3; the
        // rest "ab" fails at place 3 and fits at 2, which gives 4. For '+' without any fit the
        // count goes from 0 to 1, 1 > 1 is false, and the rest is not tried.
        for (++count; count-- > least;)
            if (const size_t end = Try(place + count, rest, depth); end != None) return end;
        return None;
    }

    size_t OpenCapture(size_t place, std::string_view rest, int depth) {
        if (m_captureCount == LUA_MAXCAPTURES) Fail("too many captures");
        const bool isPosition = rest.starts_with(')');
        m_captures[m_captureCount++] = {place, isPosition ? place : None, isPosition};
        const size_t end = Try(place, rest.substr(isPosition), depth);
        // A failed try must leave the captures as it found them, or the next alternative would
        // number its own wrongly.
        if (end == None) --m_captureCount;
        return end;
    }

    // Closes the innermost open capture: in "((a)b)" the first ")" closes the second capture and
    // the last ")" the first one. On failure it is opened again, so that backtracking can close it
    // elsewhere.
    size_t CloseCapture(size_t place, std::string_view rest, int depth) {
        int open = m_captureCount - 1;
        while (open >= 0 && m_captures[open].end != None) --open;
        if (open < 0) Fail("invalid pattern capture");
        m_captures[open].end = place;
        const size_t end = Try(place, rest, depth);
        if (end == None) m_captures[open].end = None;
        return end;
    }

    // Takes the two delimiters off the pattern. With "()" on "(a(b)c)d" the depth goes 1, 2, 1, 0
    // and the answer is 7, just behind the last ")".
    size_t SkipBalanced(size_t place, std::string_view& pattern) {
        if (pattern.size() < 2) Fail("unbalanced pattern");
        const char opening = pattern[0], closing = pattern[1];
        pattern.remove_prefix(2);
        if (place == m_text.size() || m_text[place] != opening) return None;
        for (size_t open = 1; ++place < m_text.size(); Pay(1)) {
            // The closing character is compared first, so with two equal delimiters the next one
            // ends the match.
            if (m_text[place] != closing)
                open += m_text[place] == opening;
            else if (--open == 0)
                return place + 1;
        }
        return None;
    }

    // Takes no text, only the set off the pattern. Both ends of the text count as a zero byte, so
    // "%f[%w]" can fit before the first letter and "%f[%W]" behind the last.
    size_t StandAtFrontier(size_t place, std::string_view& pattern) {
        if (!pattern.starts_with('[')) Fail("missing '[' after '%f' in pattern");
        const std::string_view set = TakeItem(pattern);
        const char before = place > 0 ? m_text[place - 1] : 0, after = place < m_text.size() ? m_text[place] : 0;
        return !Fits(before, set) && Fits(after, set) ? place : None;
    }

    size_t SkipCaptured(size_t place, int number) {
        // A capture that is still open cannot be repeated, so "(a%1)" is an error.
        if (number < 0 || number >= m_captureCount || m_captures[number].end == None) Fail("invalid capture index");
        const auto [start, end, isPosition] = m_captures[number];
        Pay((end - start) / 16);
        return !isPosition && m_text.substr(place).starts_with(m_text.substr(start, end - start)) ? place + end - start
                                                                                                  : None;
    }

    lua_State* m_lua;
    std::string_view m_text, m_pattern;
    // Only the first m_captureCount entries are valid; the others may hold leftovers of earlier
    // tries.
    std::array<Capture, LUA_MAXCAPTURES> m_captures;
    int m_captureCount = 0;
    size_t m_start = 0, m_end = None;
    long m_unpaidSteps = 0;
};

bool TakeAnchor(std::string_view& pattern) {
    const bool isAnchored = pattern.starts_with('^');
    pattern.remove_prefix(isAnchored);
    return isAnchored;
}

// From offsets with an open end to Lua's places from 1 with the end included: 2 and 5 become 3 and
// 5, and an empty match at 2 becomes 3 and 2.
int PushRange(lua_State* lua, size_t start, size_t end) {
    lua_pushinteger(lua, start + 1);
    lua_pushinteger(lua, end);
    return 2;
}

int PushNil(lua_State* lua) {
    lua_pushnil(lua);
    return 1;
}

template<bool IsFind> int Search(lua_State* lua) {
    const std::string_view text = TextArgument(lua, 1);
    std::string_view pattern = TextArgument(lua, 2);
    // The lower bound keeps the sum below from overflowing for a hugely negative start. For 5
    // characters, -2 gives offset 3, 0 gives 0 and 9 gives 5.
    const lua_Integer size = text.size(), given = std::max(luaL_optinteger(lua, 3, 1), -size - 1);
    size_t place = std::clamp<lua_Integer>(given < 0 ? size + given : given - 1, 0, size);
    if (IsFind && (lua_toboolean(lua, 4) || pattern.find_first_of("^$*+?.([%-") == None)) {
        // Linear, unlike string_view::find.
        const void* found = memmem(text.data() + place, text.size() - place, pattern.data(), pattern.size());
        if (!found) return PushNil(lua);
        place = static_cast<const char*>(found) - text.data();
        return PushRange(lua, place, place + pattern.size());
    }
    // An anchored pattern gets one try. Otherwise the place behind the last character is tried
    // too, where "$" or an empty match can still fit.
    const size_t last = TakeAnchor(pattern) ? place : text.size();
    for (Matcher matcher(lua, text, pattern); place <= last; ++place) {
        const size_t end = matcher.TryAt(place);
        if (end == None) continue;
        const int range = IsFind ? PushRange(lua, place, end) : 0;
        return range + matcher.PushCaptures(!IsFind);
    }
    return PushNil(lua);
}

// Upvalues: the text, the pattern, the place to go on from.
int NextMatch(lua_State* lua) {
    const std::string_view text = TextArgument(lua, lua_upvalueindex(1));
    // No anchor is taken off here, so a leading '^' stands for itself.
    Matcher matcher(lua, text, TextArgument(lua, lua_upvalueindex(2)));
    for (size_t place = lua_tointeger(lua, lua_upvalueindex(3)); place <= text.size(); ++place) {
        const size_t end = matcher.TryAt(place);
        if (end == None) continue;
        // An empty match moves on by one, or it would be found again without end: "x*" on "ab"
        // matches at 0, 1 and 2, and then 3 lies beyond the text.
        lua_pushinteger(lua, std::max(end, place + 1));
        lua_replace(lua, lua_upvalueindex(3));
        return matcher.PushCaptures(1);
    }
    return 0;
}

int EachMatch(lua_State* lua) {
    // Checks both arguments at the call, not at the first step of the loop, and turns numbers into
    // strings before they become upvalues.
    TextArgument(lua, 1);
    TextArgument(lua, 2);
    lua_settop(lua, 2);
    lua_pushinteger(lua, 0);
    lua_pushcclosure(lua, NextMatch, 3);
    return 1;
}

void AddExpanded(lua_State* lua, Matcher& matcher, std::string_view match, luaL_Buffer& result) {
    const std::string_view replacement = TextArgument(lua, 3);
    for (size_t i = 0; i < replacement.size(); ++i) {
        // A '%' at the very end has nothing to escape and is copied as it is.
        const bool isEscaped = replacement[i] == '%' && i + 1 < replacement.size();
        const char c = replacement[i += isEscaped];
        matcher.Pay(1);
        if (!isEscaped || !IsInClass(c, 'd')) {
            luaL_addchar(&result, c);
        } else if (c == '0') {
            matcher.Pay(match.size());
            luaL_addlstring(&result, match.data(), match.size());
        } else {
            // "%1" is capture 0, which is the whole match when the pattern has no captures.
            matcher.PushCapture(c - '1');
            luaL_addvalue(&result);
        }
    }
}

void AddReplacement(lua_State* lua, Matcher& matcher, std::string_view match, luaL_Buffer& result) {
    // True for numbers as well, which are expanded as their text.
    if (lua_isstring(lua, 3)) return AddExpanded(lua, matcher, match, result);
    if (lua_istable(lua, 3)) {
        matcher.PushCapture(0);
        lua_gettable(lua, 3);
    } else {
        lua_pushvalue(lua, 3);
        lua_call(lua, matcher.PushCaptures(1), 1);
    }
    // The function, or an __index of the table, may have run script code.
    Watchdog::Of(lua).Check();
    // Nil or false keeps the matched text. It is popped first, because the buffer keeps its own
    // pieces on top of the stack.
    if (!lua_toboolean(lua, -1)) {
        lua_pop(lua, 1);
        return luaL_addlstring(&result, match.data(), match.size());
    }
    if (!lua_isstring(lua, -1)) luaL_error(lua, "invalid replacement value (a %s)", luaL_typename(lua, -1));
    luaL_addvalue(&result);
}

int Substitute(lua_State* lua) {
    const std::string_view text = TextArgument(lua, 1);
    std::string_view pattern = TextArgument(lua, 2);
    luaL_argcheck(lua, lua_isstring(lua, 3) || lua_istable(lua, 3) || lua_isfunction(lua, 3), 3,
                  "string/function/table expected");
    // The default is the greatest possible number of matches, one at each place and one at the
    // end.
    const lua_Integer most = luaL_optinteger(lua, 4, text.size() + 1);
    const bool isAnchored = TakeAnchor(pattern);
    Matcher matcher(lua, text, pattern);
    luaL_Buffer result;
    luaL_buffinit(lua, &result);
    size_t place = 0;
    lua_Integer count = 0;
    while (count < most) {
        const size_t end = matcher.TryAt(place);
        if (end != None) {
            ++count;
            AddReplacement(lua, matcher, text.substr(place, end - place), result);
        }
        // After an empty match one character is copied, so that the place moves on. Replacing "x*"
        // by "-" in "ab" gives "-a-b-" and a count of 3.
        if (end != None && end > place)
            place = end;
        else if (place < text.size())
            luaL_addchar(&result, text[place++]);
        else
            break;
        if (isAnchored) break;
    }
    // Whatever lies behind the last place looked at is kept, also when `most` or the anchor ended
    // the loop early.
    luaL_addlstring(&result, text.data() + place, text.size() - place);
    luaL_pushresult(&result);
    lua_pushinteger(lua, count);
    return 2;
}

} // namespace

void Patterns::Add(lua_State* lua) {
    const luaL_Reg functions[] = {{"find", Search<true>}, {"match", Search<false>}, {"gmatch", EachMatch},
                                  {"gfind", EachMatch},   {"gsub", Substitute},     {}};
    // Without a library name the functions go into the table on top of the stack; the empty entry
    // ends the list.
    luaL_register(lua, nullptr, functions);
}
