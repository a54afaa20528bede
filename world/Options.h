#pragma once
#include "engine/Describe.h"

// The player's options, in the order of their panel: the field and its writer, which scripts find in GamePublic, the
// key of the preferences, what holds at first, the panel's words. A row here is all that an option needs.
#define EACH_OPTION(OPTION) \
    OPTION(IsAutoSave, SetIsAutoSave, "IsAutoSave", true, "自动存档", "岁首与战前各存一次") \
    OPTION(IsShowScene, SetIsScene, "IsShowScene", true, "历史事件", "史事到时自会发生") \
    OPTION(IsHelper, SetIsHelper, "IsHelper", true, "城中自动补兵", "预备兵自行补入各将麾下") \
    OPTION(IsGeneralStatus, SetIsGeneralStatus, "IsGeneralStatus", true, "武将怨言提醒", "将有离心，岁首来报") \
    OPTION(IsLevelUp, SetIsLevelUp, "IsLevelUp", true, "武将升级", "积功升级，能力渐长") \
    OPTION(IsWorldMapSpeedUp, SetWorldMapSpeedUp, "WorldMapSpeedUp", false, "地图加速", "岁月与行军快一倍") \
    OPTION(IsAskedForHelp, SetIsAskedForHelp, "IsAskedForHelp", true, "告急时暂停", "守军难敌而援军赶得上时") \
    OPTION(IsBattleSkip, SetIsBattleSkip, "IsBattleSkip", true, "战前可略过", "临战可不亲临，只听结果") \
    OPTION(IsAutoFight, SetAutoFight, "AutoFight", false, "自动战斗", "将士自战，不待号令") \
    OPTION(IsSpeedUp, SetSpeedUp, "SpeedUp", false, "战斗加速", "战场快一半") \
    OPTION(IsSeckill, SetIsSeckill, "IsSeckill", true, "一击毙敌", "强将偶能一招取敌性命") \
    OPTION(IsIntellect, SetIsIntellect, "IsIntellect", false, "必杀技只比智力", "不看武力高下") \
    OPTION(IsAddGeneral, SetIsAddGeneral, "IsAddGeneral", false, "敌方增援", "中、难时守城添禁卫") \
    OPTION(IsSoldier, SetIsSoldier, "IsSoldier", false, "士兵强化", "军师之谋令士卒更强") \
    OPTION(IsSoldierHalf, SetSoldierHalf, "SoldierHalf", false, "出战兵力减半", "双方皆减，战斗更快") \
    OPTION(IsSoldierDouble, SetIsSoldierDouble, "IsSoldierDouble", false, "带兵上限加倍", "每将至多二百人") \
    OPTION(IsShowFilm, SetIsShowFilm, "IsShowFilm", true, "片头", "每次启动时放映，按任意键略过")

#define OPTION_MEMBERS(name, writer, key, atFirst, ...) \
    bool name = atFirst; \
    void writer(bool on) { \
        Set(&Options::name, key, on); \
    }
#define OPTION_ROW(name, writer, key, atFirst, label, note) {&Options::name, &Options::writer, key, label, note},
#define AND_OPTION(name, writer, ...) , name, writer

// A part of GamePublic. Assigning holds until the next MOD is opened; the writers also save, but not for a script.
class Options {
public:
    static Options& Current();

    EACH_OPTION(OPTION_MEMBERS)

    enum : int { Easy, Medium, Hard };
    int Difficulty() const { return m_difficulty; }
    void SetDifficulty(int difficulty);

    // From the preferences.
    void ReadOptions();

private:
    void Set(bool Options::*option, const char* key, bool on);

    int m_difficulty = Easy;
};
DESCRIBE(Options, Difficulty EACH_OPTION(AND_OPTION))

struct Option {
    bool Options::*isOn;
    void (Options::*set)(bool);
    const char *key, *label, *note;
};
inline constexpr Option AllOptions[] = {EACH_OPTION(OPTION_ROW)};
