/*
 * Puts the orders for a city or an army beside it on the paused map and follows its point on the
 * canvas in LateStep. Leaving goes through Close, which destroys the menu and lets the map run. A
 * new goal for an army passes from SetPicking by way of ConfirmWay to GoTo, which starts the
 * picking again if the army cannot be sent. SendHelp and CallUp get a Levy from the rules, offer
 * it in a box and send it once the player agrees.
 */
#include "campaign/panels/CommandPanels.h"

#include "campaign/ArmyControl.h"
#include "campaign/CampaignPorts.h"
#include "campaign/WorldMapControl.h"
#include "campaign/map/WorldMapScene.h"
#include "campaign/panels/InfoPanels.h"
#include "campaign/rules/Levy.h"
#include "campaign/rules/Marches.h"
#include "config/Labels.h"
#include "config/Language.h"
#include "court/people/GeneralPanel_New.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Box.h"
#include "engine/view/Control.h"
#include "ui/map/HandCursor.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"
#include "world/EraInPlay.h"
#include "world/KingInfo.h"
#include "world/World.h"

#include <fmt/format.h>

COMPONENT(CityCommandPanel_New)
COMPONENT(ArmyCommandPanel_New)

namespace {

// How wide a place is taken to be on the canvas; the banner below keeps half of it, 65, clear
// around the middle.
constexpr float PlaceOnCanvas = 130;

enum LanguageText { NoPrisonersInCity = 191, NoPrisonersInArmy = 245 };

// From the canvas's middle, y upwards.
Vec2 OnCanvas(Vec3 mapPoint) {
    // The camera's point is counted from a corner with y downwards: on a canvas of 1920 by 1080,
    // {1160, 440} becomes {200, 100}.
    const Vec2 at = InputManager::Instance().SceneCamera()->WorldToCanvas(Utility::GetMapPosition(mapPoint)) -
                    Window::CanvasSize() * 0.5f;
    return {at.x, -at.y};
}

// On the right of the point, where hands expect the orders; on the left where the window ends.
void PlaceBeside(Object& menu, Vec2 point) {
    constexpr float Beside = 200, HighestY = 300, Margin = 12;
    // With a canvas 1920 wide and a menu of 300, edge is 960 and farthest 798. A point at 500 puts
    // the menu at 700; one at 600 would need 1000, so the menu goes to 400 on the left. The clamp
    // needs a canvas at least as wide as the menu with both margins, or its lower bound would lie
    // above the upper one.
    const float edge = Window::CanvasSize().x / 2, farthest = edge - menu.GetOrAdd<Box>().Width() / 2 - Margin;
    const float x = point.x + 2 * Beside > edge ? point.x - Beside : point.x + Beside;
    menu.SetPosition({std::clamp(x, -farthest, farthest), std::clamp(point.y, -HighestY, HighestY)});
}

// What the player is to tap on the map now. Where it would hide what he may attack, or lie beneath his pointer, it goes
// to the lower edge, to one of its corners or back to the top: wherever it hides nothing, or only what is farthest
// away.
class AimBanner : public Component {
    void LateStep() override {
        constexpr float Margin = 24;
        const Vec2 now = Owner().Position().XY();
        // The moves below only change the sign of the height, so its absolute value gives the
        // upper place back from either edge.
        const float top = std::abs(now.y),
                    aside = (Window::CanvasSize().x - Ref(Owner().Get<Box>())->Width()) / 2 - Margin;
        Vec2 best = now;
        float least = CostOf(now);
        if (least == 0) return;
        // Only a lower cost moves the banner: on a tie it stays where it is, or takes the earlier
        // place in this list.
        for (const Vec2 place : {Vec2{0, top}, {0, -top}, {aside, -top}, {-aside, -top}})
            if (const float cost = CostOf(place); cost < least) least = cost, best = place;
        Owner().SetPosition({best.x, best.y});
    }

    // Zero means that nothing is hidden. The pointer costs 1, and a goal costs 1 divided by the
    // straight distance from the start to the end of its way: 0.005 at 200, 0.01 at 100. Ways
    // shorter than 50 count as 50, so a goal costs at most 0.02 and the pointer outweighs them
    // all. The worst single cost counts, not the sum. The player's own cities and those without a
    // way may be covered.
    float CostOf(Vec2 middle) {
        constexpr float NearPointer = 160, LeastWay = 50;
        const Vec2 size = Ref(Owner().Get<Box>())->Size(), canvas = Window::CanvasSize(), pointer = Input::Pointer();
        const auto isWithin = [&](Vec2 point, float reach) {
            const Vec2 off = point - middle;
            return std::abs(off.x) < size.x / 2 + reach && std::abs(off.y) < size.y / 2 + reach;
        };
        float cost = isWithin({pointer.x - canvas.x / 2, canvas.y / 2 - pointer.y}, NearPointer) ? 1 : 0;
        for (const auto& [name, way] : WorldMapControl::Instance().PickWays()) {
            const CityInfo& city = City(name);
            if (way.empty() || city.King() == World::Current().CurrentKing) continue;
            if (isWithin(OnCanvas(city.Pos), PlaceOnCanvas / 2))
                cost = std::max(cost, 1 / std::max((way.back() - way.front()).Length(), LeastWay));
        }
        return cost;
    }
};

// From there the keys go on when the menu has closed, also if it was opened from a list.
void LeadHandTo(Vec3 mapPoint) {
    const WorldMapScene* scene = WorldMapControl::Instance().Scene();
    if (HandCursor* hand = scene ? scene->Owner().Get<HandCursor>() : nullptr)
        hand->ComeBackAt(Utility::GetMapPosition(mapPoint));
}

void ShowPrisoners(const Names& prisoners, int noneText) {
    if (prisoners.empty()) return MessageBox::Show(Utility::GetLanguageText(noneText));
    GeneralPanel_New::Show(prisoners, false);
}

template<class Panel> void Close() {
    Panel::DestroyView();
    ResumeMap();
}

// By a tap beside the menu, which may mean the next place or army.
template<class Panel> void LeaveFrom(WorldMapScene::Target target) {
    // The target is taken by value, because Close destroys the menu that it was read from. Close
    // has to come first: the scene opens nothing while the map is paused.
    Close<Panel>();
    if (WorldMapScene* scene = WorldMapControl::Instance().Scene()) scene->OpenBeside(target);
}

} // namespace

COMPONENT(AimBanner)

void ResumeMap() {
    WorldMapControl::Instance().SetIsPause(false);
}

// Without doubts `go` runs at once with an empty detour, even if one was found. Doubts without a
// detour make a plain question; with one, the box offers both ways, and the detour itself is
// handed to `go`.
void ConfirmWay(const ArmyInfo& army, const std::string& target, Handler<const Names&> go, Callback stay) {
    const Names detour = FindDetour(army, target);
    const std::string doubts = DoubtsAbout(army, target, detour);
    const auto goStraight = [go] { go({}); };
    if (doubts.empty()) return goStraight();
    if (detour.empty()) return MessageBox::Show(doubts + "仍要前往吗？", goStraight, std::move(stay));
    MessageBox::ShowChoice(
        doubts, [go, detour] { go(detour); }, goStraight, {.ok = "绕道", .cancel = "直往"}, stay);
}

void SendHelp(const std::string& city, const std::string& alarm) {
    // Paused before anything is asked, so each way out of here has to resume: the box that says
    // nobody can come, the sending, and the refusal.
    WorldMapControl::Instance().SetIsPause(true);
    const Levy help = FindHelp(City(city));
    if (help.parties.empty()) return MessageBox::Show(WhyNoHelp(City(city)), &ResumeMap);
    // Both are copied, since the answer comes long after this call; the alarm, for one, passes a
    // string out of a list that it prunes in each frame. So the levy that sets out is also the
    // very one that was offered.
    const auto send = [help, city] {
        SendLevy(help, City(city));
        ResumeMap();
    };
    const std::string offer = fmt::format("邻近{}城可遣{}将驰援{}，率兵{}，{}个月内到齐。各城仍留一将镇守。",
                                          help.parties.size(), help.generals, city, help.men, help.months);
    if (alarm.empty()) return MessageBox::Show(offer, send, &ResumeMap, {.ok = "驰援"});
    MessageBox::Offer(alarm + "\n守军恐难抵挡，援军还赶得上。\n" + offer, send, &ResumeMap,
                      {.ok = "驰援", .cancel = "不援"});
}

void CityCommandPanel_New::Show(CityPtr city) {
    const Ref<CityCommandPanel_New> menu = View::Show();
    // GlideTo has stopped the map before the camera sets out; if no menu comes up, this lets it
    // run again.
    WorldMapControl::Instance().SetIsPause(bool(menu));
    if (!menu) return;
    Utility::SetLanguageText(menu->m_textName, city->Name);
    LeadHandTo(city->Pos);
    menu->m_cityInfo = std::move(city);
    // Called by hand so that the menu is in its place at once and not only after the next step.
    menu->LateStep();
}

void CityCommandPanel_New::GlideTo(const std::string& city) {
    WorldMapControl::Instance().SetIsPause(true);
    WorldMapControl::Instance().SetCameraMoveToCity(
        city, [record = DataManager::Instance().GetCityInfo(city)] { Show(record); });
}

void CityCommandPanel_New::Created() {
    BindClick(m_buttonBG, [this] { LeaveFrom<CityCommandPanel_New>({.city = m_cityInfo}); });
    BindBack(Close<CityCommandPanel_New>);
    BindClick(m_buttonInfo, [this] { CityInfoPanel_New::Show(m_cityInfo, true); });
    BindClick(m_butttonBattle, [this] { CampaignPorts::Instance().showDispatch(m_cityInfo->Name); });
    // The elements under MAYBE in the header can be missing from a prefab, so each is tested
    // before it is bound.
    if (m_buttonSendBest)
        BindClick(m_buttonSendBest, [this] { CampaignPorts::Instance().sendBestFrom(m_cityInfo->Name); });
    if (m_buttonSendBest && m_aboutSendBest)
        Ref(m_buttonSendBest->Get<Control>())->OnHover = {this, &CityCommandPanel_New::ExplainSendBest};
    if (m_buttonCallUp) BindClick(m_buttonCallUp, [this] { CallUp(); });
    BindClick(m_buttonGenerals, [this] { GeneralPanel_New::Show(m_cityInfo->Generals, true); });
    BindClick(m_buttonPrisons, [this] { ShowPrisoners(m_cityInfo->Prisons(), NoPrisonersInCity); });
}

void CityCommandPanel_New::LateStep() {
    if (!m_cityInfo) return DestroyView(); // a script has opened the bare template
    const Vec2 point = OnCanvas(m_cityInfo->Pos);
    // m_point starts at infinity, which no point on the canvas equals, so the first call always
    // places the menu. Later ones move it only when the camera has shifted the point.
    if (std::exchange(m_point, point) != point) PlaceBeside(*m_root, point);
}

// On the right of the menu, or where the window ends, on its left.
void CityCommandPanel_New::ExplainSendBest(bool isPointedAt) {
    constexpr float Gap = 8;
    // Counted from the menu's middle: a menu of 300 and a hint of 240 give 150 + 8 + 120 = 278. On
    // a canvas 1920 wide a menu at 400 has room, as the hint ends at 798; at 600 it would end at
    // 998, beyond 960, and goes to the left.
    const float width = m_aboutSendBest->GetOrAdd<Box>().Width(),
                aside = m_root->GetOrAdd<Box>().Width() / 2 + Gap + width / 2;
    const bool hasRoom = m_root->Position().x + aside + width / 2 < Window::CanvasSize().x / 2;
    m_aboutSendBest->SetPosition({hasRoom ? aside : -aside, m_aboutSendBest->Position().y});
    m_aboutSendBest->SetActive(isPointedAt);
}

// The open menu already holds the map paused, so unlike SendHelp nothing is paused here, and Close
// resumes after the sending. A refusal has no handler: the menu simply stays.
void CityCommandPanel_New::CallUp() {
    const Levy levy = FindLevy(*m_cityInfo);
    if (levy.parties.empty()) return MessageBox::Show(WhyNoLevy(*m_cityInfo));
    const auto send = [this, levy] {
        SendLevy(levy, *m_cityInfo);
        Close<CityCommandPanel_New>();
    };
    MessageBox::Show(fmt::format("腹地{}城可调{}将，率兵{}，最远者{}个月到{}。各城仍留一将镇守。", levy.parties.size(),
                                 levy.generals, levy.men, levy.months, m_cityInfo->Name),
                     {this, send}, {}, {.ok = "调来"});
}

void ArmyCommandPanel_New::Show(ArmyPtr army) {
    const Ref<ArmyCommandPanel_New> menu = View::Show();
    WorldMapControl::Instance().SetIsPause(bool(menu));
    if (!menu) return;
    Utility::SetLanguageText(menu->m_textName, army->Major);
    LeadHandTo(army->Position);
    menu->m_armyInfo = std::move(army);
    menu->LateStep();
}

void ArmyCommandPanel_New::GlideTo(ArmyPtr army) {
    WorldMapControl::Instance().SetIsPause(true);
    WorldMapControl::Instance().SetCameraMoveToPoint(Utility::GetMapPosition(army->Position), [army] { Show(army); });
}

void ArmyCommandPanel_New::Created() {
    // The background hears taps in both states. With the menu on show a tap leaves for what lies
    // beside it; while a goal is being picked it only leads back to the menu.
    BindClick(m_buttonBG,
              [this] { m_root->Active() ? LeaveFrom<ArmyCommandPanel_New>({.army = m_armyInfo}) : Back(); });
    BindBack(&ArmyCommandPanel_New::Back);
    BindClick(m_buttonInfo, [this] { ArmyInfoPanel_New::Show(m_armyInfo, true); });
    BindClick(m_butttonChangeDestination, [this] { SetPicking(true); });
    BindClick(m_buttonStandby, [this] {
        ArmyControl(m_armyInfo).Standby();
        Close<ArmyCommandPanel_New>();
    });
    BindClick(m_buttonGenerals, [this] { GeneralPanel_New::Show(m_armyInfo->Generals, false); });
    BindClick(m_buttonPrisons, [this] { ShowPrisoners(m_armyInfo->Prisons, NoPrisonersInArmy); });
}

void ArmyCommandPanel_New::LateStep() {
    if (!m_armyInfo) return DestroyView();
    const Vec2 point = OnCanvas(m_armyInfo->Position);
    if (std::exchange(m_point, point) != point) PlaceBeside(*m_root, point);
}

// Menu and banner take turns, so m_root being active also tells the other methods that no goal is
// being picked. BeginPick gets the ways as they are now, and the banner reads them back to see
// which goals it would hide.
void ArmyCommandPanel_New::SetPicking(bool isPicking) {
    m_root->SetActive(!isPicking);
    m_selectTargetRoot->SetActive(isPicking);
    Utility::SetText(m_selectTargetRoot,
                     TellOfParty(m_armyInfo->Major, m_armyInfo->Generals) + "改道\n请点选目标城池（右键或Esc返回）");
    WorldMapControl& map = WorldMapControl::Instance();
    if (!isPicking) return map.EndPick();
    map.BeginPick({this, &ArmyCommandPanel_New::OnTargetCitySelect}, WaysOf(*m_armyInfo), *m_armyInfo);
}

// The city is copied into the answers, which may come later than this call. A no begins the
// picking afresh.
void ArmyCommandPanel_New::OnTargetCitySelect(const std::string& city) {
    ConfirmWay(*m_armyInfo, city, {this, [this, city](const Names& detour) { GoTo(city, detour); }},
               {this, [this] { SetPicking(true); }});
}

void ArmyCommandPanel_New::GoTo(const std::string& city, const Names& detour) {
    // A refusal may come without words; then no box appears, but the picking goes on all the same.
    if (const Outcome sent = SendArmy(*m_armyInfo, city, detour); !sent) {
        if (!sent.text.empty()) MessageBox::Show(sent.text);
        return SetPicking(true);
    }
    Close<ArmyCommandPanel_New>();
}

// From picking it takes two steps to leave: the first brings the menu back, the second closes it.
// The player may have moved the map in search of a goal, so the camera returns to the army.
void ArmyCommandPanel_New::Back() {
    if (m_root->Active()) return Close<ArmyCommandPanel_New>();
    SetPicking(false);
    WorldMapControl::Instance().SetCameraMoveToPoint(Utility::GetMapPosition(m_armyInfo->Position), {});
}
