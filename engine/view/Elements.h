#pragma once
#include "engine/Describe.h"
#include "engine/Object.h"
#include "engine/Strings.h"

// Ties a class to the templates that name it as their `component`.
//
//   class SettingPanel : public Component {              // SettingPanel.h
//   public:
//       Ref<Button> m_buttonSave;                        // field="m_buttonSave"
//       Ref<Object> m_hint;
//       std::vector<Ref<Toggle>> m_tabs;                 // the same name several times, in file order
//       int m_type = 0;                                  // m_type="3"
//   };
//   ELEMENTS(SettingPanel, m_buttonSave, m_tabs)         // an error when the template lacks one
//   MAYBE(SettingPanel, m_hint)
//   DESCRIBE(SettingPanel, m_type)
//
//   COMPONENT(SettingPanel)                              // SettingPanel.cpp
//
// All are filled before `Created` runs; components further inside are created first. A Ref<Text> on an element that is
// no Text gets the first Text directly inside.
//
// A class whose values can be wrong in ways of their own has a `std::string Fault() const`, empty when all is well. It
// is asked when all are filled; what it answers is logged with file and line.
#define ELEMENTS(T, ...) \
    template<class F, class Self = T> constexpr void EachWantedElement(const T*, F&& f) { \
        FOR_EACH(NAME_AND_MEMBER, Self, __VA_ARGS__) \
    }
#define MAYBE(T, ...) \
    template<class F, class Self = T> constexpr void EachOptionalElement(const T*, F&& f) { \
        FOR_EACH(NAME_AND_MEMBER, Self, __VA_ARGS__) \
    }
#define COMPONENT(T) [[maybe_unused]] static const bool isRegistered##T = ComponentClass::Register<T>(#T);

// A class of component that can be made by its name.
struct ComponentClass {
    struct Element {
        std::string_view name;
        bool wanted = false, isList = false;
        std::function<bool(Component&, Object&)> take; // false: the object lacks the component that the member holds
        std::function<bool(Component&)> takeFromAbove; // false: there is none
    };
    struct Value {
        std::string_view name;
        std::function<bool(Component&, std::string_view)> set; // false: the text is no such value
    };

    std::string_view name;
    std::unique_ptr<Component> (*make)() = nullptr;
    std::vector<Element> elements;
    std::vector<Value> values;
    std::string (*fault)(const Component&) = nullptr;

    static const ComponentClass* Find(std::string_view name);
    template<class T> static bool Register(std::string_view name);

private:
    static void Add(ComponentClass added);
};

// None if no class has that name.
Component* AddComponentByName(Object& object, std::string_view className);

namespace ElementBinding {

template<class T> bool Take(Ref<T>& member, Object& element) {
    if constexpr (std::same_as<T, Object>)
        member = element;
    else if constexpr (requires { T::Of(element); })
        member = T::Of(element);
    else
        member = element.Get<T>();
    return bool(member);
}

template<class T> bool Take(std::vector<Ref<T>>& list, Object& element) {
    return Take(list.emplace_back(), element);
}

template<class Member> bool TakeFromAbove(Member&, Component&) {
    return false;
}

template<std::derived_from<Component> T> bool TakeFromAbove(Ref<T>& member, Component& asking) {
    for (Object* above = &asking.Owner(); above && !member; above = above->Parent())
        if (T* found = above->Get<T>(); found != &asking) member = found;
    return bool(member);
}

template<class T, class Base, class Member>
ComponentClass::Element ElementOf(const char* name, Member Base::*member, bool wanted) {
    constexpr bool isList = requires(Member list) { list.size(); };
    return {
        name, wanted, isList,
        [member](Component& component, Object& element) { return Take(static_cast<T&>(component).*member, element); },
        [member](Component& component) { return TakeFromAbove(static_cast<T&>(component).*member, component); }};
}

template<class V>
concept Plain = std::is_arithmetic_v<V> || std::is_enum_v<V> || std::same_as<V, std::string>;

template<Plain V> std::optional<V> Parse(std::string_view text) {
    if constexpr (std::same_as<V, std::string>) {
        return std::string(text);
    } else if constexpr (std::same_as<V, bool>) {
        return ParseBool(text);
    } else if constexpr (std::is_enum_v<V>) {
        const auto number = ParseNumber<int>(text);
        return number ? std::optional(V(*number)) : std::nullopt;
    } else {
        return ParseNumber<V>(text);
    }
}

template<class T, class M> void AddValue(std::vector<ComponentClass::Value>& values, const char* name, M member) {
    using V = std::remove_reference_t<decltype(ReadMember(std::declval<T&>(), member))>;
    if constexpr (Plain<V> && !std::is_const_v<V>)
        values.push_back({name, [member](Component& component, std::string_view text) {
                              const auto value = Parse<V>(text);
                              if (value) WriteMember(static_cast<T&>(component), member, *value);
                              return value.has_value();
                          }});
}

} // namespace ElementBinding

template<class T> bool ComponentClass::Register(std::string_view name) {
    ComponentClass made{name, []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }};
    constexpr const T* tag = nullptr;
    const auto adder = [&](bool wanted) {
        return [&made, wanted](const char* field, auto member) {
            made.elements.push_back(ElementBinding::ElementOf<T>(field, member, wanted));
        };
    };
    if constexpr (requires { EachWantedElement(tag, adder(true)); }) EachWantedElement(tag, adder(true));
    if constexpr (requires { EachOptionalElement(tag, adder(false)); }) EachOptionalElement(tag, adder(false));
    if constexpr (Described<T>)
        ForEachDataMember<T>(
            [&](const char* field, auto member) { ElementBinding::AddValue<T>(made.values, field, member); });
    if constexpr (requires(const T& component) { component.Fault(); })
        made.fault = [](const Component& component) { return static_cast<const T&>(component).Fault(); };
    Add(std::move(made));
    return true;
}
