#pragma once
#include "config/Table.h"

// Rows of the tables that are scripts: Scripts/Excel/Data*.lua.

// A formation.
struct DataBattle {
    std::string ShortName;
    int ID = 0;
    std::string Name, Icon;
    std::vector<int> Battle; // its edge over each formation
};
DESCRIBE(DataBattle, ShortName, ID, Name, Icon, Battle)
KEYED(DataBattle, ShortName, "formation")
WHEN_MISSING(DataBattle, "ID不存在, name=DataBattle, key=")

// A troop kind.
struct DataForce {
    std::string ShortName;
    int ID = 0;
    int Index = 0; // its place in the Force lists, from 1
    std::string Name, Icon;
    std::string Spine, Idle, Run, Attack, Dead; // the figure and its clips
    std::string Sprite;
    bool IsWoman = false, IsArchers = false, IsHorse = false;
    Naming<Targets::Soldier, int> BlueID, RedID, BlueCavalryID, RedCavalryID;
    Naming<Targets::DeadHorse, int> BlueDeadHorseID, RedDeadHorseID;
    Naming<Targets::Missile, int> ThrownWeaponID;
    float AttackSpeed = 0;  // seconds between two blows
    std::vector<int> Force; // its edge over each troop kind
};
DESCRIBE(DataForce, ShortName, ID, Index, Name, Icon, Spine, Idle, Run, Attack, Dead, Sprite, IsWoman, IsArchers,
         IsHorse, BlueID, RedID, BlueCavalryID, RedCavalryID, BlueDeadHorseID, RedDeadHorseID, ThrownWeaponID,
         AttackSpeed, Force)
KEYED(DataForce, ShortName, "troop kind")
WHEN_MISSING(DataForce, "ID不存在, name=DataForce, key=")

struct DataResourcePath {
    std::string Name, Path;
};
DESCRIBE(DataResourcePath, Name, Path)
KEYED(DataResourcePath, Name, "resource")
WHEN_MISSING(DataResourcePath, "ID不存在, name=DataResourcePath, key=")

// A name as it fits into the list of saved games.
struct DataGeneralShortName {
    std::string Name, ShortName;
};
DESCRIBE(DataGeneralShortName, Name, ShortName)
KEYED(DataGeneralShortName, Name, "general")
WHEN_MISSING(DataGeneralShortName, "ID不存在, name=DataGeneralShortName, key=")

struct DataLanguage_CS {
    std::string Name, Content;
};
DESCRIBE(DataLanguage_CS, Name, Content)
KEYED(DataLanguage_CS, Name, "text")
WHEN_MISSING(DataLanguage_CS, "ID不存在, name=DataLanguage, key=")
