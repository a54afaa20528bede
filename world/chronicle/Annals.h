#pragma once
#include "world/World.h"

// A deed of the player's in its year: a place that he has taken, a realm that he has ended, or a clause of its own.
struct Annal {
    int Year = 0;
    std::string City, Realm, Deed;
};
DESCRIBE(Annal, Year, City, Realm, Deed)

// What the player's historian writes down, to be read when the campaign is over.
class Annals {
public:
    static Annals& Instance() { return World::Current().Part<Annals>(); }

    std::vector<Annal> Written;
    int Flag = 0; // of ThingsFlags: the player's, once his realm has fallen

    void NoteCity(const std::string& city);
    void NoteRealm(const std::string& realm);
    void Note(const std::string& deed); // once a year

    struct Year {
        std::string name, deeds; // "前二五九", "攻取洛邑、巩，灭周"
    };
    std::vector<Year> Years() const; // in order
};
