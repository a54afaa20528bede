#pragma once
#include "tests/rules/Support.h"
#include "tests/rules/world/Verbs.h"

inline void PrintTo(const Outcome& outcome, std::ostream* out) {
    *out << (outcome ? "done: " : "refused: ") << outcome.text;
}

// Begins a new current world, and tables to go with it:
//   Qin    Xian: Qin, Bai     Yong: Meng, who guards Pang of Zhao     on the march: Wang, Li, with Yue of Zhao
//   Zhao   Handan: Zhao, Lian
//   Wei    Liang: Wei
//   nobody holds Song; Fan lives free in Xian.
// Everyone has strength and intellect 50 and is of level 2; Qin is the player.
void FoundRealm();
// The same with roads: Xian - Yong - Handan - Liang, and Handan - Song, 100 apart. The army is before Handan.
void FoundMap();

// The current world in sentences like "Bai serves Qin in Xian", "Xian of Qin: Qin Bai", "force Wei: Wei".
Names Facts();

// Every field of the current world, one line each: "DataManager.Generals[Bai].Level = 2".
Names AllFields();
// The lines in which two such lists differ.
Names Differences(const Names& one, const Names& other);

// Loads the game's own tables and begins that era.
void BeginRealEra(int era);
