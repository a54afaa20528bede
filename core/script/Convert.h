#pragma once
#include "core/Outcome.h"
#include "core/script/ScriptClass.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Handler.h"
#include "engine/Shared.h"

#include <limits>
#include <optional>

// Between C++ values and script values.
//   numbers, enums, bool, texts, Vec2, Vec3    by value
//   optional, pointers, Ref                    nil for none
//   shared_ptr                                 shared with the script
//   Object, components, every Mortal           weakly, as their nearest offered class; using a dead one is an error
//   vector, OrderedMap, map                    native lists (counted from 0) and maps; script tables convert into them
//   Handler, std::function                     made from script functions
//   any other class                            a copy
template<class T> Value ToValue(T&& value);
// Throws ScriptError for a value of the wrong kind.
template<class T> T FromValue(const Value& value);

namespace Convert {

template<class T, template<class...> class Family> constexpr bool Is = false;
template<template<class...> class Family, class... A> constexpr bool Is<Family<A...>, Family> = true;
template<class T> constexpr bool Is<Shared<T>, std::shared_ptr> = true;

// An enum whose type is written down; to others some numbers are undefined.
template<class T>
concept HoldsAnyNumber = requires { T{0}; };

template<class T>
concept Plain = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_convertible_v<const T&, std::string_view> ||
                std::same_as<T, Vec2> || std::same_as<T, Vec3> || std::same_as<T, Value>;
template<class T>
concept List = Is<T, std::vector>;
template<class T>
concept Map = requires { typename T::mapped_type; };
template<class T>
concept Function = Is<T, Handler> || Is<T, std::function>;
template<class T>
concept Holder = std::is_pointer_v<T> || Is<T, std::optional> || Is<T, std::unique_ptr>;
template<class T>
concept Handle = Is<T, Ref> || Is<T, std::shared_ptr> || Is<T, std::weak_ptr>;
// What scripts reach through its class.
template<class T>
concept Instance = std::is_class_v<T> && !Plain<T> && !Function<T> && !Holder<T> && !Handle<T>;

// Whether a copy can be kept for any time. The standard's traits say yes to a list of things that cannot be copied.
template<class T> constexpr bool IsKeepable() {
    if constexpr (std::is_pointer_v<T> || std::is_array_v<T> || std::same_as<T, std::string_view>)
        return false;
    else if constexpr (List<T> || Is<T, std::optional>)
        return IsKeepable<typename T::value_type>();
    else if constexpr (Map<T>)
        return IsKeepable<typename T::key_type>() && IsKeepable<typename T::mapped_type>();
    else if constexpr (Instance<T>)
        return std::is_copy_assignable_v<T> && (std::is_aggregate_v<T> || std::is_nothrow_copy_constructible_v<T>);
    else
        return std::is_copy_assignable_v<T>;
}

double NumberBetween(const Value& value, double least, double most);
bool Boolean(const Value& value);
std::string Text(const Value& value);
Values Items(const Value& list);
std::vector<std::pair<Value, Value>> Entries(const Value& map);
const void* FunctionIdentity(const Value& function);
size_t Index(const Value& index, size_t count);
// Throws when a list or map of this size may not grow.
void RequireRoom(size_t count);
// The members that all lists, or all maps, make out of their few own ones.
void CompleteList(ScriptClass& list);
void CompleteMap(ScriptClass& map);

template<class T> void FillList(ScriptClass& list);
template<class T> void FillMap(ScriptClass& map);

template<class T> const ScriptClass& ClassOf() {
    static const ScriptClass& type = []() -> ScriptClass& {
        if constexpr (List<T>) return ScriptClass::Of(typeid(T)).Adopt("List", FillList<T>);
        if constexpr (Map<T>) return ScriptClass::Of(typeid(T)).Adopt("Map", FillMap<T>);
        return ScriptClass::Of(typeid(T));
    }();
    return type;
}

// As the class that it really has, if that one is offered.
template<class T> ScriptCall::Loan Locate(T& object) {
    using Bare = std::remove_const_t<T>;
    auto* address = const_cast<Bare*>(&object);
    if constexpr (std::is_polymorphic_v<T>) {
        const ScriptClass& real = ScriptClass::Of(typeid(object));
        if (real.IsKindOf(ClassOf<Bare>())) return {dynamic_cast<void*>(address), &real, std::is_const_v<T>};
    }
    return {address, &ClassOf<Bare>(), std::is_const_v<T>};
}

template<class T> Value Share(const std::shared_ptr<T>& object) {
    if (!object) return {};
    if constexpr (std::derived_from<T, Mortal>) return Native::OfMortal(object.get());
    const auto [address, type, readOnly] = Locate(*object);
    return Native::OfShared({object, address}, *type, readOnly);
}

// The very object that a script holds.
template<class T> T& Reach(const Value& value) {
    using Bare = std::remove_const_t<T>;
    if constexpr (std::derived_from<T, Mortal>) {
        if (auto* object = dynamic_cast<T*>(&Native::MortalIn(value, ClassOf<Bare>()))) return *object;
        value.ThrowExpected(ClassOf<Bare>().WithArticle());
    } else {
        return *static_cast<T*>(Native::AddressIn(value, ClassOf<Bare>(), !std::is_const_v<T>));
    }
}

template<class T> Value SharedIfOwned(T& object) {
    if constexpr (requires { object.weak_from_this(); })
        if (auto owner = object.weak_from_this().lock()) return Share(std::shared_ptr<T>(owner, &object));
    return {};
}

// Makes `value` the call's result. What it refers to stays alive to the script: changes go both ways.
template<class R> void Give(ScriptCall& call, R&& value) {
    using T = std::remove_cvref_t<R>;
    constexpr bool isReference = std::is_lvalue_reference_v<R>;
    if constexpr (std::same_as<T, Outcome>) {
        call.result = value.done;
        call.second = value.text;
    } else if constexpr (Is<T, std::pair>) {
        call.result = ToValue(value.first);
        call.second = ToValue(value.second);
    } else if constexpr (Holder<T> && !Plain<T> && (isReference || std::is_pointer_v<T>)) {
        if (value) Give(call, *value);
    } else if constexpr (isReference && Instance<T> && !std::derived_from<T, Mortal>) {
        if ((call.result = SharedIfOwned(value))) return;
        // A function may answer otherwise the next time, so the row that it names is copied.
        if constexpr (std::is_const_v<std::remove_reference_t<R>> && std::is_aggregate_v<T> && IsKeepable<T>())
            if (call.member.call) return void(call.result = Share(std::make_shared<const T>(value)));
        call.loan = Locate(value);
    } else {
        call.result = ToValue(std::forward<R>(value));
    }
}

// Lists and maps hold no nil.
template<class T> T Element(const Value& value) {
    if (value.IsNil() && !std::same_as<T, Value>) value.ThrowExpected("a value");
    return FromValue<T>(value);
}

template<class T> void FillList(ScriptClass& list) {
    using Item = typename T::value_type;
    list.Add("Count").get = [](ScriptCall& call) { call.result = Reach<const T>(call[0]).size(); };
    list.Add("RemoveAt").call = [](ScriptCall& call) {
        T& items = Reach<T>(call[0]);
        if constexpr (IsKeepable<Item>())
            items.erase(items.begin() + Index(call[1], items.size()));
        else
            throw ScriptError("this list can only be read");
    };
    ScriptMember& indexer = list.Add(ScriptIndexer);
    indexer.get = [](ScriptCall& call) {
        T& items = const_cast<T&>(Reach<const T>(call[0]));
        if constexpr (std::same_as<Item, bool>)
            call.result = bool(items[Index(call[1], items.size())]);
        else
            Give(call, items[Index(call[1], items.size())]);
    };
    if constexpr (IsKeepable<Item>()) {
        indexer.set = [](ScriptCall& call) {
            T& items = Reach<T>(call[0]);
            items[Index(call[1], items.size())] = Element<Item>(call[2]);
        };
        list.Add("Insert").call = [](ScriptCall& call) {
            T& items = Reach<T>(call[0]);
            RequireRoom(items.size());
            items.insert(items.begin() + Index(call[1], items.size() + 1), Element<Item>(call[2]));
        };
    }
    CompleteList(list);
}

template<Map T> auto* FindIn(T& map, const typename T::key_type& key) {
    if constexpr (requires { map.Find(key); }) {
        return map.Find(key);
    } else {
        const auto found = map.find(key);
        return found == map.end() ? nullptr : &found->second;
    }
}

// Nil removes.
template<Map T> void PutInto(T& map, const Value& key, const Value& value) {
    const auto nativeKey = Element<typename T::key_type>(key);
    if (!value.IsNil() && !FindIn(map, nativeKey)) RequireRoom(map.size());
    if constexpr (requires { map.Remove(nativeKey); }) {
        if (value.IsNil()) return void(map.Remove(nativeKey));
        map.Set(nativeKey, FromValue<typename T::mapped_type>(value));
    } else {
        if (value.IsNil()) return void(map.erase(nativeKey));
        map.insert_or_assign(nativeKey, FromValue<typename T::mapped_type>(value));
    }
}

template<class T> void FillMap(ScriptClass& map) {
    map.Add("Count").get = [](ScriptCall& call) { call.result = Reach<const T>(call[0]).size(); };
    map.Add("Keys").get = [](ScriptCall& call) {
        Values keys;
        for (const auto& entry : Reach<const T>(call[0])) keys.push_back(ToValue(entry.first));
        call.result = ToValue(std::move(keys));
    };
    ScriptMember& indexer = map.Add(ScriptIndexer);
    indexer.get = [](ScriptCall& call) {
        Give(call, FindIn(const_cast<T&>(Reach<const T>(call[0])), FromValue<typename T::key_type>(call[1])));
    };
    if constexpr (IsKeepable<T>()) indexer.set = [](ScriptCall& call) { PutInto(Reach<T>(call[0]), call[1], call[2]); };
    // The game's tables are maps that report a missing key.
    if constexpr (requires { &T::GetInfoByName; })
        map.Add("GetInfoByName").call = [](ScriptCall& call) {
            Give(call, Reach<const T>(call[0]).GetInfoByName(FromValue<typename T::key_type>(call[1])));
        };
    CompleteMap(map);
}

template<class R, class... A> std::function<R(A...)> Calling(const Value& function, std::function<R(A...)>*) {
    FunctionIdentity(function);
    return [function](A... arguments) {
        const Value values[] = {ToValue(arguments)..., Value()};
        [[maybe_unused]] const Values results = function.CallBack({values, sizeof...(A)});
        if constexpr (!std::is_void_v<R>) return FromValue<R>(results.empty() ? Value() : results[0]);
    };
}

template<class... A> Handler<A...> Calling(const Value& function, Handler<A...>*) {
    using Call = std::function<void(A...)>;
    return Handler<A...>::OfScript(ScriptRuntime::Instance().ScriptSet(), FunctionIdentity(function),
                                   Calling(function, static_cast<Call*>(nullptr)));
}

// The values of a script's argument array, which may have gaps.
Values ArgumentArray(const Value& array);

// A handler that calls the function with these arguments in place of its own.
template<class H> H CallingWith(const Value& function, const Value& array) {
    return H::OfScript(ScriptRuntime::Instance().ScriptSet(), FunctionIdentity(function),
                       [function, arguments = ArgumentArray(array)](auto&&...) { function.CallBack(arguments); });
}

} // namespace Convert

template<class T> Value ToValue(T&& value) {
    using namespace Convert;
    using Bare = std::remove_cvref_t<T>;
    if constexpr (Plain<Bare>) {
        return Value(std::forward<T>(value));
    } else if constexpr (Function<Bare>) {
        return value ? Value(true) : Value();
    } else if constexpr (Is<Bare, std::shared_ptr>) {
        return Share(value);
    } else if constexpr (Is<Bare, std::weak_ptr>) {
        return Share(value.lock());
    } else if constexpr (Is<Bare, Ref>) {
        return Native::OfMortal(Mortal::Find(value.Id()));
    } else if constexpr (Holder<Bare>) {
        return value ? ToValue(*std::forward<T>(value)) : Value();
    } else if constexpr (std::derived_from<Bare, Mortal>) {
        return Native::OfMortal(&value);
    } else if constexpr (std::same_as<Bare, Values>) {
        // Only to be read: lists put into each other without end would overflow the stack when they are freed.
        return Share(std::make_shared<const Values>(std::forward<T>(value)));
    } else if constexpr (!IsKeepable<Bare>() && !Map<Bare> && requires { std::begin(value); }) {
        Values items;
        for (auto&& item : value) items.push_back(ToValue(item));
        return ToValue(std::move(items));
    } else {
        if (Value shared = SharedIfOwned(value)) return shared;
        if constexpr (IsKeepable<Bare>() || (!std::is_reference_v<T> && std::is_move_constructible_v<T>))
            return Share(std::make_shared<Bare>(std::forward<T>(value)));
        throw ScriptError(ClassOf<Bare>().WithArticle() + " cannot be handed to a script");
    }
}

template<class T> T FromValue(const Value& value) {
    using namespace Convert;
    if constexpr (std::same_as<T, Value>) {
        return value;
    } else if constexpr (std::same_as<T, bool>) {
        return Boolean(value);
    } else if constexpr (std::is_enum_v<T>) {
        static_assert(HoldsAnyNumber<T>, "a script may give any number, so write `enum Name : int`");
        return static_cast<T>(FromValue<std::underlying_type_t<T>>(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
        using Limits = std::numeric_limits<T>;
        // The largest 64-bit numbers would round up, out of their type's range.
        constexpr double most = std::is_integral_v<T> && sizeof(T) == 8 ? 0x1p62 : static_cast<double>(Limits::max());
        return static_cast<T>(NumberBetween(value, static_cast<double>(Limits::lowest()), most));
    } else if constexpr (std::same_as<T, Vec3>) {
        return value.Vector();
    } else if constexpr (std::same_as<T, Vec2>) {
        return value.Vector().XY();
    } else if constexpr (std::same_as<T, std::string>) {
        return Convert::Text(value);
    } else if constexpr (List<T>) {
        T list;
        for (const Value& item : Items(value)) list.push_back(Element<typename T::value_type>(item));
        return list;
    } else if constexpr (Map<T>) {
        T map;
        for (const auto& [key, item] : Entries(value)) PutInto(map, key, item);
        return map;
    } else if constexpr (Instance<T>) {
        return Reach<const T>(value);
    } else {
        if (value.IsNil()) return {};
        if constexpr (Function<T>) {
            return Calling(value, static_cast<T*>(nullptr));
        } else if constexpr (Is<T, std::optional>) {
            return FromValue<typename T::value_type>(value);
        } else if constexpr (Is<T, std::shared_ptr> || Is<T, std::weak_ptr>) {
            auto* address = &Reach<typename T::element_type>(value);
            return std::shared_ptr<typename T::element_type>(Native::OwnerIn(value), address);
        } else {
            return &Reach<std::remove_reference_t<decltype(*std::declval<T>())>>(value);
        }
    }
}
