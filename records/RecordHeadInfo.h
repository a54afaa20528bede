#pragma once
#include "world/KingInfo.h"

#include <optional>

// What a list of saved games shows of one.
struct RecordHeadInfo {
    std::string SelectKing; // his short name
    std::string KingFace;
    int CitiesNum = 0; // all places, the passes among them
    int GeneralsNum = 0;
    int HistoryTime = 0;      // the year
    int HistoryTimeMonth = 0; // 0 during the year's affairs
    int PointNum = 0;         // passes
    int Money = 0, Soldier = 0, Population = 0;
    Names listCity;

    // Of the current world; none when the player has no force.
    static std::optional<RecordHeadInfo> OfCampaign();
    ForceSummary Summary() const {
        return {KingFace, GeneralsNum, CitiesNum - PointNum, PointNum, Money, Soldier, Population};
    }
};
DESCRIBE(RecordHeadInfo, SelectKing, KingFace, CitiesNum, GeneralsNum, HistoryTime, HistoryTimeMonth, PointNum, Money,
         Soldier, Population, listCity)
