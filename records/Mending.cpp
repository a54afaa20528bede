/*
 * Brings kings, armies and generals of the loaded registry into agreement with one another.
 * MendRegistry makes three passes, and each helper corrects one object in place and answers
 * whether it changed anything. Armies come before generals, because a man struck from an army may
 * then stand nowhere, which FindPlace has to find out.
 */
#include "records/Mending.h"

#include "engine/Log.h"
#include "engine/Strings.h"
#include "world/DataManager.h"

#include <fmt/core.h>

namespace {

constexpr size_t MostToldNames = 10;

bool ForgetLostForces(KingInfo& king) {
    const DataManager& registry = DataManager::Instance();
    const auto isLost = [&](const std::string& name) { return !registry.Kings.Contains(name); };
    const auto isUnknown = [&](const std::string& name) { return !registry.Citys.Contains(name); };
    size_t changes = std::erase_if(king.Enemy, isLost) + std::erase_if(king.EnemyCity, isUnknown);
    // Both lists are copied first, since the loop removes from the originals.
    for (const Names& names : {Names(king.Alliance), king.Closeness.Keys()})
        for (const std::string& name : names) {
            if (!isLost(name)) continue;
            king.RemoveAlliance(name);
            king.Closeness.Remove(name);
            ++changes;
        }
    // The times run in parallel to the allies; a missing one becomes 1.
    changes += king.AllianceTime.size() != king.Alliance.size();
    king.AllianceTime.resize(king.Alliance.size(), 1);
    return changes > 0;
}

bool KeepWhatIsThere(ArmyInfo& army) {
    const DataManager& registry = DataManager::Instance();
    const ArmyInfo saved = army;
    std::erase_if(army.Generals, [&](const std::string& name) {
        const GeneralPtr general = registry.Generals.ValueOr(name);
        return !general || !general->IsServing() || general->King() != army.King;
    });
    // Major and Wise are chosen anew, as either may have been among the men just struck.
    army.FindMajorWise();
    if (army.Generals.empty()) army.State = ArmyInfo::Removed;
    for (std::string* city : {&army.CityFrom, &army.CityTo})
        if (!registry.Citys.Contains(*city)) city->clear();
    const auto parts = [](const ArmyInfo& one) {
        return std::tie(one.Generals, one.Major, one.Wise, one.CityFrom, one.CityTo);
    };
    return parts(army) != parts(saved);
}

bool FindPlace(GeneralInfo& general) {
    if (!general.IsServing()) return false;
    const DataManager& registry = DataManager::Instance();
    const KingPtr king = registry.GetKingInfo(general.King());
    const CityPtr city = registry.Citys.ValueOr(general.City());
    // A captive belongs in a city of his captor, others in one of their own king. So a man of A in
    // a city of B stays if B holds him captive; otherwise he moves to A's first city, or goes free
    // if A has none. Without a city he must be in an army.
    const std::string& master = general.Prisoner().empty() ? general.King() : general.Prisoner();
    if (king && (city ? city->King() == master : bool(registry.FindArmyOf(general.Name)))) return false;
    if (king && general.Prisoner().empty() && !king->Citys.empty())
        general.SetCity(king->Citys.front());
    else
        general.GoFree();
    return true;
}

bool LimitLevel(GeneralInfo& general) {
    const int level = std::exchange(general.Level, std::clamp(general.Level, 0, GeneralInfo::m_maxLevel));
    return level != general.Level;
}

} // namespace

void MendRegistry() {
    DataManager& registry = DataManager::Instance();
    Names mended;
    for (const auto& [name, king] : registry.Kings)
        if (ForgetLostForces(*king)) mended.push_back(name);
    for (const ArmyPtr& army : registry.Armys)
        if (KeepWhatIsThere(*army)) mended.push_back(army->King + "的部队");
    for (const auto& [name, general] : registry.Generals) {
        // Both run before the test, so a wrong level doesn't keep a wrong place from being mended,
        // and the name is listed once.
        const bool hadLevel = !LimitLevel(*general), hadPlace = !FindPlace(*general);
        if (!hadLevel || !hadPlace) mended.push_back(name);
    }
    if (mended.empty()) return;
    // Counted before the list is cut: 14 names give ten and the total of 14.
    const std::string count = mended.size() > MostToldNames ? fmt::format("等 {} 处", mended.size()) : "";
    mended.resize(std::min(mended.size(), MostToldNames));
    Log::Error("存档中有前后不符的内容，已经修正：" + Join(mended, "、") + count);
}
