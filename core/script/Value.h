#pragma once
#include "engine/Geometry.h"

#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class Value;
class HeldValue;
struct Native;
using Values = std::vector<Value>;
using Arguments = std::span<const Value>;

// A script failed, or gave a value of the wrong kind.
struct ScriptError : std::runtime_error {
    using runtime_error::runtime_error;
};

// What crosses between the program and its scripts. Records, objects, lists and maps become values through
// ToValue(x) of core/script/Convert.h. Belongs to the main thread.
class Value {
public:
    enum class Kind { Nil, Boolean, Number, Text, Vector, Table, Function, Coroutine, Native };

    Value() = default;
    Value(std::nullptr_t) {}
    Value(std::same_as<bool> auto flag) : m_content(flag) {}
    template<class N>
        requires((std::is_arithmetic_v<N> || std::is_enum_v<N>) && !std::same_as<N, bool>)
    Value(N number) : m_content(static_cast<double>(number)) {}
    Value(std::string text);
    Value(std::string_view text);
    Value(const char* text);
    Value(Vec3 vector) : m_content(vector) {}
    Value(Vec2 vector) : m_content(Vec3{vector.x, vector.y, 0}) {}
    explicit Value(std::shared_ptr<const HeldValue> held);
    explicit Value(std::shared_ptr<const Native> native);
    // A new script table with these under the keys 1, 2, ...
    static Value NewTable(Arguments items = {});

    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    Kind GetKind() const;
    bool IsNil() const { return m_content.index() == 0; }
    bool IsTable() const { return GetKind() == Kind::Table; }
    bool IsFunction() const { return GetKind() == Kind::Function; }
    // As a script's `if` sees it: everything but nil and false.
    explicit operator bool() const;
    // Tables, functions and objects are equal when they are the same one.
    bool operator==(const Value& other) const;

    // Nil is "", 12.0 is "12", booleans are "True" and "False".
    std::string Text() const;
    // For messages: `the text "abc"`, `a table`, `a GeneralInfo`.
    std::string Description() const;
    // These two throw ScriptError for another kind.
    double Number() const; // also of a text that is a number
    Vec3 Vector() const;   // also of a table with x, y and perhaps z

    // Of a script table, past its metatable, or of a native list or map. Anything else has no entries.
    Value operator[](const Value& key) const;
    std::vector<std::pair<Value, Value>> Entries() const; // a table's in the interpreter's own order
    Values Items() const;                                 // a table's 1, 2, ...; all values of a list or map
    int Count() const;                                    // of entries
    // Of a script table only.
    void Set(const Value& key, const Value& value) const;

    // All that a script function returns. Its failure is a ScriptError that names file and line.
    Values Call(Arguments arguments = {}) const;
    // The same for a function that a script has left with the game: a timer's, a handler. It is passed over, without
    // results, after a change of MOD, and once anything of its file had to be stopped.
    Values CallBack(Arguments arguments = {}) const;

    // For the binder; none for another kind.
    template<class T> const T* If() const { return std::get_if<T>(&m_content); }
    const Native* IfNative() const;
    const HeldValue* IfHeld() const;
    [[noreturn]] void ThrowExpected(std::string_view what) const;

private:
    std::variant<std::monostate, bool, double, std::string, Vec3, std::shared_ptr<const HeldValue>,
                 std::shared_ptr<const Native>>
        m_content;
};
