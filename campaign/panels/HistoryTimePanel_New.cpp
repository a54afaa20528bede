/*
 * Runs the bar over the map: date and season, speed and pause, the settings, and the search for
 * cities and generals. LateStep compares the world with what was last shown and redraws only what
 * differs; when the map is paused the parts slide out, and they return when it runs. The buttons
 * that open something first pass PauseMap, and the map is resumed when that is closed. The bar's
 * own pause button is separate: it sets the time scale to 0 and leaves the map's pause alone, so
 * the bar stays in view.
 */
#include "campaign/panels/HistoryTimePanel_New.h"

#include "campaign/WorldMapControl.h"
#include "campaign/panels/CommandPanels.h"
#include "campaign/panels/InfoPanels.h"
#include "config/Labels.h"
#include "core/MyTween.h"
#include "court/people/GeneralList.h"
#include "engine/Clock.h"
#include "ui/front/MapPanel_New.h"
#include "ui/front/SettingPanel_New.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"

COMPONENT(HistoryTimePanel_New)

namespace {

constexpr Vec3 SettingsIn{-130, -100};

// False when something else has stopped it already: the buttons are still on their way out.
bool PauseMap() {
    WorldMapControl& map = WorldMapControl::Instance();
    if (map.IsPause()) return false;
    map.SetIsPause(true);
    return true;
}

// None while nothing may be opened.
KingPtr PlayerForList() {
    const KingPtr player = DataManager::Instance().Kings.ValueOr(World::Current().CurrentKing);
    // The player is tested first, so that the map is not stopped when there is no list to show.
    return player && PauseMap() ? player : nullptr;
}

// City before army, and empty for a general who is in neither. 洛阳 reads 洛阳城, while a pass, or a
// name that already ends in 城, stays as it is.
std::string WhereIs(const std::string& general) {
    if (const CityPtr city = DataManager::Instance().Citys.ValueOr(General(general).City())) {
        const std::string& name = city->Name;
        return city->IsPass() || name.ends_with("城") ? name : name + "城";
    }
    const ArmyPtr army = DataManager::Instance().FindArmyOf(general);
    if (!army) return "";
    return army->Major + "部队，" + (army->State == ArmyInfo::Standing ? "待命" : "往" + army->CityTo);
}

// To the menu of his city or army; a captive's prison only tells what is known of it.
void GoToGeneral(const std::string& general) {
    if (const CityPtr city = DataManager::Instance().Citys.ValueOr(General(general).City())) {
        if (city->King() == World::Current().CurrentKing) return CityCommandPanel_New::GlideTo(city->Name);
        WorldMapControl::Instance().SetIsPause(true);
        return WorldMapControl::Instance().SetCameraMoveToCity(city->Name,
                                                               [city] { CityInfoPanel_New::Show(city, false); });
    }
    const ArmyPtr army = DataManager::Instance().FindArmyOf(general);
    // With neither city nor army nothing opens that could resume the map later, so it has to be
    // released here from the pause that the list began.
    army ? ArmyCommandPanel_New::GlideTo(army) : ResumeMap();
}

void FindCity() {
    const auto column = [](const char* head, auto figure) {
        // Rows are known by name only, so each figure looks up its city; the cast brings sizes and
        // counts to the one type that a column takes.
        return ScrollViewPanel::Column{head, [figure](const std::string& name) { return int(figure(City(name))); }};
    };
    if (const KingPtr player = PlayerForList())
        ScrollViewPanel::ShowTable("查找城市", player->Citys, &CityCommandPanel_New::GlideTo, &ResumeMap,
                                   {column("武将", [](const CityInfo& city) { return city.Generals.size(); }),
                                    column("兵力", [](const CityInfo& city) { return city.TotalSoldier(); }),
                                    column("预备", [](const CityInfo& city) { return city.Reservist; })});
}

} // namespace

void HistoryTimePanel_New::Created() {
    BindBack(&HistoryTimePanel_New::Back);
    BindClick(m_buttonSetting, &HistoryTimePanel_New::OnButtonSetting);
    BindClick(m_buttonFindGeneral, [this] {
        // Only leaving the list without a choice resumes the map. A choice keeps it paused under
        // the location box, until HideLocation ends that or GoToGeneral hands the pause on to a
        // menu.
        if (const KingPtr player = PlayerForList())
            ScrollViewPanel::ShowTable("查找武将", player->Generals, {this, &HistoryTimePanel_New::ShowLocation},
                                       &ResumeMap, FiguresOfGenerals(), WhereIs);
    });
    BindClick(m_buttonFindCity, FindCity);
    BindClick(m_buttonMap, [] {
        if (PauseMap()) MapPanel_New::Show();
    });
    BindClick(m_buttonSpeed, [this] {
        GamePublic::Instance().SetWorldMapSpeedUp(!GamePublic::Instance().IsWorldMapSpeedUp);
        ApplySpeed();
    });
    BindClick(m_buttonPause, [this] {
        m_isButtonPause = !m_isButtonPause;
        ApplySpeed();
    });
    BindClick(m_buttonLocation, [this] {
        m_locationRoot->SetActive(false);
        GoToGeneral(m_currentLocationGeneral);
    });
    BindClick(m_buttonLocationBG, &HistoryTimePanel_New::HideLocation);
    m_buttonSetting->SetPosition(SettingsIn);
    ApplySpeed();
    // Fills in king and date at once instead of leaving the prefab's texts until the next step.
    LateStep();
}

void HistoryTimePanel_New::LateStep() {
    const World& world = World::Current();
    if (m_shownKing != world.CurrentKing) Utility::SetLanguageText(m_kingName, m_shownKing = world.CurrentKing);
    const int month = std::clamp(world.CurrentMonth, 0, CampaignClock::Months);
    if (std::exchange(m_shownMonth, month) != month) ShowMonth(month);
    const bool isIn = !WorldMapControl::Instance().IsPause();
    if (std::exchange(m_isIn, isIn) != isIn) Slide(isIn);
}

void HistoryTimePanel_New::ShowMonth(int month) {
    constexpr const char* Seasons[] = {"春", "夏", "秋", "冬"};
    m_time->SetText(Utility::DateText(World::Current().CurrentYear, month));
    const int left = CampaignClock::Months - month;
    if (m_textSeason)
        m_textSeason->SetText(Seasons[(month - 1) / 3] + std::string("\n") +
                              (left ? "余" + std::to_string(left) + "个月" : "岁末"));
    for (int i = 0; i < std::ssize(m_months); ++i) {
        // In month 3 the first three marks are on and the third is bronze; in month 0 none is on.
        m_months[i]->SetActive(i < month);
        Utility::SetImageColor(m_months[i], i + 1 == month ? Palette::Bronze2 : Palette::Lacquer0.WithAlpha(0.75f));
    }
}

void HistoryTimePanel_New::Slide(bool isIn) {
    if (isIn) ApplySpeed(); // the settings may have changed it
    const auto slide = [isIn](Ref<Object> part, Vec3 in, Vec3 out) {
        // Switched on before the move, or a part coming back would slide unseen; once it has
        // arrived outside it is switched off. The move starts from where the part is now, so a
        // change of direction halfway makes no jump.
        part->SetActive(true);
        Utility::DoTweenMove(part, part->Position(), isIn ? in : out, {part, [part, isIn] { part->SetActive(isIn); }});
    };
    slide(m_timeRoot, {150, -150}, {-300, -150});
    slide(m_buttonSetting, SettingsIn, {300, -100});
    slide(m_buttonsRoot, {0, 0}, {0, 200});
}

// Sets scale, labels and buttons anew from the two flags, so it has to run after a change to
// either. The pause outranks the speed: paused and fast gives 0, and 2 again afterwards. The
// labels name what a tap will do, not the present state.
void HistoryTimePanel_New::ApplySpeed() {
    const bool isFast = GamePublic::Instance().IsWorldMapSpeedUp;
    Time::SetScale(m_isButtonPause ? 0 : isFast ? 2 : 1);
    Utility::SetText(m_buttonSpeed, isFast ? "减速" : "加速");
    Utility::SetText(m_buttonPause, m_isButtonPause ? "恢复" : "暂停");
    for (const Ref<Object>& button : {m_buttonSetting, m_buttonMap, m_buttonSpeed})
        Utility::SetButtonEnable(button, !m_isButtonPause);
}

void HistoryTimePanel_New::OnButtonSetting() {
    if (PauseMap()) SettingPanel_New::Show();
}

void HistoryTimePanel_New::Back() {
    // An open location box is closed first; without one, going back opens the settings.
    m_locationRoot->Active() ? HideLocation() : OnButtonSetting();
}

void HistoryTimePanel_New::ShowLocation(const std::string& general) {
    m_currentLocationGeneral = general;
    Utility::SetLanguageText(m_textName, general);
    m_textPos->SetText(WhereIs(general));
    m_locationRoot->SetActive(true);
}

void HistoryTimePanel_New::HideLocation() {
    m_locationRoot->SetActive(false);
    ResumeMap();
}
