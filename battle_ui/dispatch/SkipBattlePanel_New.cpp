/*
 * Lays a coming war before the player: who stands on each side, the odds if it is computed or
 * fought, and what else is at stake. Created fills it all from WarControl, so the war must have
 * been handed over before the panel opens. The sheet stays hidden while the camera glides, and the
 * king's line is set apart from it by Show. Skipping and fighting both close the panel and hand
 * control to WorldMapControl.
 */
#include "battle_ui/dispatch/SkipBattlePanel_New.h"

#include "battle/WarControl.h"
#include "battle_ui/rules/Outlook.h"
#include "battle_ui/select/BattleSelectPanel_New.h"
#include "campaign/WorldMapControl.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/panels/InfoPanels.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/Levy.h"
#include "config/Labels.h"
#include "court/people/GeneralPanel_New.h"
#include "engine/view/Image.h"
#include "engine/view/Slider.h"
#include "engine/view/Views.h"
#include "records/RecordController.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/World.h"

COMPONENT(SkipBattlePanel_New)

namespace {

// A city on the right side is the player's to defend, any other is his to attack; without one, two
// armies have met on the way.
std::string PlaceOf(const WarHandover& war) {
    const CityPtr place = war.CityAttacked();
    return place ? (war.CityOf(Side::Right) ? "守" : "攻") + place->Name : "途中遭遇";
}

// They come too late for this one.
std::string WordOnHelp(const WarHandover& war) {
    const CityPtr place = war.CityAttacked();
    const std::string parties = place ? WhoCouldHelp(*place) : "";
    if (!parties.empty()) return "战后可来援者：" + parties + "。";
    // If the right side has a city, it is the one attacked, so place cannot be null here.
    return war.CityOf(Side::Right) ? WhyNoHelp(*place) : "";
}

// Men in flight, who have come upon the player's. On the field they cost far less than as a row of duels.
bool AreBeaten(const WarHandover& war) {
    // The left side must be the attacker, without a man in its active ranks and without a healthy
    // general. A missing list counts as not beaten.
    const Names* generals = war.GetGenerals(Side::Left);
    return generals && war.Attacker() == Side::Left && war.GetSoldierNum(Side::Left) == 0 &&
           std::ranges::none_of(*generals, [](const auto& name) { return IsHealthy(General(name)); });
}

std::string WordOnRuler(const WarHandover& war) {
    const Names* generals = war.GetGenerals(Side::Right);
    const World& world = World::Current();
    // The warning needs the current king himself among the right side's generals, and FuBenID at
    // 0.
    const bool isAtStake = world.FuBenID == 0 && generals && Holds(*generals, world.CurrentKing);
    return isAtStake ? "<color=#AD3628>君上在阵中，若被擒而战败，社稷即亡！</color>　" : "";
}

} // namespace

void SkipBattlePanel_New::Show(const std::string& line) {
    if (const Ref<SkipBattlePanel_New> panel = View::Show()) panel->Say(line);
}

void SkipBattlePanel_New::Say(const std::string& line) {
    const std::string& king = World::Current().CurrentKing;
    // The plate is optional in the view; without it the line is dropped.
    if (!m_speech) return;
    m_speech->Owner().SetActive(true);
    if (m_speech->m_more) m_speech->m_more->SetActive(false); // no tap takes the line away
    Utility::SetGeneralFace(m_speech->m_face, king);
    Utility::SetLanguageText(m_speech->m_textName, king);
    m_speech->m_text->SetText(line);
}

// The player sees first where it is.
Job SkipBattlePanel_New::OpenSheet() {
    // A view without a separate sheet has nothing to hold back and shows everything at once.
    if (!m_sheet) co_return;
    m_sheet->SetActive(false);
    co_await Seconds(MapCameraControl::GlideSeconds, Clock::Real);
    m_sheet->SetActive(true);
    Views::Rest(Views::SurpriseSeconds); // as long as its buttons take to come in
}

void SkipBattlePanel_New::Created() {
    FloatTipsControl::DestroyView(); // it has the same place
    BindClick(m_buttonSave, [] { RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX); });
    // This and the next handler capture nothing of the panel, so they can go on after DestroyView.
    BindClick(m_buttonSkip, [] {
        DestroyView();
        WorldMapControl::Instance().SkipBattle();
    });
    BindClick(m_buttonFight, [] {
        DestroyView();
        WorldMapControl::Instance().FightBattle();
    });
    if (m_buttonRetreat) BindClick(m_buttonRetreat, &BattleSelectPanel_New::AskToRetreat);
    m_place->SetText(PlaceOf(WarControl::Instance()));
    for (size_t index : {0, 1}) ShowSide(index);
    ShowWhatDecides();
    StartJob(this, OpenSheet());
}

void SkipBattlePanel_New::ShowSide(size_t index) {
    const WarHandover& war = WarControl::Instance();
    const Side side = BothSides[index];
    const Names* generals = war.GetGenerals(side);
    // A side that cannot be found leaves its fields as the view has them.
    if (!generals) return;
    ShowOfficer(m_face.at(index), m_major.at(index), war.GetMajorName(side));
    Utility::SetLanguageText(m_king.at(index), war.KingOf(side));
    Utility::SetLanguageText(m_wise.at(index), war.GetWiseName(side));
    m_textGeneralNum.at(index)->SetText(std::to_string(generals->size()));
    m_textSoldierNum.at(index)->SetText(std::to_string(war.GetSoldierNum(side)));
    // The names are copied, so the button does not depend on the record's list later.
    BindClick(m_buttonGeneralInfo.at(index), [names = *generals] { GeneralPanel_New::Show(names, false); });
}

void SkipBattlePanel_New::ShowWhatDecides() {
    const WarHandover& war = WarControl::Instance();
    const Forecast skipped = ForecastWar(war), fought = ForecastBattles(war);
    m_textOdds->SetText("略过：" + WordOnWar(skipped));
    // The bar runs against the chance: 70 sets it to 0.3, and a sure win to 0.
    m_balance->SetValue(1 - skipped.chance / 100.0f);
    if (m_textOddsFought) m_textOddsFought->SetText("出战：" + WordOnWar(fought));
    if (m_balanceFought) m_balanceFought->SetValue(1 - fought.chance / 100.0f);
    // Retreat is recommended only to an attacking player for whom both ways are hopeless, and only
    // if the view has that button. Otherwise ShouldSkip decides between the other two.
    const bool isInVain = war.Attacker() == Side::Right && IsHopeless(skipped) && IsHopeless(fought);
    const Ref<Object> best = m_buttonRetreat && isInVain ? m_buttonRetreat
                             : ShouldSkip(skipped, fought) ? m_buttonSkip
                                                           : m_buttonFight;
    // The plain picture comes first, because the fight button may itself be the best one and would
    // otherwise lose its highlight.
    m_buttonFight->Get<Image>()->SetPictureNamed("ui/button");
    best->Get<Image>()->SetPictureNamed("ui/button-primary");
    // At most one side holds a city and the other gives 0, so the larger figure is the city's: 0
    // and 300 show 300.
    const int theirWalls = war.GetCityDefense(Side::Left), ourWalls = war.GetCityDefense(Side::Right);
    m_walls->SetActive(bool(war.CityAttacked()));
    m_defense->SetText(std::to_string(std::max(theirWalls, ourWalls)));
    m_textWalls->SetText(WordOnWalls(ourWalls, theirWalls));
    constexpr const char* OnBeaten = "来者是败逃之将，已无一兵一卒；出战后按「自动」即可。";
    // Against beaten men the advice on how to fight them takes the place of the word on help; the
    // warning about the ruler stands before either.
    if (m_textAfterwards) m_textAfterwards->SetText(WordOnRuler(war) + (AreBeaten(war) ? OnBeaten : WordOnHelp(war)));
}
