/*
 * Tracks how close the player's king is to each general he courts, from the first test to the
 * wedding. The records lie in the world's ListRelation under the general's name, and closeness is
 * read and changed through OwnCourtshipOf, so one left by another king counts as none. A passed
 * test opens a record, a failed test or refused proposal lowers it, and Marry needs one to exist.
 */
#include "court/rules/Courtship.h"

#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "court/rules/Player.h"
#include "world/World.h"

#include <fmt/format.h>

namespace {

constexpr int MostDrawsOfPoem = 6;

// An empty Blood is no common descent; without that test all who have none would be siblings.
bool AreKin(const GeneralInfo& one, const GeneralInfo& other) {
    const bool areSiblings = !one.Blood.empty() && one.Blood == other.Blood;
    return areSiblings || one.Blood == other.Name || other.Blood == one.Name;
}

// A general who was captured, serves another king or has married elsewhere drops out of the list,
// while his record stays in the world.
bool IsAtCourt(const RelationshipInfo& relation) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(relation.m_name);
    return relation.m_king == PlayerKing() && general && general->King() == PlayerKing() &&
           general->Prisoner().empty() && (!general->IsMarried || relation.m_marryKing == PlayerKing());
}

// What a former king has won does not count.
RelationPtr OwnCourtshipOf(const std::string& name) {
    const RelationPtr relation = World::Current().ListRelation.ValueOr(name);
    return relation && relation->m_king == PlayerKing() ? relation : nullptr;
}

// Without a courtship this does nothing, so failing the very first test costs nothing. The result
// stays between 0 and FullRelation: 10 less 30 gives 0.
void Change(const std::string& name, int closeness) {
    if (const RelationPtr relation = OwnCourtshipOf(name))
        relation->m_relation = std::clamp(relation->m_relation + closeness, 0, relation->FullRelation);
}

// The sixth draw is kept even if it repeats a poem; otherwise a table of fewer than three poems
// would loop forever.
int DrawPoem(const std::vector<int>& all, const std::vector<int>& picked) {
    int id = Random::Rules().Pick(all);
    for (int draws = 1; draws < MostDrawsOfPoem && Holds(picked, id); ++draws) id = Random::Rules().Pick(all);
    return id;
}

} // namespace

bool Courtship::IsFemale(int generalType) {
    const auto row = LuaDataManager::GeneralType.Get(generalType);
    return row && row->Woman == 1;
}

Names Courtship::Candidates() {
    const GeneralInfo& king = General(PlayerKing());
    Names names = PlayerForce().Generals;
    std::erase_if(names, [&](const std::string& name) {
        const GeneralInfo& general = General(name);
        return general.IsMarried || AreKin(general, king) || IsFemale(general.Type) == IsFemale(king.Type);
    });
    return names;
}

std::vector<RelationshipInfo> Courtship::List() {
    std::vector<RelationshipInfo> list;
    for (const auto& [name, relation] : World::Current().ListRelation)
        if (IsAtCourt(*relation)) list.push_back(*relation);
    // Those with a courtship may be in the list already and would appear twice without the test.
    for (const std::string& name : Candidates())
        if (!OwnCourtshipOf(name)) list.push_back({name, PlayerKing()});
    return list;
}

std::optional<Courtship::Question> Courtship::DrawQuestion() {
    const std::vector<int> all = LuaDataManager::LovePoem.Keys();
    if (all.empty()) return {};

    // The place of the right answer is drawn before the poems; whichever poem falls there then
    // supplies the first half and the source.
    Question question{.right = Random::Rules().Range(0, 3)};
    std::vector<int> picked;
    for (std::string& answer : question.answers) {
        picked.push_back(DrawPoem(all, picked));
        answer = LuaDataManager::LovePoem.At(picked.back()).Down;
    }
    const XMLDataLovePoem& poem = LuaDataManager::LovePoem.At(picked[question.right]);
    question.firstHalf = poem.Up;
    question.source = poem.From;
    return question;
}

int Courtship::ClosenessTo(const std::string& name) {
    const RelationPtr relation = OwnCourtshipOf(name);
    return relation ? relation->m_relation : 0;
}

void Courtship::PassTest(const std::string& name) {
    // The new record replaces one of a former king. Somebody married without a courtship of this
    // king gets none, and Change then finds nothing to raise.
    if (!OwnCourtshipOf(name) && !General(name).IsMarried)
        World::Current().ListRelation.Set(name,
                                          std::make_shared<RelationshipInfo>(RelationshipInfo{name, PlayerKing()}));
    Change(name, Random::Rules().Range(20, 40));
}

void Courtship::FailTest(const std::string& name) {
    Change(name, -Random::Rules().Range(LeastLoss, MostLoss + 1));
}

bool Courtship::Propose(const std::string& name) {
    if (DrawPercent() < ClosenessTo(name)) return true;
    Change(name, -Random::Rules().Range(20, 40));
    return false;
}

Outcome Courtship::Marry(const std::string& name) {
    const RelationPtr relation = OwnCourtshipOf(name);
    // The courtship is tested before the payment, so no gold goes without one.
    if (!relation || !SpendGold(GiftGold)) return Outcome::Refused("礼金不足!");
    relation->m_relation = relation->FullRelation;
    relation->m_marryKing = PlayerKing();
    General(name).IsMarried = General(PlayerKing()).IsMarried = true;
    return {true, fmt::format("求婚成功, {} 与 {} 喜结良缘!", PlayerKing(), name)};
}
