#pragma once
#include "core/OrderedMap.h"
#include "editors/mod/rules/TableRecord.h"
#include "engine/Strings.h"

#include <memory>
#include <string>

// A table as the editors see it, all text. A list is one field for each item: "Point_Item0", "Point_Item1".
using TableMap = OrderedMap<std::string, TableRecord>; // by key, which does not follow the key field by itself
using TableMapPtr = std::shared_ptr<TableMap>;
using TextMap = OrderedMap<std::string, std::string>;

// "Point" for "Point_Item3"; a plain field's name as it is.
inline std::string ListNameOf(const std::string& field) {
    return field.substr(0, field.find("_Item"));
}
inline bool IsListItem(const std::string& field) {
    return field.find("_Item") != field.npos;
}
// 0 for a field that is missing or no number.
inline int NumberIn(const TableRecord& record, const std::string& field) {
    return ParseNumber<int>(record.ValueOr(field)).value_or(0);
}
