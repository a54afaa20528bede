/*
 * Runs the screen of the yearly affairs: it opens the other court screens, carries out the year's
 * order and ends the phase. Created draws everything once and binds the buttons. After that Step
 * compares the realm's totals with those last drawn and redraws on a change, so the other screens
 * need not report back. An order goes from its card through Give, which shows the results and then
 * updates the button that opens the orders.
 */
#include "court/people/InternalAffairsPanel_New.h"

#include "config/Labels.h"
#include "config/Language.h"
#include "core/GameStatesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/diplomacy/UsePlotPanel.h"
#include "court/family/RelationshipControl.h"
#include "court/items/DuanzaoPanel.h"
#include "court/items/ItemViewPanel.h"
#include "court/items/ItemsPanel_New.h"
#include "court/people/GeneralPanel_New.h"
#include "court/people/PrisonerPanel_New.h"
#include "court/people/PromotionPanel.h"
#include "court/people/Sentencing.h"
#include "court/people/YearsFinds.h"
#include "court/people/YearsWorks.h"
#include "court/rules/Player.h"
#include "court/rules/Titles.h"
#include "engine/view/Control.h"
#include "ui/front/MapPanel_New.h"
#include "ui/front/SettingPanel_New.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"
#include "world/World.h"

COMPONENT(InternalAffairsPanel_New)

namespace {

constexpr int EndQuestionText = 188;
// Shared by Prepare and ChangeState, so that the state made ready is the one that is entered.
constexpr const char* NextState = "WorldMapState";

// The affairs are closed before the state changes. This is handed to the message box in
// OnButtonEnd, so pressing the end button alone ends nothing.
void OnEndOK() {
    Affairs::End();
    GameStatesManager::Instance().ChangeState(NextState);
}

// For the question that each may be asked once a year. A refusal wears down his loyalty, so whoever would yield without
// any is worth asking.
bool AreCaptivesWaiting() {
    const KingPtr player = DataManager::Instance().Kings.ValueOr(PlayerKing()); // an event may have ended his reign
    return player && std::ranges::any_of(player->Prisons(), [](const std::string& name) {
               // A captive without a chance to show counts as 0, and so does not light the mark.
               return General(name).IsActive && Affairs::ChanceToPersuade(name, 0).value_or(0) > 0;
           });
}

} // namespace

void InternalAffairsPanel_New::Created() {
    ShowRealm();
    m_textYear->SetText(Utility::YearText(World::Current().CurrentYear) + " · 岁首议政");
    // Both elements are optional, and ShowNextTournament uses both without a test, so both must be
    // there.
    if (m_tournament && m_textTournament) ShowNextTournament();
    BindClose(m_buttonSetting, [] { SettingPanel_New::Show(); });
    BindClick(m_buttonEnd, &InternalAffairsPanel_New::OnButtonEnd);
    // The player's force is looked up at the click, so the list holds the generals of that moment
    // and not those of when the view was made.
    BindClick(m_buttonGeneral, [] { GeneralPanel_New::Show(PlayerForce().Generals, true); });
    BindClick(m_buttonPrison, [] { PrisonerPanel_New::Show(PlayerForce().Prisons()); });
    BindClick(m_buttonMap, [] { MapPanel_New::Show(); });
    if (m_buttonNews) BindClick(m_buttonNews, &MapPanel_New::ShowNews);
    BindClick(m_buttonPlot, [] { UsePlotPanel::Show(); });
    BindClick(m_buttonMarry, [] { RelationshipControl::Show(); });
    BindClick(m_buttonItem, [] { ItemsPanel_New::Show({}, {}); });
    BindClick(m_buttonShop, [] { ItemViewPanel::Show(); });
    BindClick(m_buttonDuanzao, [] { DuanzaoPanel::Show(); });

    if (m_buttonTreasury) {
        Ref(m_buttonTreasury->Get<Control>())->OnHover = {this, [this](bool isPointedAt) {
                                                              // The accounts may be missing even where the
                                                              // treasury button exists, so they have a test of
                                                              // their own.
                                                              if (m_accounts) m_accounts->SetActive(isPointedAt);
                                                          }};
    }

    // The prospects are written at each opening, so they follow whatever changed since the last
    // one.
    BindGroup(m_buttonInternalAffairs, m_rootInternalAffairs, {m_buttonInternalAffairsBG, m_buttonOrdersBack},
              {this, &InternalAffairsPanel_New::ShowProspects});
    ShowOrders();
    ShowWhetherOrderIsLeft();

    ShowWhatWaits();
    BindGroup(m_buttonManager, m_generalManagerRoot, {m_buttonGeneralManagerBG, m_buttonManagerBack});
    BindClick(m_buttonGeneralTitle, [] { PromotionPanel::Show(); });
    BindClick(m_buttonFire, [] { AskWhomToPunish(Punishment::Exile); });
    BindClick(m_buttonKill, [] { AskWhomToPunish(Punishment::Death); });

    GeneralPanel_New::Prefetch();
}

// The time is noted here and not in Step, so the call from Created also starts the wait. Each mark
// is optional by itself.
void InternalAffairsPanel_New::ShowWhatWaits() {
    m_shownWaitingTime = Time::Now(Clock::Real);
    if (m_titlesWaiting) m_titlesWaiting->SetActive(Titles::AreWaiting());
    if (m_captivesWaiting) m_captivesWaiting->SetActive(AreCaptivesWaiting());
}

// There is none in a challenge.
void InternalAffairsPanel_New::ShowNextTournament() {
    m_textTournament->SetText("下届比武大赛：" + Utility::YearText(Affairs::NextTournament()));
    m_tournament->SetActive(World::Current().FuBenID == 0);
}

// Any of the court's screens, a script or an event may change the totals, and an event the king himself.
void InternalAffairsPanel_New::Step() {
    constexpr double Seconds = 1; // soon enough for those
    // The marks are renewed about once a second, while the totals below are compared at each step.
    if (Time::Now(Clock::Real) - m_shownWaitingTime > Seconds) ShowWhatWaits();
    const KingPtr force = DataManager::Instance().GetKingInfo(PlayerKing());
    // Without a king there is nothing to compare, and the realm stays as last drawn.
    if (!force) return;
    const ForceSummary now = ForceSummary::Of(*force);
    const std::pair realm(force->Name,
                          std::array{now.generals, now.cities, now.passes, now.money, now.soldiers, now.population});
    // The exchange stores the new reading and returns the old. If money falls from 500 to 450,
    // this step redraws; the next finds 450 on both sides and does not.
    if (std::exchange(m_shownRealm, realm) != realm) ShowRealm();
}

void InternalAffairsPanel_New::ShowRealm() {
    m_realm->ShowKing(PlayerKing());
    if (m_capital) m_capital->Show(PlayerKing());
}

void InternalAffairsPanel_New::ShowOrders() {
    for (const auto& [card, order] : Cards()) {
        Utility::SetText(card->Child("Word"), order.word);
        Utility::SetImage(card->Child("Picture"), order.picture);
        // The order is captured by value, because the list that Cards returns lives only as long
        // as the loop.
        BindClick(card, [this, order] { Give(order); });
    }
}

void InternalAffairsPanel_New::ShowWhetherOrderIsLeft() {
    const bool isLeft = Affairs::HasOrderLeft();
    Utility::SetButtonEnable(m_buttonInternalAffairs, isLeft);
    if (!isLeft) Utility::SetText(m_buttonInternalAffairs, "内政已毕");
}

void InternalAffairsPanel_New::ShowProspects() {
    for (const auto& [card, order] : Cards()) Utility::SetText(card->Child("Prospect"), Affairs::ProspectOf(order));
}

// Cards and orders are paired by position, so a change in the sequence of Affairs::Orders would
// put an order on the other card. With fewer than two orders at() throws.
std::vector<std::pair<Ref<Object>, Affairs::Order>> InternalAffairsPanel_New::Cards() const {
    return {{m_buttonDeveloper, Affairs::Orders.at(0)}, {m_buttonSearch, Affairs::Orders.at(1)}};
}

void InternalAffairsPanel_New::BindGroup(Ref<Object> button, Ref<Object> group,
                                         std::initializer_list<Ref<Object>> exits, Callback onOpened) {
    // The group is captured by value, since these handlers outlive the call. The exits are only
    // walked through here, as an initializer list must not be kept. Each exit and the escape key
    // run the same closing step.
    const Callback close{this, [group] { group->SetActive(false); }};
    BindClick(button, [group, onOpened] {
        group->SetActive(true);
        onOpened();
    });
    for (const Ref<Object>& exit : exits) BindClick(exit, [close] { close(); });
    InputManager::Instance().PushOnEscapeEvent(close, group);
}

void InternalAffairsPanel_New::OnButtonEnd() {
    // The next state is prepared while the question is still open, but it is entered only from
    // OnEndOK.
    GameStatesManager::Instance().Prepare(NextState);
    const std::string unrest = LuaFunctionHelper::AskHook("News.MayLeave", {}).Text();
    // The question may grow by two lines: a reminder if this year's order is still unused, and
    // whatever text the hook returned. An empty text adds no line.
    MessageBox::Show(Utility::GetLanguageText(EndQuestionText) +
                         (Affairs::HasOrderLeft() ? "\n今年内政还未行，可先择行一事。" : "") +
                         (unrest.empty() ? "" : "\n" + unrest),
                     &OnEndOK, {});
}

// What came of it stands behind the king's line, which tells of a single place by itself.
void InternalAffairsPanel_New::Give(const Affairs::Order& order) {
    // This carries the order out, so whether one is left must be asked afterwards.
    const Affairs::Yield yield = order.give();
    // A single gain is left to the king's line, so the works open only from two upwards; finds
    // open them for any at all.
    const bool hasGains = yield.gains.size() > 1, hasFinds = !yield.finds.IsEmpty();
    if (hasGains) m_works->Show(yield.gains);
    if (hasFinds) m_finds->Show(yield.finds);
    ShowWhetherOrderIsLeft();
    m_orders->SetActive(false);
    // The group stays up behind the king's line only if there are works or finds to see. The
    // callback given to Inform puts it away.
    m_rootInternalAffairs->SetActive(hasGains || hasFinds);
    Inform(PlayerKing(), yield.report, yield.situation, {this, [this] { m_rootInternalAffairs->SetActive(false); }});
}
