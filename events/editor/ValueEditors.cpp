/*
 * Small dialogs that each change one cell of an entry: a name from a list, a number, a yes or no,
 * or a free text. A Set method points the dialog at the cell and fills its controls, and Open
 * shows it with a title and the callback that ends it. Changes go straight into the cell while the
 * player works, so leaving without OK does not bring the former value back.
 */
#include "events/editor/ValueEditors.h"

#include "config/Labels.h"
#include "engine/view/Box.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"

#include <algorithm>

using namespace HistoricalEventsDefine;

COMPONENT(HECommonNameEditor)
COMPONENT(HECommonNumEditor)
COMPONENT(HECommonBoolEditor)
COMPONENT(HECommonTextEditor)

namespace {

constexpr int NameRowStep = 56;

using Toggles = std::vector<Ref<Toggle>>;

// One toggle for each type of the cell, of which the player switches one on.
template<class Cell> void LetChooseType(Cell& cell, const Toggles& toggles) {
    using Type = decltype(cell.Type);
    // The index is the value of the type, so the toggles must stand in the order of the enum. They
    // are set silently because the handler still in place belongs to the cell edited before.
    // Switching one off changes nothing here; the OK handlers see to that.
    for (int i = 0; i < std::ssize(toggles); ++i) {
        toggles[i]->SetOnSilently(cell.Type == Type(i));
        toggles[i]->OnChanged = [&cell, i](bool on) {
            if (on) cell.Type = Type(i);
        };
    }
}

bool IsNoneOn(const Toggles& toggles) {
    return std::ranges::none_of(toggles, [](Ref<Toggle> toggle) { return toggle->IsOn(); });
}

} // namespace

void ValueEditor::Open(const std::string& title, Callback onDone) {
    m_onDone = std::move(onDone);
    m_textTitle->SetText(title);
    Owner().SetActive(true);
    // The yes-or-no dialog has no input field.
    if (m_inputValue) m_inputValue->Focus();
}

void HECommonNameEditor::Created() {
    m_inputValue->OnChanged = {this, [this](const std::string& text) { Search(Trim(text)); }};
    // Row 0 is the empty name, so two rows mean a single match, which submitting picks.
    m_inputValue->OnSubmit = {this, [this] {
                                  if (m_found.size() == 2) OnButtonName(1);
                              }};
    m_list.OnSelected = {this, &HECommonNameEditor::OnButtonName};
}

void HECommonNameEditor::SetName(NameData& cell, const Choices& choices, const ConditionData& entry) {
    m_data = &cell;
    // Only the address is kept, so the choices must outlive the dialog's use of them.
    m_choices = &choices;
    m_orgList = choices.For(entry);
    m_inputValue->SetTextSilently("");
    Search("");
}

void HECommonNameEditor::Search(std::string_view wanted) {
    // The empty name stays in front whatever is searched: "AB" among AB, ABC and C leaves "", AB,
    // ABC. An empty search finds all names.
    m_found = {""};
    for (const std::string& name : m_orgList)
        if (name.find(wanted) != name.npos) m_found.push_back(name);
    m_list.Show(m_listRoot, m_itemExample, NameRowStep, m_found.size(),
                [this](ListRow& row, int index) { OnShowOneName(row, index); });
}

void HECommonNameEditor::OnShowOneName(ListRow& row, int index) {
    const std::string& name = m_found[index];
    const Object& object = row.Owner();
    row.m_select->SetActive(name == m_data->Particular());
    Utility::SetText(object.Child("Name"), index > 0 ? name : "无");
    Utility::SetText(object.Child("Remark"), index > 0 && m_choices->remark ? m_choices->remark(name) : "");
    // With nothing but the empty name left, its row also tells why the search found nothing.
    const bool isAlone = index == 0 && m_found.size() == 1;
    Utility::SetText(object.Child("WhyNone"), isAlone ? m_choices->WhyNone(Trim(m_inputValue->GetText())) : "");
    // Flags go by number, so the name "101" is parsed to find its picture; the empty name gives
    // none.
    const auto flag = m_choices->areFlags ? ParseNumber<int>(name) : std::nullopt;
    object.Child("Flag")->Get<Image>()->SetPicture(flag ? Utility::GetFlagPicture(*flag) : nullptr);
}

void HECommonNameEditor::OnButtonName(int index) {
    *m_data = {index > 0 ? DataNameType::Particular : DataNameType::None, m_found[index]};
    m_onDone();
}

void HECommonNumEditor::Created() {
    m_inputValue->OnChanged = {this, &HECommonNumEditor::OnInputValueChange};
    m_inputValue->OnSubmit = {this, &HECommonNumEditor::OnButtonOK};
    BindClick(m_buttonOK, [this] { OnButtonOK(); });
}

void HECommonNumEditor::SetNum(NumData& cell) {
    m_data = &cell;
    m_inputValue->SetTextSilently(std::to_string(cell.Value));
    m_noNumber->SetActive(false);
    LetChooseType(cell, m_toggles);
}

// Who types a number means it to count.
void HECommonNumEditor::OnInputValueChange(const std::string& text) {
    const auto number = ParseNumber<int>(text);
    // Text that is no number counts as 0. The warning spares an empty field and a lone "-", with
    // which a negative number begins.
    m_data->Value = number.value_or(0);
    m_noNumber->SetActive(!number && !text.empty() && text != "-");
    // Not silently, so that the toggle's own handler sets the type to Equal.
    if (m_data->Type == DataNumType::None) m_toggles[int(DataNumType::Equal)]->SetOn(true);
}

void HECommonNumEditor::OnButtonOK() {
    // With all toggles off the cell still holds its last type, so it is cleared here.
    if (IsNoneOn(m_toggles)) m_data->Type = DataNumType::None;
    m_onDone();
}

void HECommonBoolEditor::Created() {
    BindClick(m_buttonOK, [this] {
        if (IsNoneOn(m_toggles)) m_data->Type = DataBoolType::None;
        m_onDone();
    });
}

void HECommonBoolEditor::SetBool(BoolData& cell) {
    m_data = &cell;
    LetChooseType(cell, m_toggles);
}

void HECommonTextEditor::Created() {
    // The type is kept: in a cell that was None, typed text stays unconfirmed until OK makes it
    // Particular.
    m_inputValue->OnChanged = {this, [this](const std::string& text) { *m_data = {m_data->Type, text}; }};
    m_inputValue->OnSubmit = {this, &HECommonTextEditor::OnButtonOK};
    BindClick(m_buttonOK, [this] { OnButtonOK(); });
}

void HECommonTextEditor::SetText(NameData& cell, bool isLabel) {
    constexpr int Lines = 5;
    constexpr float LabelHeight = 56, TextHeight = 200, Beside = 200;
    m_data = &cell;
    m_inputValue->Lines = isLabel ? 1 : Lines;
    // A label has one line, so line breaks are taken out of what is shown; the cell itself changes
    // only with typing or OK.
    m_inputValue->SetTextSilently(isLabel ? ReplaceAll(cell.Value, "\n", "") : cell.Value);
    const float height = isLabel ? LabelHeight : TextHeight;
    Ref(m_inputValue->Owner().Get<Box>())->SetHeight(height);
    // The parent grows with the field: 256 high for a label, 400 for a text.
    Ref(m_inputValue->Owner().Parent()->Get<Box>())->SetHeight(height + Beside);
}

bool HECommonTextEditor::IsOpenWithUnconfirmed() const {
    return Owner().Active() && m_data->Type == DataNameType::None && !m_data->Value.empty();
}

void HECommonTextEditor::OnButtonOK() {
    const std::string& text = m_inputValue->GetText();
    if (text.empty()) return MessageBox::Show("输入不能为空!", {this, [this] { m_inputValue->Focus(); }});
    *m_data = {DataNameType::Particular, text};
    m_onDone();
}
