/*
 * Sums up the player's force in the current world, with the date, as the head of a saved game.
 */
#include "records/RecordHeadInfo.h"

#include "world/GeneralNames.h"
#include "world/World.h"

std::optional<RecordHeadInfo> RecordHeadInfo::OfCampaign() {
    const World& world = World::Current();
    const KingPtr king = world.DataManager.GetKingInfo(world.CurrentKing);
    if (!king) return std::nullopt;
    const ForceSummary force = ForceSummary::Of(*king);
    // The short name is what FindPlayersKing later has to work from. CitiesNum counts the passes
    // too, because Summary takes PointNum off again: 9 places with 2 passes show as 7 cities.
    return RecordHeadInfo{.SelectKing = Utility::GetGeneralShortName(king->Name),
                          .KingFace = force.face,
                          .CitiesNum = static_cast<int>(king->Citys.size()),
                          .GeneralsNum = force.generals,
                          .HistoryTime = world.CurrentYear,
                          .HistoryTimeMonth = world.CurrentMonth,
                          .PointNum = force.passes,
                          .Money = force.money,
                          .Soldier = force.soldiers,
                          .Population = force.population,
                          .listCity = king->Citys};
}
