#pragma once
#include "engine/Describe.h"
#include "engine/Geometry.h"

#include <functional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

// Values as XML attributes, for tables, saved games and events:
//   numbers      decimal; blanks around them and a sign are allowed
//   flags        "True" or "False", read in any case
//   Vec3         "(1.0, 2.5, 0.0)", rounded to a tenth
//   lists        joined with ","; the empty text is the empty list
//   enumerations their numbers
// Another type joins in by a ToText, FromText and KindOfValue of its own.

std::string ToText(int value);
std::string ToText(bool value);
std::string ToText(float value);
std::string ToText(Vec3 value);
std::string ToText(const std::vector<int>& values);
std::string ToText(const std::vector<std::string>& values);
inline const std::string& ToText(const std::string& value) {
    return value;
}
std::string ToText(const char*) = delete; // would be taken for a flag

// False, with the value unchanged, when the text is none of its kind.
bool FromText(std::string_view text, int& value);
bool FromText(std::string_view text, bool& value);
bool FromText(std::string_view text, float& value); // finite
bool FromText(std::string_view text, Vec3& value);
bool FromText(std::string_view text, std::vector<int>& values);
bool FromText(std::string_view text, std::vector<std::string>& values);
bool FromText(std::string_view text, std::string& value);

template<class T>
concept Enumeration = std::is_enum_v<T>;
template<Enumeration T> std::string ToText(T value) {
    return ToText(static_cast<int>(value));
}
template<Enumeration T> bool FromText(std::string_view text, T& value) {
    int number = 0;
    if (!FromText(text, number)) return false;
    value = static_cast<T>(number);
    return true;
}

// For messages.
template<class T> constexpr const char* KindOfValue(const T&) {
    if (std::is_same_v<T, bool>) return " True 或 False";
    if (std::is_same_v<T, float>) return "数字";
    if (std::is_same_v<T, Vec3>) return "位置";
    if (std::is_same_v<T, std::vector<int>>) return "以逗号分开的整数";
    return "整数";
}
inline constexpr const char* KindOfPoint = "坐标（如 10,20）"; // on the map
// 「12a」不是整数
std::string NotOfKind(std::string_view text, std::string_view kind);

// Hears what is wrong with an element. If it returns, the reading goes on without that value.
using XmlComplaint = std::function<void(pugi::xml_node element, const std::string& what)>;
// Strict reading: throws std::runtime_error, like   GeneralsInfo "李牧": Level「12a」不是整数
[[noreturn]] void RefuseXml(pugi::xml_node element, const std::string& what);

// Appends the attribute.
template<class T> void SetXMLData(pugi::xml_node element, const char* name, const T& value) {
    element.append_attribute(name).set_value(ToText(value).c_str());
}

// Without such an attribute the value stays as it is. Tells whether it was read.
template<class T>
bool ReadXMLData(pugi::xml_node element, const char* name, T& value, const XmlComplaint& complain = RefuseXml) {
    const pugi::xml_attribute attribute = element.attribute(name);
    if (!attribute) return false;
    if (FromText(attribute.value(), value)) return true;
    complain(element, name + NotOfKind(attribute.value(), KindOfValue(value)));
    return false;
}

// Without such an attribute: 0, false, empty.
template<class T> T GetXMLData(pugi::xml_node element, const char* name, const XmlComplaint& complain = RefuseXml) {
    T value{};
    ReadXMLData(element, name, value, complain);
    return value;
}

// Every described field and accessor as an attribute of its name, in the order of the description.
template<Described T> void WriteAttributes(pugi::xml_node element, const T& object) {
    ForEachDataMember<T>([&](const char* name, auto member) { SetXMLData(element, name, ReadMember(object, member)); });
}

// In the order of the description, through the writers of accessors. Members without an attribute stay as they are.
template<Described T> void ReadAttributes(pugi::xml_node element, T& object, const XmlComplaint& complain = RefuseXml) {
    ForEachDataMember<T>([&](const char* name, auto member) {
        std::remove_cvref_t<decltype(ReadMember(object, member))> value{};
        if (ReadXMLData(element, name, value, complain)) WriteMember(object, member, std::move(value));
    });
}
