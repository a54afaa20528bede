/*
 * Checks script values on their way into C++ and gives native lists and maps their common members.
 * Each check either returns a plain C++ value or throws ScriptError, and the templates in the
 * header build on them. The common members know no element type: they read through Value and make
 * their changes through the typed Insert, RemoveAt and indexer of the same class, so bounds,
 * element kinds and size limits are checked there.
 */
#include "core/script/Convert.h"

#include "core/script/Bridge.h"
#include "core/script/ScriptRuntime.h"

#include <algorithm>

namespace {

// Bounds the resize in ArgumentArray, where a table with the one key 1000000000 would otherwise
// ask for that many values.
constexpr int MostArguments = 200;

// Another member of the list or map that the call is for.
Value RunOwn(const ScriptCall& call, const char* name, ScriptMember::Thunk ScriptMember::*thunk, Values arguments) {
    // A list whose items cannot be kept has no Insert and no setter on its indexer, so a missing
    // member and an empty thunk both mean read-only.
    const ScriptMember* member = call.member.owner->Find(name);
    if (!member || !(member->*thunk)) throw ScriptError("it can only be read");
    // Thunks expect the object itself at place 0: Insert sees the list, the place, then the item.
    arguments.insert(arguments.begin(), call[0]);
    ScriptCall inner{*member, arguments};
    (member->*thunk)(inner);
    return inner.result;
}

int PlaceOf(const Value& list, const Value& item) {
    for (int place = 0, count = list.Count(); place < count; ++place)
        if (list[place] == item) return place;
    return -1;
}

void Append(const ScriptCall& call, const Value& item) {
    // The count is one past the last place. Insert accepts it because it checks against size + 1:
    // in a list of 3, place 3 passes.
    RunOwn(call, "Insert", &ScriptMember::call, {call[0].Count(), item});
}

void RemoveAt(const ScriptCall& call, int place) {
    RunOwn(call, "RemoveAt", &ScriptMember::call, {place});
}

void Put(const ScriptCall& call, const Value& key, const Value& value) {
    RunOwn(call, ScriptIndexer, &ScriptMember::set, {key, value});
}

void ExpectCollection(const Value& value, const char* what) {
    if (!value.IsTable() && !(value.IfNative() && value.IfNative()->type->Find(ScriptIndexer)))
        value.ThrowExpected(what);
}

} // namespace

double Convert::NumberBetween(const Value& value, double least, double most) {
    const double number = value.Number();
    // Written as a negation so that NaN, which fails both comparisons, is refused too. Both limits
    // are allowed.
    if (!(number >= least && number <= most)) throw ScriptError(value.Description() + " is out of range");
    return number;
}

bool Convert::Boolean(const Value& value) {
    if (!value.IsNil() && !value.If<bool>()) value.ThrowExpected("true or false");
    return bool(value);
}

std::string Convert::Text(const Value& value) {
    // Depends on the order of Value::Kind: whatever is declared after Text is refused.
    if (value.GetKind() > Value::Kind::Text) value.ThrowExpected("a text");
    std::string text = value.Text();
    if (text.size() > Watchdog::LongestTextBytes && Untrusted::IsRunning()) throw ScriptError("the text is too long");
    // It may come from a native list, and then nobody has paid for it.
    Watchdog::Of(ScriptRuntime::Instance().Lua()).PayForCopy(text.size());
    return text;
}

Values Convert::Items(const Value& list) {
    if (!list.IsNil()) ExpectCollection(list, "a list");
    Values items = list.Items();
    // RequireRoom asks whether one more item fits, but this list is already complete and may hold
    // exactly MostItems, hence the - 1. An empty list must skip this, as 0 - 1 wraps to a huge
    // size_t.
    if (!items.empty()) RequireRoom(items.size() - 1);
    return items;
}

std::vector<std::pair<Value, Value>> Convert::Entries(const Value& map) {
    if (!map.IsNil()) ExpectCollection(map, "a map");
    return map.Entries();
}

const void* Convert::FunctionIdentity(const Value& function) {
    if (!function.IsFunction()) function.ThrowExpected("a function");
    return function.IfHeld()->Identity;
}

size_t Convert::Index(const Value& index, size_t count) {
    const double place = index.Number();
    // A fraction is dropped, so 2.7 means place 2. NaN fails the test and throws, and with a count
    // of 0 no place passes.
    if (place >= 0 && place < count) return static_cast<size_t>(place);
    throw ScriptError("there is no place " + index.Text() + " among " + std::to_string(count) + "; lists count from 0");
}

void Convert::RequireRoom(size_t count) {
    if (count >= Watchdog::MostItems && Untrusted::IsRunning()) throw ScriptError("the list is too long");
}

Values Convert::ArgumentArray(const Value& array) {
    if (array.IsNil()) return {};
    if (!array.IsTable()) return {array};
    Values arguments;
    for (const auto& [key, value] : array.Entries()) {
        if (!key.If<double>()) continue;
        // Script keys count from 1: the keys 1 and 3 give three values with nil in the middle,
        // while 0 or 201 throws.
        const auto place = static_cast<size_t>(NumberBetween(key, 1, MostArguments));
        // The maximum keeps a low key that follows a higher one from cutting values off.
        arguments.resize(std::max(arguments.size(), place));
        arguments[place - 1] = value;
    }
    return arguments;
}

void Convert::CompleteList(ScriptClass& list) {
    list.Add("Add").call = [](ScriptCall& call) { Append(call, call[1]); };
    list.Add("AddRange").call = [](ScriptCall& call) {
        // Copied out before the first append, so a list can be added to itself: 1, 2 becomes 1, 2,
        // 1, 2.
        const Values items = Items(call[1]);
        for (const Value& item : items) Append(call, item);
    };
    list.Add("IndexOf").call = [](ScriptCall& call) { call.result = PlaceOf(call[0], call[1]); };
    list.Add("Contains").call = [](ScriptCall& call) { call.result = PlaceOf(call[0], call[1]) >= 0; };
    list.Add("Remove").call = [](ScriptCall& call) {
        const int place = PlaceOf(call[0], call[1]);
        if (place >= 0) RemoveAt(call, place);
        call.result = place >= 0;
    };
    list.Add("Clear").call = [](ScriptCall& call) {
        // From the end, so that no item has to move and the places still to come stay valid.
        for (int place = call[0].Count(); place-- > 0;) RemoveAt(call, place);
    };
    list.Add("ToTable").call = [](ScriptCall& call) { call.result = Value::NewTable(call[0].Items()); };
    list.Alias("Length", "Count");
}

void Convert::CompleteMap(ScriptClass& map) {
    map.Add("Values").get = [](ScriptCall& call) { call.result = ToValue(call[0].Items()); };
    map.Add("Data").get = [](ScriptCall& call) { call.result = call[0]; };
    map.Add("Get").call = [](ScriptCall& call) { call.result = call[0][call[1]]; };
    map.Add("ContainsKey").call = [](ScriptCall& call) { call.result = !call[0][call[1]].IsNil(); };
    map.Add("Add").call = [](ScriptCall& call) {
        if (!call[0][call[1]].IsNil()) throw ScriptError("the key is taken: " + call[1].Description());
        Put(call, call[1], call[2]);
    };
    map.Add("Remove").call = [](ScriptCall& call) {
        // Asked before the removal, after which the key would be absent in any case. Putting nil
        // is what erases it.
        call.result = !call[0][call[1]].IsNil();
        Put(call, call[1], {});
    };
    map.Add("Clear").call = [](ScriptCall& call) {
        // Entries returns a copy, so erasing does not disturb the loop.
        for (const auto& [key, value] : call[0].Entries()) Put(call, key, {});
    };
    map.Alias("GetInfoById", "GetInfoByName");
}
