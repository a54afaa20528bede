#pragma once
#include <type_traits>

// DESCRIBE(Type, A, B, ...) lists the members of a class once, in the order that files use: fields, functions and
// statics; up to 190. Table readers, saved games, the script binder and editors all walk this list.
// A reader `Loyal()` for which the class has a writer `SetLoyal(v)` is handed out as one Accessor.
#define DESCRIBE(T, ...) \
    [[maybe_unused]] constexpr const char* DescribedName(const T*) { \
        return #T; \
    } \
    template<class F, class Self = T> constexpr void EachMember(const T*, F&& f) { \
        FOR_EACH(DESCRIBE_MEMBER, Self, __VA_ARGS__) \
    }

// COMPUTED(Type, A, B, ...) lists readers without a writer that scripts see as fields: `king.TotalSoldier`.
#define COMPUTED(T, ...) \
    template<class F, class Self = T> constexpr void EachComputed(const T*, F&& f) { \
        FOR_EACH(NAME_AND_MEMBER, Self, __VA_ARGS__) \
    }

template<class Reader, class Writer> struct Accessor {
    Reader read;
    Writer write;
};

template<class M> constexpr bool IsAccessor = false;
template<class R, class W> constexpr bool IsAccessor<Accessor<R, W>> = true;

// A member that holds a value of the object, as opposed to a function or a static.
template<class M>
concept DataMember = std::is_member_object_pointer_v<M> || IsAccessor<M>;

template<class T>
concept Described = requires(const T* object) { DescribedName(object); };

template<Described T> constexpr const char* NameOf() {
    return DescribedName(static_cast<const T*>(nullptr));
}

// Calls f(name, member) for everything in the list.
template<Described T, class F> constexpr void ForEachMember(F&& f) {
    EachMember(static_cast<const T*>(nullptr), f);
}

// An f derived from this gets a third argument, except with an Accessor: a lambda (object*, arguments...) that calls
// the member by its name, which is the only way to its default arguments.
struct WantsCallers {};

// Calls f(name, member) for the fields and accessors only.
template<Described T, class F> constexpr void ForEachDataMember(F&& f) {
    ForEachMember<T>([&]<class M>(const char* name, M member) {
        if constexpr (DataMember<M>) f(name, member);
    });
}

// What a field holds, where its type says more than that.
template<class T> auto& PlainOf(T& field) {
    if constexpr (requires { field.Plain(); })
        return field.Plain();
    else
        return field;
}

template<class T, DataMember M> decltype(auto) ReadMember(T& object, M member) {
    if constexpr (IsAccessor<M>)
        return (object.*member.read)();
    else
        return (object.*member);
}

// Through an accessor this runs the class's rule.
template<class T, DataMember M, class V> void WriteMember(T& object, M member, V&& value) {
    if constexpr (IsAccessor<M>)
        (object.*member.write)(static_cast<V&&>(value));
    else
        object.*member = static_cast<V&&>(value);
}

#define NAME_AND_MEMBER(Self, member) f(#member, &Self::member);
#define DESCRIBE_MEMBER(Self, member) \
    if constexpr (requires(Self& object) { object.Set##member(object.member()), &Self::Set##member; }) \
        f(#member, \
          Accessor<decltype(&Self::member), decltype(&Self::Set##member)>{&Self::member, &Self::Set##member}); \
    else if constexpr (std::is_base_of_v<WantsCallers, std::remove_cvref_t<F>>) \
        f(#member, &Self::member, [](auto* o, auto&&... a) -> decltype(o->member(a...)) { return o->member(a...); }); \
    else \
        NAME_AND_MEMBER(Self, member)

// FOR_EACH(m, T, a, b, ...) is m(T, a) m(T, b) ...
// Twelve to a scan of the preprocessor: each further scan copies all that has been expanded, in every file.
#define FOR_EACH(m, T, ...) SCAN_4(SCAN_4(SCAN_4(FOR_EACH_1(m, T, __VA_ARGS__))))
#define FOR_EACH_1(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_2(m, T, __VA_ARGS__))
#define FOR_EACH_2(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_3(m, T, __VA_ARGS__))
#define FOR_EACH_3(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_4(m, T, __VA_ARGS__))
#define FOR_EACH_4(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_5(m, T, __VA_ARGS__))
#define FOR_EACH_5(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_6(m, T, __VA_ARGS__))
#define FOR_EACH_6(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_7(m, T, __VA_ARGS__))
#define FOR_EACH_7(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_8(m, T, __VA_ARGS__))
#define FOR_EACH_8(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_9(m, T, __VA_ARGS__))
#define FOR_EACH_9(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_10(m, T, __VA_ARGS__))
#define FOR_EACH_10(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_11(m, T, __VA_ARGS__))
#define FOR_EACH_11(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_12(m, T, __VA_ARGS__))
#define FOR_EACH_12(m, T, a, ...) m(T, a) __VA_OPT__(FOR_EACH_MORE FOR_EACH_PARENS(m, T, __VA_ARGS__))
#define FOR_EACH_MORE() FOR_EACH_1
#define FOR_EACH_PARENS ()
#define SCAN_4(...) SCAN(SCAN(SCAN(SCAN(__VA_ARGS__))))
#define SCAN(...) __VA_ARGS__
