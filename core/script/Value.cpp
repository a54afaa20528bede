/*
 * Carries one value between the program and its scripts and turns it into a number, vector, text
 * or list on request. Plain kinds live in the variant itself; tables, functions and coroutines are
 * handles into the interpreter, and native objects are shared pointers. Table access pushes the
 * handle and the key on the running coroutine's stack and works raw there, while native lists and
 * maps go through the getters of their type. Number, Vector, Set and the calls throw ScriptError
 * for a wrong kind, whereas lookups on one just find nothing.
 */
#include "core/script/Value.h"

#include "core/script/Bridge.h"
#include "core/script/ScriptClass.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Strings.h"

#include <fmt/format.h>
#include <lua.hpp>

#include <algorithm>

namespace {

constexpr size_t LongestShownBytes = 60;

// The stack of a table's interpreter; none for anything else.
lua_State* LuaOfTable(const Value& value) {
    return value.IsTable() && value.IfHeld()->Runtime ? value.IfHeld()->Runtime->Lua() : nullptr;
}

const ScriptMember* NativeIndexer(const Value& value) {
    return value.IfNative() ? value.IfNative()->type->Indexer() : nullptr;
}

// Nil when it has no such field.
Value NativeField(const Value& value, std::string_view name) {
    const ScriptMember* field = value.IfNative() ? value.IfNative()->type->Find(name) : nullptr;
    return field && field->get ? field->Run(field->get, {&value, 1}) : Value();
}

// Calls visit(lua) with the key at -2 and the value at -1.
template<class F> void ForEachInTable(const Value& table, F visit) {
    lua_State* lua = LuaOfTable(table);
    if (!lua) return;
    const Bridge::StackMark mark(lua);
    Bridge::Push(lua, table);
    // lua_next finds the next pair from the key, so the pop takes only the value, and visit must
    // neither change the key in place nor add fields to the table.
    for (lua_pushnil(lua); lua_next(lua, -2); lua_pop(lua, 1)) visit(lua);
}

bool AreSame(const Native& a, const Native& b) {
    if (a.mortal || b.mortal) return a.mortal == b.mortal;
    if (a.IsClass() || b.IsClass()) return a.IsClass() && b.IsClass() && a.type == b.type;
    // Related types suffice, so one object seen as its base and as its derived type equals itself.
    // The bare a.Find() keeps two objects for which nothing is found from being equal.
    return (a.type->IsKindOf(*b.type) || b.type->IsKindOf(*a.type)) && a.Find() && a.Find() == b.Find();
}

} // namespace

Value::Value(std::string text) : m_content(std::move(text)) {}
Value::Value(std::string_view text) : m_content(std::in_place_type<std::string>, text) {}
Value::Value(const char* text) {
    // A null pointer becomes nil; std::string must not be built from one.
    if (text) m_content = std::string(text);
}
Value::Value(std::shared_ptr<const HeldValue> held) : m_content(std::move(held)) {}
Value::Value(std::shared_ptr<const Native> native) : m_content(std::move(native)) {}
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

Value Value::NewTable(Arguments items) {
    lua_State* lua = ScriptRuntime::Instance().Lua();
    const Bridge::StackMark mark(lua);
    lua_createtable(lua, items.size(), 0);
    for (int key = 0; const Value& item : items) {
        Bridge::Push(lua, item);
        lua_rawseti(lua, -2, ++key);
    }
    return Bridge::Read(lua, -1);
}

const Native* Value::IfNative() const {
    const auto* native = If<std::shared_ptr<const Native>>();
    return native ? native->get() : nullptr;
}

const HeldValue* Value::IfHeld() const {
    const auto* held = If<std::shared_ptr<const HeldValue>>();
    return held ? held->get() : nullptr;
}

Value::Kind Value::GetKind() const {
    if (IfNative()) return Kind::Native;
    // The first five kinds stand in the order of the variant's alternatives, so the index serves
    // as the kind: a double has index 2, which is Kind::Number. Tables, functions and coroutines
    // share one alternative and therefore carry their own kind.
    return IfHeld() ? IfHeld()->Kind : static_cast<Kind>(m_content.index());
}

Value::operator bool() const {
    return If<bool>() ? *If<bool>() : !IsNil();
}

bool Value::operator==(const Value& other) const {
    if (IfNative() && other.IfNative()) return AreSame(*IfNative(), *other.IfNative());
    if (IfHeld() && other.IfHeld()) return IfHeld()->Identity == other.IfHeld()->Identity;
    return m_content == other.m_content;
}

std::string Value::Text() const {
    switch (GetKind()) {
    case Kind::Nil: return {};
    case Kind::Boolean: return *If<bool>() ? "True" : "False";
    // Fifteen digits hide rounding noise: 0.1 + 0.2 reads "0.3".
    case Kind::Number: return fmt::format("{:.15g}", *If<double>() + 0.0); // the sum makes -0 read "0"
    case Kind::Text: return *If<std::string>();
    case Kind::Vector: return fmt::format("({}, {}, {})", If<Vec3>()->x, If<Vec3>()->y, If<Vec3>()->z);
    case Kind::Table: return "table";
    case Kind::Function: return "function";
    case Kind::Coroutine: return "coroutine";
    case Kind::Native: break;
    }
    return IfNative()->type->Name();
}

std::string Value::Description() const {
    switch (GetKind()) {
    case Kind::Nil: return "nil";
    case Kind::Boolean: return *If<bool>() ? "true" : "false";
    case Kind::Number: return "the number " + Text();
    case Kind::Text: return Text().size() > LongestShownBytes ? "a long text" : "the text \"" + Text() + "\"";
    case Kind::Vector: return "a vector";
    case Kind::Native: return IfNative()->IsClass() ? "the class " + Text() : IfNative()->type->WithArticle();
    default: return "a " + Text();
    }
}

void Value::ThrowExpected(std::string_view what) const {
    throw ScriptError(fmt::format("expected {}, got {}", what, Description()));
}

double Value::Number() const {
    if (If<double>()) return *If<double>();
    const auto parsed = If<std::string>() ? ParseNumber<double>(*If<std::string>()) : std::nullopt;
    if (!parsed) ThrowExpected("a number");
    return *parsed;
}

Vec3 Value::Vector() const {
    const auto part = [&](const char* name) { return static_cast<float>((*this)[name] ? (*this)[name].Number() : 0); };
    // A coordinate of 0 passes, because only nil and false count as missing here. {x = 1, y = 2}
    // gives (1, 2, 0).
    if (!If<Vec3>() && !(IsTable() && (*this)["x"] && (*this)["y"])) ThrowExpected("a vector");
    const Vec3 vector = If<Vec3>() ? *If<Vec3>() : Vec3{part("x"), part("y"), part("z")};
    // One sum tests all three parts, as an infinity or NaN in one of them carries through. It has
    // to come before the clamp, which would turn an infinity into 1e9.
    if (!std::isfinite(vector.x + vector.y + vector.z)) throw ScriptError("the vector is not finite");
    // Whoever reckons in whole units or steps comes to an end, and nothing of the game's lies anywhere near.
    const auto bounded = [](float part) { return std::clamp(part, -1e9f, 1e9f); };
    return {bounded(vector.x), bounded(vector.y), bounded(vector.z)};
}

Value Value::operator[](const Value& key) const {
    if (const ScriptMember* indexer = NativeIndexer(*this)) {
        const Value arguments[] = {*this, key};
        return indexer->Run(indexer->get, arguments);
    }
    lua_State* lua = LuaOfTable(*this);
    if (!lua) return {};
    const Bridge::StackMark mark(lua);
    Bridge::Push(lua, *this);
    Bridge::Push(lua, key);
    lua_rawget(lua, -2);
    return Bridge::Read(lua, -1);
}

std::vector<std::pair<Value, Value>> Value::Entries() const {
    std::vector<std::pair<Value, Value>> entries;
    ForEachInTable(*this, [&](lua_State* lua) { entries.emplace_back(Bridge::Read(lua, -2), Bridge::Read(lua, -1)); });
    if (!NativeIndexer(*this)) return entries;
    const Value keys = NativeField(*this, "Keys");
    for (int place = 0, count = Count(); place < count; ++place) {
        // Maps are walked by their Keys, lists by place from 0: three items give the keys 0, 1 and
        // 2, where a script table would have 1, 2 and 3.
        const Value key = keys ? keys[place] : place;
        entries.emplace_back(key, (*this)[key]);
    }
    return entries;
}

Values Value::Items() const {
    Values items;
    // A table is read up to its first gap: with the keys 1, 2 and 4, two items come back. An item
    // that is false does not end the loop.
    if (IsTable())
        for (Value item; !(item = (*this)[items.size() + 1]).IsNil();) items.push_back(item);
    else
        for (auto& [key, item] : Entries()) items.push_back(std::move(item));
    return items;
}

int Value::Count() const {
    // A count of 0 is still truthy, so an empty native list is answered here.
    if (const Value count = NativeField(*this, "Count")) return static_cast<int>(count.Number());
    int count = 0;
    // Named keys count as well: {5, 6, x = 7} has 3 entries but only 2 items.
    ForEachInTable(*this, [&](lua_State*) { ++count; });
    return count;
}

void Value::Set(const Value& key, const Value& value) const {
    lua_State* lua = LuaOfTable(*this);
    if (!lua) ThrowExpected("a table");
    // Lua raises an error for a nil or NaN key, and outside a protected call that would end the
    // program; a ScriptError can be caught.
    if (key.IsNil() || (key.If<double>() && std::isnan(key.Number()))) key.ThrowExpected("a key");
    const Bridge::StackMark mark(lua);
    Bridge::Push(lua, *this);
    Bridge::Push(lua, key);
    Bridge::Push(lua, value);
    // Storing nil removes the key.
    lua_rawset(lua, -3);
}

Values Value::Call(Arguments arguments) const {
    if (!IsFunction()) ThrowExpected("a function");
    return IfHeld()->Runtime->Call(*this, arguments);
}

Values Value::CallBack(Arguments arguments) const {
    if (!IsFunction()) ThrowExpected("a function");
    return IfHeld()->Runtime->CallBack(*this, arguments);
}
