#pragma once

// What strategists' skills have done to one side of a battle. They are set when the two generals are named, and stand
// until the next two are, so the results can read them. Scripts see them on WiseControl, as `IsRebornLeft` and so on.
struct WiseFlags {
    bool IsWiseSkillSuccess = false;
    bool IsHuajieSuccess = false; // it has undone the other side's skills

    // Before the first blow.
    bool IsSurrender = false;     // the other general gives up
    bool IsBaoHuZhuJiang = false; // its men stand in the ring
    bool IsTaiGongZhen = false;   // its men stand in the formation 玄
    bool IsArmyChaos = false;     // the other side's men are scattered
    bool IsBiJinDiJun = false;    // its men begin nearer the enemy
    bool IsBaoWeiDiJun = false;   // its men begin around the other general
    int HeZhuDiJun = 0;           // tenths of the other side's men who flee

    // In the fight.
    float AddSword = 0, ReduceSword = 0; // a second, both added to its sword gauge
    float RetainSword = 0;               // where that gauge begins again after a magic
    int AddSoldierStrong = 0;            // lives and speed of its men
    int AddSoldierStrength = 0;          // their blows
    bool IsSealMagic = false;            // its general cannot cast
    bool IsReborn = false;               // he rises again, once
    bool IsFeignDefeat = false;

    // Afterwards.
    bool IsEasyEscape = false;
    bool IsAddExp = false;
    int ExpLevel = 0;
};
