/*
 * Compares the lists of the registry with what the generals' own records say. The pass over
 * forces, cities and armies notes for each name the lists that hold it. The pass over generals
 * then compares these with the lists that his status, king, city and captor call for, so it must
 * come last. Faults are gathered as text and do not stop the run.
 */
#include "world/Invariants.h"

#include "engine/Log.h"
#include "world/DataManager.h"

#include <fmt/format.h>

namespace {

class Inspection {
public:
    // Forces are noted before cities and armies, and DueListings names them in the same order,
    // since the two lists are compared place by place. The notes and faults are not cleared, so an
    // Inspection is good for one run.
    std::vector<std::string> Run() {
        for (const auto& [key, king] : m_registry.Kings) Inspect(key, *king);
        for (const auto& [key, city] : m_registry.Citys) Inspect(key, *city);
        for (const ArmyPtr& army : m_registry.Armys)
            if (army->IsInPlay()) Inspect(*army);
        for (const auto& [key, general] : m_registry.Generals) Inspect(key, *general);
        return m_faults;
    }

private:
    // Where a general stands in the lists, or should: "force X", "city Y", "army of X", "prison cart of X".
    using Listings = std::vector<std::string>;

    void Require(bool holds, const std::string& who, std::string_view otherwise) {
        if (!holds) m_faults.push_back(fmt::format("{}: {}", who, otherwise));
    }

    void Note(const Names& generals, const std::string& list) {
        // A name that stands twice in a list is noted twice, and so fails the later comparison.
        for (const std::string& name : generals) {
            Require(m_registry.Generals.Contains(name), list, "lists the unknown " + name);
            m_listings[name].push_back(list);
        }
    }

    void RequireForces(const std::string& who, const Names& forces) {
        for (const std::string& name : forces)
            Require(m_registry.Kings.Contains(name), who, "names the dead force " + name);
    }

    void RequireOfficers(const std::string& who, const auto& post) {
        Require(Holds(post.Generals, post.Major) && Holds(post.Generals, post.Wise), who,
                "its commander or strategist is not there");
    }

    void Inspect(const std::string& key, const KingInfo& king) {
        const std::string who = "force " + key;
        Require(king.Name == key && king.Active, who, "is misfiled or inactive");
        Note(king.Generals, who);
        for (const std::string& name : king.Citys) {
            const CityPtr city = m_registry.Citys.ValueOr(name);
            Require(city && city->King() == key, who, "lists the foreign city " + name);
        }
        RequireForces(who, king.Alliance);
        RequireForces(who, king.Enemy);
        RequireForces(who, king.Closeness.Keys());
        Require(king.Alliance.size() == king.AllianceTime.size(), who, "its alliances and their times differ");
        // The bandits need no ruler, so the last two rules are not for them.
        if (key == KingInfo::Bandits()) return;
        const GeneralPtr ruler = m_registry.Generals.ValueOr(key);
        Require(ruler && ruler->IsRuler(), who, "has no ruler");
        // A captured ruler is missing from the list of his own force, which is allowed; one who is
        // listed must stand first.
        Require(!Holds(king.Generals, key) || king.Generals.front() == key, who, "its ruler is not first");
    }

    void Inspect(const std::string& key, const CityInfo& city) {
        const std::string who = "city " + key;
        Require(city.Name == key, who, "is misfiled");
        Note(city.Generals, who);
        // A city without an owner needs no commander or strategist; an owned one with nobody in it
        // fails.
        if (city.King().empty()) return;
        const KingPtr owner = m_registry.GetKingInfo(city.King());
        Require(owner && std::ranges::count(owner->Citys, key) == 1, who, "is not listed once by its owner");
        RequireOfficers(who, city);
    }

    void Inspect(const ArmyInfo& army) {
        const std::string who = "army of " + army.King;
        RequireForces(who, {army.King});
        Note(army.Generals, who);
        Note(army.Prisons, "prison cart of " + army.King);
        RequireOfficers(who, army);
        Require(army.Generals.empty() || army.Generals.front() == army.Major, who, "its commander is not first");
        Require(army.State >= ArmyInfo::Standing && army.State < ArmyInfo::Removed, who, "is in no state");
        // Catches coordinates that are infinite or not a number.
        Require(std::isfinite(army.Position.Length()), who, "is nowhere");
        for (const std::string& city : {army.CityFrom, army.CityTo})
            Require(city.empty() || m_registry.Citys.Contains(city), who, "names the unknown city " + city);
    }

    void Inspect(const std::string& key, const GeneralInfo& general) {
        const std::string who = "general " + key;
        Require(general.Name == key, who, "is misfiled");
        const Listings listed = m_listings.ValueOr(key), due = DueListings(general);
        Require(listed == due, who,
                fmt::format("is listed in [{}] instead of [{}]", fmt::join(listed, ", "), fmt::join(due, ", ")));
        if (!general.IsServing())
            return Require(general.King().empty() && general.Prisoner().empty(), who, "has a king but does not serve");
        // Whoever holds him must own the city where he is: when a general of X is Y's prisoner in
        // city Z, Z must be Y's. X must still be a living force as well.
        const std::string& master = general.Prisoner().empty() ? general.King() : general.Prisoner();
        RequireForces(who, {general.King(), master});
        const CityPtr city = m_registry.Citys.ValueOr(general.City());
        Require(general.City().empty() || (city && city->King() == master), who,
                "is in a city that is not " + master + "'s");
    }

    // A general of X is due in "force X" and "city Z", or on the march in "force X" and "army of
    // X". As a prisoner of Y he is in neither: on the march he is due in "prison cart of Y", and
    // in a city nowhere.
    static Listings DueListings(const GeneralInfo& general) {
        if (!general.IsServing()) return {};
        const bool marches = general.City().empty();
        if (general.Prisoner().empty())
            return {"force " + general.King(), marches ? "army of " + general.King() : "city " + general.City()};
        return marches ? Listings{"prison cart of " + general.Prisoner()} : Listings{};
    }

    const DataManager& m_registry = DataManager::Instance();
    OrderedMap<std::string, Listings> m_listings;
    std::vector<std::string> m_faults;
};

} // namespace

std::vector<std::string> CheckInvariants() {
    return Inspection().Run();
}

void WorldInspector::Inspect(const char* moment) const {
    if (!IsOn) return;
    for (const std::string& fault : CheckInvariants()) Log::Error(fmt::format("{}: {}", moment, fault));
}
