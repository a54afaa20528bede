/*
 * Tells the player how the battle stands, through the two fighters' panels, a banner, an alarm and
 * the final result. Jobs started in Created wait for the enemy general's fall and for heavy
 * losses, while LateStep asks the war in each step about danger, fall and victory. Their short
 * messages share one banner through ShowFloatTips, where a new message replaces the old.
 * ConnectBattleDisplay hands the views to BattlePorts and Doors, and through these the battle
 * reaches them.
 */
#include "battle_ui/display/BattleFightPanel_New.h"

#include "battle/Advice.h"
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle_ui/display/AssaultCGUIControl.h"
#include "battle_ui/display/BattlePausePanel.h"
#include "battle_ui/display/FighterPanel.h"
#include "campaign/panels/WarReportPanel.h"
#include "config/Spoken.h"
#include "core/MyTween.h"
#include "core/SoundController.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/Doors.h"
#include "ui/toolkit/DialoguePanel.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"

COMPONENT(BattleFightPanel_New)

namespace {

// At the side of whoever speaks. The word of the charge stands in the cut-in.
void PlaceSpeech(const std::string& general, SpeechPlace& place) {
    using enum SpeechPlace;
    const WarControl& war = WarControl::Instance();
    const auto isOn = [&](Side side) { return Holds(Names{war.GeneralName(side), war.AideName(side)}, general); };
    // The cases go from the most special to the most general, since a speaker in the cut-in also
    // stands on one of the sides. If none fits, the place stays as the caller set it.
    if (const auto cutIn = AssaultCGUIControl::Instance(); cutIn && cutIn->HasBand() && war.IsPause())
        place = cutIn->m_left->Owner().Active() ? RightOfTheCharge : LeftOfTheCharge;
    else if (WarReportPanel::Instance())
        place = BelowTheReport;
    else if (BattleFightPanel_New::Instance() && isOn(Side::Left))
        place = LeftSide;
    else if (BattleFightPanel_New::Instance() && isOn(Side::Right))
        place = RightSide;
}

// Nobody waits for it: the next line takes its place.
void Remark(const std::string& general, const std::string& situation, float seconds) {
    const std::string words = Utility::OwnWords(general, situation);
    // An open line is left alone, and a general without words of his own for this says nothing.
    if (!words.empty() && !DialoguePanel::Instance()) DialoguePanel::ShowFor(seconds, general, words);
}

// "骑劫不支！败于张登"; "公孙喜不支！白起「大辟」一击致命"
std::string WordOnFall(Side fallen) {
    const WarControl& war = WarControl::Instance();
    const Losses& lost = war.Lost[fallen];
    const bool isMagic = lost.felledBy.starts_with("「");
    // A magic is named together with the general opposite, as in the second example; otherwise the
    // name of whoever felled him stands alone.
    const std::string victor = (isMagic ? war.GeneralName(Other(fallen)) : "") + Utility::NameOfTroops(lost.felledBy);
    return war.GeneralName(fallen) + "不支！" + (lost.wasFelledAtOnce ? victor + "一击致命" : "败于" + victor);
}

// The player's general, who is nearly beaten.
bool IsLosingDuel() {
    constexpr int SmallPart = 4;
    const WarControl& war = WarControl::Instance();
    const GeneralInfo &own = *war.rightGeneral->m_generalInfo, &enemy = *war.leftGeneral->m_generalInfo;
    // Less than a quarter of his full health, multiplied out so that no whole-number division
    // rounds it: of 200, 49 counts and 50 doesn't. He must also be weaker than the enemy, near him
    // and not in flight.
    return own.CurHP() * SmallPart < own.BaseHP && own.CurHP() < enemy.CurHP() && !war.rightGeneral->isEscape &&
           war.rightGeneral->DistanceTo(*war.leftGeneral) < DuelUnits;
}

// The enemy's general, with hardly anybody beside him, among men enough to fell him.
bool IsEnemyOutnumbered() {
    constexpr int Handful = 5, HealthAMan = 3;
    const WarControl& war = WarControl::Instance();
    const GeneralInfo &own = *war.rightGeneral->m_generalInfo, &enemy = *war.leftGeneral->m_generalInfo;
    // With 30 men against 4, the surplus of 26 is reckoned as 78 health, enough for a general who
    // has 78 or less.
    return enemy.Men() <= Handful && HealthAMan * (own.Men() - enemy.Men()) >= enemy.CurHP();
}

} // namespace

void BattleFightPanel_New::Created() {
    m_left->Show(Side::Left);
    m_right->Show(Side::Right);
    StartJob(this, LetEnemySpeak());
    for (Side side : BothSides) StartJob(this, TellHowFewAreLeft(side));
    BindKey(Key::PadA, &BattleFightPanel_New::ShowNextNotes);
}

// A gamepad has too few buttons for each: one's own, the enemy's, none.
void BattleFightPanel_New::ShowNextNotes() {
    using enum Side;
    const double now = Time::Now(Clock::Real);
    if (now < m_spokenUntil) return; // the press was for the line or the picture that has just gone
    // If the last notes had run out by themselves, the round starts again with one's own side;
    // otherwise this press goes on to the next. Either way the time is renewed.
    if (now > std::exchange(m_notesUntil, now + FighterPanel::NoteSeconds)) m_notesShown = None;
    m_notesShown = m_notesShown == None ? Right : m_notesShown == Right ? Left : None;
    m_left->ShowNotes(m_notesShown == Left);
    m_right->ShowNotes(m_notesShown == Right);
}

// While he sinks down.
Job BattleFightPanel_New::LetEnemySpeak() {
    constexpr float UntilHeLies = 2.3f;
    const WarControl& war = WarControl::Instance();
    while (war.leftGeneral && !war.leftGeneral->IsDead()) co_await NextFrame();
    // The wait also ends if the general is gone altogether, and then nobody speaks.
    if (war.leftGeneral) Remark(war.m_generalNameLeft, "Fallen", UntilHeLies);
}

// At the turns of the battle, for whoever watches a melee counts nobody. A magic's name is told first.
Job BattleFightPanel_New::TellHowFewAreLeft(Side side) {
    constexpr int Few = 20;
    const WarControl& war = WarControl::Instance();
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(war.GeneralName(side));
    const std::string army = side == Side::Right ? "我军" : "敌军", leader = side == Side::Right ? "主将" : "敌将";
    if (!general) co_return;
    for (int most = 0, told = 0; told < 2; co_await NextFrame()) {
        // 0 is no turn yet, 1 less than half of the most he has led, 2 nobody left. Of 100 men, 50
        // is still 0 and 49 is 1. An army lost at one blow goes straight to 2, and the first
        // message is skipped.
        const int men = general->Men(), turn = men == 0 ? 2 : 2 * men < most ? 1 : 0;
        most = std::max(most, men); // more may be called up
        // An army that never reached 20 men isn't spoken of. While a magic runs or a banner hangs,
        // told stays as it is, so the message is put off to a later frame and not lost.
        if (most < Few || turn <= told || war.Phase() != WarPhase::Running || m_banner.IsRunning()) continue;
        told = turn;
        ShowFloatTips(army + (men == 0 ? "尽失，" + leader + "孤身！" : "折损过半！"));
    }
}

// It stays for a moment, or it would flicker with each step of the two.
void BattleFightPanel_New::ShowAlarm() {
    constexpr float LeastSeconds = 3, SafeLead = 1.3f;
    const WarControl& war = WarControl::Instance();
    if (!m_alarm || !m_textAlarm || !m_textRescue || !war.leftGeneral || !war.rightGeneral) return;
    const double now = Time::Now(Clock::Real);
    const bool isSpent = IsLosingDuel(), isOutnumbered = IsEnemyOutnumbered();
    const bool mayCharge = !war.rightGeneral->armyAssaultFlag && IsTimeToCharge(war);
    // An enemy who has hardly any men left is no cause for alarm, unless the charge that would
    // surround him can still be ordered: then the alarm carries that advice.
    const bool isSought = war.IsInDanger(Side::Right) && (!isOutnumbered || mayCharge) &&
                          LeadInDuel(*war.rightGeneral->m_generalInfo, *war.leftGeneral->m_generalInfo) < SafeLead;
    const bool isInDanger = war.IsFighting() && (isSpent || isSought);
    // Read before the time is renewed below, so sound and banner come once for each alarm and not
    // in each step of it.
    const bool wasShown = now < m_alarmUntil;
    if (isInDanger) m_alarmUntil = now + LeastSeconds;
    m_alarm->SetActive(war.IsFighting() && now < m_alarmUntil);
    // When the danger is past, the alarm hangs on with its last words until its time runs out.
    if (!isInDanger) return;
    const std::string alarm = "主将危！" + (isSpent ? war.m_generalNameRight + "体力将尽"
                                                    : war.m_generalNameLeft + "直取" + war.m_generalNameRight);
    if (!wasShown) {
        SoundController::Instance().PlaySound("M002SND03");
        ShowFloatTips(alarm);
    }
    m_textAlarm->SetText(alarm);
    // The charge is advised first, even if the general is nearly spent, because it can still turn
    // the fight; retreat is the advice when that way is closed.
    m_textRescue->SetText(isOutnumbered && mayCharge ? "敌将几无一兵：「全军突击」，合围取之"
                          : isSpent                  ? "及早撤退，比倒下更易脱身"
                                                     : "体力不支，便撤退");
}

void BattleFightPanel_New::LateStep() {
    constexpr float AfterLineSeconds = 1;
    // Renewed while a line or picture is open, so ShowNextNotes ignores presses until a second
    // after it has gone.
    if (DialoguePanel::Instance() || AssaultCGUIControl::Instance())
        m_spokenUntil = Time::Now(Clock::Real) + AfterLineSeconds;
    ShowAlarm();
    const WarControl& war = WarControl::Instance();
    if (m_opening) m_opening->SetActive(war.Phase() == WarPhase::Beginning && !DialoguePanel::Instance());
    if (m_veil) m_veil->SetActive(war.IsHurried);
    // The phase is tested first, so the mark is set just when the fall is told, and the message
    // comes once.
    if (war.Phase() == WarPhase::Dead && !std::exchange(m_hasToldFall, true)) ShowFloatTips(WordOnFall(war.Loser()));
    m_won->SetActive(war.Victor() == Side::Right);
    m_lost->SetActive(war.Victor() == Side::Left);
}

void BattleFightPanel_New::ShowFloatTips(const std::string& message) {
    m_textMagicExtendName->SetText(message);
    // The old job would otherwise wake during the new message and slide it away too early.
    m_banner.Stop();
    m_banner = StartJob(this, DropBanner());
}

Job BattleFightPanel_New::DropBanner() {
    constexpr Vec3 Dropped{0, -300, 0}, Away{0, -200, 0};
    constexpr float StaySeconds = 2;
    m_magicExtendRoot->SetActive(true);
    Utility::DoTweenMove(m_magicExtendRoot, {}, Dropped);
    // The wait covers the slide down and two seconds of rest. The job ends as the slide away
    // begins, so TellHowFewAreLeft may already replace a banner that is leaving.
    co_await Seconds(Utility::SlideSeconds + StaySeconds, Clock::Real);
    Utility::DoTweenMove(m_magicExtendRoot, Dropped, Away);
}

// Has to run before the battle uses these ports. They hold plain functions that look the views up
// when called, so they stay usable when a view is destroyed and shown again.
void ConnectBattleDisplay() {
    BattlePorts& ports = BattlePorts::Instance();
    ports.prefetchDisplay = [] {
        BattleFightPanel_New::Prefetch();
        AssaultCGUIControl::Prefetch();
    };
    ports.showDisplay = [] { BattleFightPanel_New::Show(); };
    Doors::Instance().PlaceSpeech = PlaceSpeech;
    ports.destroyDisplay = [] {
        BattleFightPanel_New::DestroyView();
        BattlePausePanel::DestroyView();
        AssaultCGUIControl::DestroyView();
    };
    ports.showCutIn = &AssaultCGUIControl::Check;
    ports.showBanner = [](const std::string& message) {
        // Without a display the message is dropped, not kept for the next one.
        if (const auto display = BattleFightPanel_New::Instance()) display->ShowFloatTips(message);
    };
}
