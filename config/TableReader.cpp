/*
 * Does the part of reading XML tables that attributes alone don't cover. The generic Read in the
 * header calls the matching Complete after the attributes and before Store, so what is set here
 * already counts when the key is looked up. The two Reads below take files that aren't lists of
 * rows: the list of eras and the header of one era.
 */
#include "config/TableReader.h"

#include "config/XmlAttributes.h"
#include "core/Numbers.h"
#include "engine/Resources.h"
#include "engine/Strings.h"

#include <fmt/format.h>

// Like the other numbers of its table, these end after nine characters.
void TableReader::Complete(DataMagic& row, pugi::xml_node element, int) {
    row.Level = Utility::GetDataInt(element.attribute("Level").value());
    row.Frame = Utility::GetDataInt(element.attribute("Frame").value());
    row.Speed = Utility::GetDataInt(element.attribute("Speed").value());
}

void TableReader::Complete(DataItem& row, pugi::xml_node, int) {
    row.TYPE = ToUpper(row.TYPE);
    // In tables of version 0.1 several items share a picture that is gone; now each has one of its own name.
    const auto isPicture = [](const std::string& path) {
        return Resources::For("Shape/" + path)->Has("Shape/" + path);
    };
    const std::string own = "JEWEL/" + row.Name;
    // The sprite changes only if its picture is missing and the item's own exists, so a working
    // path is never replaced.
    if (row.Sprite.starts_with("JEWEL/") && !isPicture(row.Sprite) && isPicture(own)) row.Sprite = own;
}

void TableReader::Complete(DataMessage& row, pugi::xml_node element, int) {
    // Replaces the whole row, as Read takes no attributes for messages.
    row = {element.name(), InnerText(element)};
}

void TableReader::Complete(DataKing& row, pugi::xml_node, int position) {
    row.Index = std::to_string(position);
}

void TableReader::Complete(DataPath& row, pugi::xml_node, int position) {
    // Paths count from 1, whereas the kings above keep the position from 0.
    row.Sequence = std::to_string(position + 1);
    row.Point = std::string(Trim(row.Point));
}

void TableReader::Read(const std::string& resource, DataDunmereSystem& eras, ContentReport& report) {
    XmlFile file(resource, report);
    // Looks at the size anew on each call: after two eras it asks for Times03. The loop therefore
    // ends at the first gap.
    const auto nextName = [&] { return fmt::format("Times{:02}", eras.Times.size() + 1); };
    while (const pugi::xml_node line = file.Root().child(nextName().c_str())) {
        eras.Times.push_back(InnerText(line));
        if (eras.Times.back().find(',') == std::string::npos)
            report.Say(file.PlaceOf(line), {line.name(), "须在剧本名称之前写一个半角逗号"});
        // Leaves the function, so eras beyond the limit aren't reported as following a gap.
        if (eras.Times.size() == eras.MostTimes) return;
    }
    for (pugi::xml_node line : file.Root().children()) {
        const std::string_view name = line.name();
        // With Times01, Times02 and Times04 two eras are read, and Times04 is reported with
        // Times03 as the missing one.
        if (name.starts_with("Times") && ParseNumber<size_t>(name.substr(5)).value_or(0) > eras.Times.size())
            return report.Say(file.PlaceOf(line),
                              {std::string(name), fmt::format("没有读取，因为缺少 {}", nextName())});
    }
}

void TableReader::Read(const std::string& resource, DataTimesSystem& header, ContentReport& report) {
    XmlFile file(resource, report);
    if (!file.Root()) return;
    // The answers of Take are dropped here; only YEAR is tested afterwards.
    for (const Column& column : ColumnsOf(header)) column.Take(InnerText(file.Root().child(column.name)));
    if (ParseNumber<int>(header.YEAR)) return;
    const pugi::xml_node year = file.Root().child("YEAR");
    // Without a YEAR element the report points to the root.
    report.Say(file.PlaceOf(year ? year : file.Root()), {"YEAR", NotOfKind(header.YEAR, KindOfValue(0)), "年份"});
}
