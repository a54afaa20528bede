#pragma once
#include "editors/mod/rules/EditedTables.h"
#include "world/Pointers.h"

#include <set>

// Tables name one another's records. What is stored through here takes those names along when a record is renamed, also
// in the tables that all eras share; only a short name stays, for it shortened the old one. Of a deleted record only
// the cities, posts, kin and thrones of its era are cleared, and come back with it. All else keeps the name, and so
// does what has lost its king or seat: its author must say what becomes of it, and is told when the tables are loaded.
// All of it is staged; the caller saves the pack.

using Renames = OrderedMap<std::string, std::string>; // from the key in the stored table to the present one

// Adds a step, which may go on from an earlier one.
void NoteRename(Renames& renames, const std::string& from, const std::string& to);
// Forgets the steps that led to it, for another record may take its key.
void NoteDelete(Renames& renames, const std::string& key);

// Whether it was not stored under any name.
bool IsNew(const std::string& key, const TableMap& stored, const Renames& renames);

// Stores `edited` in the place of that table. A record that it no longer holds, and that was not renamed, is deleted.
// Answers the kings' cities that lose their last general by it, or are new and have none: they will belong to nobody
// when a campaign begins.
Names StoreWithReferences(const EditedTable& table, TableMap& edited, const Renames& renames = {});

// Those that a king has got between two states of the edited era's cities.
Names CitiesWithoutGenerals(const TableMap& formerly, const TableMap& now);

// Those that a king loses when the edited era's generals change so, for nobody is left there.
Names DesertedCities(const TableMap& formerly, const TableMap& now);
// Where somebody serves. The others belong to nobody when a campaign begins.
std::set<std::string> CitiesWithGenerals(const TableMap& generals);

// Whom the new ones will serve by the city that they were given: "「白起」将为「秦昭襄王」效力。", a line for each
// king.
std::string WordOnNewGenerals(const TableMap& formerly, const TableMap& now, const Renames& renames);

// For cities of the edited era that have left its table already.
void OnCityDelete(const Names& cities);
// For cities that are back in the table: those who were freed with them serve there again.
void OnCityReturn(const Names& cities);
