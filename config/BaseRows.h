#pragma once
#include "config/Table.h"
#include "engine/Geometry.h"

// Rows of the catalogue in Config/dm02/. Columns are spelled as in the files; numbers that are kept as texts are read
// with Utility::GetDataInt.

// A general's magic.
struct DataMagic {
    std::string Sequence, NAME, MP, POWER, ATTACK;
    Naming<Targets::Effect> SCRIPT; // that it starts
    std::string ATTRIB, TITLE, NOTE, ACTIVE;
    int Level = 0;
    std::string Icon, Directory;
    int Frame = 0, Speed = 0;
    std::string Sound;
};
DESCRIBE(DataMagic, Sequence, NAME, MP, POWER, ATTACK, SCRIPT, ATTRIB, TITLE, NOTE, ACTIVE, Level, Icon, Directory,
         Frame, Speed, Sound)
KEYED(DataMagic, Sequence, "magic")
WHEN_MISSING(DataMagic, "武将技ID不存在! key: ")

// A strategist's skill.
struct DataWise {
    std::string Sequence, Execute, WiseLevel, NAME, ATTRIB, Level, ACTIVE, Icon;
};
DESCRIBE(DataWise, Sequence, Execute, WiseLevel, NAME, ATTRIB, Level, ACTIVE, Icon)
KEYED(DataWise, Sequence, "skill")
WHEN_MISSING(DataWise, "军师技ID不存在! key: ")

// A line for scripts: an element's name and its text.
struct DataMessage {
    std::string Name, Value;
};
DESCRIBE(DataMessage, Name, Value)
KEYED(DataMessage, Name, "message")
WHEN_MISSING(DataMessage, "对话信息编号不存在! key: ")

// A battlefield.
struct DataTerrain {
    std::string Sequence, SoundTrack, Floor, Foreground, Midground, Background;
};
DESCRIBE(DataTerrain, Sequence, SoundTrack, Floor, Foreground, Midground, Background)
KEYED(DataTerrain, Sequence, "terrain")
WHEN_MISSING(DataTerrain, "地形ID不存在! key: ")

// The colour that stands for a terrain on the ground map.
struct DataTerrainColor {
    std::string Sequence, Name;
    Vec3 Color; // red, green and blue, 0 to 255
};
DESCRIBE(DataTerrainColor, Sequence, Name, Color)
KEYED(DataTerrainColor, Sequence, "colour")
WHEN_MISSING(DataTerrainColor, "地形颜色ID不存在! key: ")

struct DataItem {
    static constexpr int FirstMagic = 1000;

    std::string Name;
    std::string Attrib; // "ONLYONE" for a unique item
    std::string TYPE;   // "JEWEL_WEAPON", "JEWEL_HORSE", "JEWEL_THING" or "JEWEL_MISC"
    std::string WeaponType, WeaponObject, SearchType, Sort, Level, Sprite, Rate, STR, INT, MaxHP, MaxMP;
    Naming<Targets::TroopID> Force;      // that it teaches
    Naming<Targets::FormationID> Battle; // that it teaches
    std::string Skill; // it teaches this strategist's skill, or the magic of this number less FirstMagic
    std::string Speed, HP, MP, Spirit, Loyal, Tire, Description;
};
DESCRIBE(DataItem, Name, Attrib, TYPE, WeaponType, WeaponObject, SearchType, Sort, Level, Sprite, Rate, STR, INT, MaxHP,
         MaxMP, Force, Battle, Skill, Speed, HP, MP, Spirit, Loyal, Tire, Description)
KEYED(DataItem, Name, "item")
WHEN_MISSING(DataItem, "物品名称不存在! key: ")

class MessageTable : public Table<DataMessage> {
public:
    // Blanks around the key do not count.
    Shared<DataMessage> GetInfoByName(const std::string& key) const;
};

class ItemTable : public Table<DataItem> {
public:
    // The empty name is an empty slot: none, and nothing is logged.
    Shared<DataItem> GetInfoByName(const std::string& name) const;
    // The names of the items that teach no skill.
    std::vector<std::string> GetItemList() const;
};
