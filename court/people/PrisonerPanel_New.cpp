/*
 * Shows the captives by name and lets the player persuade one or all of them, read about them, or
 * have one executed after a confirmation. The names are handed over on opening and the list is not
 * changed afterwards. What has become of each man is read anew from his GeneralInfo at every
 * Refresh, so each action changes the world first and then refreshes. Persuasion goes through
 * Affairs, and its Outcome reaches Report, which plays the sound and lets a captive speak.
 */
#include "court/people/PrisonerPanel_New.h"

#include "config/Labels.h"
#include "config/Spoken.h"
#include "core/SoundController.h"
#include "court/people/GeneralPanel_New.h"
#include "court/rules/Affairs.h"
#include "court/rules/Punishment.h"
#include "engine/view/Image.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"

#include <fmt/format.h>

COMPONENT(PrisonerItem)
COMPONENT(PrisonerPanel_New)

namespace {

constexpr int RowStep = 136;
constexpr int KillQuestionText = 186;
constexpr int Slight = 15; // a chance, in percent

// Needs both a captor and a city: a captive led along by an army has no city and does not count.
bool IsJailed(const GeneralInfo& prisoner) {
    return !prisoner.Prisoner().empty() && !prisoner.City().empty();
}

// An army on the march cannot persuade whom it leads along.
std::string FateOf(const GeneralInfo& prisoner) {
    if (prisoner.IsActive && prisoner.City().empty()) return "随军，未可劝";
    if (prisoner.IsActive) {
        // The chance comes from a script and may be missing, in which case the row stays blank
        // instead of showing 0%.
        const std::optional<int> chance = Affairs::ChanceToPersuade(prisoner.Name);
        if (!chance) return "";
        // The comparison is strict: 14 gets the first colour, 15 already the second.
        return fmt::format("<color={}>劝降把握{}%</color>", *chance < Slight ? "#7E241B" : "#2A5A4C", *chance);
    }
    // From here on he has been dealt with this year. Death is tested before the captor, so an
    // executed man is not shown as one who has joined, whatever Prisoner() holds.
    if (prisoner.Status == GeneralStatus::Executed) return "已处斩";
    return prisoner.Prisoner().empty() ? "已归顺" : "今年已处置";
}

// What he would say to either end. Worded before he is asked, because he answers as the man whom he has served so far.
struct Answer {
    explicit Answer(const std::string& captive)
        : name(captive), yes(Utility::OwnWords(captive, "Yields")), no(Utility::OwnWords(captive, "Refuses")) {}
    // Copies, because Selected() only lends a reference into the panel's list. The order matters
    // too: members are initialised as declared here.
    std::string name, yes, no;
};

} // namespace

void PrisonerItem::Show(const GeneralInfo& prisoner) {
    GeneralRow::Show(prisoner);
    m_faceUsed->SetText(FateOf(prisoner));
}

void PrisonerPanel_New::Show(Names listGenerals) {
    if (const auto panel = View::Show()) panel->InitView(std::move(listGenerals));
}

void PrisonerPanel_New::Created() {
    BindClick(m_buttonBG, [] { DestroyView(); });
    BindClose(m_buttonClose, [] { DestroyView(); });
    BindClick(m_buttonSurrender, &PrisonerPanel_New::OnButtonSurrender);
    BindClick(m_buttonSurrenderAll, &PrisonerPanel_New::OnButtonSurrenderAll);
    BindClick(m_buttonInformation, &PrisonerPanel_New::OnButtonInformation);
    BindClick(m_buttonKill, [this] {
        MessageBox::Show(Utility::GetLanguageText(KillQuestionText), {this, &PrisonerPanel_New::OnKillOk}, {});
    });
    m_list.OnSelected = {this, &PrisonerPanel_New::Refresh};
    Refresh();
}

void PrisonerPanel_New::InitView(Names listGenerals) {
    // Stored before the rows are built, since each row is filled by looking up its index in this
    // list.
    m_listGenerals = std::move(listGenerals);
    m_list.FitPanel(m_panel, 2);
    m_list.Show(m_root, m_itemExample, RowStep, m_listGenerals.size(),
                [this](PrisonerItem& row, int index) { row.Show(General(m_listGenerals.at(index))); });
    // Selected() throws when there are names but no chosen row, so the first row is chosen as soon
    // as the rows stand.
    m_list.Select(0);
}

void PrisonerPanel_New::Refresh() {
    // The && keeps Selected() from being called on an empty list, which is how the panel stands
    // when Created refreshes it.
    const bool hasAny = !m_listGenerals.empty(), isUntried = hasAny && General(Selected()).IsActive;
    m_empty->SetActive(!hasAny);
    m_captive->SetActive(hasAny);
    if (hasAny && m_head) Utility::SetGeneralHead(m_head, Selected());
    Utility::SetButtonEnable(m_buttonInformation, hasAny);
    // Looks at the whole list, not at the selected man: he may have had his turn while others have
    // not.
    Utility::SetButtonEnable(m_buttonSurrenderAll, std::ranges::any_of(m_listGenerals, [](const std::string& name) {
                                 return General(name).IsActive;
                             }));
    // Set to an empty text for those not in a jail, or the terms of the man selected before would
    // stay on view.
    if (m_textTerms)
        m_textTerms->SetText(hasAny && IsJailed(General(Selected())) ? Affairs::TermsOfCaptive(Selected()) : "");
    for (Ref<Object> button : {m_buttonSurrender, m_buttonKill}) Utility::SetButtonEnable(button, isUntried);
    m_list.Refresh();
}

void PrisonerPanel_New::OnButtonSurrender() {
    const Answer answer(Selected());
    const Outcome persuasion = Affairs::Persuade(answer.name);
    Report(persuasion, answer.name, persuasion ? answer.yes : answer.no);
}

// One speaks for those who yield, or else for those who refuse.
void PrisonerPanel_New::OnButtonSurrenderAll() {
    std::vector<Answer> answers;
    const Names captives = m_listGenerals; // the scripts' rules may lead back to this panel
    // The same test that TryToPersuade makes, so only those who will really be asked get an
    // answer. It must run before PersuadeAll, which clears IsActive.
    for (const std::string& name : captives)
        if (General(name).IsActive && !General(name).City().empty()) answers.emplace_back(name);
    const Outcome persuasion = Affairs::PersuadeAll(captives);
    // An empty Prisoner() means that he has joined. If three are asked and only the second yields,
    // done is true, the first is passed over and the second speaks.
    const auto speaker = std::ranges::find_if(
        answers, [&](const Answer& answer) { return General(answer.name).Prisoner().empty() == persuasion.done; });
    // No fitting speaker, for instance when nobody could be asked: the notice appears without a
    // captive or his words.
    if (speaker == answers.end()) return Report(persuasion, "", "");
    Report(persuasion, speaker->name, persuasion ? speaker->yes : speaker->no);
}

// The captive says why.
void PrisonerPanel_New::Report(const Outcome& persuasion, const std::string& captive, const std::string& words) {
    SoundController::Instance().PlaySound(persuasion ? "SUCCESS" : "FAILURE2");
    // Comes before the notice, so that the rows behind it already show the new state.
    Refresh();
    DialoguePanel::ShowNotice(persuasion.text, captive, words);
}

void PrisonerPanel_New::OnButtonInformation() {
    Names names = m_listGenerals;
    const auto selected = names.begin() + m_list.Selected().value();
    // Brings the selected man to the front and keeps the others in order: with A B C D and C
    // selected, the result is C A B D. This is done on a copy, as the rows here are tied to the
    // order of m_listGenerals.
    std::rotate(names.begin(), selected, selected + 1);
    GeneralPanel_New::Show(std::move(names), false);
}

void PrisonerPanel_New::OnKillOk() {
    // Marks his turn as used, so the Refresh below disables both persuading and killing him. His
    // name stays in the list.
    General(Selected()).IsActive = false;
    Punish(Selected(), Punishment::Death);
    SoundController::Instance().PlaySound("HIT01");
    Refresh();
}
