/*
 * Decides by a script hook which generals fight, and what becomes of the others. MusterSides sets
 * IsActive and fills war.Behind before the fighting; OverrunLosers reads that list once the result
 * is known.
 */
#include "campaign/rules/Wounded.h"

#include "battle/rules/WarHandover.h"
#include "campaign/rules/Duels.h"
#include "core/script/LuaFunctionHelper.h"
#include "world/GamePublic.h"
#include "world/Victory.h"

namespace {

constexpr const char* RidesOutHook = "WarState.RidesOut";

bool RidesOut(const std::string& general) {
    const std::optional<Values> answer = LuaFunctionHelper::CallFunction(RidesOutHook, {general});
    // No answer, or an empty one, lets him ride.
    return !answer || answer->empty() || bool(answer->front());
}

} // namespace

Names WhoRidesOut(const Names& generals) {
    if (generals.empty() || !LuaFunctionHelper::HasFunction(RidesOutHook)) return generals;
    Names fit;
    std::ranges::copy_if(generals, std::back_inserter(fit), &RidesOut);
    if (!fit.empty()) return fit;
    // Somebody has to fight, so the strongest goes although the hook refused him. The early return
    // guarantees that the list isn't empty.
    return {*std::ranges::max_element(generals, {}, [](const std::string& name) { return DuelPower(General(name)); })};
}

void MusterSides(WarHandover& war) {
    for (Side side : BothSides) {
        const Names* names = war.GetGenerals(side);
        if (!names) continue;
        const Names fit = WhoRidesOut(*names);
        for (const std::string& name : *names) {
            General(name).IsActive = Holds(fit, name);
            // Adds to Behind without clearing it, so a second muster of the same war would list
            // them twice.
            if (!Holds(fit, name)) war.Behind[side].push_back(name);
        }
    }
}

void Overrun(const Names& behind, const GeneralInfo& victor) {
    // Gods take no prisoners, and those left behind stay untouched.
    if (GamePublic::Instance().IsGod(victor.King())) return;
    for (const std::string& name : behind) FleeOrBeTaken(General(name), EscapeChance(General(name)), victor);
}

void OverrunLosers(const WarHandover& war) {
    // Any result but Win counts as the right side's loss, so this belongs after the decision.
    const Side loser = war.WarResult == WarHandover::Win ? Side::Left : Side::Right;
    const std::vector<GeneralPtr> victors = GeneralsOf(war, Other(loser));
    if (!victors.empty()) Overrun(war.Behind[loser], *victors.front());
}
