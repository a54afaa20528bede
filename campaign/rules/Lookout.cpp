/*
 * Compares the goals of the player's attacking armies with how they were at the last look, and
 * words a warning when an attack has become doubtful. LookAhead keeps a snapshot for each such
 * army in the current World, drops those whose army has stopped or turned elsewhere, and replaces
 * one before judging the change, so that nothing is told twice. It returns at the first warning;
 * the armies after it wait for the next call.
 */
#include "campaign/rules/Lookout.h"

#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Parties.h"
#include "config/Language.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

namespace {

// A place as it was when last looked at.
struct Target {
    ArmyPtr army;
    std::string place, holder;
    Names garrison;
    int chance = 0; // percent, to take it
};

struct Lookouts {
    static Lookouts& Instance() { return World::Current().Part<Lookouts>(); }
    std::vector<Target> Targets;
};

bool IsAttack(const ArmyInfo& army) {
    const std::string& player = World::Current().CurrentKing;
    const CityPtr city = DataManager::Instance().Citys.ValueOr(army.CityTo);
    return army.State == ArmyInfo::Marching && army.King == player && city && city->King() != player &&
           !GamePublic::Instance().CheckIsFuben(city->Name);
}

Target LookAt(const ArmyPtr& army) {
    const CityInfo& city = City(army->CityTo);
    // An unheld place counts as certain, without reckoning.
    const int chance = city.King().empty() ? 100 : ChanceToWin(army->Generals, city.Generals);
    return {army, city.Name, city.King(), city.Generals, chance};
}

std::string TellNewcomers(const Names& newcomers, const std::string& place) {
    const std::string others = newcomers.size() == 1 ? "" : fmt::format("等{}将", newcomers.size());
    return Utility::GetLanguageText(newcomers.front()) + others + "已入" + place;
}

// Empty when it is nothing to turn back for.
std::string TellChange(const Target& before, const Target& now) {
    // A fall from 80 to 68 is told; 95 to 80 still leaves enough, and 74 to 70 is too small a
    // loss. A new holder is told at any chance.
    constexpr int SafeFrom = 75, LeastLoss = 10; // percent
    if (now.holder.empty()) return "";
    const std::string place = Utility::GetLanguageText(now.place);
    Names newcomers = now.garrison;
    std::erase_if(newcomers, [&](const std::string& name) { return Holds(before.garrison, name); });
    std::string change;
    if (now.holder != before.holder)
        change = place + "已归" + Utility::GetLanguageText(now.holder);
    else if (!newcomers.empty() && now.chance < SafeFrom && before.chance - now.chance >= LeastLoss)
        change = TellNewcomers(newcomers, place);
    else
        return "";
    return "探马来报：" + change + "。" + Utility::GetLanguageText(now.army->Major) + "部此去" +
           WordOnChance(now.chance) + "。";
}

} // namespace

std::optional<Doubt> LookAhead() {
    std::vector<Target>& targets = Lookouts::Instance().Targets;
    std::erase_if(targets, [](const Target& one) { return !IsAttack(*one.army) || one.army->CityTo != one.place; });
    for (const ArmyPtr& army : DataManager::Instance().Armys) {
        if (!IsAttack(*army)) continue;
        const auto known = std::ranges::find(targets, army, &Target::army);
        if (known == targets.end()) {
            // The first look only sets the measure for later ones.
            targets.push_back(LookAt(army));
            continue;
        }
        const CityInfo& city = City(army->CityTo);
        // Names and holder alone are compared, which spares ChanceToWin in calls where neither has
        // changed.
        if (known->garrison == city.Generals && known->holder == city.King()) continue;
        const Target before = std::exchange(*known, LookAt(army));
        if (std::string line = TellChange(before, *known); !line.empty()) return Doubt{army, std::move(line)};
    }
    return {};
}
