#pragma once
#include "config/BaseRows.h"
#include "config/BattleRows.h"
#include "config/CampaignRows.h"
#include "config/EraRows.h"
#include "config/GeneralRows.h"
#include "config/ModelRows.h"
#include "config/ScriptRows.h"
#include "engine/Job.h"

// Every table of the open MOD. Each is always there, empty at worst; a load replaces them whole.
//   LuaDataManager::Item.GetInfoByName(name)        none and a line in the log when it is missing
//   LuaDataManager::GeneralLevelUp.Get(name)        none when it is missing
//   LuaDataManager::Item.Put({.Name = "长矛"})      for tests
struct LuaDataManager {
    // Loads GlobalConfig and all tables but the era's, checks them against each other, and keeps what is sound. The
    // scripts must have run. Nothing is logged: whoever asks shows the errors.
    static ContentErrors LoadConfigs();
    // The same without a pause, telling the splash's share (0.55 to 0.9) on the way. `errors` must outlive the job.
    static Job LoadConfigs_Enum(ContentErrors& errors, std::function<void(float)> progress);

    // Reads and checks the files of an era (from 1) and touches no table here. A general whose troop kind does not
    // exist gets one by lot.
    static EraTables ReadEra(int era, ContentErrors& errors);
    // Only its cities, to draw a map; changes nothing at all.
    static Table<DataCity> ReadEraCities(int era);
    // Makes them TimesSystem, King, City, General and Path.
    static void SetEra(EraTables era);
    // "Config/dm02/Times1_City" for (1, "City").
    static std::string EraFile(int era, const std::string& table);

    // As before the first load, GlobalConfig too.
    static void Clear();

    // Scripts/Excel/
    static inline Table<DataBattle> Battle;
    static inline Table<DataForce> Force;
    static inline Table<DataResourcePath> ResourcePath;
    static inline Table<DataLanguage_CS> Language;
    static inline Table<DataGeneralShortName> GeneralShortName;

    // Config/dm02/
    static inline Table<DataMagic> Magic;
    static inline Table<DataWise> Wise;
    static inline MessageTable Message;
    static inline DataDunmereSystem DunmereSystem;
    static inline Table<DataTerrain> Terrain;
    static inline ItemTable Item;
    static inline Table<DataThingsTroop> ThingsTroop;
    static inline Table<DataThingsFlags> ThingsFlags;
    static inline Table<DataThingsSoldier> ThingsSoldier;
    static inline Table<DataThingsDeadHorse> ThingsDeadHorse;
    static inline Table<DataThingsThrownWeapon> ThingsThrownWeapon;
    static inline Table<DataThingsGeneral> ThingsGeneral;
    static inline Table<DataThingsWeapon> ThingsWeapon;
    static inline Table<DataThingsHorse> ThingsHorse;
    static inline Table<DataThingsScene> ThingsScene;
    static inline Table<DataThingsMagic> ThingsMagic;

    // The era in play. The roads that a campaign walks are its MyPathfinding's.
    static inline DataTimesSystem TimesSystem;
    static inline Table<DataKing> King;
    static inline Table<DataCity> City;
    static inline Table<DataGeneral> General;
    static inline Table<DataPath> Path;

    // Config/Extend/
    static inline Table<DataTerrainColor> TerrainColor;
    static inline Rows<XMLDataTournamentAward> TournamentAward;
    static inline Rows<XMLDataItemPrice> ItemPrice;
    static inline Rows<XMLDataGeneralLevelUp> GeneralLevelUp;
    static inline Rows<XMLDataMusicInfo> MusicInfo;
    static inline Rows<XMLDataMagicExtend> MagicExtend;
    static inline Rows<XMLDataGeneralHiddenAttributes> GeneralHiddenAttributes;
    static inline Rows<XMLDataObjectHiddenAttributes> ObjectHiddenAttributes;
    static inline Rows<XMLDataGeneralMagicExtend> GeneralMagicExtend;
    static inline Rows<XMLDataObjectMagicExtend> ObjectMagicExtend;
    static inline Rows<XMLDataNoSelectGeneral> NoSelectGeneral;
    static inline Rows<XMLDataNoSelectKing> NoSelectKing;
    static inline Rows<XMLDataGeneralFace> GeneralFace;
    static inline Rows<XMLDataAwardConfig> AwardConfig;
    static inline Rows<XMLDataLovePoem> LovePoem;
    static inline Rows<XMLDataGeneralPromotion> GeneralPromotion;
    static inline Rows<XMLDataGeneralType> GeneralType;
    static inline Rows<XMLDataMagicExtendAnimConfig> MagicExtendAnimConfig;
    static inline Rows<XMLDataAssaultCG> AssaultCG;
    static inline Rows<XMLDataGeneralNewFace> GeneralNewFace;
    static inline Rows<XMLDataConfigPropertyDescription> ConfigPropertyDescription;
    static inline Rows<XMLDataWiseDescription> WiseDescription;
    static inline Rows<XMLDataMagicGroup> MagicGroup;
    static inline Rows<XMLDataEventsBG> EventsBG;
    static inline Rows<XMLDataGeneralFaceAnim> GeneralFaceAnim;
    static inline Rows<XMLDataEnchantMaterials> EnchantMaterials;
    static inline Rows<XMLDataAideGroup> AideGroup;
    static inline Rows<XMLDataFuben> Fuben;
    static inline Rows<XMLDataGeneralSpeech> GeneralSpeech;
    static inline Rows<XMLDataHorseSpine> HorseSpine;
    static inline Rows<XMLDataWeaponSpine> WeaponSpine;
    static inline Rows<XMLDataTimesInfo> TimesInfo;
    static inline Rows<XMLDataTimesYear> TimesYear;
    static inline OrderedMap<std::string, int> ItemPriceNew; // the prices of ItemPrice

    // Config/Language/
    static inline Rows<XMLDataLanguageUIText> LanguageUIText;
    static inline Rows<XMLDataLanguageUITexture> LanguageUITexture;
    static inline Rows<XMLDataLanguageCN2EN> LanguageCN2EN;
};
DESCRIBE(LuaDataManager, Battle, Force, ResourcePath, Language, GeneralShortName, Magic, Wise, Message, DunmereSystem,
         Terrain, Item, ThingsTroop, ThingsFlags, ThingsSoldier, ThingsDeadHorse, ThingsThrownWeapon, ThingsGeneral,
         ThingsWeapon, ThingsHorse, ThingsScene, ThingsMagic, TimesSystem, King, City, General, Path, TerrainColor,
         TournamentAward, ItemPrice, GeneralLevelUp, MusicInfo, MagicExtend, GeneralHiddenAttributes,
         ObjectHiddenAttributes, GeneralMagicExtend, ObjectMagicExtend, NoSelectGeneral, NoSelectKing, GeneralFace,
         AwardConfig, LovePoem, GeneralPromotion, GeneralType, MagicExtendAnimConfig, AssaultCG, GeneralNewFace,
         ConfigPropertyDescription, WiseDescription, MagicGroup, EventsBG, GeneralFaceAnim, EnchantMaterials, AideGroup,
         Fuben, GeneralSpeech, HorseSpine, WeaponSpine, TimesInfo, TimesYear, ItemPriceNew, LanguageUIText,
         LanguageUITexture, LanguageCN2EN)
