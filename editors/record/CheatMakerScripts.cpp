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
#include "world/GeneralInfo.h"

SCRIPT_CLASS(CheatMakerContorl)
SCRIPT_CLASS(CheatMakerView)
SCRIPT_CLASS(GeneralDataCheatMakerControl)

namespace {

using Editor = CheatMakerContorl;
using Founding::Plan;

// Declared without a body, as it is used only inside decltype, to get an element's type from its
// member pointer: Type<&CheatMakerKingPage::m_kingViewName> is Ref<Text>.
template<class View, class Member> Member TypeOf(Member View::*);
template<auto Element> using Type = decltype(TypeOf(Element));

// Scripts see a page as the object that carries it, not as the component.
template<auto Page> Ref<Object> RootOf(const Editor& editor) {
    return (editor.*Page)->Owner();
}

template<auto Page> void SetRoot(Editor& editor, Ref<Object> root) {
    Type<Page> page;
    // The new page is bound to a local first, so a wrong object throws and leaves the editor's
    // page as it was.
    if (!root || !ElementBinding::Take(page, *root)) throw ScriptError("that object is no such page");
    editor.*Page = page;
}

// The Holder overloads find the live view for an element. The pointer serves only to choose the
// overload by its type and is null, so it must not be read. The four pages come from the editor's
// fields; any other view falls to the template below, which asks for its open instance.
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

// Points into the live view, or is null when that view is closed. Use the result at once and do
// not keep it, since the view may go away. The editor is const, yet its pages' elements can be
// written through this.
template<class View, class Member> Member* MemberOf(const Editor& editor, Member View::*element) {
    const Ref<View> holder = Holder(editor, static_cast<View*>(nullptr));
    return holder ? &((*holder).*element) : nullptr;
}

// An element of a page, or of a view that lies over them.
template<auto Element> Type<Element> ElementOf(const Editor& editor) {
    // Reading from a closed view gives an empty value, whereas writing to one throws in
    // SetElement.
    const auto* element = MemberOf(editor, Element);
    return element ? *element : Type<Element>();
}

template<auto Element> void SetElement(const Editor& editor, Type<Element> value) {
    auto* element = MemberOf(editor, Element);
    if (!element) throw ScriptError("the view that it belongs to is closed");
    *element = value;
}

// A line has two buttons for the same.
template<auto Line, size_t Place> Ref<Object> ButtonOf(const Editor& editor) {
    // at throws when the line has no button in that place.
    return MemberOf(editor, Line)->at(Place);
}

template<auto Line, size_t Place> void SetButton(const Editor& editor, Ref<Object> button) {
    MemberOf(editor, Line)->at(Place) = button;
}

// Returns a copy, so a script changes the plan only through Choose.
template<auto Choice> auto Chosen(const Editor& editor) {
    return editor.m_newShiliRoot->GetPlan().*Choice;
}

// Changes one choice in a copy of the plan and hands it all back, because SetPlan is what redraws
// the form. The other choices stay as they were.
template<auto Choice> void Choose(Editor& editor, std::decay_t<decltype(Plan().*Choice)> value) {
    Plan plan = editor.m_newShiliRoot->GetPlan();
    plan.*Choice = std::move(value);
    editor.m_newShiliRoot->SetPlan(std::move(plan));
}

// Its place among the models on offer; -1 for none.
int ModelOf(const Editor& editor) {
    const CheatMakerNewPage& page = *editor.m_newShiliRoot;
    // Compares each int with an optional, and an empty one equals none of them, so a plan without
    // a model gives -1. With models 3, 5 and 8 on offer, type 5 gives 1.
    const auto found = std::ranges::find(page.m_listModelType, page.GetPlan().type);
    return found == page.m_listModelType.end() ? -1 : found - page.m_listModelType.begin();
}

void SetModel(Editor& editor, int index) {
    const std::vector<int>& models = editor.m_newShiliRoot->m_listModelType;
    // The reverse of ModelOf: with 3, 5 and 8 on offer, 1 chooses type 5, and -1 leaves the plan
    // without a model. Any other index outside the list makes at throw before the plan is touched.
    Choose<&Plan::type>(editor, index == -1 ? std::nullopt : std::optional(models.at(index)));
}

template<auto Element> void OfferAs(ScriptBuilder& script, const char* name) {
    script.Field(name, ElementOf<Element>, SetElement<Element>);
}

// The first button takes the plain name and the second the same with a 1 added:
// m_kingViewButtonCity and m_kingViewButtonCity1.
template<auto Line> void OfferLineAs(ScriptBuilder& script, const std::string& name) {
    script.Field(name.c_str(), ButtonOf<Line, 0>, SetButton<Line, 0>);
    script.Field((name + "1").c_str(), ButtonOf<Line, 1>, SetButton<Line, 1>);
}

} // namespace

// These macros expect a ScriptBuilder called script in scope. They turn the member's own name into
// the script's name, so renaming such a member in C++ also renames it for scripts.
#define OFFER(View, element) OfferAs<&View::element>(script, #element);
#define OFFER_LINE(View, line) OfferLineAs<&View::line>(script, #line);
#define OFFER_ROOT(Editor, root) script.Field(#root, RootOf<&Editor::root>, SetRoot<&Editor::root>);

// What its pages hold. They show at once what a script sets.
SCRIPT_MORE(CheatMakerContorl) {
    FOR_EACH(OFFER_ROOT, Editor, m_kingViewRoot, m_cityViewRoot, m_generalViewRoot, m_newShiliRoot)
    FOR_EACH(OFFER_LINE, CheatMakerKingPage, m_kingViewButtonCity, m_kingViewButtonGeneral)
    FOR_EACH(OFFER, CheatMakerKingPage, m_kingViewButtonChange, m_kingViewName, m_kingViewCityNum, m_kingViewGeneralNum)
    FOR_EACH(OFFER_LINE, CheatMakerCityPage, m_cityViewButtonCity, m_cityViewButtonMoney, m_cityViewButtonDefense,
             m_cityViewButtonGenerals)
    FOR_EACH(OFFER, CheatMakerCityPage, m_cityViewButtonKing, m_cityViewCityName, m_cityViewKingName,
             m_cityViewMoneyNum, m_cityViewDefense, m_cityViewGenerals)
    FOR_EACH(OFFER, CheatMakerGeneralPage, m_generalViewInputField, m_generalViewButtonSeach, m_generalViewButtonAll)
    FOR_EACH(OFFER, CheatMakerView, m_scrollViewRoot, m_scrollViewContentRoot, m_itemExample, m_scrollViewTitle,
             m_buttonScrollUp, m_buttonScrollDown)
    FOR_EACH(OFFER, ModelPicker, m_modelImage, m_buttonModelPrev, m_buttonModelNext, m_buttonModelOK, m_modelSex)
    script.Alias("m_saveRoot", "m_buttonSave");
    script.Constant("m_pathPrefab", Editor::PrefabPath);

    // One form serves for a new force and for a new general.
    using Form = CheatMakerNewPage;
    FOR_EACH(OFFER, Form, m_newShiliIsStatus, m_isKingModelSelect)
    OfferAs<&Form::m_kingPanel>(script, "m_newShiliViewKingPanel");
    // From here on the script names are written out, as they differ from the members' names. Those
    // members can be renamed freely, but the strings must stay as scripts know them.
    OfferAs<&Form::m_generalPanel>(script, "m_newShiliViewGeneralPanel");
    OfferAs<&Form::m_textCity>(script, "m_newShiliViewCityName");
    OfferAs<&Form::m_flag>(script, "m_newShiliViewFlagAnim");
    OfferAs<&Form::m_textGeneralKing>(script, "m_newShiliViewLabelGeneralKing");
    OfferAs<&Form::m_textGeneralCity>(script, "m_newShiliViewLabelGeneralCity");
    OfferLineAs<&Form::m_buttonSeat>(script, "m_newShiliViewButtonCity");
    OfferLineAs<&Form::m_buttonFlag>(script, "m_newShiliViewButtonFlag");
    OfferLineAs<&Form::m_buttonGeneralKing>(script, "m_newShiliViewButtonGeneralKing");
    OfferLineAs<&Form::m_buttonGeneralCity>(script, "m_newShiliViewButtonGeneralCity");
    // Both sets of names lead to the same elements, as the form has only one of each. What a
    // script puts in m_newShiliViewInputFieldKing it also finds in
    // m_newShiliViewInputFieldGeneral.
    for (const std::string whose : {"King", "General"}) {
        OfferAs<&Form::m_inputName>(script, ("m_newShiliViewInputField" + whose).c_str());
        OfferAs<&Form::m_buttonCreate>(script, ("m_newShiliViewButtonCreate" + whose).c_str());
        OfferAs<&Form::m_buttonTemplate>(script, ("m_newShiliViewButtonCreate" + whose + "Template").c_str());
        OfferLineAs<&Form::m_buttonModel>(script, "m_newShiliViewButtonModel" + whose);
        OfferAs<&Form::m_model>(script, ("m_newShiliViewImageModel" + whose).c_str());
    }

    // Goes through ShowCity, so the page is redrawn with the new city; an empty string clears it.
    script.Field(
        "m_currentCity", [](const Editor& editor) { return editor.m_cityViewRoot->GetCity(); },
        [](Editor& editor, std::string city) { editor.m_cityViewRoot->ShowCity(city); });
    script.Field("m_newShiliCurrentKing", Chosen<&Plan::king>, Choose<&Plan::king>);
    script.Field("m_newShiliCurrentCity", Chosen<&Plan::city>, Choose<&Plan::city>);
    script.Field("m_newShiliCurrentFlag", Chosen<&Plan::flag>, Choose<&Plan::flag>);
    // The getter hands out the list itself, not a copy. Model indexes refer to this list: if 3, 5,
    // 8 is replaced by 5, 8, a plan with type 5 reads as 0 instead of 1.
    script.Field(
        "m_listModelType", [](const Editor& editor) -> auto& { return editor.m_newShiliRoot->m_listModelType; },
        SetElement<&Form::m_listModelType>);
    script.Field("m_modelTypeCurrent", ModelOf, SetModel);
    script.Field(
        "m_newShiliCurrentState", [](const Editor& editor) { return int(editor.m_newShiliRoot->GetMode()); },
        [](Editor& editor, int state) {
            using Mode = CheatMakerNewPage::Mode;
            // 0 is a new force, and every other number a new general; the getter gives 0 or 1. The
            // plan is kept when the mode changes.
            editor.m_newShiliRoot->SetMode(state == 0 ? Mode::Force : Mode::General);
        });
}
