/*
 * Ties the player's buttons and keys to the battle and keeps their look in step with it. The
 * functions whose names begin with No answer why something can't be done, or an empty string if it
 * can, and the narrower ones build on the broader. Created binds each order together with its
 * obstacle, and LateStep asks the obstacles anew to set buttons, notes and menus. A press asks
 * them again before it acts. Binding has to be finished within Created, because Call holds a
 * reference into m_orders that a growing vector would break.
 */
#include "battle_ui/display/BattleCommands.h"

#include "battle/Advice.h"
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "battle_ui/display/BattlePausePanel.h"
#include "campaign/rules/BattleResults.h"
#include "campaign/rules/War.h"
#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "court/Display.h"
#include "court/rules/Loadout.h"
#include "engine/Frame.h"
#include "engine/Job.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "engine/view/Box.h"
#include "engine/view/Button.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"

#include <numbers>

COMPONENT(BattleCommands)

namespace {

using Utility::GetLanguageText;

enum Note { Unfolding, Menu, Charge, RideOut, Withdrawal, Magics }; // as the view has them
constexpr int MagicPointsText = 58;
constexpr Side Player = Side::Right;
constexpr float SkillInfoSeconds = 2;
constexpr Key SkillKeys[] = {Key('q'), Key('e'), Key('r')}; // as on their caps
constexpr Vec3 AboveOrders{0, -121, 0};                     // where a line's box leaves them in sight

WarControl& War() {
    return WarControl::Instance();
}

GeneralControl& Own() {
    return War().GeneralOf(Player);
}

bool IsAutoFight() {
    return GamePublic::Instance().IsAutoFight;
}

bool IsFighting() {
    return War().IsFighting();
}

// As before a war: by the player's option, and never gods. Matches and duels are no war.
bool MayPassOver() {
    return Options::Current().IsBattleSkip && World::Current().Interlude.kind == Interlude::None &&
           !IsAgainstGods(War());
}

// Why the player is not heard; empty if he is.
std::string OutsideFight() {
    if (IsFighting()) return "";
    return War().IsDecided() ? "胜负已分" : "尚未开战";
}

// They run as fast as he does, so whoever is nearer to the edge, on the right, leaves the field before him.
int MenBehindHim() {
    // Counted in men, not in figures: with 10 men to a soldier, three soldiers further right than
    // he is make 30.
    const float x = Own().Position().x;
    const auto isBehind = [&](Ref<SoldierControl> soldier) { return soldier && soldier->Position().x > x; };
    return War().MenPerSoldier() * int(std::ranges::count_if(War().SoldiersOf(Player), isBehind));
}

std::string NoRetreat() {
    // Once the battle is decided, the word on its outcome takes the place of the one on his
    // flight.
    return IsFighting() && Own().isEscape ? "正在撤退" : OutsideFight();
}

std::string NoOrders() {
    // A magic holds up the other orders but not the retreat, which asks NoRetreat directly. If he
    // is already fleeing, that is the reason given, even during a magic.
    return War().Phase() == WarPhase::Magic && !Own().isEscape ? "施法中" : NoRetreat();
}

std::string NoCharge() {
    // Having no soldiers outranks the other reasons, since waiting would not help.
    if (War().rightSoliders.empty()) return "没有士兵";
    return Own().armyAssaultFlag ? "已经冲锋" : NoOrders();
}

std::string NoRideOut() {
    const std::string reason = NoOrders();
    // A running general is refused either way; what follows just picks the word. He is blocked by
    // his own front if he has been stopped and his men haven't been sent to charge.
    if (!reason.empty() || !Own().isRunning) return reason;
    return Own().isStopped && !Own().armyAssaultFlag ? "前军挡路" : "已经出马";
}

// A general left to himself charges with whatever he leads, though bowmen are worth more where they stand, and rides
// out at a lone enemy whom his men would beat without him.
std::string WarningOfAutoFight() {
    const GeneralInfo &own = *Own().m_generalInfo, &enemy = *War().GeneralOf(Other(Player)).m_generalInfo;
    // No warning for a general without men, or when he could no longer be commanded anyway.
    if (own.Men() == 0 || !NoRetreat().empty()) return "";
    if (LeadsBowmen(own) && !Own().armyAssaultFlag) return Utility::NameOfTroops(own.UseForce) + "将突击";
    return enemy.Men() == 0 && !Own().isRunning && !IsBetterInDuel(own, enemy) ? "主将将单挑" : "";
}

bool IsSwordReady() {
    return NoRetreat().empty() && War().Sword(Player) >= FullSword && !War().Wise[Player].IsSealMagic;
}

std::string NoMagic() {
    // With orders free and the gauge full, the reason returned here is empty, so the magic may be
    // cast. Otherwise the gauge is cut to a whole number: 57.9 reads as 57%.
    if (const std::string reason = NoOrders(); !reason.empty() || IsSwordReady()) return reason;
    return War().Wise[Player].IsSealMagic ? "技能被封" : "蓄势" + std::to_string(int(War().Sword(Player))) + "%";
}

std::string NoCast(const DataMagic& magic) {
    // Too few magic points are named first, even while the gauge is still filling, because a full
    // gauge alone would not make this magic possible.
    return Own().m_generalInfo->CurMP() < Utility::GetDataInt(magic.MP) ? "技力不足" : NoMagic();
}

// Why this magic would do nothing now; empty if it would.
std::string WhyInVain(const DataMagic& magic) {
    const MagicEffect& effect = War().EffectOf(magic);
    // This is advice and no obstacle: BindSkill puts it on the note of a magic that can be cast,
    // and a press still casts it.
    if (War().WouldWork(effect, Player)) return "";
    if (effect.kind == MagicEffect::CallsMen) return "兵员已满";
    return effect.kind == MagicEffect::StabsGeneral ? "敌将尚远" : "敌军尚远";
}

// Those that the tables know.
std::vector<MagicPtr> MagicsOf(const GeneralInfo& general) {
    std::vector<MagicPtr> magics;
    // Ids of zero or less and ids without a row are left out, so the magics behind them move up
    // and a place in the result need not match the place in GetSkills.
    for (int id : general.GetSkills())
        if (const MagicPtr magic = id > 0 ? LuaDataManager::Magic.Get(std::to_string(id)) : nullptr)
            magics.push_back(magic);
    return magics;
}

void Shake(Ref<Object> button) {
    constexpr float Seconds = 0.35f, Units = 7, Turns = 3;
    // Swings about the resting place and not the present one, so a shake begun during another
    // doesn't drift. A quarter of the way through, the sine is -1 and the button stands 5.25 units
    // to the left; at the end the factor 1 - share brings it home.
    const Vec2 home = Ref(button->Get<Box>())->Home();
    StartTween(button, {.seconds = Seconds, .apply = [button, home](float share) {
                            const float aside = std::sin(2 * std::numbers::pi_v<float> * Turns * share) * (1 - share);
                            button->SetPosition({home.x + aside * Units, home.y});
                        }});
}

void LeapUp(Ref<Object> button) {
    constexpr float Seconds = 0.4f, Larger = 0.25f;
    StartTween(button, {.seconds = Seconds, .ease = Ease::OutCubic, .apply = [button](float share) {
                            const float scale = 1 + Larger * (1 - share);
                            button->Scale = {scale, scale, 1};
                        }});
}

void Retreat() {
    War().SetArmyEscape(Player);
    if (const Ref<GeneralControl> aide = War().m_aideRight; aide && !aide->IsDead()) aide->SetRunBack();
}

} // namespace

void BattleCommands::Created() {
    // What follows reads the right-hand general, so without him nothing is bound.
    if (!War().rightGeneral) return;
    const GeneralInfo& general = *Own().m_generalInfo;
    Utility::SetGeneralFace(m_iconCMDGeneral, general.Name);
    if (const auto force = LuaDataManager::Force.Get(general.UseForce)) ShowIcon(m_iconCMDSoldier, force->Icon);
    if (IsAutoFight()) War().m_camearFollow = int(Player);
    BindOrders();
    ShowSkills();
    BindBack(&BattleCommands::OnButtonBack);
    BindStick(&BattleCommands::Pan);
    // Run once by hand, so that buttons, notes and menus already match the battle when they are
    // first seen.
    LateStep();
}

void BattleCommands::BindOrders() {
    const auto noOrders = [] { return IsAutoFight() ? "自动作战" : NoOrders(); };
    BindOrder(m_buttoMenuAll, m_notes.at(Unfolding), OutsideFight, [this] { Fold(false); });
    BindOrder(m_buttonMenu, m_notes.at(Menu), noOrders, [this] { m_menu.Switch(); });
    // The usual text is read now, because EnableButtons overwrites the note in later steps.
    const auto noteOnCharge = [usual = m_notes.at(Charge)->GetText()] {
        return LeadsBowmen(*Own().m_generalInfo) ? "停射近战" : IsTimeToCharge(War()) ? usual : "宜待敌近";
    };
    const auto charge = BindOrder(
        m_buttonSoldierAssult, m_notes.at(Charge), NoCharge, [] { War().SetArmyAssault(Player); }, noteOnCharge);
    const auto rideOut =
        BindOrder(m_buttonGeneralAssult, m_notes.at(RideOut), NoRideOut, [] { War().SetGeneralAssault(Player); });
    const auto retreat = BindOrder(m_buttonRetreat, m_notes.at(Withdrawal), NoRetreat, [this] { OnButtonRetreat(); });
    // The keys run the same press as the buttons, so a refusal shakes the button and leaves its
    // mark on the order here too.
    BindNumber(Key('1'), NoCharge, charge);
    BindNumber(Key('2'), NoRideOut, rideOut);
    BindNumber(Key('3'), NoRetreat, retreat);
    BindOrder(m_buttonSpeedUp, {}, OutsideFight, [this] { OnButtonSpeedUp(); });
    BindOrder(m_buttonAuto, {}, OutsideFight, [this] { OnButtonAutoFight(); });
    if (m_buttonTakeOver) BindOrder(m_buttonTakeOver, {}, OutsideFight, [this] { OnButtonAutoFight(); });
    // Unlike the other switches, this one is heard before the fight has begun, and refused just
    // when all is decided.
    const auto isOver = [] { return War().IsDecided() ? OutsideFight() : ""; };
    if (m_buttonHurry) BindOrder(m_buttonHurry, {}, isOver, [] { War().IsHurried = true; });
    if (m_buttonPause) BindOrder(m_buttonPause, {}, OutsideFight, [this] { OnButtonPause(); });
}

std::function<void()> BattleCommands::BindOrder(Ref<Object> button, Ref<Text> note, Word obstacle, Callback order,
                                                Word usualNote) {
    if (note && !usualNote) usualNote = [text = note->GetText()] { return text; };
    // Keeps the place in m_orders and not a reference, since later bindings may move the vector.
    // It is read before the push_back below, so it is the index of the order about to be added.
    const auto press = [=, this, place = m_orders.size()] {
        const bool isHeard = obstacle().empty();
        // Cleared before Refuse, which may set it again if this press, too, falls into a magic.
        m_orders[place].isDue = false;
        const bool isSwitch = !note; // which has nothing to say why not
        if (!isHeard && !isSwitch && !War().IsDecided()) Refuse(m_orders[place]);
        DialoguePanel::CloseLine(); // the first begins the fight, the last ends it
        // Closing the line can begin or end the fight, so the order must have been possible both
        // before and after. A press that merely ends the opening line thus gives no order by the
        // way.
        if (isHeard && War().m_warScene && obstacle().empty()) order();
    };
    m_orders.push_back({button, obstacle, note, usualNote, note ? note->Tint : Palette::White});
    BindClick(button, press);
    // A disabled button runs the same press, or it could neither close a line nor show why it
    // refuses.
    Ref(button->Get<Button>())->OnRefused = {this, press};
    return press;
}

void BattleCommands::BindNumber(Key number, Word obstacle, std::function<void()> press) {
    BindKey(number, [=, this] {
        if (IsAutoFight()) return Views::Tap(m_buttonMenu); // says why not
        // A refusal is shown on the button and its note, so these are brought into sight first;
        // the press below then refuses as usual.
        if (!obstacle().empty()) {                          // which stands on the order
            Fold(false);
            m_menu.IsOpen = true;
        }
        press();
    });
}

void BattleCommands::Refuse(Order& order) {
    order.isAwaited = true;
    order.isDue = War().Phase() == WarPhase::Magic;
    InputManager::PlayRefusalSound();
    Shake(order.button);
}

void BattleCommands::ShowSkills() {
    std::vector<MagicPtr> magics = MagicsOf(*Own().m_generalInfo);
    // With five magics and three buttons, the first three are shown. The place also picks the
    // entry in SkillKeys, which has three, so the view must not offer more buttons than that.
    magics.resize(std::min(magics.size(), m_buttonSkills.size()));
    Names descriptions;
    for (size_t i = 0; i < magics.size(); ++i) {
        BindSkill(i, magics[i]);
        descriptions.push_back("<color=#EBCF97>" + magics[i]->NAME + "</color>　" + magics[i]->NOTE);
    }
    if (m_textSkills) m_textSkills->SetText(Join(descriptions, "\n"));
    // The menu keeps to the right, and is as wide as his magics need.
    Box& menu = *Ref(m_skillRoot->Get<Box>());
    for (size_t i = magics.size(); i < m_buttonSkills.size(); ++i) {
        m_buttonSkills[i]->SetActive(false);
        // Each unused button takes its parent's width off the menu: 600 wide, with three places of
        // 150 and a single magic, it shrinks to 300.
        menu.SetWidth(menu.Width() - Ref(Ref(m_buttonSkills[i]->Parent())->Get<Box>())->Width());
    }
    // One such magic is enough for MarkAim to show its mark.
    m_strikesMiddle = std::ranges::any_of(
        magics, [](const MagicPtr& magic) { return War().EffectOf(*magic).kind == MagicEffect::FallsOnArmy; });
    m_hasSkills = !magics.empty();
    const auto obstacle = [this] { return m_hasSkills ? NoMagic() : "没有技能"; };
    BindOrder(m_buttonSkillMenu, m_notes.at(Magics), obstacle, [this] { m_skillMenu.Switch(); });
}

void BattleCommands::BindSkill(size_t place, const MagicPtr& magic) {
    const Ref<Object> button = m_buttonSkills[place];
    ShowIcon(m_iconSkills.at(place), magic->Icon);
    Utility::SetLanguageText(m_nameSkills.at(place), magic->NAME);
    const auto obstacle = [magic] { return NoCast(*magic); };
    const auto note = [magic] {
        const std::string vain = WhyInVain(*magic);
        return vain.empty() ? GetLanguageText(MagicPointsText) + " " + magic->MP : vain;
    };
    const auto press = BindOrder(
        button, m_costSkills.at(place), obstacle, [=, this] { Cast(*magic); }, note);
    // Its key works while the menu is closed, too, and, as all orders do, while somebody speaks.
    const auto pressKey = [this, press] {
        // With the menu closed, a blocked magic is explained on the menu's own button. If nothing
        // blocks it, the key casts at once, except in an automatic fight, where it does nothing
        // until the menu is open.
        if (!m_skillMenu.IsOpen && !NoMagic().empty())
            Views::Tap(m_buttonSkillMenu); // says why not
        else if (m_skillMenu.IsOpen || !IsAutoFight())
            press();
    };
    KeyController::Instance().AddKeyDownListener(m_root2, SkillKeys[place], {this, pressKey});
    Ref(button->Get<Control>())->OnHover = {this, [this](bool isPointedAt) { m_isSkillPointedAt = isPointedAt; }};
}

// Each names what its next press does.
void BattleCommands::ShowSwitches() {
    Ref(Text::Of(*m_buttonSpeedUp))->SetText(GamePublic::Instance().IsSpeedUp ? "减速" : "加速");
    Ref(Text::Of(*m_buttonAuto))->SetText(IsAutoFight() ? "手动" : "自动");
    if (m_buttonHurry) m_buttonHurry->SetActive(IsAutoFight() && !War().IsHurried && MayPassOver());
    if (!m_buttonTakeOver) return;
    m_buttonTakeOver->SetActive(IsAutoFight());
    const std::string warning = WarningOfAutoFight();
    // The text is set just when the warning changes. As m_warning starts out empty, the view's own
    // words stand until there is a first warning.
    if (std::exchange(m_warning, warning) == warning) return;
    Ref(Text::Of(*m_buttonTakeOver))->SetText((warning.empty() ? "自动作战中" : warning) + "，点此亲自指挥");
}

// The menus are settled before MarkAim and ExplainSkills, which read whether the magics' menu is
// open and so see the state of this same frame.
void BattleCommands::LateStep() {
    // A magic that ends meanwhile would let the battle go on.
    if (m_isHeld && IsFighting()) War().SetIsPause(true);
    if (War().IsPause()) // as it is while somebody speaks
        if (const Ref<DialoguePanel> line = DialoguePanel::Instance()) line->m_root->SetPosition(AboveOrders);
    OpenMenusInTime();
    m_menu.Step(*m_menuRoot);
    m_skillMenu.Step(*m_skillRoot);
    MarkAim();
    ExplainSkills();
    EnableButtons();
    ShowSwitches();
    m_skillInfoRoot->SetActive(Time::Now(Clock::Real) < m_skillInfoUntil);
    if (War().Victor() != Side::None) // his picture needs no orders, but their keys still end the last line
        for (Ref<Object> root : {m_root1, m_root2, m_folded}) root->GetOrAdd<Box>().Alpha = 0;
    // Taking command by hand ends the hurry as well.
    War().IsHurried &= IsAutoFight();
    if (War().IsHurried && !m_isHeld) HurryOn(); // which may end the battle
}

// Until one has read it, for it covers a part of the fight; and again while the pointer is on one of them.
void BattleCommands::ExplainSkills() {
    constexpr float ReadingSeconds = 10;
    const double now = Time::Now(Clock::Real);
    // Pushed on while the menu is closed, so the ten seconds begin when it opens.
    if (!m_skillMenu.IsOpen) m_explainedUntil = now + ReadingSeconds;
    if (!m_textSkills) return;
    const bool isToBeRead = now < m_explainedUntil && War().Phase() != WarPhase::Magic; // which is to be seen
    m_textSkills->Owner().SetActive(isToBeRead || m_isSkillPointedAt);
    // Over the switches, or in a wide window beside them, below the fight.
    constexpr float WideUnits = 1900;
    constexpr Vec2 BesideSwitches{-270, -140};
    // Reckoned from the box's home in each step, so the shift doesn't add up and a resized window
    // is followed.
    const Vec2 place =
        Ref(m_textSkills->Owner().Get<Box>())->Home() + (Room::OfCanvas().size.x < WideUnits ? Vec2{} : BesideSwitches);
    m_textSkills->Owner().SetPosition({place.x, place.y});
}

// Most magics fall on the middle of the enemy's men, wherever they stand.
void BattleCommands::MarkAim() const {
    const bool isChoosing =
        m_strikesMiddle && m_skillMenu.IsOpen && IsSwordReady() && War().Phase() == WarPhase::Running;
    // The centre is asked for anew in each step, so the mark goes along with men who move.
    War().m_warScene->MarkAim(isChoosing ? std::optional(War().GetArmyCentrePoint(Other(Player))) : std::nullopt);
}

void BattleCommands::OpenMenusInTime() {
    // Before the fight the menu's state is set in each step. On retreat or at the end it is held
    // closed. In between it is opened once, at the first step of the fight, and after that the
    // player's own choice stands.
    if (War().Phase() == WarPhase::Beginning)
        m_menu.IsOpen = !IsAutoFight(); // each order says that it isn't heard yet
    else if (!NoRetreat().empty())
        m_menu.IsOpen = false;
    else if (!std::exchange(m_hasBegun, true))
        m_menu.OpenByItself(!IsAutoFight());

    if (War().IsDecided()) m_skillMenu.IsOpen = false; // it would cover the seal
    const bool isReady = m_hasSkills && IsSwordReady();
    // Acts just when readiness changes, so a menu that the player has closed stays closed until
    // the gauge has been emptied and filled again.
    if (std::exchange(m_wasSwordReady, isReady) != isReady) m_skillMenu.OpenByItself(isReady && !IsAutoFight());
}

void BattleCommands::EnableButtons() {
    for (Order& order : m_orders) {
        // Asked once for each order, so that button and note can't disagree within a step.
        const std::string obstacle = order.obstacle();
        Utility::SetButtonEnable(order.button, obstacle.empty());
        const bool isDue = obstacle.empty() && order.isDue;
        // The exchange is reached only when the obstacle is gone, and clears the mark, so one
        // refusal starts one Call.
        if (obstacle.empty() && std::exchange(order.isAwaited, false)) StartJob(this, Call(order));
        if (!order.note) continue;
        order.note->SetText(isDue ? "现可再按" : obstacle.empty() ? order.usualNote() : obstacle);
        order.note->Tint = order.isAwaited || isDue ? Palette::CinnabarL : order.noteColor;
    }
    m_sealed->SetActive(War().Wise[Player].IsSealMagic);
    ShowFilling();
}

// Whoever pressed it during a magic has other things to look at when that ends.
Job BattleCommands::Call(Order& order) {
    // The first leap counts, so at most five more follow, a second apart. An order refused outside
    // a magic isn't due and leaps once; a press clears isDue and ends the row.
    constexpr int MostLeaps = 6;
    LeapUp(order.button);
    for (int leaps = 1; leaps < MostLeaps && order.isDue; ++leaps) {
        co_await Seconds(1, Clock::Unpaused);
        // If something blocks the order again, this leap is left out but still counted.
        if (order.isDue && order.obstacle().empty()) LeapUp(order.button);
    }
    order.isDue = false;
}

void BattleCommands::ShowFilling() const {
    if (!m_filled) return;
    m_filled->SetActive(m_hasSkills && NoRetreat().empty() && !War().Wise[Player].IsSealMagic && !IsSwordReady());
    // Measured against the inside of its parent: a room 80 units high and a half-full gauge give
    // 40.
    Ref(m_filled->Get<Box>())->SetHeight(Room::Inside(m_filled->Parent()).size.y * War().Sword(Player) / FullSword);
}

void BattleCommands::Cast(const DataMagic& magic) {
    m_skillMenu.IsOpen = false;
    Utility::SetLanguageText(m_textSkillName, magic.NAME);
    m_textSkillInfo->SetText(Loadout::FiguresOf(magic, " "));
    // By the real clock, so the text also goes while the battle stands still.
    m_skillInfoUntil = Time::Now(Clock::Real) + SkillInfoSeconds;
    BattlePorts::Instance().castMagic(magic.Sequence, Player);
}

void BattleCommands::Hold() {
    m_isHeld = true;
    War().SetIsPause(true);
}

void BattleCommands::LetGoOn() {
    m_isHeld = false;
    if (IsFighting()) War().SetIsPause(false); // else a general has fallen, and the end keeps its own time
}

void BattleCommands::OnButtonRetreat() {
    Hold();
    const auto retreat = [this] {
        LetGoOn();
        // Asked again, because the battle may have been decided before the answer came. Both
        // answers go through LetGoOn, or the battle would stay held.
        if (IsFighting()) Retreat();
    };
    MessageBox::Show("是否确定要撤退?" + WordOnRetreat(War(), MenBehindHim()), {this, retreat},
                     {this, &BattleCommands::LetGoOn});
}

void BattleCommands::OnButtonPause() {
    BattlePausePanel::Show({this, &BattleCommands::LetGoOn});
    Hold();
}

void BattleCommands::Pan(float right, float up) {
    constexpr float UnitsAStep = 30;
    // The gamepad's cross gives orders, and would cast as soon as the gauge is full.
    for (Key cross : {Key::PadLeft, Key::PadRight, Key::PadUp, Key::PadDown})
        if (Input::Of(cross).held) return;
    if (War().Phase() != WarPhase::Running || War().m_isCameraMoving) return;
    War().StopFollowing();
    // The stick's up moves the view along z, not y. Half a push to the right is 15 units in one
    // call.
    War().TrackCamera(War().m_cameraPosCur + Vec3{right, 0, up} * UnitsAStep);
    War().KeepView();
}

void BattleCommands::OnButtonSpeedUp() {
    GamePublic& game = GamePublic::Instance();
    game.SetSpeedUp(!game.IsSpeedUp);
    // During a pause just the setting changes; setting the running scale here would let time go
    // on.
    if (!War().IsPause()) Time::SetScale(RunningTimeScale());
}

void BattleCommands::OnButtonAutoFight() {
    GamePublic::Instance().SetAutoFight(!IsAutoFight());
    War().IsHurried = false;
    // The setting has been switched above, so this and the menu follow the new state: the camera
    // goes with the player's general in an automatic fight and with nobody otherwise.
    War().m_camearFollow = int(IsAutoFight() ? Player : Side::None);
    m_menu.IsOpen = !IsAutoFight();
}

void BattleCommands::HurryOn() {
    DialoguePanel::CloseLine();
    Frame::Hurry();
}

void BattleCommands::OnButtonBack() {
    if (m_folded->Active()) return Fold(false);
    if (m_menu.IsMoving() || m_skillMenu.IsMoving()) return;
    // One press goes back one step: the first exchange that finds its menu open ends the test, so
    // the magics' menu waits for the next press. With both closed, everything is folded away.
    if (!std::exchange(m_menu.IsOpen, false) && !std::exchange(m_skillMenu.IsOpen, false)) Fold(true);
}

void BattleCommands::Fold(bool isFolded) {
    m_folded->SetActive(isFolded);
    m_root1->SetActive(!isFolded);
    m_root2->SetActive(!isFolded);
}
