// The record editor writes nothing that a script could not write itself, so it is open to them.
#include "core/script/Bind.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/CheatMakerGeneralPage.h"
#include "editors/record/CheatMakerNewPage.h"
#include "editors/record/CheatMakerRealmPages.h"
#include "editors/record/GeneralDataCheatMakerControl.h"
#include "editors/record/GeneralPanel_Cheatmaker_New.h"

SCRIPT_CLASS(CheatMakerContorl)
SCRIPT_CLASS(GeneralDataCheatMakerControl)

namespace {

using Editor = CheatMakerContorl;
using Founding::Plan;

template<auto Page> Ref<Object> RootOf(const Editor& editor) {
    return (editor.*Page)->Owner();
}

template<auto Choice> auto Chosen(const Editor& editor) {
    return editor.m_newShiliRoot->GetPlan().*Choice;
}

template<auto Choice> void Choose(Editor& editor, std::decay_t<decltype(Plan().*Choice)> value) {
    Plan plan = editor.m_newShiliRoot->GetPlan();
    plan.*Choice = std::move(value);
    editor.m_newShiliRoot->SetPlan(std::move(plan));
}

} // namespace

// What its pages hold. They show at once what a script sets.
SCRIPT_MORE(CheatMakerContorl) {
    script.Field("m_kingViewRoot", RootOf<&Editor::m_kingViewRoot>);
    script.Field("m_cityViewRoot", RootOf<&Editor::m_cityViewRoot>);
    script.Field("m_generalViewRoot", RootOf<&Editor::m_generalViewRoot>);
    script.Field("m_newShiliRoot", RootOf<&Editor::m_newShiliRoot>);
    script.Field(
        "m_currentCity", [](const Editor& editor) { return editor.m_cityViewRoot->GetCity(); },
        [](Editor& editor, std::string city) { editor.m_cityViewRoot->ShowCity(city); });
    script.Field("m_newShiliCurrentKing", Chosen<&Plan::king>, Choose<&Plan::king>);
    script.Field("m_newShiliCurrentCity", Chosen<&Plan::city>, Choose<&Plan::city>);
    script.Field("m_newShiliCurrentFlag", Chosen<&Plan::flag>, Choose<&Plan::flag>);
    script.Field("m_newShiliCurrentState",
                 [](const Editor& editor) { return static_cast<int>(editor.m_newShiliRoot->GetMode()); });
    script.Field("m_isGeneralDataShow", [] { return bool(GeneralPanel_Cheatmaker_New::Instance()); });
}
