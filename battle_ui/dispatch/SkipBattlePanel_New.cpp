#include "battle_ui/dispatch/SkipBattlePanel_New.h"

#include "battle/WarControl.h"
#include "battle_ui/rules/Outlook.h"
#include "campaign/WorldMapControl.h"
#include "campaign/panels/InfoPanels.h"
#include "campaign/rules/ComputedRest.h"
#include "campaign/rules/Duels.h"
#include "config/Labels.h"
#include "court/people/GeneralPanel_New.h"
#include "engine/view/Slider.h"
#include "records/RecordController.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "world/DataManager.h"

COMPONENT(SkipBattlePanel_New)

namespace {

std::string PlaceOf(const WarHandover& war) {
    switch (war.WarType) {
    case WarHandover::AttackCity: return "攻" + Utility::GetLanguageText(war.LeftCity);
    case WarHandover::CityBeAttacked: return "守" + Utility::GetLanguageText(war.RightCity);
    default: return "途中遭遇";
    }
}

// As a skipped war reckons it.
int PowerOf(const WarHandover& war, Side side) {
    int power = 0;
    for (const GeneralPtr& general : GeneralsOf(war, side)) power += DuelPower(*general);
    return power;
}

// Percent, when each of theirs meets whoever of ours is likeliest to beat him. A victory costs most of a general's men,
// so nobody counts twice.
int ChanceOfFighting(const WarHandover& war) {
    constexpr int OfTheSpent = 15;
    const int walls = war.GetCityDefense(Side::Right) - war.GetCityDefense(Side::Left);
    const std::vector<GeneralPtr> enemies = GeneralsOf(war, Side::Left);
    std::vector<GeneralPtr> fresh = GeneralsOf(war, Side::Right);
    int sum = 0;
    for (const GeneralPtr& enemy : enemies) {
        const auto chance = [&](const GeneralPtr& own) { return ChanceToWin(*own, *enemy, walls); };
        const auto best = std::ranges::max_element(fresh, {}, chance);
        sum += best == fresh.end() ? OfTheSpent : chance(*best);
        if (best != fresh.end()) fresh.erase(best);
    }
    return sum / std::max(int(enemies.size()), 1);
}

} // namespace

void SkipBattlePanel_New::Created() {
    FloatTipsControl::DestroyView(); // it has the same place
    BindClick(m_buttonSave, [] { RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX); });
    BindClick(m_buttonSkip, [] {
        DestroyView();
        WorldMapControl::Instance().SkipBattle();
    });
    BindClick(m_buttonFight, [] {
        DestroyView();
        WorldMapControl::Instance().FightBattle();
    });
    m_place->SetText(PlaceOf(WarControl::Instance()));
    for (size_t index : {0, 1}) ShowSide(index);
    ShowWhatDecides();
}

void SkipBattlePanel_New::ShowSide(size_t index) {
    const WarHandover& war = WarControl::Instance();
    const Side side = BothSides[index];
    const Names* generals = war.GetGenerals(side);
    if (!generals) return;
    ShowOfficer(m_face.at(index), m_major.at(index), war.GetMajorName(side));
    Utility::SetLanguageText(m_king.at(index), war.CityOf(side) ? war.CityOf(side)->King() : war.ArmyOf(side)->King);
    Utility::SetLanguageText(m_wise.at(index), war.GetWiseName(side));
    m_textGeneralNum.at(index)->SetText(std::to_string(generals->size()));
    m_textSoldierNum.at(index)->SetText(std::to_string(war.GetSoldierNum(side)));
    BindClick(m_buttonGeneralInfo.at(index), [names = *generals] { GeneralPanel_New::Show(names, false); });
}

void SkipBattlePanel_New::ShowWhatDecides() {
    const WarHandover& war = WarControl::Instance();
    const int theirs = PowerOf(war, Side::Left), ours = PowerOf(war, Side::Right);
    m_textPower.at(0)->SetText(std::to_string(theirs));
    m_textPower.at(1)->SetText(std::to_string(ours));
    m_balance->SetValue(float(theirs) / std::max(ours + theirs, 1));

    const int theirWalls = war.GetCityDefense(Side::Left), ourWalls = war.GetCityDefense(Side::Right);
    m_walls->SetActive(war.WarType != WarHandover::ArmyEncounters);
    m_defense->SetText(std::to_string(std::max(theirWalls, ourWalls)));
    const std::string onWalls = WordOnWalls(ourWalls, theirWalls);
    m_textSkip->SetText("略过：" + WordOnForecast(ForecastRest(war)));
    m_textFight->SetText("出战：" + WordOnWar(ChanceOfFighting(war)) + (onWalls.empty() ? "" : "；" + onWalls));
}
