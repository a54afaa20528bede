/*
 * Ends one force and hands over what it held. FindHeir only proposes a name; TransferForce takes
 * the old force out of the registry, founds a new one if the heir has none, corrects the other
 * forces' diplomacy, then moves people and places. The helpers find what to move by comparing
 * names, so the old name must stay unchanged until the last of them has run.
 */
#include "world/Succession.h"

#include "world/ThroneName.h"
#include "world/World.h"

namespace {

const KingInfo& FoundForce(const KingInfo& old, const std::string& heir, Inheritance inheritance) {
    KingInfo& force = DataManager::Instance().AddForce(heir, old.FlagNum);
    force.Select = old.Select;
    force.Type = old.Type;
    force.Index = old.Index;
    if (inheritance >= Inheritance::Feuds) {
        force.Enemy = old.Enemy;
        force.EnemyCity = old.EnemyCity;
        force.Closeness = old.Closeness;
    }
    if (inheritance >= Inheritance::Alliances) {
        force.Alliance = old.Alliance;
        force.AllianceTime = old.AllianceTime;
    }
    return force;
}

// An alliance that the heir has taken over binds the partner too; all else about the old king is forgotten.
void TellOtherForces(const std::string& oldName, const KingInfo* founded) {
    for (const auto& [name, force] : DataManager::Instance().Kings) {
        // The swap must come before the removal below, which would otherwise delete the entry that
        // is to carry the new name.
        if (founded && founded->CheckIsAlliance(name))
            std::replace(force->Alliance.begin(), force->Alliance.end(), oldName, founded->Name);
        while (force->CheckIsAlliance(oldName)) force->RemoveAlliance(oldName);
        std::erase(force->Enemy, oldName);
        force->Closeness.Remove(oldName);
    }
}

void PassPeople(const std::string& oldName, const std::string& heir) {
    for (const auto& [name, general] : DataManager::Instance().Generals) {
        if (general->King() == oldName) general->SetKing(heir);
        if (general->Prisoner() == oldName) general->SetPrisoner(heir);
    }
}

// Its men in others' prisons stay there, as bandits.
void ScatterPeople(const std::string& oldName) {
    for (const auto& [name, general] : DataManager::Instance().Generals) {
        // Frees whomever the old king held, whatever force they serve, and his own men who are in
        // nobody's prison. The branch below is left with those held elsewhere.
        if (general->Prisoner() == oldName || (general->King() == oldName && general->Prisoner().empty()))
            general->GoFree();
        else if (general->King() == oldName)
            general->SetKing(KingInfo::Bandits());
    }
}

void PassPlaces(const std::string& oldName, const std::string& heir) {
    DataManager& registry = DataManager::Instance();
    for (const auto& [name, city] : registry.Citys)
        if (city->King() == oldName) city->SetKing(heir);
    for (const ArmyPtr& army : registry.Armys)
        if (army->IsInPlay() && army->King == oldName) army->King = heir;
}

} // namespace

std::string FindHeir(const std::string& kingName) {
    const auto ability = [](const GeneralPtr& general) { return general->Strength + general->Intellect; };
    GeneralPtr ablest;
    for (const auto& [name, general] : DataManager::Instance().Generals) {
        if (name == kingName || !general->IsServing() || general->King() != kingName || !general->Prisoner().empty())
            continue;
        // A child wins at once, however weak. Otherwise the highest sum of strength and intellect
        // decides, and on a tie the one met first.
        if (general->Blood == kingName) return name;
        if (!ablest || ability(general) > ability(ablest)) ablest = general;
    }
    return ablest ? ablest->Name : "";
}

void TransferForce(std::string kingName, std::string heir, Inheritance inheritance) {
    DataManager& registry = DataManager::Instance();
    const KingPtr old = registry.GetKingInfo(kingName);
    // Both names go through the same lookup, so the test below and the later comparisons use the
    // names that the registry gives.
    for (std::string* name : {&kingName, &heir}) *name = registry.NameOfKing(*name);
    if (!old || heir == kingName) return;

    // First out of the registry: setting its people free must not end it a second time.
    registry.Kings.Remove(kingName);
    old->Active = false;
    old->Generals.clear();
    old->Citys.clear();

    const KingInfo* founded = nullptr;
    if (!heir.empty() && !registry.Kings.Contains(heir)) {
        GeneralInfo& ruler = General(heir);
        // The throne name comes first, since the force is registered under it and the people are
        // then handed to that name.
        TakeThroneName(ruler);
        heir = ruler.Name;
        founded = &FoundForce(*old, heir, inheritance);
    }
    // Passing to a force that already exists counts as a fall too; only a newly founded one, other
    // than the bandits, does not.
    if (!founded || heir == KingInfo::Bandits()) World::Current().HasForceFallen = true;
    TellOtherForces(kingName, founded);
    heir.empty() ? ScatterPeople(kingName) : PassPeople(kingName, heir);
    PassPlaces(kingName, heir);
}
