// The record editor writes nothing that a script could not write itself, so it is open to them.
#include "core/script/Bind.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/CheatMakerGeneralPage.h"
#include "editors/record/CheatMakerNewPage.h"
#include "editors/record/CheatMakerRealmPages.h"
#include "editors/record/CheatMakerView.h"
#include "editors/record/GeneralDataCheatMakerControl.h"
#include "editors/record/GeneralPanel_Cheatmaker_New.h"
#include "editors/record/ModelPicker.h"

SCRIPT_CLASS(CheatMakerContorl)
SCRIPT_CLASS(GeneralDataCheatMakerControl)

namespace {

using Editor = CheatMakerContorl;
using Founding::Plan;

template<auto Page> Ref<Object> RootOf(const Editor& editor) {
    return (editor.*Page)->Owner();
}

auto Holder(const Editor& editor, CheatMakerKingPage*) {
    return editor.m_kingViewRoot;
}
auto Holder(const Editor& editor, CheatMakerCityPage*) {
    return editor.m_cityViewRoot;
}
auto Holder(const Editor& editor, CheatMakerGeneralPage*) {
    return editor.m_generalViewRoot;
}
auto Holder(const Editor& editor, CheatMakerNewPage*) {
    return editor.m_newShiliRoot;
}
// None while it is closed.
template<class View> Ref<View> Holder(const Editor&, View*) {
    return View::Instance();
}

template<class View, class Member> Member MemberOf(const Editor& editor, Member View::*element) {
    const Ref<View> holder = Holder(editor, static_cast<View*>(nullptr));
    return holder ? (*holder).*element : Member();
}

// An element of a page, or of a view that lies over them.
template<auto Element> auto ElementOf(const Editor& editor) {
    return MemberOf(editor, Element);
}

// A line has two buttons for the same.
template<auto Line, size_t Place> Ref<Object> ButtonOf(const Editor& editor) {
    const auto buttons = MemberOf(editor, Line);
    return Place < buttons.size() ? buttons[Place] : nullptr;
}

template<class View> Ref<Object> ViewOf(const Editor&) {
    const Ref<View> view = View::Instance();
    return view ? Ref<Object>(view->Owner()) : nullptr;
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

#define OFFER(View, element) script.Field(#element, ElementOf<&View::element>);
#define OFFER_LINE(View, line) \
    script.Field(#line, ButtonOf<&View::line, 0>); \
    script.Field(#line "1", ButtonOf<&View::line, 1>);

// What its pages hold. They show at once what a script sets.
SCRIPT_MORE(CheatMakerContorl) {
    script.Field("m_kingViewRoot", RootOf<&Editor::m_kingViewRoot>);
    script.Field("m_cityViewRoot", RootOf<&Editor::m_cityViewRoot>);
    script.Field("m_generalViewRoot", RootOf<&Editor::m_generalViewRoot>);
    script.Field("m_newShiliRoot", RootOf<&Editor::m_newShiliRoot>);
    FOR_EACH(OFFER_LINE, CheatMakerKingPage, m_kingViewButtonCity, m_kingViewButtonGeneral)
    FOR_EACH(OFFER, CheatMakerKingPage, m_kingViewButtonChange, m_kingViewName, m_kingViewCityNum, m_kingViewGeneralNum)
    FOR_EACH(OFFER_LINE, CheatMakerCityPage, m_cityViewButtonCity, m_cityViewButtonMoney, m_cityViewButtonDefense,
             m_cityViewButtonGenerals)
    FOR_EACH(OFFER, CheatMakerCityPage, m_cityViewCityName, m_cityViewKingName, m_cityViewMoneyNum, m_cityViewDefense,
             m_cityViewGenerals)
    FOR_EACH(OFFER, CheatMakerGeneralPage, m_generalViewInputField, m_generalViewButtonSeach, m_generalViewButtonAll)
    FOR_EACH(OFFER, CheatMakerView, m_scrollViewRoot, m_scrollViewContentRoot, m_itemExample, m_scrollViewTitle)
    FOR_EACH(OFFER, ModelPicker, m_modelImage, m_buttonModelPrev, m_buttonModelNext, m_buttonModelOK, m_modelSex)
    script.Alias("m_saveRoot", "m_buttonSave");
    script.Constant("m_pathPrefab", Editor::PrefabPath);
    script.Field("m_scrollViewPanel", ViewOf<CheatMakerView>);
    script.Field("m_modelSelectPanel", ViewOf<ModelPicker>);

    // One form serves for a new force and for a new general.
    using Form = CheatMakerNewPage;
    script.Field("m_newShiliIsStatus", ElementOf<&Form::m_newShiliIsStatus>);
    script.Field("m_newShiliViewKingPanel", ElementOf<&Form::m_kingPanel>);
    script.Field("m_newShiliViewGeneralPanel", ElementOf<&Form::m_generalPanel>);
    script.Field("m_newShiliViewCityName", ElementOf<&Form::m_textCity>);
    script.Field("m_newShiliViewFlagAnim", ElementOf<&Form::m_flag>);
    script.Field("m_newShiliViewLabelGeneralKing", ElementOf<&Form::m_textGeneralKing>);
    script.Field("m_newShiliViewLabelGeneralCity", ElementOf<&Form::m_textGeneralCity>);
    script.Field("m_newShiliViewButtonCity", ButtonOf<&Form::m_buttonSeat, 0>);
    script.Field("m_newShiliViewButtonCity1", ButtonOf<&Form::m_buttonSeat, 1>);
    script.Field("m_newShiliViewButtonFlag", ButtonOf<&Form::m_buttonFlag, 0>);
    script.Field("m_newShiliViewButtonFlag1", ButtonOf<&Form::m_buttonFlag, 1>);
    script.Field("m_newShiliViewButtonGeneralKing", ButtonOf<&Form::m_buttonGeneralKing, 0>);
    script.Field("m_newShiliViewButtonGeneralKing1", ButtonOf<&Form::m_buttonGeneralKing, 1>);
    script.Field("m_newShiliViewButtonGeneralCity", ButtonOf<&Form::m_buttonGeneralCity, 0>);
    script.Field("m_newShiliViewButtonGeneralCity1", ButtonOf<&Form::m_buttonGeneralCity, 1>);
    for (const char* name : {"m_newShiliViewInputFieldKing", "m_newShiliViewInputFieldGeneral"})
        script.Field(name, ElementOf<&Form::m_inputName>);
    for (const char* name : {"m_newShiliViewButtonCreateKing", "m_newShiliViewButtonCreateGeneral"})
        script.Field(name, ElementOf<&Form::m_buttonCreate>);
    for (const char* name : {"m_newShiliViewButtonCreateKingTemplate", "m_newShiliViewButtonCreateGeneralTemplate"})
        script.Field(name, ElementOf<&Form::m_buttonTemplate>);
    for (const char* name : {"m_newShiliViewButtonModelKing", "m_newShiliViewButtonModelGeneral"})
        script.Field(name, ButtonOf<&Form::m_buttonModel, 0>);
    for (const char* name : {"m_newShiliViewButtonModelKing1", "m_newShiliViewButtonModelGeneral1"})
        script.Field(name, ButtonOf<&Form::m_buttonModel, 1>);
    for (const char* name : {"m_newShiliViewImageModelKing", "m_newShiliViewImageModelGeneral"})
        script.Field(name, ElementOf<&Form::m_model>);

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
