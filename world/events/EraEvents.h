#pragma once
#include "config/EraRows.h"
#include "world/events/HistoricalEventsDefine.h"

// The events that come with an era; none when it has no such file. The names in them are checked against its tables,
// and whether everybody can appear.
std::vector<HistoricalEventsDefine::Data> ReadEraEvents(int era, const EraTables& tables, ContentErrors& errors);

// The table whose key that cell holds; empty for a free text and for numbers.
std::string_view TableOfCell(HistoricalEventsDefine::ConditionType type, std::string_view cell);
