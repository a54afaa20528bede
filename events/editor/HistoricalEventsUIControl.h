#pragma once
#include "ui/toolkit/View.h"

class HistoricalEventsUIControl {
public:
    // The editor that has opened this one.
    struct Host {
        bool editsSystemEvents = false; // else those can only be viewed
        Handler<Callback> save;         // calls back once the events are on the disk; a failure it tells itself
        Callback onClose;
    };

    // Edits the events of the current world in place.
    static void Show(Host host);
};
