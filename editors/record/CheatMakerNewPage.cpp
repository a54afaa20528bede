/*
 * Gathers the choices for a new force or general in one plan, and has Founding make whoever it
 * describes. Each pick opens a list or the model picker, whose answer comes back through Planning,
 * which changes m_plan and redraws the form. The two modes share the plan, the name field and the
 * buttons, and m_mode decides which panel shows and which Founding call runs. The name stays in
 * its field until a button needs it, as it is no part of the plan. Both ways of creating end in
 * Finish, which opens the general's panel.
 */
#include "editors/record/CheatMakerNewPage.h"

#include "config/LuaDataManager.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/CheatMakerView.h"
#include "editors/record/ModelPicker.h"
#include "editors/record/rules/GeneralTemplates.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/DataManager.h"

COMPONENT(CheatMakerNewPage)

using Picked = const std::string&;

void CheatMakerNewPage::Created() {
    BindLine(m_buttonSeat, &CheatMakerNewPage::PickEmptyCity);
    BindLine(m_buttonFlag, &CheatMakerNewPage::PickFlag);
    BindLine(m_buttonGeneralKing, &CheatMakerNewPage::PickKing);
    BindLine(m_buttonGeneralCity, &CheatMakerNewPage::PickKingsCity);
    BindLine(m_buttonModel, &CheatMakerNewPage::PickModel);
    BindClick(m_buttonCreate, &CheatMakerNewPage::OnButtonCreate);
    BindClick(m_buttonTemplate, &CheatMakerNewPage::OnButtonTemplate);
    m_listModelType = LuaDataManager::GeneralType.Keys();
    // The toggle already shows its new state, so the plan takes it without a redraw.
    m_newShiliIsStatus->OnChanged = {this, [this](bool on) { m_plan.isHidden = on; }};
}

void CheatMakerNewPage::Open(Mode mode) {
    m_mode = mode;
    m_plan = {};
    m_inputName->SetText("");
    ShowPlan();
}

// King and city stay in the plan. After a new force these are its founder, set by Finish, and its
// seat, so the next general joins him there.
void CheatMakerNewPage::GoOn() {
    m_mode = Mode::General;
    m_plan.type.reset();
    m_inputName->SetText("");
    ShowPlan();
}

void CheatMakerNewPage::SetMode(Mode mode) {
    m_mode = mode;
    ShowPlan();
}

void CheatMakerNewPage::SetPlan(Founding::Plan plan) {
    m_plan = std::move(plan);
    ShowPlan();
}

// Draws the whole form from the plan, so whatever changes m_plan or m_mode must call this
// afterwards.
void CheatMakerNewPage::ShowPlan() {
    const bool isForce = m_mode == Mode::Force;
    m_textTitle->SetText(isForce ? "新势力" : "新武将");
    m_textCreate->SetText(isForce ? "创建势力" : "创建武将");
    m_kingPanel->SetActive(isForce);
    m_generalPanel->SetActive(!isForce);

    ShowName(m_textCity, m_plan.city);
    ShowName(m_textGeneralCity, m_plan.city);
    ShowName(m_textGeneralKing, m_plan.king);
    ShowFlag(m_flag, m_plan.flag);
    // Silently, as this only repeats the plan and must not come back as a change by the user.
    m_newShiliIsStatus->SetOnSilently(m_plan.isHidden);
    m_noModel->SetActive(!m_plan.type);
    m_model->Owner().SetActive(m_plan.type.has_value());
    if (m_plan.type) ModelPicker::ShowModel(m_model, *m_plan.type);
}

// The change is copied into the handler, since the pick arrives after the method that asked for it
// has returned.
template<class Value, class Change> Handler<Value> CheatMakerNewPage::Planning(Change change) {
    return {this, [this, change](Value value) {
                change(value);
                ShowPlan();
            }};
}

void CheatMakerNewPage::PickEmptyCity() {
    const Names cities = Founding::EmptyCities();
    if (cities.empty()) return MessageBox::Show("没有空城市可以容纳新势力了！");
    CheatMakerView::ShowScrollView("请选择新势力所在城市", cities, PickEntry::OfCity, m_plan.city,
                                   Planning<Picked>([this](Picked city) { m_plan.city = city; }));
}

void CheatMakerNewPage::PickFlag() {
    // The list deals in text, so the number goes in as text and comes back through GetDataInt: 7
    // is marked as "7", and a pick of "7" stores 7.
    CheatMakerView::ShowScrollView("请选择旗帜", Founding::Flags(), PickEntry::OfFlag, std::to_string(m_plan.flag),
                                   Planning<Picked>([this](Picked flag) { m_plan.flag = Utility::GetDataInt(flag); }));
}

void CheatMakerNewPage::PickKing() {
    const auto take = [this](Picked king) {
        // The city was picked from the former king's cities, so another king clears it. exchange
        // returns the old king: picking the same one again compares equal and keeps the city.
        if (std::exchange(m_plan.king, king) != king) m_plan.city.clear();
    };
    CheatMakerView::ShowScrollView("选择势力", DataManager::Instance().GetKingList(), PickEntry::OfKing, m_plan.king,
                                   Planning<Picked>(take));
}

void CheatMakerNewPage::PickKingsCity() {
    if (m_plan.king.empty()) return MessageBox::Show("请先选择所属势力!");
    CheatMakerView::ShowScrollView("选择城市", King(m_plan.king).Citys, PickEntry::OfCity, m_plan.city,
                                   Planning<Picked>([this](Picked city) { m_plan.city = city; }));
}

void CheatMakerNewPage::PickModel() {
    m_isKingModelSelect = m_mode == Mode::Force;
    ModelPicker::Show(m_listModelType, m_plan.type, Planning<int>([this](int type) { m_plan.type = type; }));
    const Ref<ModelPicker> picker = ModelPicker::Instance();
    // Taken after Show, so that it is the picker now open; null when there is none.
    m_control->m_modelSelectPanel = picker ? &picker->Owner() : nullptr;
}

void CheatMakerNewPage::OnButtonCreate() {
    const std::string name(Trim(m_inputName->GetText()));
    Finish(m_mode == Mode::Force ? Founding::CreateKing(m_plan, name) : Founding::CreateGeneral(m_plan, name), name);
}

void CheatMakerNewPage::OnButtonTemplate() {
    const bool isForce = m_mode == Mode::Force;
    Outcome ready = isForce ? Founding::CheckForcePlan(m_plan) : Founding::CheckGeneralPlan(m_plan);
    const RecordController::Templates& templates = m_control->m_dicGeneralDataTemplate;
    // Templates are loaded only for a plan that passed its check. Either failure ends up in ready,
    // so one message serves for both.
    if (ready) ready = GeneralTemplates::Load(m_control->m_dicGeneralDataTemplate);
    if (!ready) return MessageBox::Show(ready.text);

    // The mode is settled here, before the list opens, but m_plan is read only when a template is
    // picked. The template's name also becomes the name passed to Finish.
    const auto create = isForce ? Founding::CreateKingFromTemplate : Founding::CreateGeneralFromTemplate;
    const auto onSelect = [this, create, &templates](std::string name) {
        Finish(create(m_plan, *templates.ValueOr(name)), name);
    };
    ScrollViewPanel::Show("选择武将模板", templates.Keys(), {this, onSelect});
}

void CheatMakerNewPage::Finish(const Outcome& created, const std::string& name) {
    if (!created) return MessageBox::Show(created.text);
    // The founder becomes the plan's king, which GoOn relies on. On failure the plan stays as it
    // was, for another try.
    if (m_mode == Mode::Force) m_plan.king = name;
    m_control->EditGeneral(name);
}
