#pragma once
#include "config/CampaignRows.h"

// How a field is edited: the column Select of ConfigPropertyDescription.
enum class EditType {
    None, // free text
    Config,
    Lua,
    Selection,
    KingName,
    KingFlag,
    CityName,
    GeneralName,
    GeneralFace,
    Weapon,
    Horse,
    Thing,
    BattleArray,
    UseBattleArray,
    Force,
    UseForce,
    GeneralType,
    GeneralSkill,
    GeneralWiseSkill,
    WiseName,
    MagicExtendName,
    AssaultCG,
    Num,
    MagicGroup,
    ObjectIcon,
    ObjectModelID,
    Anination,
    CityIcon,
    ObjectMagicID,
    ObjectForceID,
    ObjectBattleID,
    NoEdit = 1000,
};

using FieldDescription = XMLDataConfigPropertyDescription;

inline EditType TypeOf(const FieldDescription& description) {
    return EditType(std::max(description.Select, 0));
}

// What lists of choices show for the empty text.
inline const std::string NoValue = "空";
