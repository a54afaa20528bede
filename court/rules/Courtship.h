#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"
#include "world/RelationshipInfo.h"

#include <array>
#include <optional>

// The player's king courts his generals: a quiz and a duel raise their closeness, which is a proposal's chance.
namespace Courtship {

inline constexpr int GiftGold = 500, SkipGold = 50; // the latter for the quiz as for the duel
inline constexpr int LeastLoss = 30, MostLoss = 49; // of closeness, by a test that is failed

// A type without a row is male.
bool IsFemale(int generalType);
// Unmarried, of the other sex, and no kin.
Names Candidates();
// His courtships and marriages, then the candidates whom he has not won yet.
std::vector<RelationshipInfo> List();

struct Question {
    std::string firstHalf, source;
    std::array<std::string, 3> answers;
    int right = 0;

    // Two poems may end alike.
    bool IsRight(int answer) const { return answers.at(answer) == answers[right]; }
};
// None when the MOD has no poems.
std::optional<Question> DrawQuestion();

// In percent; 0 before the first test that is passed.
int ClosenessTo(const std::string& name);

void PassTest(const std::string& name);
void FailTest(const std::string& name);
// Whether it is accepted. A refusal costs closeness.
bool Propose(const std::string& name);
// After an accepted proposal. Done: the king's line; else that of the other.
Outcome Marry(const std::string& name);

} // namespace Courtship
