#pragma once
#include "config/Table.h"

// Rows of Config/Extend/ about special attacks, hidden skills and combined magic. Columns that end in "Name" beside a
// list of ids are for readers of the file.

// A special attack in melee.
struct XMLDataMagicExtend {
    int Sequence = 0;
    std::string Name;
    int Attack = 0;    // damage dealt or points restored
    int Attrib = 0;    // 0 hurts, 1 hits a region, 2 heals, 3 restores magic, 4 hurts and heals, 5 drains and heals
    int Direction = 0; // mirrored for the right side (1) or the left (2)
    int Format = 0;    // 1: built like a magic's animation
    int Scale = 0;     // tenths
    std::string Offset;
    Naming<Targets::Animation, int> Release, Fly, Hit; // 0 skips the stage
};
DESCRIBE(XMLDataMagicExtend, Sequence, Name, Attack, Attrib, Direction, Format, Scale, Offset, Release, Fly, Hit)
KEYED(XMLDataMagicExtend, Sequence, "special attack")

struct XMLDataMagicExtendAnimConfig {
    int ID = 0;
    std::string Name, Directory, Anim;
};
DESCRIBE(XMLDataMagicExtendAnimConfig, ID, Name, Directory, Anim)
KEYED(XMLDataMagicExtendAnimConfig, ID, "animation")

// The special attacks of a general, or of whoever carries an item.
struct XMLDataGeneralMagicExtend {
    Naming<Targets::Owner> Name;
    std::vector<std::string> MagicName;
    Naming<Targets::Attack, std::vector<int>> Magic; // 0 is skipped
};
DESCRIBE(XMLDataGeneralMagicExtend, Name, MagicName, Magic)
KEYED(XMLDataGeneralMagicExtend, Name, "owner")
using XMLDataObjectMagicExtend = XMLDataGeneralMagicExtend;

// The hidden skills of a general, or of whoever carries an item.
struct XMLDataGeneralHiddenAttributes {
    Naming<Targets::Owner> Name;
    std::vector<std::string> WiseName;
    Naming<Targets::Wise, std::vector<std::string>> Wise;
    std::vector<int> Chance; // percent; after loading, one for each of Wise
};
DESCRIBE(XMLDataGeneralHiddenAttributes, Name, WiseName, Wise, Chance)
KEYED(XMLDataGeneralHiddenAttributes, Name, "owner")
using XMLDataObjectHiddenAttributes = XMLDataGeneralHiddenAttributes;

// Magics that a general gains with this aide at his side.
struct XMLDataAideGroup {
    int ID = 0;
    Naming<Targets::General> Major, Aide;
    Naming<Targets::Magic, std::vector<int>> Skill; // 0 is skipped
    std::vector<std::string> SkillName;
};
DESCRIBE(XMLDataAideGroup, ID, Major, Aide, Skill, SkillName)
KEYED(XMLDataAideGroup, ID, "pair")

struct XMLDataMagicGroup {
    Naming<Targets::Magic> Sequence;
    std::string Name;
    Naming<Targets::Magic, std::vector<std::string>> Group; // the first three are cast
};
DESCRIBE(XMLDataMagicGroup, Sequence, Name, Group)
KEYED(XMLDataMagicGroup, Sequence, "combination")

// Which effect a magic's SCRIPT starts.
struct XMLDataMagicEffect {
    std::string SCRIPT, Class;
    int m_level = 0;   // from 0
    int m_range = 0;   // units; of Magic102
    std::string Light; // that it throws on the field: "#FFB27A"
};
DESCRIBE(XMLDataMagicEffect, SCRIPT, Class, m_level, m_range, Light)
KEYED(XMLDataMagicEffect, SCRIPT, "effect")

// The picture that shows when a general leads a charge.
struct XMLDataAssaultCG {
    Naming<Targets::General> Name;
    int FullScreen = 0;
    int Position = 0; // 1 left, 2 right, 0 the side of the general
    int Frame = 0;
    std::string Shape;
};
DESCRIBE(XMLDataAssaultCG, Name, FullScreen, Position, Frame, Shape)
KEYED(XMLDataAssaultCG, Name, "general")

struct XMLDataWiseDescription {
    Naming<Targets::Wise> Sequence;
    std::string Description;
};
DESCRIBE(XMLDataWiseDescription, Sequence, Description)
KEYED(XMLDataWiseDescription, Sequence, "skill")
