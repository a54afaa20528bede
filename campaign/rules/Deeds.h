#pragma once
#include "engine/Describe.h"

#include <string>

// A great turn of the campaign, which the map shows as a scene while it runs on.
struct Deed {
    enum Kind { Conquest, CapitalLost, RealmFalls, Captive, Submission, CapitalTaken } kind = Conquest;
    std::string title;
    int victorsFlag = 0, losersFlag = 0; // of ThingsFlags: the realms may be gone when it is shown
    std::string ruler;                   // who comes before the player, as a captive or by himself, or has no realm now
    int month = 0;                       // when it was done, counted from the year 0
};
DESCRIBE(Deed, kind, title, victorsFlag, losersFlag, ruler, month)

// Into the tidings, and into MapNews to be shown, as long as both realms stand in the records. Of places only the
// player's matter.
void NoteConquest(const std::string& city, const std::string& victor, const std::string& loser);
// Of one that others have taken from each other: false unless it was the capital of either when the era began.
bool NoteCapitalAbroad(const std::string& city, const std::string& victor, const std::string& loser);
void NoteDownfall(const std::string& ruler, bool hasHeir);
// Those of places that have waited for more than a month to be shown: the player is elsewhere with his thoughts.
void DropOldConquests();
// To the player.
void NoteSubmission(const std::string& ruler, const std::string& to);
