#include "events/editor/HistoricalEventsUIControl.h"

void HistoricalEventsUIControl::Show(Host) {}
