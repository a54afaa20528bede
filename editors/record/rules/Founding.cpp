/*
 * Adds new forces and generals to the campaign in play. A plan and a name are checked, a general
 * is cloned from one in the campaign or copied from a template, and he is then enlisted or
 * enthroned. Every refusal comes before the first change to the registry, so a refused call adds
 * nothing. Founding a force also makes its ruler the current king.
 */
#include "editors/record/rules/Founding.h"

#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "engine/Strings.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"

using Founding::Plan;

namespace {

// Lengths count characters, not bytes. The refusal text spells these limits out, so change both
// together.
constexpr size_t ShortestName = 2, LongestName = 6;
constexpr int LastFlag = 999;
constexpr const char *NoFigure = "请选择模型！", *NobodyToTakeAfter = "存档里面没有可以参照的武将！";

// None when the campaign has nobody to take after.
GeneralPtr DrawGeneral(const std::string& name, int type) {
    const DataManager& registry = DataManager::Instance();
    Names sources = registry.GetCheakerGeneralRandomList();
    // The second list serves only when the first is empty; if both are, the null result becomes a
    // refusal in the callers.
    if (sources.empty()) sources = registry.GetCheakerGeneralList();
    if (sources.empty()) return nullptr;
    const auto general = std::make_shared<GeneralInfo>();
    general->Clone(Random::Rules().Pick(sources));
    // Name and type are set after Clone, so that nothing copied from the source can replace them.
    general->Name = name;
    general->Type = type;
    return general;
}

// A template may remember the king, the city and the captor of another campaign.
GeneralPtr CopyWithoutTies(const GeneralInfo& pattern) {
    const auto general = std::make_shared<GeneralInfo>(pattern);
    // Provisional, as Enlist sets the status again from the plan, along with king and city.
    general->Status = GeneralStatus::Serving;
    general->ThroneName = general->FormerName = "";
    general->SetKing("");
    general->SetPrisoner("");
    general->SetCity("");
    return general;
}

void Enlist(const GeneralPtr& general, const Plan& plan) {
    general->Status = plan.isHidden ? GeneralStatus::Absent : GeneralStatus::Serving;
    general->SetKing(plan.king);
    general->SetCity(plan.city);
    // Registered under his name, and only once status, king and city are set.
    DataManager::Instance().SetGeneralInfo(general->Name, general);
}

void Enthrone(const GeneralPtr& ruler, const Plan& plan) {
    // The force has to exist before ChangeSides looks it up, and the ruler has to be enlisted
    // before the camera can find him, so the order matters.
    DataManager::Instance().AddForce(ruler->Name, plan.flag);
    CityInfo& seat = City(plan.city);
    seat.SetKing(ruler->Name);
    seat.Major = seat.Wise = ruler->Name;
    // A fresh plan with the ruler as his own king; the king and isHidden of the caller's plan play
    // no part in founding a force.
    Enlist(ruler, {.king = ruler->Name, .city = plan.city});
    Founding::ChangeSides(ruler->Name);
}

// Where the ruler is; for a captive, where the first of his men is.
std::optional<Vec3> PlaceOf(const KingInfo& force) {
    if (force.Generals.empty()) return std::nullopt;
    const GeneralInfo& leader = General(force.Generals.front());
    // A city goes before an army. If the leader has neither, or the force has no generals, there
    // is no place to show.
    if (!leader.City().empty()) return City(leader.City()).Pos;
    const ArmyPtr army = DataManager::Instance().FindArmyOf(leader.Name);
    return army ? std::optional(army->Position) : std::nullopt;
}

} // namespace

void Founding::ChangeSides(const std::string& king) {
    World& world = World::Current();
    world.CurrentKing = king;
    // The king changes in any case; without a place the camera just stays where it was.
    if (const auto place = PlaceOf(King(king))) world.CameraOffset = Utility::GetMapPosition(*place);
}

Names Founding::EmptyCities() {
    Names empty;
    // Cities that are hidden, have a Rate of 2 or less or are marked by CheckIsFuben aren't
    // offered, even if nobody owns them.
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if (city->King().empty() && city->Rate > 2 && !city->IsHide && !GamePublic::Instance().CheckIsFuben(name))
            empty.push_back(name);
    return empty;
}

Names Founding::Flags() {
    Names flags;
    // Stops at the first gap: with keys 1, 2 and 4 the result is 1 and 2. LastFlag merely bounds
    // the count.
    for (int flag = 1; flag <= LastFlag && LuaDataManager::ThingsFlags.Contains(std::to_string(flag)); ++flag)
        flags.push_back(std::to_string(flag));
    return flags;
}

Outcome Founding::CheckIsGeneralNameUsable(const std::string& name) {
    if (const size_t length = ToCharacters(name).size(); length < ShortestName || length > LongestName)
        return Outcome::Refused("名字长度为2到6个字之间！");
    // The bandits are a king without a general, and guards are left out of saved games.
    const DataManager& registry = DataManager::Instance();
    if (registry.Generals.Contains(name) || registry.Kings.Contains(name) || Utility::IsNamedAsGuard(name))
        return Outcome::Refused("存档里面已经存在该武将的名字, 请重新创建！");
    return Utility::IsFreeOfSeparators(name) ? Outcome{} : Outcome::Refused("名字里不能有逗号或竖线！");
}

Outcome Founding::CheckForcePlan(const Plan& plan) {
    // Checked against the cities that are empty now, so one that has found an owner since it was
    // offered is refused.
    if (!Holds(EmptyCities(), plan.city)) return Outcome::Refused("请选择君主所在城市！");
    // Flag 0 means that none was chosen.
    return plan.flag ? Outcome{} : Outcome::Refused("请选择旗帜！");
}

Outcome Founding::CheckGeneralPlan(const Plan& plan) {
    const KingPtr force = DataManager::Instance().GetKingInfo(plan.king);
    if (!force) return Outcome::Refused("请选择所属君主!");
    // The city must belong to the chosen king, so a city left over from an earlier choice of king
    // is refused.
    return Holds(force->Citys, plan.city) ? Outcome{} : Outcome::Refused("请选择城市!");
}

Outcome Founding::CreateKing(const Plan& plan, const std::string& name) {
    if (Outcome planned = CheckForcePlan(plan); !planned) return planned;
    // The type is dereferenced below, so it has to be checked before DrawGeneral.
    if (!plan.type) return Outcome::Refused(NoFigure);
    if (Outcome named = CheckIsGeneralNameUsable(name); !named) return named;
    const GeneralPtr ruler = DrawGeneral(name, *plan.type);
    if (!ruler) return Outcome::Refused(NobodyToTakeAfter);
    Enthrone(ruler, plan);
    return {};
}

Outcome Founding::CreateGeneral(const Plan& plan, const std::string& name) {
    // The first failure is the one reported: here the name comes before the plan, while CreateKing
    // checks the plan first.
    if (Outcome named = CheckIsGeneralNameUsable(name); !named) return named;
    if (Outcome planned = CheckGeneralPlan(plan); !planned) return planned;
    if (!plan.type) return Outcome::Refused(NoFigure);
    const GeneralPtr general = DrawGeneral(name, *plan.type);
    if (!general) return Outcome::Refused(NobodyToTakeAfter);
    Enlist(general, plan);
    return {};
}

Outcome Founding::CreateKingFromTemplate(const Plan& plan, const GeneralInfo& pattern) {
    // No figure is asked for, since the pattern brings its own type; its name is checked like a
    // typed one, so a template can't be used twice while its general is in the campaign.
    if (Outcome planned = CheckForcePlan(plan); !planned) return planned;
    if (Outcome named = CheckIsGeneralNameUsable(pattern.Name); !named) return named;
    Enthrone(CopyWithoutTies(pattern), plan);
    return {};
}

Outcome Founding::CreateGeneralFromTemplate(const Plan& plan, const GeneralInfo& pattern) {
    if (Outcome planned = CheckGeneralPlan(plan); !planned) return planned;
    if (Outcome named = CheckIsGeneralNameUsable(pattern.Name); !named) return named;
    Enlist(CopyWithoutTies(pattern), plan);
    return {};
}
