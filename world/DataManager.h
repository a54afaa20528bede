#pragma once
#include "core/OrderedMap.h"
#include "world/ArmyInfo.h"
#include "world/CityInfo.h"
#include "world/GeneralInfo.h"
#include "world/KingInfo.h"

// The registry of a campaign: its kings, cities and generals by name, and its armies.
class DataManager {
public:
    // That of the current world.
    static DataManager& Instance();

    OrderedMap<std::string, KingPtr> Kings; // the bandits among them
    OrderedMap<std::string, CityPtr> Citys;
    OrderedMap<std::string, GeneralPtr> Generals;
    std::vector<ArmyPtr> Armys;

    // Builds everything from the era's tables: the next four, CheckData, and the successions that are due.
    void InitDataManager();
    void InitKingsInfo();
    void InitCitysInfo();
    void InitGeneralsInfo();
    void InitArmysInfo() { Armys.clear(); }
    // Lets princes and former princes be found under both their names, also as kings.
    void LinkNames();
    // As he is called now, whichever of his names this is. Any other text is its own answer.
    std::string NameOfKing(std::string name) const;
    // Unless there are some.
    void AddBandits();
    // Drops forces whose ruler is out of play, frees who serves nobody, and puts commanders into their cities.
    // A force whose ruler is a captive or has gone over stays: it awaits its succession.
    void CheckData();
    void Reset() { *this = {}; }

    // None when there is no such record; for a city or a general that is logged as an error.
    KingPtr GetKingInfo(const std::string& name) const { return Kings.ValueOr(name); }
    CityPtr GetCityInfo(const std::string& name) const;
    GeneralPtr GetGeneralInfo(const std::string& name) const;
    void SetKingInfo(const std::string& name, KingPtr info);
    void SetCityInfo(const std::string& name, CityPtr info);
    void SetGeneralInfo(const std::string& name, GeneralPtr info);
    // A new force under that flag. It has nothing yet: the caller gives it a seat and its people.
    KingInfo& AddForce(const std::string& ruler, int flag);

    std::vector<ArmyPtr>& GetArmyList() { return Armys; }
    void AddArmy(ArmyPtr army);
    // Only marks it.
    void RemoveArmy(ArmyPtr army);
    // The army in play that he marches with, as a general or as a prisoner; else none.
    ArmyPtr FindArmyOf(const std::string& generalName) const;

    void ResetGeneralActive();
    // Among the player's generals.
    int GetMaxLevel() const;
    int CountMen(const Names& generals) const;

    // By Index, without bandits and gods. "Cheaker" lists also lack whom the MOD bars from being chosen.
    Names GetKingList() const;
    Names GetCheakerKingList() const;
    Names GetCityList() const { return Citys.Keys(); }
    Names GetAllGeneralList() const { return Generals.Keys(); }
    // These leave out what belongs to gods.
    Names GetNormalCityList() const;
    Names GetGeneralList() const;
    Names GetCheakerGeneralList() const;
    Names GetCheakerGeneralRandomList() const;    // ordinary men
    Names GetCheakerGeneralRandomList_AD() const; // the very strong
    Names GetSearchGeneralList() const;           // who can be found
    // Everybody's prisoners.
    Names GetPrisons() const;

    // Lets generals come of age and join their lord or their kin. Answers those who joined the player.
    Names CheckGeneralGrowUp();

    // Formations and troop kinds: by ID, and the advantage of the first over the second (0 where the table has none).
    static Names GetBattleList();
    static Names GetForceList();
    static std::string FindBattleName(int id);
    static std::string FindForceName(int id);
    static int GetBinaryIndex(int binary);
    static int GetBattleAgainst(const std::string& battle1, const std::string& battle2);
    static int GetForceAgainst(const std::string& force1, const std::string& force2);

    // A random one, unique or not as asked if the kind has such; empty when it has none at all.
    static std::string GetItemWithType(const std::string& type, bool isOnlyone);
    static int GetItemPrice(const std::string& itemName);

    // Texts for the player.
    static std::string GetWiseDescription(int wiseID);
    static std::string GetItemProperty(const std::string& itemName);
    std::string GetGeneralDescript(const std::string& generalName) const;
    std::string GetItemUseTimeAndEnchant(const std::string& generalName, const std::string& itemName) const;

private:
    void LinkKing(const GeneralInfo& ruler);
};
DESCRIBE(DataManager, Kings, Citys, Generals, Armys, InitDataManager, InitKingsInfo, InitCitysInfo, InitGeneralsInfo,
         InitArmysInfo, CheckData, Reset, GetKingInfo, GetCityInfo, GetGeneralInfo, SetKingInfo, SetCityInfo,
         SetGeneralInfo, GetArmyList, AddArmy, RemoveArmy, ResetGeneralActive, GetMaxLevel, GetKingList,
         GetCheakerKingList, GetCityList, GetAllGeneralList, GetNormalCityList, GetGeneralList, GetCheakerGeneralList,
         GetSearchGeneralList, GetPrisons, CheckGeneralGrowUp, GetBattleList, GetForceList, FindBattleName,
         FindForceName, GetBinaryIndex, GetBattleAgainst, GetForceAgainst, GetItemWithType, GetItemPrice,
         GetWiseDescription, GetItemProperty, GetGeneralDescript)

// A record of the current world that must be there: these throw, naming it. Rules use them, never `Get...Info(name)->`.
GeneralInfo& General(const std::string& name);
KingInfo& King(const std::string& name);
CityInfo& City(const std::string& name);
