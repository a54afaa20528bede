#pragma once
#include "engine/Describe.h"

#include <string>

// A version file: one line for each field, in this order.
struct VersionInfo {
    int VersionCode = 0;
    std::string VersionBundle; // as the player reads it
    int Size = 0;              // of the package, in megabytes
    std::string Name, APKPath, PackageName;
    int IsDebugMode = 0;
    std::string DefaultMode; // the folder of the built-in MOD
    std::string ModUrl, EditorUrl;
    int PakVersion = 0;
    std::string EditorTutorialUrl, QQ, ModCreaterUrl;

    // Lines may be missing at the end. False, with nothing changed, when a number's line holds none.
    bool LoadConfig(const std::string& text);
};
DESCRIBE(VersionInfo, VersionCode, VersionBundle, Size, Name, APKPath, PackageName, IsDebugMode, DefaultMode, ModUrl,
         EditorUrl, PakVersion, EditorTutorialUrl, QQ, ModCreaterUrl, LoadConfig)
