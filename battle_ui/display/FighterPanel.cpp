/*
 * Shows one general's state, his strategist's skills and, on the left side, the danger he poses to
 * the other general. Show picks the general, builds what stays the same through the battle and
 * runs the first LateStep. From then on LateStep reads the changing values and decides which notes
 * are visible. Clicks, hovering and ShowNotes only alter the state of the notes, which LateStep
 * then puts into effect. The warning takes its fixed part from LearnThreats and its changing part
 * from the spell at hand.
 */
#include "battle_ui/display/FighterPanel.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Pace.h"
#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/Children.h"
#include "court/Display.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/input/Input.h"
#include "engine/view/Control.h"
#include "engine/view/Image.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "magic/rules/SpecialAttacks.h"
#include "magic/wise/WiseControl.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/KeyEventTrigger.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"
#include "world/Options.h"

#include <fmt/format.h>

COMPONENT(FighterPanel)

namespace {

bool IsPressed() {
    const auto& button = Input::Of(MouseButton::Left);
    return button.wentDown || button.held;
}

// They come by themselves, which no order tells.
std::string TellSpecialAttacks(Side side) {
    const WarControl& war = WarControl::Instance();
    const GeneralInfo &own = General(war.GeneralName(side)), &enemy = General(war.GeneralName(Other(side)));
    Names names;
    for (int id : SpecialAttacks::Of(own)) {
        const std::string& name = LuaDataManager::MagicExtend.At(id).Name;
        // An attack that comes from two sources under one name is told once.
        if (!Holds(names, name)) names.push_back(name); // his own, and his title's too
    }
    if (names.empty()) return "没有必杀技。";
    // The chance is reckoned against this very opponent, so the same general may read differently
    // in another battle.
    const bool isClever = SpecialAttacks::Chance(own, enemy, Options::Current().IsIntellect) > 0;
    return "必杀技「" + Join(names, "、") + "」：" +
           (isClever ? "两将交手时自行使出，不费技力。" : "智力须远高于敌将才使得出，此战无望。");
}

} // namespace

void FighterPanel::Show(Side side) {
    m_side = side;
    m_general = DataManager::Instance().Generals.ValueOr(WarControl::Instance().GeneralName(side));
    // With no general nothing is bound, and LateStep stops at the same test before it reads him.
    if (!m_general) return;
    Utility::SetGeneralFace(m_face, m_general->Name);
    Utility::SetLanguageText(m_generalName, m_general->Name);
    BindClick(m_face, &FighterPanel::OnButtonFace);
    if (m_about && m_textAbout) {
        m_textAbout->SetText(TellSpecialAttacks(side));
        Ref(m_face->Get<Control>())->OnHover = {
            this, [this](bool isPointedAt) { m_about->SetActive(isPointedAt && !IsPressed()); }};
    }
    if (m_badge) {
        const Livery& livery = WarControl::Instance().Liveries[side];
        m_badge->Tint = livery.cloth;
        Ref(Text::Of(m_badge->Owner()))->Tint = livery.ink;
    }
    // Needs m_side and m_general, both set above. Only the left general is a threat to warn of.
    if (side == Side::Left) LearnThreats();
    ShowWiseIcons();
    m_men = m_general->Men();
    // The count and the plain colour must be taken before the first LateStep: a count left at 0
    // would miss a first loss, and ShowMen paints with this colour.
    m_menColor = m_soldierNum->Tint;
    LateStep();
}

void FighterPanel::ShowWiseIcons() {
    constexpr float IconStep = 80;
    constexpr PerSide<std::string_view> Keys{"zxc", "mnb"}; // seldom more
    float y = 0;
    size_t count = 0;
    for (const WiseItemPtr& skill : WiseControl::Instance().Items(m_side)) {
        const auto row = LuaDataManager::Wise.Get(std::to_string(skill->ID));
        // Skills that failed or have no row take neither a place in the column nor a key.
        if (!skill->IsSuccess || !row) continue;
        Object& icon = Utility::AddChild(m_wiseRoot, m_wiseIcon);
        icon.Name = "Wise" + row->Sequence;
        icon.SetPosition({0, y, 0});
        y -= IconStep;
        ShowIcon(icon, row->Icon);

        const Ref<Object> note = icon.Child("BGDescription");
        Utility::SetText(note->Child("Name"), row->NAME);
        Utility::SetText(note->Child("Description"), WordOnPlanAtWork(skill->ID));
        m_notes.push_back({note});
        // The index is handed on, not a reference, because m_notes may move its elements as it
        // grows.
        BindNote(icon, m_notes.size() - 1);
        const Ref<Object> cap = icon.Child("KeyCap/Key");
        // Keys go in order to icons that have a cap: on the left the third gets c, and a fourth
        // would get none.
        if (cap && count < Keys[m_side].size()) cap->GetOrAdd<KeyEventTrigger>().Hear(Key(Keys[m_side][count++]));
    }
}

void FighterPanel::BindNote(Object& icon, size_t index) {
    BindClick(icon, [this, index] {
        Note& note = m_notes[index];
        const bool wasTapped = Time::Now(Clock::Real) < note.until;
        // A tap at second 10 shows the note until 18; another at 12 ends it at once. Clearing
        // isPointedAt lets that second tap hide it even with the pointer still on the icon.
        note = {note.text, false, wasTapped ? 0 : Time::Now(Clock::Real) + NoteSeconds};
    });
    // A finger that has just come down stays where it was, and would hold the note open.
    Ref(icon.Get<Control>())->OnHover = {
        this, [this, index](bool isPointedAt) { m_notes[index].isPointedAt = isPointedAt && !IsPressed(); }};
}

void FighterPanel::ShowNotes(bool areShown) {
    for (Note& note : m_notes) note.until = areShown ? Time::Now(Clock::Real) + NoteSeconds : 0;
}

void FighterPanel::LateStep() {
    const bool isSpoken = bool(DialoguePanel::Instance()); // in the same place
    for (Note& note : m_notes) {
        // Resets hovering and time as well, so that a note doesn't spring back once the speech is
        // over.
        if (isSpoken) note = {note.text};
        note.text->SetActive(note.isPointedAt || Time::Now(Clock::Real) < note.until);
    }
    if (!m_general) return;
    WarControl& war = WarControl::Instance();
    ShowGauge(m_sliderHP, m_textHP, m_general->CurHP(), m_general->BaseHP);
    ShowGauge(m_sliderMP, m_textMP, m_general->CurMP(), m_general->BaseMP);
    ShowNumber(m_strength, m_general->Strength);
    ShowNumber(m_intellect, m_general->Intellect);
    ShowNumber(m_moral, m_general->Morale());
    ShowMen();
    ShowSword(war.Sword(m_side));
    WarnOfSpell();
    m_followed->SetActive(Side(war.m_camearFollow) == m_side);
}

// Red while men fall, for they may do so out of sight.
void FighterPanel::ShowMen() {
    constexpr float RedSeconds = 0.8f;
    const double now = Time::Now(Clock::Real);
    const int men = m_general->Men();
    // Compares with the last count and stores the new one in a single step. A fall from 120 to 118
    // at second 5 keeps the number red until 5.8; a rise leaves the time alone.
    if (men < std::exchange(m_men, men)) m_lossTime = now;
    ShowNumber(m_soldierNum, men);
    m_soldierNum->Tint = now - m_lossTime < RedSeconds ? Palette::CinnabarL : m_menColor;
}

void FighterPanel::LearnThreats() {
    const GeneralInfo& own = General(WarControl::Instance().GeneralName(Other(m_side)));
    const SpecialThreat special = SpecialThreatOf(*m_general, own);
    // Set before the early return, since Warn adds this line to the warning of a spell too, even
    // where there is no special attack.
    m_instantKill = WordOnKillChance(*m_general, own);
    m_mayBeKilledNearby = special.mayKill;
    if (special.names.empty()) return;
    m_special = {fmt::format("{}近身，随时使出{}", m_general->Name, special.Named(2)), Join(special.effects, "，或")};
}

// In time to cast first, or to send the men forward; or to keep away from him.
void FighterPanel::WarnOfSpell() {
    constexpr float NearlyFull = 0.6f * FullSword, NearUnits = 450;
    const WarControl& war = WarControl::Instance();
    if (!m_threat || !m_textThreat || m_side != Side::Left || !war.leftGeneral) return;
    // A special attack within reach goes before any spell, as there is room for one warning.
    if (!m_special.threat.empty() && war.IsFighting() && war.leftGeneral->DistanceTo(*war.rightGeneral) < NearUnits)
        return Warn(m_special, m_mayBeKilledNearby);
    const bool isNear = war.IsFighting() && war.m_leftGeneralSword >= NearlyFull && !war.Wise.left.IsSealMagic;
    const auto magic = isNear && !war.leftGeneral->IsLeaving() ? war.leftGeneral->SpellAtHand() : nullptr;
    // The empty note hides the warning and also clears m_warning, so the same threat gets its full
    // reading time when it returns.
    if (!magic) return Warn({}, false);
    const MagicEffect::Kind kind = war.EffectOf(*magic).kind;
    // Magic that calls men or heals can't strike the player's general down, so it comes without
    // the line on being killed.
    Warn(NoteOnMagic(*magic, !war.rightSoliders.empty()), kind != MagicEffect::CallsMen && kind != MagicEffect::Heals);
}

// Whole until it can have been read, for it covers a part of the field; then without the details.
void FighterPanel::Warn(const ThreatNote& note, bool mayKill) {
    constexpr float ReadingSeconds = 6;
    const double now = Time::Now(Clock::Unpaused);
    // The time restarts only when the threat's own words change. Warned at second 20, the player
    // sees the details until 26, then just the threat and, if it applies, the line on being
    // killed.
    if (m_warning != note.threat) m_warning = note.threat, m_warnedTime = now;
    m_threat->SetActive(!note.threat.empty());
    if (note.threat.empty()) return;
    const bool isAtRisk = mayKill && !m_instantKill.empty() && !WarControl::Instance().rightGeneral->m_isMagicCheck;
    m_textThreat->SetText("<color=#F2A08A>" + note.threat + (isAtRisk ? "\n" + m_instantKill : "") + "</color>" +
                          (now - m_warnedTime < ReadingSeconds ? "\n" + note.details : ""));
}

// The hilt of a full one fades out and in.
void FighterPanel::ShowSword(float sword) {
    constexpr float BlinkSeconds = 0.5f;
    m_sliderSword->SetValue(sword / FullSword);
    const bool isSealed = WarControl::Instance().Wise[m_side].IsSealMagic;
    // A seal is told first, whatever the sword holds.
    m_textSword->SetText(isSealed ? "技能被封" : sword < FullSword ? "蓄势" : "可施法");
    m_swordTime = sword < FullSword ? 0 : std::fmod(m_swordTime + Time::Delta(Clock::Game), BlinkSeconds);
    // Opacity goes from 1 at the start to 0 after 0.25 seconds and back to 1 at 0.5. Below a full
    // sword the time stays 0, which leaves the hilt fully visible.
    m_swordBlink->Tint.a = std::fabs(1 - 2 * m_swordTime / BlinkSeconds);
}

void FighterPanel::OnButtonFace() {
    WarControl& war = WarControl::Instance();
    if (war.Phase() != WarPhase::Running || war.m_isCameraMoving) return;
    // A second press on the followed general lets the camera go; a press on the other one switches
    // straight to him.
    war.m_camearFollow = int(Side(war.m_camearFollow) == m_side ? Side::None : m_side);
}
