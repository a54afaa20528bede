#pragma once
#include "config/Table.h"
#include "engine/Geometry.h"

#include <optional>

// The list of eras, and the five files of one: Config/dm02/Times<n>_*.

struct DataDunmereSystem {
    static constexpr int MostTimes = 99; // their lines are numbered with two digits

    std::string TotalTimes, TotalGeneralType, TotalThings;
    std::vector<std::string> Times; // "Times1.INI, title", era 1 first; only this is read
    std::string FontDirectory, DefaultFont, TotalForce;
};
DESCRIBE(DataDunmereSystem, TotalTimes, TotalGeneralType, TotalThings, Times, FontDirectory, DefaultFont, TotalForce)

struct DataTimesSystem {
    std::string TIME, YEAR, TotalKing, TotalGeneral, TotalCity;
};
DESCRIBE(DataTimesSystem, TIME, YEAR, TotalKing, TotalGeneral, TotalCity)

struct DataKing {
    Naming<Targets::Ruler> NAME;
    Naming<Targets::Flag> FLAGNUM;
    std::string SELECT, Type;
    std::string Index; // not a column: its place in the file, from 0
};
DESCRIBE(DataKing, NAME, FLAGNUM, SELECT, Type, Index)
KEYED(DataKing, NAME, "king")
WHEN_MISSING(DataKing, "君主名字不存在! key: ")

struct DataCity {
    std::string NAME;
    Naming<Targets::King> KING;
    Naming<Targets::General> MAJOR, WISE;
    std::string POPULATION, DEFENSE, MONEY;
    std::string POS, FLAGPOS; // "x,y" on the map
    std::string RATE, FLAGS, SHAPE;
};
DESCRIBE(DataCity, NAME, KING, MAJOR, WISE, POPULATION, DEFENSE, MONEY, POS, FLAGPOS, RATE, FLAGS, SHAPE)
KEYED(DataCity, NAME, "city")
WHEN_MISSING(DataCity, "城市名称不存在! key: ")

struct DataGeneral {
    std::string NAME, FACE, STR, INT, BaseHP, BaseMP, Loyal, Spirit;
    Naming<Targets::City, std::string, ' '> POS; // where he can be found in each period
    std::string BaseEXP;
    Naming<Targets::City> CITY;
    std::string Status;
    Naming<Targets::Item> Weapon, Horse, Thing;
    Naming<Targets::Formation, std::string, ' '> BattleArray; // those he knows
    Naming<Targets::Formation> UseBattleArray;
    Naming<Targets::Troop, std::string, ' '> Force; // those he knows
    Naming<Targets::Troop> UseForce;
    Naming<Targets::General> LoyalKing, BLOOD;
    std::string CONSTANCY;
    Naming<Targets::Body> TYPE;
    std::string FLAGS, SKILL, WISESKILL, Description;
    std::string ThroneName; // what a prince is called once he reigns, or a king once he has abdicated
};
DESCRIBE(DataGeneral, NAME, FACE, STR, INT, BaseHP, BaseMP, Loyal, Spirit, POS, BaseEXP, CITY, Status, Weapon, Horse,
         Thing, BattleArray, UseBattleArray, Force, UseForce, LoyalKing, BLOOD, CONSTANCY, TYPE, FLAGS, SKILL,
         WISESKILL, Description, ThroneName)
KEYED(DataGeneral, NAME, "general")
WHEN_MISSING(DataGeneral, "武将名字不存在! key: ")

// A road.
struct DataPath {
    std::string Sequence; // not a column: its place in the file, from 1
    Naming<Targets::City> Start, End;
    std::string Length; // "30000" closes the road; it is no cost
    std::string Point;  // "x,y x,y ...", from Start to End
};
DESCRIBE(DataPath, Sequence, Start, End, Length, Point)
KEYED(DataPath, Sequence, "road")
WHEN_MISSING(DataPath, "路径ID不存在! key: ")
// Its number tells nobody which road is meant.
inline std::string ShownName(const DataPath& road) {
    return road.Start + " — " + road.End;
}

// One "x,y" of a road's Point.
std::optional<Vec3> ParseRoadPoint(std::string_view text);

struct EraTables {
    DataTimesSystem TimesSystem;
    Table<DataKing> King;
    Table<DataCity> City;
    Table<DataGeneral> General;
    Table<DataPath> Path;
};
DESCRIBE(EraTables, King, City, General, Path) // those with rows, by the names of their files
