#pragma once
#include "engine/Describe.h"
#include "engine/Geometry.h"

#include <string>

// Row 1 of the script table DataGlobalConfig. What a MOD leaves out keeps the value that stands here.
struct DataGlobalConfig_CS {
    int DesignScreenWidth = 640, DesignScreenHeight = 480;
    int MapSizeX = 2048, MapSizeY = 1536; // of a map without a picture (world/EraInPlay.h)
    bool IsMapSizeSet = false;            // by a script: they hold for any map, until the next picture of one loads
    bool IsDebuggingOpen = false, IsMapEditorMode = false;
    int FontButtonsVSpace = -62;
    std::string PathShape = "Shape"; // the root of the pictures of frame animations
    float AnimationSpeed = 0.03f;    // seconds that "#1" stands for in an animation string
    std::string Thief = "盗跖";      // the bandit force
    std::string TroopFlag = "26";    // its flag
    std::string FlagOffset1 = "0,24", FlagOffset2 = "0,40", FlagOffset3 = "0,0", FlagOffset4 = "0,0";
    int GeneralTypeGreenStart = 1000, GeneralTypeRedStart = 2000, GeneralTypeStep = 10;
    float MonthTime = 5;
    bool IsAssetBundle = false;
};
DESCRIBE(DataGlobalConfig_CS, DesignScreenWidth, DesignScreenHeight, MapSizeX, MapSizeY, IsDebuggingOpen,
         IsMapEditorMode, FontButtonsVSpace, PathShape, AnimationSpeed, Thief, TroopFlag, FlagOffset1, FlagOffset2,
         FlagOffset3, FlagOffset4, GeneralTypeGreenStart, GeneralTypeRedStart, GeneralTypeStep, MonthTime,
         IsAssetBundle)

struct GlobalConfig {
    // Loaded with the tables (LuaDataManager.h).
    static inline DataGlobalConfig_CS Data;

    // Files on the update server.
    static inline const std::string VersionConfigName = "Version_MOD_Dunmere.txt";
    static inline const std::string ModConfigName = "Mod.txt";
    static inline const std::string PakConfigName = "Pak_all.txt";
    static inline const std::string NoticeConfigName = "Notice_MOD_Dunmere.txt";
    // Its address, ending in "/": the build's DUNMERE_SERVER. Empty when there is no server, and then nobody asks.
    static std::string ServerDress;

    // In the conditions of events: whoever the player is.
    static inline const std::string PlayerName = "玩家所选的势力";
};
DESCRIBE(GlobalConfig, Data, VersionConfigName, ModConfigName, PakConfigName, NoticeConfigName, PlayerName)
