#pragma once
#include "core/script/Convert.h"
#include "engine/Describe.h"

#include <utility>

// Offers classes, functions and variables to scripts. Slow to compile: use it in one ...Scripts.cpp a folder.
//
//   SCRIPT_CLASS(GeneralInfo)               all that DESCRIBE and COMPUTED list; `Instance` if the class has one
//   SCRIPT_CLASS(ArmyEntity, Entity)        with offered base classes; Component and IState need no mention
//   SCRIPT_NAMESPACE(Utility, GetPoint, X)  functions and variables of a namespace, or statics of a class
//   SCRIPT_MORE(GamePublic) {               anything else under that name; replaces what the two above gave
//       script.Add("ShowItemInfoView", ShowItemInfoView); // a function, a lambda without captures, &variable, &T::x
//       script.Method("Rename", [](GamePublic& self, std::string name) { ... });
//       script.Field("Mod", Folders::ModName, Folders::SetModName); // with the object as first parameter, or static
//       script.Constant("Left", Side::Left);
//       script.Alias("GetHeadInfo_LUA", "ListHeads");
//       script.Constructor<ArmyInfo, std::string, int>(); // ArmyInfo("name", 1) and ArmyInfo.New("name", 1)
//   }
//
// Any number of files may add to one name. Convert.h lists the types that cross. Beyond those:
// - Every function also answers to its name with "Lua" or "CS" appended.
// - Default arguments hold. Other trailing arguments may be left out too, and are then 0, "", false or empty; a pointer
//   or shared_ptr must be given, unless it is wrapped in std::optional. A last parameter `Arguments` takes the rest.
// - When the last parameter is a Handler, a script may pass one argument more: the array that its function gets.
// - An Outcome is two results: done, text. So is a pair.
// - A field that is a list, map or row is live. So is the result of a function that gives a pointer or reference to
//   one (but a const row is copied): the function runs again at each use, so it must be a look-up.
// - Of a class with an `Instance`, `UIManager.ShowView(x)` and `UIManager.Instance:ShowView(x)` are the same, for
//   methods and for functions added under its name. A name without a class is its own `Instance`.
#define SCRIPT_CLASS(T, ...) SCRIPT_REGISTER(Binding::ClassOffer<T __VA_OPT__(, ) __VA_ARGS__>(#T))

#define SCRIPT_NAMESPACE(Space, ...) \
    SCRIPT_REGISTER({#Space, [](ScriptClass& type) { FOR_EACH(SCRIPT_MEMBER, Space, __VA_ARGS__) }})

#define SCRIPT_MORE(Name) SCRIPT_MORE_AS(Name, SCRIPT_UNIQUE(FillScriptClass))

class Component;
class IState;

namespace Binding {
using namespace Convert;

template<class... A> struct Types {};

// The parameters of a callable; those of a method begin with the object.
template<class R, class... A> Types<A...> ParametersOf(R (*)(A...));
template<class Self, class R, class C, class... A> Types<Self*, A...> ParametersOn(R (C::*)(A...));
template<class Self, class R, class C, class... A> Types<const Self*, A...> ParametersOn(R (C::*)(A...) const);
template<class M, class C> C* ClassIn(M C::*);

template<class F> F Load(const char* bits) {
    F target;
    if constexpr (!std::is_empty_v<F>) std::memcpy(&target, bits, sizeof target);
    return target;
}

template<class F> void Store(char (&bits)[16], F target) {
    static_assert(sizeof target <= sizeof bits && std::is_trivially_copyable_v<F>, "a lambda must not capture");
    if constexpr (!std::is_empty_v<F>) std::memcpy(bits, &target, sizeof target);
}

// What stands in for a parameter of type A during the call.
template<class A> decltype(auto) Take(const ScriptCall& call, size_t index) try {
    using T = std::remove_cvref_t<A>;
    constexpr bool isChanged = std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>>;
    const Value& value = call[index];
    if constexpr (std::same_as<T, Arguments>) {
        return call.arguments.subspan(std::min(index, call.arguments.size()));
    } else if constexpr (std::same_as<T, std::string_view>) {
        return Convert::Text(value);
    } else if constexpr (std::is_pointer_v<T> && Instance<std::remove_cv_t<std::remove_pointer_t<T>>>) {
        return &Reach<std::remove_pointer_t<T>>(value);
    } else if constexpr (Instance<T> && (isChanged || !(List<T> || Map<T>))) {
        return Reach<std::conditional_t<isChanged, T, const T>>(value);
    } else if constexpr (Is<T, std::shared_ptr>) {
        return Element<T>(value);
    } else if constexpr (Is<T, Handler>) {
        const bool hasArray = value && index + 1 == call.member.parameterCount && call[index + 1];
        return hasArray ? CallingWith<T>(value, call[index + 1]) : FromValue<T>(value);
    } else if constexpr (IsKeepable<T>()) {
        return index < call.GivenCount() ? FromValue<T>(value) : T{};
    }
} catch (const ScriptError& error) {
    call.Blame(index, error);
}

template<class A> using Taken = decltype(Take<A>(std::declval<ScriptCall&>(), 0));
template<size_t Index, class... A> using Nth = __type_pack_element<Index, A...>;

template<class F, class... A, size_t... I> constexpr bool Accepts(Types<A...>, std::index_sequence<I...>) {
    return std::is_invocable_v<F, Taken<Nth<I, A...>>...>;
}

// Whether a call may leave out the last of `Count` parameters.
template<class F, size_t Count, class... A> constexpr bool HasDefault(Types<A...> parameters) {
    if constexpr (Count > 0) return Accepts<F>(parameters, std::make_index_sequence<Count - 1>());
    return false;
}

template<class F, class... A, size_t... I> void Invoke(ScriptCall& call, const char* bits, std::index_sequence<I...>) {
    if constexpr (std::is_empty_v<F> && HasDefault<F, sizeof...(I)>(Types<A...>()))
        if (call.GivenCount() < sizeof...(I))
            return Invoke<F, A...>(call, bits, std::make_index_sequence<sizeof...(I) - 1>());
    if constexpr (std::is_void_v<std::invoke_result_t<F, Taken<Nth<I, A...>>...>>)
        std::invoke(Load<F>(bits), Take<Nth<I, A...>>(call, I)...);
    else
        Give(call, std::invoke(Load<F>(bits), Take<Nth<I, A...>>(call, I)...));
}

// None when a parameter is of a type that no script can give.
template<bool IsWriter, class F, class... A> constexpr ScriptMember::Thunk ThunkOf(Types<A...>) {
    if constexpr ((std::is_void_v<Taken<A>> || ...)) {
        return nullptr;
    } else if constexpr (!std::is_invocable_v<F, Taken<A>...>) {
        return nullptr;
    } else {
        return [](ScriptCall& call) {
            Invoke<F, A...>(call, IsWriter ? call.member.writer : call.member.target, std::index_sequence_for<A...>());
        };
    }
}

template<class Self, class F> auto Parameters(F target) {
    if constexpr (!std::is_member_function_pointer_v<F>)
        return decltype(ParametersOf(+target))();
    else if constexpr (std::is_void_v<Self>)
        return Parameters<std::remove_pointer_t<decltype(ClassIn(target))>>(target);
    else
        return decltype(ParametersOn<Self>(target))();
}

template<class... A> constexpr size_t CountOf(Types<A...>) {
    return sizeof...(A);
}

// A function that only a script's lack of means keeps from being called.
inline void RefuseCall(ScriptCall&) {
    throw ScriptError("it takes something that no script can give");
}

template<class F, class... A> void SetFunction(ScriptMember& member, F target, Types<A...> parameters, bool isStatic) {
    Store(member.target, target);
    const ScriptMember::Thunk thunk = ThunkOf<false, F>(parameters);
    member.call = thunk ? thunk : RefuseCall;
    member.isStatic = isStatic;
    member.parameterCount = sizeof...(A);
}

template<class Self, class Reader, class Writer> void SetAccessors(ScriptMember& member, Reader read, Writer write) {
    Store(member.target, read);
    member.get = ThunkOf<false, Reader>(Parameters<Self>(read));
    member.isStatic = CountOf(Parameters<Self>(read)) == 0;
    if constexpr (!std::is_null_pointer_v<Writer>) {
        Store(member.writer, write);
        member.set = ThunkOf<true, Writer>(Parameters<Self>(write));
    }
}

template<class Self, class M, class C> auto& VariableIn(ScriptCall& call, M C::*variable, bool toChange) {
    using Owner = std::conditional_t<std::is_void_v<Self>, C, Self>;
    return PlainOf((toChange ? Reach<Owner>(call[0]) : const_cast<Owner&>(Reach<const Owner>(call[0]))).*variable);
}

template<class Self, class M> M& VariableIn(ScriptCall&, M* variable, bool) {
    return *variable;
}

template<class Self, class P> void SetVariable(ScriptMember& member, P variable) {
    using M = std::remove_reference_t<decltype(VariableIn<Self>(std::declval<ScriptCall&>(), variable, false))>;
    Store(member.target, variable);
    member.isStatic = std::is_pointer_v<P>;
    member.get = [](ScriptCall& call) { Give(call, VariableIn<Self>(call, Load<P>(call.member.target), false)); };
    if constexpr (!std::is_const_v<M> && IsKeepable<std::remove_const_t<M>>())
        member.set = [](ScriptCall& call) {
            VariableIn<Self>(call, Load<P>(call.member.target), true) = FromValue<M>(call.arguments.back());
        };
}

// `byName` calls the same function with its default arguments.
template<class Self, class M, class ByName> void SetMember(ScriptMember& member, M target, ByName byName) {
    constexpr bool isMethod = std::is_member_function_pointer_v<M>;
    if constexpr (IsAccessor<M>) {
        SetAccessors<Self>(member, target.read, target.write);
    } else if constexpr (isMethod || std::is_class_v<M> || std::is_function_v<std::remove_pointer_t<M>>) {
        constexpr decltype(Parameters<Self>(target)) parameters{};
        if constexpr (HasDefault<ByName, CountOf(parameters)>(parameters))
            SetFunction(member, byName, parameters, !isMethod);
        else
            SetFunction(member, target, parameters, !isMethod);
    } else {
        SetVariable<Self>(member, target);
    }
}

// Calls a static function through what would call a method.
template<class T, class ByName> struct WithoutObject {
    template<class... A> auto operator()(A&&... arguments) const -> std::invoke_result_t<ByName, T*, A...> {
        return ByName()(static_cast<T*>(nullptr), arguments...);
    }
};

template<class T> struct MemberBinder : WantsCallers {
    ScriptClass& type;

    template<class M, class ByName = std::nullptr_t> void operator()(const char* name, M member, ByName = {}) const {
        using Caller = std::conditional_t<std::is_pointer_v<M>, WithoutObject<T, ByName>, ByName>;
        SetMember<T>(type.Add(name), member, Caller());
    }
};

template<class T, class Base> void AddBase(ScriptClass& type) {
    if constexpr (std::is_convertible_v<T*, Base*> && !std::same_as<T, Base>)
        type.AddBase(ClassOf<Base>(),
                     [](void* object) -> void* { return static_cast<Base*>(static_cast<T*>(object)); });
}

// Finds the lists of T itself, where a plain pointer would also find those of its bases.
template<class T> struct Exactly {
    template<std::same_as<T> U> operator const U*() const { return nullptr; }
};

template<class T, class... Bases> void FillClass(ScriptClass& type) {
    (AddBase<T, Bases>(type), ..., AddBase<T, Component>(type));
    AddBase<T, IState>(type);
    // A base's list, bound a second time, would hide what SCRIPT_MORE has replaced in the base.
    const std::conditional_t<sizeof...(Bases) == 0, const T*, Exactly<T>> tag{};
    if constexpr (requires { DescribedName(tag); }) EachMember(tag, MemberBinder<T>{{}, type});
    const auto computed = [&](const char* name, auto read) { SetAccessors<T>(type.Add(name), read, nullptr); };
    if constexpr (requires { EachComputed(tag, computed); }) EachComputed(tag, computed);
    if constexpr (requires { T::Instance(); }) computed("Instance", &T::Instance);
}

// States are no globals: `InternalAffairsState.OnEnter` is a hook, and would call the state that calls it.
template<class T, class... Bases> ScriptClass::Offer ClassOffer(const char* name) {
    ScriptClass::Offer offer{name, FillClass<T, Bases...>, &typeid(T), nullptr, !std::is_convertible_v<T*, IState*>};
    if constexpr (std::derived_from<T, Mortal>)
        offer.fromMortal = [](Mortal* mortal) -> void* { return dynamic_cast<T*>(mortal); };
    return offer;
}

} // namespace Binding

// The `script` of SCRIPT_MORE.
class ScriptBuilder {
public:
    ScriptBuilder(ScriptClass& type) : m_type(type) {}

    template<class M> void Add(const char* name, M member) {
        Binding::SetMember<void>(m_type.Add(name), member, nullptr);
    }
    template<class F> void Method(const char* name, F function) {
        Binding::SetFunction(m_type.Add(name), function, Binding::Parameters<void>(function), false);
    }
    template<class Reader, class Writer = std::nullptr_t> void Field(const char* name, Reader read, Writer write = {}) {
        Binding::SetAccessors<void>(m_type.Add(name), read, write);
    }
    // A number, enum or text literal.
    template<class T> void Constant(const char* name, T constant) {
        ScriptMember& member = m_type.Add(name);
        Binding::Store(member.target, constant);
        member.isStatic = true;
        member.get = [](ScriptCall& call) { call.result = Binding::Load<T>(call.member.target); };
    }
    template<class T, class... A> void Constructor() {
        Add("New", [](A... arguments) { return std::make_shared<T>(arguments...); });
    }
    void Alias(const char* alias, const char* name) { m_type.Alias(alias, name); }

private:
    ScriptClass& m_type;
};

#define SCRIPT_JOIN(a, b) a##b
#define SCRIPT_NUMBERED(name, number) SCRIPT_JOIN(name, number)
#define SCRIPT_UNIQUE(name) SCRIPT_NUMBERED(name, __COUNTER__)
#define SCRIPT_REGISTER(...) \
    [[maybe_unused]] static const bool SCRIPT_UNIQUE(isOffered) = ScriptClass::Register(__VA_ARGS__);
#define SCRIPT_MORE_AS(Name, Fill) \
    static void Fill(ScriptBuilder script); \
    SCRIPT_REGISTER({.name = #Name, .fill = [](ScriptClass& type) { Fill(type); }, .comesLast = true}) \
    static void Fill(ScriptBuilder script)
#define SCRIPT_MEMBER(Space, member) \
    Binding::SetMember<void>(type.Add(#member), &Space::member, \
                             [](auto&&... a) -> decltype(Space::member(a...)) { return Space::member(a...); });
