/*
 * Moves events between XML and their records without code for each kind: the members of a record
 * give both the names of the elements and the order in which they are written. The Type of a
 * ListCondition is read first, since it decides which record the entry holds and so which element
 * is looked for inside it.
 */
#include "world/events/EventXml.h"

#include <fmt/format.h>

using namespace HistoricalEventsDefine;

namespace {

template<class Cell> void ReadCell(pugi::xml_node element, Cell& cell, const XmlComplaint& complain) {
    // A cell that is not in the file keeps its default.
    if (!element) return;
    ReadAttributes(element, cell, complain);
    // Tells an empty Value from a missing one, a difference that CheckName needs.
    if constexpr (std::is_base_of_v<NameData, Cell>) cell.HasValue = element.attribute("Value");
}

template<class Record> void ReadRecord(pugi::xml_node entry, Record& record, const XmlComplaint& complain) {
    const pugi::xml_node element = entry.child(Record::Kind.element);
    // Reading goes on after the complaint: a null node has only null children, so each cell keeps
    // its default and the entry stays in the list.
    if (!element)
        complain(entry,
                 fmt::format("ListCondition（类型 {}）缺少 <{}>", ToText(Record::Kind.type), Record::Kind.element));
    ForEachDataMember<Record>(
        [&](const char* name, auto cell) { ReadCell(element.child(name), record.*cell, complain); });
}

template<class Record> void WriteRecord(pugi::xml_node entry, const Record& record) {
    pugi::xml_node element = entry.append_child(Record::Kind.element);
    ForEachDataMember<Record>(
        [&](const char* name, auto cell) { WriteAttributes(element.append_child(name), record.*cell); });
}

} // namespace

Data ReadEvent(pugi::xml_node element, const XmlComplaint& complain) {
    Data event;
    ReadAttributes(element, event, complain);
    for (pugi::xml_node child : element.children("ListCondition")) {
        // The constructor makes the record for this type, so it must run before the visit that
        // fills it.
        ConditionData& entry = event.ListCondition.emplace_back(GetXMLData<ConditionType>(child, "Type", complain));
        VisitRecord(entry, [&](auto& record) { ReadRecord(child, record, complain); });
    }
    return event;
}

void WriteEvent(pugi::xml_node element, const Data& event) {
    WriteAttributes(element, event);
    for (const ConditionData& entry : event.ListCondition) {
        pugi::xml_node child = element.append_child("ListCondition");
        SetXMLData(child, "Type", entry.Type);
        VisitRecord(entry, [&](const auto& record) { WriteRecord(child, record); });
    }
}
