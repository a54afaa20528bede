#pragma once
#include "config/BaseRows.h"
#include "config/EraRows.h"
#include "config/XmlFile.h"

#include <fmt/format.h>

// The one reader of XML tables: each element below the root is a row, whatever its name.
namespace TableReader {

// What some rows need beyond their attributes. position counts all nodes below the root, from 0.
void Complete(auto&, pugi::xml_node, int) {}
void Complete(DataMagic& row, pugi::xml_node element, int position);
void Complete(DataItem& row, pugi::xml_node element, int position);
void Complete(DataMessage& row, pugi::xml_node element, int position);
void Complete(DataKing& row, pugi::xml_node element, int position);
void Complete(DataPath& row, pugi::xml_node element, int position);

constexpr int MostRows = 10'000;

template<class Row, class... Others> constexpr bool IsOneOf = (std::is_same_v<Row, Others> || ...);

// Of two rows with one key the later holds, in the place of the earlier.
template<class Row> void Store(Row row, ContentReport::Place place, Rows<Row>& rows, ContentReport& report) {
    // Elsewhere the empty name means nobody, or an empty slot.
    if constexpr (IsOneOf<Row, DataItem, DataKing, DataCity, DataGeneral>)
        if (KeyOf(row).empty()) return report.Say(place, {"", "中有一项没有名称，没有读取"});
    if (const auto earlier = rows.Get(KeyOf(row)))
        report.Say(place, row, {"", fmt::format("与第 {} 行的重复，以后一项为准", report.PlaceOf(earlier.get()).line)});
    report.Remember(&rows.Put(std::move(row)), std::move(place));
}

template<class Row> void Read(const std::string& resource, Rows<Row>& rows, ContentReport& report) {
    XmlFile file(resource, report);
    Row row;
    const Columns columns = ColumnsOf(row);
    int position = -1, count = 0;
    for (pugi::xml_node element : file.Root().children()) {
        ++position;
        if (element.type() != pugi::node_element) continue;
        if (++count > MostRows) return report.Say(file.PlaceOf(element), {"", "超过一万项，其余没有读取"});
        row = {};
        std::vector<Fault> faults;
        if constexpr (!IsOneOf<Row, DataMessage>) faults = file.ReadRow(element, columns);
        Complete(row, element, position);
        ContentReport::Place place = file.PlaceOf(element);
        for (const Fault& fault : faults) report.Say(place, row, fault);
        Store(std::move(row), std::move(place), rows, report);
    }
}

void Read(const std::string& resource, DataDunmereSystem& eras, ContentReport& report);
void Read(const std::string& resource, DataTimesSystem& header, ContentReport& report);

} // namespace TableReader
