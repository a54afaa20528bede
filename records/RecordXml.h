#pragma once
#include "config/XmlAttributes.h"
#include "core/OrderedMap.h"
#include "engine/Files.h"
#include "world/Pointers.h"

#include <algorithm>

// The forms of values that only saved games have, beside those of config/XmlAttributes.h.

using Counts = OrderedMap<std::string, int>;

// "name,count,name,count". A count that is no number is 0, and a name without one is dropped.
std::string ToText(const Counts& counts, char separator = ',');
bool FromText(std::string_view text, Counts& counts, char separator = ',');

// "(1.0, 2.0, 0.0)|(3.0, 4.0, 0.0)"
std::string ToText(const std::vector<Vec3>& route);
bool FromText(std::string_view text, std::vector<Vec3>& route);

// Ends a load. The text is for the player.
[[noreturn]] void RefuseRecord(const std::string& why);
// An XmlComplaint that does so.
[[noreturn]] void RefuseElement(pugi::xml_node element, const std::string& what);

// Like ReadAttributes, but for the members that the caller reads in an order of its own, or not at all.
template<Described T>
void ReadAttributesExcept(pugi::xml_node element, T& record, std::initializer_list<std::string_view> leftOut) {
    ForEachDataMember<T>([&](const char* name, auto member) {
        std::remove_cvref_t<decltype(ReadMember(record, member))> value{};
        if (std::ranges::find(leftOut, name) == leftOut.end() && ReadXMLData(element, name, value, RefuseElement))
            WriteMember(record, member, std::move(value));
    });
}

// Refuses what ReadAttributes would, of all that WriteAttributes can write: numbers that are not finite.
template<Described T> void CheckAttributes(pugi::xml_node element) {
    ForEachDataMember<T>([&](const char* name, auto member) {
        using Kind = std::remove_cvref_t<decltype(ReadMember(std::declval<T&>(), member))>;
        if constexpr (std::is_same_v<Kind, float> || std::is_same_v<Kind, Vec3> ||
                      std::is_same_v<Kind, std::vector<Vec3>>)
            GetXMLData<Kind>(element, name, RefuseElement);
    });
}

// The elements of one kind by their key, which may stand only once.
using ElementsByKey = std::unordered_map<std::string_view, pugi::xml_node>;
ElementsByKey IndexElements(pugi::xml_node body, const char* kind, const char* key = "Name");

template<Described T> void CheckElements(pugi::xml_node body, const char* kind, const char* key = "Name") {
    for (const auto& [name, element] : IndexElements(body, kind, key)) CheckAttributes<T>(element);
}

// A name stands only once.
template<class Record> void AddOnce(OrderedMap<std::string, Record>& records, const std::string& name, Record record) {
    if (!records.Add(name, std::move(record))) RefuseRecord("名称重复：" + name);
}

// The reinforcements of one war, who are never saved.
bool IsGuard(const std::string& generalName);

// A "GeneralsInfo" element, in saved games and among the templates; none for a guard.
void WriteGeneral(pugi::xml_node parent, const GeneralInfo& general);
// All but his king and city. What the MOD's tables no longer have is replaced. None for a guard.
GeneralPtr ReadGeneral(pugi::xml_node element);

// Indented, without a declaration.
std::string DocumentText(const pugi::xml_document& document);
// A file's container around the text, and the text in one. Both refuse a text of more than 16 MB, many times that of
// any campaign: as a document it would take gigabytes.
Bytes Pack(std::string_view text);
std::string Unpack(std::string_view file);
// Answers the root, which must have this name.
pugi::xml_node ParseDocument(pugi::xml_document& document, std::string_view text, const char* rootName);
