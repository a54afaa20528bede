#pragma once
#include "config/XmlAttributes.h"
#include "world/events/HistoricalEventsDefine.h"

// An event as an XML element, in saved games and in Config/Extend/HistoryEvents<era>:
//   <HistoryEvents IsSystem="True" IsRepeat="False" IsHappen="False" Name="..." Descript="..." Picture="...">
//     <ListCondition Type="4">
//       <HistoryTime> <YearNum Type="2" Value="-296"/> <MonthNum Type="0" Value="0"/> </HistoryTime>
//     </ListCondition>
//   </HistoryEvents>

// What is bad is complained of, and read as if it were not there.
HistoricalEventsDefine::Data ReadEvent(pugi::xml_node element, const XmlComplaint& complain);
void WriteEvent(pugi::xml_node element, const HistoricalEventsDefine::Data& event);
