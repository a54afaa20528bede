#pragma once
#include "config/BaseRows.h"
#include "config/BattleRows.h"
#include "config/CampaignRows.h"
#include "config/EraRows.h"
#include "config/GeneralRows.h"
#include "config/ModelRows.h"
#include "config/ScriptRows.h"

// Every table of the open MOD but an era's, which scripts find here too (world/EraInPlay.h). Each is always there,
// empty at worst; a load replaces them whole.
//   LuaDataManager::Item.GetInfoByName(name)        none and a line in the log when it is missing
//   LuaDataManager::GeneralLevelUp.Get(name)        none when it is missing
//   LuaDataManager::Item.Put({.Name = "长矛"})      for tests
struct LuaDataManager {
    // Loads GlobalConfig and these tables, checks them against each other, and keeps what is sound. The scripts must
    // have run. Nothing is logged: whoever asks shows the errors.
    static ContentErrors LoadConfigs();

    // Reads and checks the files of an era (from 1) and touches no table here. A general whose troop kind does not
    // exist gets one by lot.
    static EraTables ReadEra(int era, ContentErrors& errors);
    // Only its cities, to draw a map; changes nothing at all.
    static Table<DataCity> ReadEraCities(int era);
    // In which it begins.
    static int ReadEraYear(int era);
    // "Config/dm02/Times1_City" for (1, "City").
    static std::string EraFile(int era, const std::string& table);

    // As before the first load, GlobalConfig too.
    static void Clear();

    // Scripts/Excel/
    static Table<DataBattle> Battle;
    static Table<DataForce> Force;
    static Table<DataResourcePath> ResourcePath;
    static Table<DataLanguage_CS> Language;
    static Table<DataGeneralShortName> GeneralShortName;

    // Config/dm02/
    static Table<DataMagic> Magic;
    static Table<DataWise> Wise;
    static MessageTable Message;
    static DataDunmereSystem DunmereSystem;
    static Table<DataTerrain> Terrain;
    static ItemTable Item;
    static Table<DataThingsTroop> ThingsTroop;
    static Table<DataThingsFlags> ThingsFlags;
    static Table<DataThingsSoldier> ThingsSoldier;
    static Table<DataThingsDeadHorse> ThingsDeadHorse;
    static Table<DataThingsThrownWeapon> ThingsThrownWeapon;
    static Table<DataThingsGeneral> ThingsGeneral;
    static Table<DataThingsWeapon> ThingsWeapon;
    static Table<DataThingsHorse> ThingsHorse;
    static Table<DataThingsScene> ThingsScene;
    static Table<DataThingsMagic> ThingsMagic;

    // Config/Extend/
    static Table<DataTerrainColor> TerrainColor;
    static Rows<XMLDataTournamentAward> TournamentAward;
    static Rows<XMLDataItemPrice> ItemPrice;
    static Rows<XMLDataGeneralLevelUp> GeneralLevelUp;
    static Rows<XMLDataMusicInfo> MusicInfo;
    static Rows<XMLDataMagicExtend> MagicExtend;
    static Rows<XMLDataGeneralHiddenAttributes> GeneralHiddenAttributes;
    static Rows<XMLDataObjectHiddenAttributes> ObjectHiddenAttributes;
    static Rows<XMLDataGeneralMagicExtend> GeneralMagicExtend;
    static Rows<XMLDataObjectMagicExtend> ObjectMagicExtend;
    static Rows<XMLDataNoSelectGeneral> NoSelectGeneral;
    static Rows<XMLDataNoSelectKing> NoSelectKing;
    static Rows<XMLDataGeneralFace> GeneralFace;
    static Rows<XMLDataAwardConfig> AwardConfig;
    static Rows<XMLDataLovePoem> LovePoem;
    static Rows<XMLDataGeneralPromotion> GeneralPromotion;
    static Rows<XMLDataGeneralType> GeneralType;
    static Rows<XMLDataMagicExtendAnimConfig> MagicExtendAnimConfig;
    static Rows<XMLDataAssaultCG> AssaultCG;
    static Rows<XMLDataGeneralNewFace> GeneralNewFace;
    static Rows<XMLDataConfigPropertyDescription> ConfigPropertyDescription;
    static Rows<XMLDataWiseDescription> WiseDescription;
    static Rows<XMLDataMagicGroup> MagicGroup;
    static Rows<XMLDataMagicEffect> MagicEffects;
    static Rows<XMLDataEventsBG> EventsBG;
    static Rows<XMLDataGeneralFaceAnim> GeneralFaceAnim;
    static Rows<XMLDataEnchantMaterials> EnchantMaterials;
    static Rows<XMLDataAideGroup> AideGroup;
    static Rows<XMLDataFuben> Fuben;
    static Rows<XMLDataGeneralSpeech> GeneralSpeech;
    static Rows<XMLDataHorseSpine> HorseSpine;
    static Rows<XMLDataWeaponSpine> WeaponSpine;
    static Rows<XMLDataTimesInfo> TimesInfo;
    static Rows<XMLDataTimesYear> TimesYear;
    static OrderedMap<std::string, int> ItemPriceNew; // the prices of ItemPrice

    // Config/Language/
    static Rows<XMLDataLanguageUIText> LanguageUIText;
    static Rows<XMLDataLanguageUITexture> LanguageUITexture;
    static Rows<XMLDataLanguageCN2EN> LanguageCN2EN;
};
// They are defined in one place: as inline members, every file that sees them would compile all sixty maps.
// The first has the labels by which the errors of the others are told.
#define ALL_TABLES \
    ConfigPropertyDescription, Battle, Force, ResourcePath, Language, GeneralShortName, Magic, Wise, Message, \
        DunmereSystem, Terrain, Item, ThingsTroop, ThingsFlags, ThingsSoldier, ThingsDeadHorse, ThingsThrownWeapon, \
        ThingsGeneral, ThingsWeapon, ThingsHorse, ThingsScene, ThingsMagic, TerrainColor, TournamentAward, ItemPrice, \
        GeneralLevelUp, MusicInfo, MagicExtend, GeneralHiddenAttributes, ObjectHiddenAttributes, GeneralMagicExtend, \
        ObjectMagicExtend, NoSelectGeneral, NoSelectKing, GeneralFace, AwardConfig, LovePoem, GeneralPromotion, \
        GeneralType, MagicExtendAnimConfig, AssaultCG, GeneralNewFace, WiseDescription, MagicGroup, MagicEffects, \
        EventsBG, GeneralFaceAnim, EnchantMaterials, AideGroup, Fuben, GeneralSpeech, HorseSpine, WeaponSpine, \
        TimesInfo, TimesYear, ItemPriceNew, LanguageUIText, LanguageUITexture, LanguageCN2EN
DESCRIBE(LuaDataManager, ALL_TABLES)
