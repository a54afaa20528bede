/*
 * Declares one row type per kind of model; the fields are all plain text, and the animation
 * strings are not parsed here. DESCRIBE hands a row's fields to generic code such as ColumnsOf,
 * KEYED makes Sequence the key, and WHEN_MISSING holds the start of the message for a key that is
 * not found. A new clip therefore has to go both into the struct and into its DESCRIBE, or its
 * field stays empty.
 */
#pragma once
#include "config/Table.h"

// Rows of Config/dm02/Things_*: what is animated frame by frame. Directory holds the pictures, and the columns after it
// are animation strings (AnimationComponent.h). The columns between the key and Directory are only carried.

// An army on the world map.
struct DataThingsTroop {
    // FLAGS is in capitals here and in DataThingsFlags but Flags in the other rows; DESCRIBE
    // passes the names on as they are spelled.
    std::string Sequence, Type, Space, FLAGS, Process, Directory;
    std::string Wait, Walk, Win, Lose;
};
DESCRIBE(DataThingsTroop, Sequence, Type, Space, FLAGS, Process, Directory, Wait, Walk, Win, Lose)
KEYED(DataThingsTroop, Sequence, "model")
WHEN_MISSING(DataThingsTroop, "大地图部队ID不存在! key: ")

struct DataThingsFlags {
    std::string Sequence, Type, Space, FLAGS, Process, Directory;
    std::string Wait;
};
DESCRIBE(DataThingsFlags, Sequence, Type, Space, FLAGS, Process, Directory, Wait)
KEYED(DataThingsFlags, Sequence, "flag")
WHEN_MISSING(DataThingsFlags, "旗帜ID不存在! key: ")

struct DataThingsSoldier {
    std::string Sequence, Type, Space, Flags, Process, Directory;
    std::string Wait, Walk, Attack, Win, Defense, Death, Pain;
};
DESCRIBE(DataThingsSoldier, Sequence, Type, Space, Flags, Process, Directory, Wait, Walk, Attack, Win, Defense, Death,
         Pain)
KEYED(DataThingsSoldier, Sequence, "model")
WHEN_MISSING(DataThingsSoldier, "士兵模型ID不存在! key: ")

struct DataThingsDeadHorse {
    // Only this row type and DataThingsThrownWeapon have Life.
    std::string Sequence, Type, Space, Life, Flags, Process, Directory;
    std::string Wait, Walk;
};
DESCRIBE(DataThingsDeadHorse, Sequence, Type, Space, Life, Flags, Process, Directory, Wait, Walk)
KEYED(DataThingsDeadHorse, Sequence, "model")
WHEN_MISSING(DataThingsDeadHorse, "士兵马匹ID不存在! key: ")

struct DataThingsThrownWeapon {
    std::string Sequence, Type, Space, Life, Flags, Process, Directory;
    std::string Wait, Death;
};
DESCRIBE(DataThingsThrownWeapon, Sequence, Type, Space, Life, Flags, Process, Directory, Wait, Death)
KEYED(DataThingsThrownWeapon, Sequence, "model")
WHEN_MISSING(DataThingsThrownWeapon, "远程武器模型不存在! key: ")

struct DataThingsGeneral {
    std::string Sequence, Type, Space, Flags, Process, Directory;
    // First to Death are the same 19 names as in DataThingsWeapon; Win comes on top and has no
    // counterpart there.
    std::string First, Wait, Walk, Attack, Attack2, Attack3, Attack4, Attack5, Attack6, Attack7, Attack8, Spell1,
        Spell2, Shot1, Shot2, Shot3, Defense, Pain, Death, Win;
};
DESCRIBE(DataThingsGeneral, Sequence, Type, Space, Flags, Process, Directory, First, Wait, Walk, Attack, Attack2,
         Attack3, Attack4, Attack5, Attack6, Attack7, Attack8, Spell1, Spell2, Shot1, Shot2, Shot3, Defense, Pain,
         Death, Win)
KEYED(DataThingsGeneral, Sequence, "model")
WHEN_MISSING(DataThingsGeneral, "武将模型ID不存在! key: ")

struct DataThingsWeapon {
    // DataThingsHorse inherits these fields, so a column added here belongs to both tables.
    std::string Sequence, Type, Space, Flags, Process, Directory;
    std::string First, Wait, Walk, Attack, Attack2, Attack3, Attack4, Attack5, Attack6, Attack7, Attack8, Spell1,
        Spell2, Shot1, Shot2, Shot3, Defense, Pain, Death;
};
DESCRIBE(DataThingsWeapon, Sequence, Type, Space, Flags, Process, Directory, First, Wait, Walk, Attack, Attack2,
         Attack3, Attack4, Attack5, Attack6, Attack7, Attack8, Spell1, Spell2, Shot1, Shot2, Shot3, Defense, Pain,
         Death)
KEYED(DataThingsWeapon, Sequence, "model")
WHEN_MISSING(DataThingsWeapon, "武器模型ID不存在! key: ")

struct DataThingsHorse : DataThingsWeapon {};
// Fields and key come from the base, so neither is declared again. The type of its own lets a
// horse have another message than a weapon.
WHEN_MISSING(DataThingsHorse, "战马名字不存在! key: ")

struct DataThingsMagic {
    std::string Sequence, Type, Space, Flags, Process, Directory;
    std::string Wait;
};
DESCRIBE(DataThingsMagic, Sequence, Type, Space, Flags, Process, Directory, Wait)
KEYED(DataThingsMagic, Sequence, "model")
WHEN_MISSING(DataThingsMagic, "魔法模型不存在! key: ")

struct DataThingsScene : DataThingsMagic {};
// With a type apart from DataThingsMagic, a missing scene reads differently in the log from a
// missing magic model.
WHEN_MISSING(DataThingsScene, "场景ID不存在! key: ")
