#pragma once
#include "config/Table.h"
#include "world/events/HistoricalEventsDefine.h"

// The events that come with an era; none when it has no such file. The names in them are checked against the tables;
// the era in play must be that one.
std::vector<HistoricalEventsDefine::Data> ReadEraEvents(int era, ContentErrors& errors);

// The table whose key that cell holds; empty for a free text and for numbers.
std::string_view TableOfCell(HistoricalEventsDefine::ConditionType type, std::string_view cell);
