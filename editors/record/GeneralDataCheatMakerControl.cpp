/*
 * Edits the values of the general whom the record editor holds as the current one. Buttons open
 * the pick list, the skill panel or the face picker; the choice is written through GeneralValue or
 * GeneralEdits, and SetGeneralView then redraws everything that shows him. The view keeps no
 * reference to the general but looks him up again for each step.
 */
#include "editors/record/GeneralDataCheatMakerControl.h"

#include "config/Labels.h"
#include "core/script/LuaFunctionHelper.h"
#include "editors/mod/dialogs/SetGeneralSkillPanel.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/FacePicker.h"
#include "editors/record/GeneralPanel_Cheatmaker_New.h"
#include "editors/record/rules/GeneralEdits.h"
#include "editors/record/rules/GeneralTemplates.h"
#include "editors/record/rules/GeneralValue.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"

COMPONENT(GeneralDataCheatMakerControl)

namespace {

using Skills = SetGeneralSkillPanel::Skills;

// Needs a running editor whose current name belongs to a general. Handlers that run later call it
// anew, so they write to whoever is current at that moment.
GeneralInfo& Edited() {
    return General(CheatMakerContorl::Instance()->m_currentGeneral);
}

// A reference to the editor's own set, so that a toggle here changes what the editor holds.
RecordController::Templates& Templates() {
    return CheatMakerContorl::Instance()->m_dicGeneralDataTemplate;
}

} // namespace

void GeneralDataCheatMakerControl::Created() {
    using Control = GeneralDataCheatMakerControl;
    BindClose(m_buttonReturn, &Control::OnBack);
    BindClick(m_buttonHeadIcon, [this] { FacePicker::Show(Edited().Name, {this, &Control::SetGeneralView}); });
    BindClick(m_buttonSkill, &Control::OnButtonSkill);
    BindClick(m_buttonWise, &Control::OnButtonWise);
    BindClick(m_buttonRandom, &Control::OnButtonRandom);
    BindClick(m_buttonTurnBack, [this] {
        GeneralEdits::TurnBack(Edited());
        SetGeneralView();
    });
    BindClick(m_buttonSaveTemplate, &Control::OnButtonSaveTemplate);

    // Each line pairs a GeneralValue, which offers, reads and writes the value, with the function
    // that draws its rows. A mismatched pair would compile, but OfItem, for one, would then look
    // up keys that are no items.
    BindValue(m_buttonLevel, GeneralValue::Level, PickEntry::OfNumber);
    BindValue(m_buttonLoyal, GeneralValue::Loyal, PickEntry::OfNumber);
    BindValue(m_buttonStrength, GeneralValue::Strength, PickEntry::OfNumber);
    BindValue(m_buttonIntellect, GeneralValue::Intellect, PickEntry::OfNumber);
    BindValue(m_buttonMorale, GeneralValue::Morale, PickEntry::OfNumber);
    BindValue(m_buttonMP, GeneralValue::MP, PickEntry::OfNumber);
    BindValue(m_buttonHP, GeneralValue::HP, PickEntry::OfNumber);
    BindValue(m_buttonSoldierNum, GeneralValue::SoldierNum, PickEntry::OfNumber);
    BindValue(m_buttonWeapon, GeneralValue::Weapon, PickEntry::OfItem);
    BindValue(m_buttonHorse, GeneralValue::Horse, PickEntry::OfItem);
    BindValue(m_buttonThing, GeneralValue::Thing, PickEntry::OfItem);
    BindValue(m_buttonBattleArray, GeneralValue::BattleArray, PickEntry::OfFormation);
    BindValue(m_buttonForce, GeneralValue::Force, PickEntry::OfTroopKind);
}

void GeneralDataCheatMakerControl::Started() {
    LabelTemplateButton();
    SetGeneralView();
}

void GeneralDataCheatMakerControl::BindValue(Ref<Object> button, const GeneralValue& value,
                                             CheatMakerView::Describe describe) {
    // `value` is captured by reference and used long after this call, so it must outlive the view;
    // the static members passed in Created do.
    const auto set = [this, &value](const std::string& picked) {
        value.set(Edited(), picked);
        SetGeneralView();
    };
    BindClick(button, [this, &value, describe, set] {
        // The offered values and the current one are read at the click, so the list takes earlier
        // edits into account.
        const GeneralInfo& general = Edited();
        CheatMakerView::ShowScrollView(value.title, value.offered(general), describe, value.get(general), {this, set});
    });
}

void GeneralDataCheatMakerControl::SetGeneralView() {
    // Every edit may change whether there is something to turn back to, so the button is set anew
    // each time. The panel beneath is redrawn if it is open, and the cells of this view are filled
    // by the script.
    Utility::SetButtonEnable(m_buttonTurnBack, GeneralEdits::CanTurnBack(Edited()));
    if (const auto beneath = GeneralPanel_Cheatmaker_New::Instance()) beneath->SetGeneralView();
    LuaFunctionHelper::CallFunction("GeneralDataView.InitView", {Edited().Name});
}

void GeneralDataCheatMakerControl::OnBack() {
    // The view isn't destroyed here; leaving is handed to the script.
    LuaFunctionHelper::CallFunction("GeneralDataControl.FnReturn");
}

void GeneralDataCheatMakerControl::OnButtonSkill() {
    // Ids and levels come back together and are stored in one step, so that a level stays with its
    // skill.
    const auto set = [this](Skills skills) {
        GeneralEdits::SetSkills(Edited(), skills.ids, skills.levels);
        SetGeneralView();
    };
    SetGeneralSkillPanel::Show(SetGeneralSkillPanel::Kind::Magic, {Edited().Skill, Edited().SkillLevel}, {this, set});
}

void GeneralDataCheatMakerControl::OnButtonWise() {
    const auto set = [this](Skills skills) {
        GeneralEdits::SetWiseSkills(Edited(), skills.ids, skills.levels);
        SetGeneralView();
    };
    SetGeneralSkillPanel::Show(SetGeneralSkillPanel::Kind::Wise, {Edited().WiseSkill, Edited().WiseSkillLevel},
                               {this, set});
}

void GeneralDataCheatMakerControl::OnButtonRandom() {
    // Draws from GetCheakerGeneralList, while the random button of the panel beneath draws from
    // GetCheakerGeneralRandomList.
    GeneralEdits::TakeAfterOneOf(Edited(), DataManager::Instance().GetCheakerGeneralList());
    SetGeneralView();
}

void GeneralDataCheatMakerControl::OnButtonSaveTemplate() {
    // The name is copied into the handler, so the answer to the question concerns the general for
    // whom it was asked.
    const std::string name = Edited().Name;
    const auto toggle = [this, name] {
        MessageBox::Show(GeneralTemplates::Toggle(Templates(), DataManager::Instance().GetGeneralInfo(name)).text);
        LabelTemplateButton();
    };
    // Saving a new template happens at once; only the removal of an existing one asks first.
    if (!Templates().Contains(name)) return toggle();
    MessageBox::Warn("确定要删除武将模板「" + name + "」吗？\n存档里的他不受影响。", {this, toggle}, {"删除", ""});
}

void GeneralDataCheatMakerControl::LabelTemplateButton() {
    // Asks the same Contains as OnButtonSaveTemplate, so the label tells what the next click will
    // do. It has to be set again after each toggle.
    Utility::SetText(m_buttonSaveTemplate, Templates().Contains(Edited().Name) ? "删除武将数据" : "保存武将数据");
}
