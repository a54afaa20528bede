#pragma once
#include "core/OrderedMap.h"
#include "engine/Describe.h"
#include "world/Pointers.h"

struct DataItem;

// One force, named after its ruler.
class KingInfo {
public:
    KingInfo() = default;
    // From the era's table.
    explicit KingInfo(const std::string& name);

    bool Active = false;
    std::string Name;
    int FlagNum = 0;
    int Select = 0; // 0: not offered to the player
    int Type = 0;
    int Index = 0;                           // place in lists of kings
    Names Citys;                             // kept by CityInfo::SetKing
    Names Generals;                          // the ruler first, no prisoners; kept by GeneralInfo
    OrderedMap<std::string, int> ObjectsDic; // the stock of items
    Names Alliance;
    std::vector<int> AllianceTime; // periods left of each alliance
    Names Enemy, EnemyCity;        // to be fought for an ally
    OrderedMap<std::string, int> Closeness;
    Names Marry; // for scripts

    // The force of the bandits, which takes in what nobody inherits.
    static const std::string& Bandits();

    // Whom he holds. One who sits in another king's city passes to that king.
    Names Prisons() const;
    int TotalCitys() const; // towns and cities
    int TotalLevel() const; // passes
    int TotalMoney() const;
    int TotalPopulation() const;
    int TotalSoldier() const;

    void ObjectsAdd(const std::string& itemName, int num = 1);
    void ObjectsRemove(const std::string& itemName);
    int GetObjectsNum(const std::string& itemName) const { return ObjectsDic.ValueOr(itemName); }
    Names GetObjects() const { return ObjectsDic.Keys(); }
    // Weapons, horses, treasures, the rest.
    Names GetSortObjects() const;
    static int GetItemSort(const DataItem& item);

    // There is none towards oneself, bandits or gods.
    int GetCloseness(const std::string& kingName) const;
    void OnWarCloseness(const std::string& kingName);
    void AddCloseness(const std::string& kingName, int value);

    // `kingName` agrees to fight `enemyKing` for this king, for `time` periods.
    void AddAlliance(int time, std::string kingName, std::string enemyKing, std::string enemyCity);
    bool CheckIsAlliance(const std::string& kingName) const;
    // On both sides.
    void RemoveAlliance(std::string allianceKing);
    // One period passes.
    void CheckAllianceTime();
};
DESCRIBE(KingInfo, Active, Name, FlagNum, Select, Type, Index, ObjectsDic, Alliance, AllianceTime, Enemy, EnemyCity,
         Closeness, Marry, Citys, Generals, ObjectsAdd, ObjectsRemove, GetObjectsNum, GetObjects, GetSortObjects,
         GetItemSort, GetCloseness, OnWarCloseness, AddCloseness, AddAlliance, CheckIsAlliance, RemoveAlliance,
         CheckAllianceTime)
COMPUTED(KingInfo, Prisons, TotalCitys, TotalLevel, TotalMoney, TotalPopulation, TotalSoldier)

// A force at a glance, as the king choice, the record screen and the forces map show it.
struct ForceSummary {
    std::string face;
    int generals = 0, cities = 0, passes = 0, money = 0, soldiers = 0, population = 0;

    static ForceSummary Of(const KingInfo& king);
};
