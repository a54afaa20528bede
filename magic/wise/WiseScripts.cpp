/*
 * Offers the battle's skills to scripts. Each listed flag of WarControl::Wise becomes two fields,
 * one for each side, and Wise021 gets a New that applies the lesson skill at once.
 */
#include "battle/WarControl.h"
#include "core/script/Bind.h"
#include "magic/wise/WiseControl.h"

namespace {

// Flag and side are template arguments, so the lambdas capture nothing and look the flag up anew
// at each access.
template<auto Flag, Side Of> void OfferFlagOf(ScriptBuilder& script, const std::string& name) {
    using Type = std::remove_cvref_t<decltype(WiseFlags().*Flag)>;
    script.Field(
        name.c_str(), [] { return WarControl::Instance().Wise[Of].*Flag; },
        [](Type value) { WarControl::Instance().Wise[Of].*Flag = value; });
}

} // namespace

// IsSurrender becomes the fields IsSurrenderLeft and IsSurrenderRight.
#define OFFER_FLAG(Flags, name) \
    OfferFlagOf<&Flags::name, Side::Left>(script, #name "Left"); \
    OfferFlagOf<&Flags::name, Side::Right>(script, #name "Right");

SCRIPT_CLASS(WiseItemBase)
SCRIPT_CLASS(WiseControl)

SCRIPT_MORE(WiseControl) {
    FOR_EACH(OFFER_FLAG, WiseFlags, IsWiseSkillSuccess, IsHuajieSuccess, IsSurrender, IsBaoHuZhuJiang, IsTaiGongZhen,
             IsArmyChaos, IsBiJinDiJun, IsBaoWeiDiJun, HeZhuDiJun, AddSword, ReduceSword, RetainSword, AddSoldierStrong,
             AddSoldierStrength, IsSealMagic, IsReborn, IsFeignDefeat, IsEasyEscape, IsAddExp, ExpLevel)
    script.Add("LoadConfig", [] {});
}

SCRIPT_MORE(Wise021) {
    script.Add("New", [](Side side, int level) { return WiseItemBase::Apply(WiseSkill::Lesson, side, level); });
}
