/*
 * Runs a knockout among teams of generals, the player's against those of other kings and sometimes
 * a god's. GetData fills the bracket and notes each general's condition; PrepareMatch then readies
 * the player's next pair, and OnWarResult records his outcome and settles the stage's other pairs
 * by computed duels. The standings are not stored but replayed from the results by GetRound.
 * Release puts the generals back as they were and clears everything.
 */
#include "battle_ui/rules/TournamentManager.h"

#include "battle/Interludes.h"
#include "battle/rules/WarHandover.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/Spoils.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "world/GamePublic.h"

#include <ranges>

namespace {

using Armies = TournamentManager::Armies;

enum PairResult { Undecided, FirstGoesOn, SecondGoesOn };
constexpr int LeastRivals = 2, MostGodDraws = 6;

// Where the pairs of a stage, counted from 0, begin among the results.
int FirstPairOf(int stage) {
    // Each stage has half the pairs of the one before, laid end to end. If there were 8 places,
    // the stages would begin at 0, 4 and 6.
    return TournamentManager::Places - (TournamentManager::Places >> stage);
}

ArmyPtr TeamOf(const std::string& king, Names generals) {
    generals.resize(std::min<size_t>(generals.size(), TournamentManager::Team));
    // The first general leads and advises, so the list must not be empty, and whoever wants the
    // strongest as leader must sort it beforehand.
    const std::string& leader = generals.front();
    return std::make_shared<ArmyInfo>(ArmyInfo{.King = king, .Major = leader, .Wise = leader, .Generals = generals});
}

Armies RivalTeams() {
    const GamePublic& game = GamePublic::Instance();
    Armies teams;
    for (const std::string& king : game.DataManager.GetKingList())
        if (const Names& generals = King(king).Generals;
            king != game.CurrentKing && generals.size() >= TournamentManager::Team)
            teams.push_back(TeamOf(king, TournamentManager::SortByStrength(generals)));
    return teams;
}

// On the hardest level only.
ArmyPtr GodsTeam() {
    const GamePublic& game = GamePublic::Instance();
    if (game.Difficulty() != Options::Hard || game.ListGod.empty()) return nullptr;
    KingPtr god;
    // Draws again while the god has too few generals for a full team. After the last draw a
    // smaller team is accepted, but not an empty one.
    for (int draws = 0; draws < MostGodDraws && (!god || god->Generals.size() < TournamentManager::Team); ++draws)
        god = game.DataManager.GetKingInfo(Random::Rules().Pick(game.ListGod));
    return god && !god->Generals.empty() ? TeamOf(god->Name, god->Generals) : nullptr;
}

// Whether the first of a pair beats the other, if there is one.
bool GoesOn(const Armies& armies, size_t first) {
    // The last of an odd number has no opponent and goes on without a fight; the test comes first
    // so that nothing is read past the end.
    return first + 1 == armies.size() || FightDuels(armies[first]->Generals, armies[first + 1]->Generals);
}

void MakeFresh(GeneralInfo& general) {
    general.SetSoldierCur(0);
    general.SetKnightCur(0);
    general.SetCurHP(general.BaseHP);
    general.SetCurMP(general.BaseMP);
}

} // namespace

TournamentManager& TournamentManager::Instance() {
    return World::Current().Part<TournamentManager>();
}

Names TournamentManager::SortByStrength(Names generals) {
    std::ranges::stable_sort(generals, {}, [](const std::string& name) { return General(name).Strength; });
    // Reversing a stable ascending sort also turns equals round: two men of 90 come out in the
    // opposite of the order in which they came.
    std::ranges::reverse(generals);
    return generals;
}

Names TournamentManager::Favourites() {
    // One place is the player's own. Taking the front of the same yearly order that GetData uses
    // keeps the names to teams that will have a place.
    constexpr size_t Most = 3, SureOfAPlace = Places - 2; // a god may take the last
    Names leaders;
    const Armies teams = DrawRivals();
    for (const ArmyPtr& team : teams | std::views::take(SureOfAPlace)) leaders.push_back(team->Major);
    leaders = SortByStrength(leaders);
    leaders.resize(std::min(leaders.size(), Most));
    return leaders;
}

Armies TournamentManager::DrawRivals() {
    Armies teams = RivalTeams();
    // The order is drawn once and kept for the year, while the teams are built afresh on each call
    // and only sorted into it.
    if (m_order.empty() || m_yearOfOrder != World::Current().CurrentYear) {
        for (ArmyPtr& team : teams) std::swap(team, Random::Rules().Pick(teams));
        m_order.clear();
        for (const ArmyPtr& team : teams) m_order.push_back(team->King);
        m_yearOfOrder = World::Current().CurrentYear;
    }
    // A king who is not in the kept order compares as its end, and so comes after all who are.
    std::ranges::stable_sort(teams, {}, [this](const ArmyPtr& team) { return std::ranges::find(m_order, team->King); });
    return teams;
}

bool TournamentManager::GetData(ArmyPtr myArmy) {
    // Drawn before the reset below, which forgets the kept order together with the last
    // tournament.
    Armies armies = DrawRivals();
    *this = {};
    if (armies.size() < LeastRivals) return false;
    armies.insert(armies.begin(), myArmy);
    const ArmyPtr gods = GodsTeam();
    // The player is in front already, so he always has a place. A god's team takes the last one
    // and pushes out a rival if the bracket is full.
    armies.resize(std::min<size_t>(armies.size(), gods ? Places - 1 : Places));
    if (gods) armies.push_back(gods);

    MyArmy = std::move(myArmy);
    ListTournamentArmyInfo = std::move(armies);
    for (const ArmyPtr& army : ListTournamentArmyInfo) {
        for (const std::string& name : army->Generals) {
            GeneralInfo& general = General(name);
            // Noted before MakeFresh overwrites the same four figures; Release needs them.
            m_before.Add(name, {general.SoldierCur(), general.KnightCur(), general.CurHP(), general.CurMP()});
            MakeFresh(general);
        }
    }
    return true;
}

Armies TournamentManager::GetRound(int stages) const {
    if (stages == 0) return ListTournamentArmyInfo;
    const Armies before = GetRound(stages - 1);
    Armies left;
    // Every stage before this one must be decided. An odd team at the end goes on without a look
    // at its result, so 5 teams become 3, then 2, then 1.
    for (size_t first = 0; first < before.size(); first += 2) {
        const bool goesOn =
            first + 1 == before.size() || ListResult[FirstPairOf(stages - 1) + first / 2] == FirstGoesOn;
        left.push_back(before[goesOn ? first : first + 1]);
    }
    return left;
}

// While the player is in, he is the first of every stage.
ArmyPtr TournamentManager::PrepareMatch() {
    if (!MyArmy || !ClosingWords.empty()) return nullptr;
    // The winner of the first pair is again first in the next stage, so the player stays at 0 and
    // his opponent is at 1.
    const ArmyPtr opponent = GetRound(Round).at(1);
    for (const ArmyPtr& army : {MyArmy, opponent}) {
        for (const std::string& name : army->Generals) {
            // Readied again before every match, so that wounds and spent points from the last one
            // do not carry over.
            MakeFresh(General(name));
            General(name).IsActive = true;
        }
    }
    return opponent;
}

// A small bracket has its champion early.
bool TournamentManager::IsDecided(int stages) const {
    // DecideStage settles all pairs of a stage together, so the first result speaks for the whole.
    // Earlier stages are tested first, since GetRound relies on them.
    return stages == 0 || (IsDecided(stages - 1) &&
                           (ListResult[FirstPairOf(stages - 1)] != Undecided || GetRound(stages - 1).size() == 1));
}

void TournamentManager::DecideStage(int stage, bool playerWins) {
    const Armies armies = GetRound(stage);
    for (size_t first = 0; first < armies.size(); first += 2) {
        // The player's own pair takes the outcome of the battle he fought; the others are decided
        // by duels.
        const bool goesOn = armies[first] == MyArmy ? playerWins : GoesOn(armies, first);
        ListResult[FirstPairOf(stage) + first / 2] = goesOn ? FirstGoesOn : SecondGoesOn;
    }
}

void TournamentManager::OnWarResult(int warResult) {
    if (!MyArmy || !ClosingWords.empty()) return;
    const bool hasWon = warResult == WarHandover::Win;
    // The stage just played is decided under its old number. From here on Round counts the stages
    // that are finished, which both tests below rely on.
    DecideStage(Round++, hasWon);
    if (!hasWon)
        ClosingWords = Round == Stages ? AwardForRunnerUp() : "很遗憾, 比赛失败了!";
    else if (GetRound(Round).size() == 1)
        ClosingWords = AwardForChampion();
}

void TournamentManager::Release() {
    // The whole state is emptied before the restoring begins, so a second call finds nothing to
    // restore. The old state lives until the loop ends.
    for (const auto& [name, before] : std::exchange(*this, {}).m_before) {
        const GeneralPtr general = DataManager::Instance().GetGeneralInfo(name);
        if (!general) continue;
        general->SetSoldierCur(before.soldiers);
        general->SetKnightCur(before.knights);
        general->SetCurHP(before.hp);
        general->SetCurMP(before.mp);
    }
}

void TournamentManager::UnInitialize() {
    if (World::Current().IsTournament()) EndInterlude(); // it no longer interrupts the year, whose affairs begin anew
    GameStatesManager::Instance().ChangeState("InternalAffairsState");
}
