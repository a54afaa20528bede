#pragma once
#include "core/Singleton.h"
#include "world/Options.h"
#include "world/VersionInfo.h"
#include "world/World.h"

#include <optional>

// The hub: the current campaign (see World), the player's options, and what belongs to the program and the MOD.
class GamePublic : public World, public Options, public Singleton<GamePublic> {
public:
    VersionInfo Version;
    std::optional<VersionInfo> VersionServer; // once the update check has had an answer
    bool IsPlayAnim = false;                  // the film has played in this run; a MOD's scripts may spare it
    // Reads the built-in "Version".
    void GetVersion();
    // The server's if it gave one, else the built-in: Address(&VersionInfo::ModUrl).
    std::string Address(std::string VersionInfo::*field) const;

    // Of the open MOD.
    Names TimesList; // the eras' names; era 1 first
    Names ListHideCitys;
    Names ListHeChengException; // items that "select all" keeps out of the forge
    // The next three. Follows each loading of the tables.
    void InitFromTables();
    void InitTimesList();
    void InitGodList();
    void InitHideCitys();
    std::string GetUpdateInfo() const;
    int GetResourcesVersion() const;

    // Reads the player's options, and speaks Chinese.
    void GetSetting();

    // For scripts.
    std::vector<int> GeneralType;
    std::string m_currentMarryName;
    bool IsRecharge() const { return false; }
    bool IsIOS() const { return false; }

    // Begins a campaign in an era, from 1, with its first king as the player's. What is wrong in the era's files is
    // logged, and listed in the text also when it is done. When it is refused the old campaign stands.
    Outcome LoadTimesInfo(int index);
    // Forgets courtships, enchantments and challenges.
    void Clear();
    static std::string NewRecordID();

    // The places in the table of periods, from 0, of those that this year belongs to.
    std::vector<size_t> CurrentPeriods() const;
    bool IsGod(const std::string& kingName) const;
    bool CheckIsFuben(const std::string& cityName) const;
    bool CheckIsAlliance(const std::string& king1, const std::string& king2) const;
    void RemoveAlliance(const std::string& king1, const std::string& king2);
    // The year's births in the player's marriages.
    void CheakNewChild();
    void CheckHistoricalEvent();

    int GetEnchantNum(const std::string& generalName, const std::string& item) const;
    void SetEnchantNum(const std::string& generalName, const std::string& item, int num);
    int GetEnchantMaterialNum(const std::string& matName) const { return DicEnchantMaterials.ValueOr(matName); }
    void SetEnchantMaterialNum(const std::string& matName, int num);

    // A god's general, or without one the strongest mortal.
    std::string GetGodSoloGeneral(const std::string& fightGeneral) const;
    // These go through WorldScreens.
    void ShowSoloDialogue();
    void OnSoloOK();
    void OnSoloGeneralSelect(const std::string& generalName);
    void OnTournamentDialogueOver();
    void OnCheakerOK();
    void ShowItemInfoView(const std::string& itemName);
};
DESCRIBE(GamePublic, Instance, Version, VersionServer, IsPlayAnim, GetVersion, TimesList, ListHideCitys,
         ListHeChengException, InitTimesList, InitGodList, InitHideCitys, GetUpdateInfo, GetResourcesVersion,
         GetSetting, GeneralType, m_currentMarryName, LoadTimesInfo, Clear, CheckIsFuben, CheckIsAlliance,
         RemoveAlliance, CheakNewChild, GetEnchantNum, SetEnchantNum, GetEnchantMaterialNum, SetEnchantMaterialNum,
         GetGodSoloGeneral, ShowSoloDialogue, OnSoloOK, OnSoloGeneralSelect, CheckHistoricalEvent,
         OnTournamentDialogueOver, OnCheakerOK, ShowItemInfoView)
COMPUTED(GamePublic, IsRecharge, IsIOS)
