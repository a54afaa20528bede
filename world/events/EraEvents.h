#pragma once
#include "config/EraRows.h"
#include "world/events/HistoricalEventsDefine.h"

// The events that come with an era; none when it has no such file. The names in them are checked against its tables.
std::vector<HistoricalEventsDefine::Data> ReadEraEvents(int era, const EraTables& tables, ContentErrors& errors);

// Whose keys a name cell of that kind of entry holds: "General", "City", "Item", "Things_Flags" or "HistoryEvents".
// Empty for free text.
std::string_view TableOfCell(HistoricalEventsDefine::ConditionType type, std::string_view cell);
