/*
 * Shows one general of the edited record and changes him on the spot, without a saving step of its
 * own. The panel remembers his name and looks him up for each action. Changes of face or figures
 * end in SetGeneralView, while the description is stored with every change of its field.
 */
#include "editors/record/GeneralPanel_Cheatmaker_New.h"

#include "court/people/GeneralSheet.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/FacePicker.h"
#include "editors/record/rules/GeneralEdits.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"

COMPONENT(GeneralPanel_Cheatmaker_New)

void GeneralPanel_Cheatmaker_New::Show(const std::string& generalName) {
    const std::string description = General(generalName).Description;
    const Ref<GeneralPanel_Cheatmaker_New> panel = View::Show();
    if (!panel) return;
    // The name comes first, because SetGeneralView and the handler of the description field look
    // the general up by it.
    panel->m_generalName = generalName;
    panel->m_intputDescription->SetTextSilently(description);
    panel->SetGeneralView();
    FacePicker::Prefetch();
}

void GeneralPanel_Cheatmaker_New::Created() {
    using Panel = GeneralPanel_Cheatmaker_New;
    BindClose(m_buttonReturn, &Panel::Leave);
    BindClick(m_buttonComplete, &Panel::Leave);
    BindClick(m_buttonDelete, &Panel::OnButtonDelete);
    BindClick(m_sheet->m_face, [this] { FacePicker::Show(m_generalName, {this, &Panel::SetGeneralView}); });
    // The two random buttons differ just in their sources: the first takes generals of the record,
    // the second the famous ones.
    BindClick(m_buttonRandom, [this] { TakeAfterOneOf(DataManager::Instance().GetCheakerGeneralRandomList()); });
    BindClick(m_buttonRandomAD, [this] { TakeAfterOneOf(GeneralEdits::FamousGenerals()); });
    BindClick(m_buttonTurnBack, [this] {
        GeneralEdits::TurnBack(General(m_generalName));
        SetGeneralView();
    });
    m_intputDescription->OnChanged = {this,
                                      [this](const std::string& text) { General(m_generalName).Description = text; }};
}

void GeneralPanel_Cheatmaker_New::SetGeneralView() {
    m_sheet->Show(General(m_generalName));
    Utility::SetButtonEnable(m_buttonTurnBack, GeneralEdits::CanTurnBack(General(m_generalName)));
}

void GeneralPanel_Cheatmaker_New::TakeAfterOneOf(const Names& sources) {
    GeneralEdits::TakeAfterOneOf(General(m_generalName), sources);
    SetGeneralView();
}

void GeneralPanel_Cheatmaker_New::OnButtonDelete() {
    // A refusal is told before the player is asked. Delete can still refuse afterwards, and then
    // the panel stays open with the reason shown.
    if (const Outcome allowed = GeneralEdits::CheckDeletion(m_generalName); !allowed)
        return MessageBox::Show(allowed.text);
    const auto remove = [this] {
        const Outcome deleted = GeneralEdits::Delete(m_generalName);
        deleted ? Leave() : MessageBox::Show(deleted.text);
    };
    MessageBox::Warn("确定要删除该武将吗?", {this, remove}, {"删除", ""});
}

// While it fades it swallows the second half of a double tap, which would land on the editor's Save.
void GeneralPanel_Cheatmaker_New::Leave() {
    CloseAfter(Closing::SlideOutSeconds);
    // The editor is told at once, not when the fading ends, and is skipped if it is already gone.
    if (const auto editor = CheatMakerContorl::Instance()) editor->OnGeneralViewGeneralViewBack();
}
