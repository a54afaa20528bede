#pragma once
#include "config/Table.h"

// Rows of Config/Extend/ about generals and their bodies. In these files a list is a run of child elements.

struct XMLDataGeneralLevelUp {
    Naming<Targets::General> Name;
    int HP = 0, MP = 0, Strength = 0, Intellect = 0; // tenths of a point a level
};
DESCRIBE(XMLDataGeneralLevelUp, Name, HP, MP, Strength, Intellect)
KEYED(XMLDataGeneralLevelUp, Name, "general")

// A title. A general gets the first one that he qualifies for.
struct XMLDataGeneralPromotion {
    std::string Title;
    int City = 0, Level = 0, Strength = 0, Intellect = 0; // the least that king and general must have
    Naming<Targets::Wise, std::vector<std::string>> Wise; // skills that come with it
    std::vector<std::string> WiseName;                    // for readers of the file
    Naming<Targets::Attack, int> MagicExtend;             // 0 for none
    std::string MagicExtendName;
};
DESCRIBE(XMLDataGeneralPromotion, Title, City, Level, Strength, Intellect, Wise, WiseName, MagicExtend, MagicExtendName)
KEYED(XMLDataGeneralPromotion, Title, "title")

// A body on the battlefield.
struct XMLDataGeneralType {
    int Type = 0;
    int Boss = 0, Woman = 0; // 1 for yes
    std::string RushSound, YieldSound, VictorySound, DeathSound;
    std::string Spine, Idle, Run, AttackFront, AttackBack, Hit, Spell, SpellArrow, Dead; // the figure and its clips
};
DESCRIBE(XMLDataGeneralType, Type, Boss, Woman, RushSound, YieldSound, VictorySound, DeathSound, Spine, Idle, Run,
         AttackFront, AttackBack, Hit, Spell, SpellArrow, Dead)
KEYED(XMLDataGeneralType, Type, "body")

struct XMLDataHorseSpine {
    Naming<Targets::Item> Name;
    std::string Path;
};
DESCRIBE(XMLDataHorseSpine, Name, Path)
KEYED(XMLDataHorseSpine, Name, "horse")

struct XMLDataWeaponSpine {
    Naming<Targets::Item> Name;
    std::string Path, Skin;
};
DESCRIBE(XMLDataWeaponSpine, Name, Path, Skin)
KEYED(XMLDataWeaponSpine, Name, "weapon")

struct XMLDataGeneralSpeech {
    Naming<Targets::General> Name;
    std::string Speech; // the sound of his own battle cry
};
DESCRIBE(XMLDataGeneralSpeech, Name, Speech)
KEYED(XMLDataGeneralSpeech, Name, "general")

struct XMLDataGeneralFace {
    Naming<Targets::General> Name;
    std::vector<int> Year;
    std::vector<std::string> Face; // each from its year on
};
DESCRIBE(XMLDataGeneralFace, Name, Year, Face)
KEYED(XMLDataGeneralFace, Name, "general")

struct XMLDataGeneralFaceAnim {
    Naming<Targets::General> Name;
    std::string Directory, Wait;
};
DESCRIBE(XMLDataGeneralFaceAnim, Name, Directory, Wait)
KEYED(XMLDataGeneralFaceAnim, Name, "general")

// A face that the record editor offers.
struct XMLDataGeneralNewFace {
    std::string Face;
};
DESCRIBE(XMLDataGeneralNewFace, Face)
KEYED(XMLDataGeneralNewFace, Face, "face")

// Left out of the lists to pick from.
struct XMLDataNoSelectGeneral {
    Naming<Targets::General> Name;
};
DESCRIBE(XMLDataNoSelectGeneral, Name)
KEYED(XMLDataNoSelectGeneral, Name, "name")

using XMLDataNoSelectKing = XMLDataNoSelectGeneral;
