/*
 * Changes a general of the current world as a whole: his face, his figures, his skill lists, or
 * whether he exists at all. Taking after somebody pushes a full copy of the man onto a stack kept
 * under his name in the world, and turning back pops it, provided he still stands where the copy
 * stood. The list of own faces lies outside the general, so these steps keep it in line
 * themselves. Deletion checks first, hands on a ruler's force, takes the man out of his place and
 * only then drops what is stored under his name.
 */
#include "editors/record/rules/GeneralEdits.h"

#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "core/pack/ResourcesManager.h"
#include "world/GeneralNames.h"
#include "world/OwnFaces.h"
#include "world/Succession.h"
#include "world/World.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

// Those who have taken after somebody else, as they were before, the latest last.
struct FormerSelves {
    struct Former {
        GeneralInfo self;
        // Whether his name was in the list of own faces, which a copy of the general alone does
        // not tell.
        bool hadOwnFace;
    };
    static OrderedMap<std::string, std::vector<Former>>& Instance() {
        return World::Current().Part<FormerSelves>().byName;
    }

    OrderedMap<std::string, std::vector<Former>> byName;
};

// One unknown id empties the whole list: with skills 1 and 2 known and 2 and 3 in use, nothing
// stays in use.
void DropUnknownFromUse(GeneralInfo& general) {
    if (!std::ranges::all_of(general.UseSkill, [&](int id) { return Holds(general.Skill, id); }))
        general.UseSkill.clear();
}

// The garrison or the army that he is with, as one of them or as their prisoner.
Names CompanyOf(const GeneralInfo& general) {
    // The city is tried first and the army only when his city is not found; with neither the list
    // is empty.
    const DataManager& registry = DataManager::Instance();
    if (const CityPtr city = registry.Citys.ValueOr(general.City())) return city->Generals;
    const ArmyPtr army = registry.FindArmyOf(general.Name);
    return army ? army->Generals : Names{};
}

void SetKingOver(const std::string& oldKingName) {
    const std::string heir = FindHeir(oldKingName);
    TransferForce(oldKingName, heir.empty() ? KingInfo::Bandits() : heir, Inheritance::Feuds);
}

// A captive ruler may have lost his last follower, or have gone free and masterless with his last keeper.
void EndOrphanedForces() {
    const DataManager& registry = DataManager::Instance();
    for (const std::string& king : registry.Kings.Keys()) {
        const GeneralPtr ruler = registry.Generals.ValueOr(king);
        // The bandits are passed over because they are the ones who receive a force without an
        // heir.
        if (king != KingInfo::Bandits() && (!ruler || !ruler->IsRuler() || King(king).Generals.empty()))
            SetKingOver(king);
    }
}

// The capital saves before it has told what has just happened, so a duel may be waiting.
void CallOffDuelOf(const std::string& name) {
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    if (events.m_soloData.Name1.Value == name || events.m_soloData.Name2.Value == name) events.IsSoloMode = false;
}

// Or a new general of that name would inherit it.
void Forget(const std::string& name) {
    World& world = World::Current();
    world.DataManager.Generals.Remove(name);
    world.ListRelation.Remove(name);
    world.GeneralMustKillMagic.Remove(name);
    world.DicEnchant.Remove(name);
    FormerSelves::Instance().Remove(name);
    for (Names* list : {&world.FuBenGenerals, &world.FuBenCompleteGenerals, &OwnFaces::Instance().Generals})
        std::erase(*list, name);
}

} // namespace

Names GeneralEdits::Search(std::string_view text) {
    Names names = DataManager::Instance().GetCheakerGeneralList();
    if (text.empty()) return names;
    // A plain match of bytes, so case counts. Only a filtered list is sorted.
    std::erase_if(names, [&](const std::string& name) { return name.find(text) == std::string::npos; });
    return Utility::SortByChines(std::move(names));
}

Names GeneralEdits::Faces() {
    Names faces;
    // A face of the table counts only if its picture can be loaded.
    for (const auto& [face, row] : LuaDataManager::GeneralNewFace)
        if (ResourcesManager::Instance().IsResourcesExist("Shape/" + face)) faces.push_back(face);
    if (faces.empty())
        for (const auto& [name, general] : DataManager::Instance().Generals) faces.push_back(general->Face);
    return faces;
}

void GeneralEdits::SetFace(GeneralInfo& general, const std::string& face) {
    general.Face = face;
    // Looks first, so that a name enters the list once however often the face changes.
    if (Names& own = OwnFaces::Instance().Generals; !Holds(own, general.Name)) own.push_back(general.Name);
}

Names GeneralEdits::FamousGenerals() {
    const DataManager& registry = DataManager::Instance();
    Names famous = registry.GetCheakerGeneralRandomList_AD();
    if (!famous.empty()) return famous;
    const Names ordinary = registry.GetCheakerGeneralRandomList();
    // The fallback is everybody who may be edited, less the ordinary ones.
    std::ranges::remove_copy_if(registry.GetCheakerGeneralList(), std::back_inserter(famous),
                                [&](const std::string& name) { return Holds(ordinary, name); });
    return famous;
}

void GeneralEdits::TakeAfterOneOf(GeneralInfo& general, const Names& sources) {
    if (sources.empty()) return;
    // The copy and the flag must be taken before Clone overwrites him.
    FormerSelves::Instance()[general.Name].push_back({general, Holds(OwnFaces::Instance().Generals, general.Name)});
    // Read before Clone and set again after it, so that he does not take over the captivity of the
    // one he copies.
    const std::string captor = general.Prisoner();
    general.Clone(Random::Rules().Pick(sources));
    general.SetPrisoner(captor);
    // The face is already his; the call is there to enter him in the list of own faces.
    SetFace(general, general.Face);
    DropUnknownFromUse(general);
}

bool GeneralEdits::CanTurnBack(const GeneralInfo& general) {
    const auto* formers = FormerSelves::Instance().Find(general.Name);
    if (!formers || formers->empty()) return false;
    const auto placeOf = [](const GeneralInfo& one) {
        return std::tuple(one.Status, one.King(), one.City(), one.Prisoner());
    };
    // Turning back restores the whole record, place included. Had he been copied in one city and
    // since moved to another, the old record would contradict the world, so any difference in
    // these four forbids it.
    return placeOf(formers->back().self) == placeOf(general);
}

void GeneralEdits::TurnBack(GeneralInfo& general) {
    if (!CanTurnBack(general)) return;
    auto& formers = FormerSelves::Instance()[general.Name];
    // Taken after others twice, a man without a face of his own has false in the first copy and
    // true in the second: one step back keeps his name in the list, the next removes it.
    if (!formers.back().hadOwnFace) std::erase(OwnFaces::Instance().Generals, general.Name);
    formers.back().self.Description = std::move(general.Description); // which the player writes himself
    // The move leaves the stored copy hollow, so it has to be popped at once.
    general = std::move(formers.back().self);
    formers.pop_back();
}

void GeneralEdits::SetSkills(GeneralInfo& general, std::vector<int> ids, std::vector<int> levels) {
    general.Skill = std::move(ids);
    general.SkillLevel = std::move(levels);
    // Has to follow the new list, against which it checks.
    DropUnknownFromUse(general);
}

void GeneralEdits::SetWiseSkills(GeneralInfo& general, std::vector<int> ids, std::vector<int> levels) {
    // Must look at the ids before they are moved away. With 4 and 7 given, 9 in use gives way to
    // 4, while 7 would stay. An empty list has no first id, so the value is then left alone.
    if (!ids.empty() && !Holds(ids, general.UseWiseSkill)) general.UseWiseSkill = ids.front();
    general.WiseSkill = std::move(ids);
    general.WiseSkillLevel = std::move(levels);
}

Outcome GeneralEdits::CheckDeletion(const std::string& name) {
    const std::string& player = World::Current().CurrentKing;
    if (name == player) return Outcome::Refused("当前选择的君主不能删除!");
    // These can be only while the player's king is a captive.
    if (King(player).Generals == Names{name}) return Outcome::Refused("当前势力的最后一名武将不能删除！");
    // Equal only if he is the sole one in the list. Where that one is the king himself, the first
    // test has already refused.
    if (CompanyOf(General(player)) == Names{name}) return Outcome::Refused("看守当前君主的最后一名武将不能删除！");
    return {};
}

// The name is a copy because it is still needed after the general, whose own name a caller may
// pass, has left the registry.
Outcome GeneralEdits::Delete(std::string name) {
    if (Outcome allowed = CheckDeletion(name); !allowed) return allowed;
    GeneralInfo& general = General(name);
    // Comes first, while he is still registered and in his place, for the heir is looked up by his
    // name.
    if (general.IsRuler()) SetKingOver(name);
    general.GoFree();
    general.SetCity("");
    general.Status = GeneralStatus::Absent;
    Forget(name);
    CallOffDuelOf(name);
    // Comes last, since only now do the forces show whom his going has left without followers or a
    // keeper.
    EndOrphanedForces();
    return {};
}
