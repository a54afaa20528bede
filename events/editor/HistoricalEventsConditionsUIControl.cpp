/*
 * Lets the player add or change one condition or result of an event in steps: choose a kind, fill
 * in its cells, open an editor for one cell. m_conditionData decides between the first two, being
 * null for the kinds and set for the panel, and m_valueEditor marks the third; OnBack undoes these
 * steps from the innermost outwards. CreateEntry or EditEntry must come before the page is shown,
 * for ShowView reads what they set. A new entry lives apart from the event until Keep copies it
 * in, while an existing one is edited where it stands in ListCondition.
 */
#include "events/editor/HistoricalEventsConditionsUIControl.h"

#include "config/Labels.h"
#include "engine/view/Box.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "events/editor/HistoricalEventsEditorUIControl.h"
#include "events/editor/HistoricalEventsUIControl.h"
#include "ui/toolkit/MessageBox.h"
#include "world/World.h"
#include "world/events/HistoricalEventsManager.h"

#include <algorithm>

using namespace HistoricalEventsDefine;

COMPONENT(HistoricalEventsConditionsUIControl)

namespace {

constexpr Vec2 KindStep{412, 108}, CellStep{640, 64};
constexpr int MostCellsInOneColumn = 4;

// Gives `root` so many copies of the example, line by line or column by column, and lets the dialog around it grow or
// shrink with it.
struct Grid {
    Vec2 step;
    int columns = 1;
    bool fillsColumnsFirst = false;

    // Rounds up to whole lines: 5 copies in 2 columns take (5 + 1) / 2 = 3 lines. A count of 0
    // gives 0 lines, but then the loop that divides by them does not run.
    std::vector<Ref<Object>> Build(Ref<Object> dialog, Ref<Object> root, Ref<Object> example, int count) const {
        const int lines = (count + columns - 1) / columns;
        Box& box = *dialog->Get<Box>();
        // What the dialog has beyond the root stays as it was; only the root's share is replaced
        // by the size of the new grid.
        box.SetSize(box.Size() - root->Get<Box>()->Size() + Vec2{step.x * columns, step.y * lines});
        root->DestroyChildren();
        std::vector<Ref<Object>> copies;
        for (int i = 0; i < count; ++i) {
            // With 5 copies in 2 columns, filling columns first puts 0 to 2 into the left one and
            // 3 and 4 into the right; otherwise 0, 2 and 4 go left, 1 and 3 right.
            const int column = fillsColumnsFirst ? i / lines : i % columns;
            const int line = fillsColumnsFirst ? i % lines : i / columns;
            Object& copy = Utility::AddChild(root, example);
            // Centres the grid on the root: two columns of 412 lie at -206 and 206, three lines of
            // 108 at 108, 0 and -108, the first on top.
            copy.SetPosition({(column - (columns - 1) / 2.0f) * step.x, ((lines - 1) / 2.0f - line) * step.y});
            copy.SetActive(true);
            copies.push_back(copy);
        }
        return copies;
    }
};

} // namespace

void HistoricalEventsConditionsUIControl::Created() {
    Slides(m_content, Left);
    BindClick(m_buttonOK, [this] { OnButtonOK(); });
}

void HistoricalEventsConditionsUIControl::CreateEntry(EventPtr event, bool isCondition) {
    m_eventInfo = event;
    m_isNew = true;
    m_isCondition = isCondition;
    m_conditionData = nullptr;
}

void HistoricalEventsConditionsUIControl::EditEntry(EventPtr event, int index) {
    m_eventInfo = event;
    m_isNew = false;
    // Shares ownership of the event but points at the entry inside its vector. The event therefore
    // stays alive, but the pointer dangles if ListCondition reallocates or loses this entry while
    // the page edits it.
    m_conditionData = {event, &event->ListCondition.at(index)};
}

void HistoricalEventsConditionsUIControl::ShowView() {
    m_kinds->SetActive(!m_conditionData);
    m_panel->SetActive(bool(m_conditionData));
    m_conditionData ? ShowPanel() : ShowKinds();
}

void HistoricalEventsConditionsUIControl::ShowKinds() {
    std::vector<const EntryForm*> forms;
    for (const EntryForm& form : EntryForms())
        if (HistoricalEventsManager::IsCondition(form.type) == m_isCondition) forms.push_back(&form);
    m_textKindsTitle->SetText(m_isCondition ? "新增条件" : "新增结果");
    const auto buttons = Grid{KindStep, m_isCondition ? 2 : 3}.Build(m_kinds, m_kindsRoot, m_kindExample, forms.size());
    for (size_t i = 0; i < forms.size(); ++i) {
        buttons[i]->Child("Icon")->Get<Image>()->SetPictureNamed(std::string("icon/") + forms[i]->icon);
        Utility::SetText(buttons[i]->Child("Title"), forms[i]->title);
        Utility::SetText(buttons[i]->Child("Summary"), forms[i]->summary);
        BindClick(buttons[i], [this, type = forms[i]->type] { OnButtonKind(type); });
    }
}

void HistoricalEventsConditionsUIControl::OnButtonKind(ConditionType type) {
    m_conditionData = std::make_shared<ConditionData>(NewEntry(type));
    // A kind without a panel has nothing to fill in, so it is checked and kept at once.
    FormOf(type)->HasPanel() ? OnMoveEnter() : OnButtonOK();
}

void HistoricalEventsConditionsUIControl::ShowPanel() {
    const EntryForm& form = *FormOf(m_conditionData->Type);
    m_textPanelTitle->SetText(form.title);
    m_textHelp->SetText(ReplaceAll(form.help, "{year}", std::to_string(World::Current().CurrentYear)));
    m_requiredNote->SetActive(std::ranges::any_of(form.fields, &FormField::isRequired));

    const std::vector<FormCell> cells = CellsOf(*m_conditionData);
    // Four cells make one column of 4 lines; a fifth makes two columns, of 3 and 2.
    const Grid grid{CellStep, std::ssize(cells) > MostCellsInOneColumn ? 2 : 1, true};
    const auto lines = grid.Build(m_panel, m_cellsRoot, m_cellExample, cells.size());
    for (size_t i = 0; i < cells.size(); ++i) {
        const FormCell& cell = cells[i];
        const Ref<Object> button = lines[i]->Child("Button");
        button->Name = cell.name;
        Utility::SetText(lines[i]->Child("Caption"),
                         cell.field->caption + std::string(cell.field->isRequired ? " <color=#AD3628>*</color>" : ""));
        Utility::SetText(button, cell.ToString());
        Utility::SetTextColor(button, cell.IsSet() ? Palette::Ink0 : Palette::Ink3);
        button->Child("Chevron")->SetActive(!cell.IsTyped());
        button->Child("Quill")->SetActive(cell.IsTyped());
        // The handler takes a copy of the cell, since the local list ends with this call.
        BindClick(button, [this, cell] { OpenValueEditor(cell); });
    }
}

// The type held by the cell picks the editor. Names come last and split in two: a field with
// choices offers them, one without is typed freely.
void HistoricalEventsConditionsUIControl::OpenValueEditor(const FormCell& cell) {
    if (NumData* const* number = std::get_if<NumData*>(&cell.cell)) {
        m_numEditor->SetNum(**number);
        m_valueEditor = m_numEditor;
    } else if (BoolData* const* answer = std::get_if<BoolData*>(&cell.cell)) {
        m_boolEditor->SetBool(**answer);
        m_valueEditor = m_boolEditor;
    } else if (const Choices* choices = cell.field->choices) {
        m_nameEditor->SetName(*std::get<NameData*>(cell.cell), *choices, *m_conditionData);
        m_valueEditor = m_nameEditor;
    } else {
        m_textEditor->SetText(*std::get<NameData*>(cell.cell), cell.field->isLabel);
        m_valueEditor = m_textEditor;
    }
    // m_valueEditor is already set here, so when the editor calls OnBack, that closes the editor
    // and not the page.
    m_valueEditor->Open(cell.field->caption, {this, &HistoricalEventsConditionsUIControl::OnBack});
}

// A failed check stops here with its message; a mere doubt lets the player keep the entry all the
// same.
void HistoricalEventsConditionsUIControl::OnButtonOK() {
    if (const Outcome sound = CheckEntry(*m_conditionData); !sound) return MessageBox::Show(sound.text);
    const std::string doubt = DoubtAbout(*m_conditionData);
    if (doubt.empty()) return Keep();
    MessageBox::Warn(doubt, {this, &HistoricalEventsConditionsUIControl::Keep}, {"仍这样写", "返回修改"});
}

void HistoricalEventsConditionsUIControl::Keep() {
    // An edited entry needs no copying, as its changes are already in the event.
    if (m_isNew) m_eventInfo->ListCondition.push_back(*m_conditionData);
    m_window->OnChangeToEditor();
}

void HistoricalEventsConditionsUIControl::OnBack() {
    if (m_valueEditor) {
        const auto hide = [this] {
            // Cleared before the panel is shown again, so that the next OnBack goes one step
            // further out. ShowPanel then rebuilds the cells with their present values.
            std::exchange(m_valueEditor, {})->Owner().SetActive(false);
            ShowPanel();
        };
        if (!m_textEditor->IsOpenWithUnconfirmed()) return hide();
        MessageBox::Warn("写下的文字还没有点「确定」，不会生效。\n仍要离开吗？", {this, hide}, {"离开", "继续编辑"});
    } else if (m_isNew && m_conditionData) {
        const auto drop = [this] {
            // Without an entry ShowView returns to the kinds, so the player can choose another
            // before leaving the page.
            m_conditionData = nullptr;
            ShowView();
        };
        if (!HoldsNewEntry()) return drop();
        MessageBox::Warn("放弃这一条吗？", {this, drop}, {"放弃", "继续编辑"});
    } else {
        m_window->OnChangeToEditor();
    }
}

// A new entry with no cell set yet is no loss, so OnBack drops it without asking.
bool HistoricalEventsConditionsUIControl::HoldsNewEntry() const {
    return m_isNew && m_conditionData && std::ranges::any_of(CellsOf(*m_conditionData), &FormCell::IsSet);
}

// The event around the entry may itself be a draft, so the editor page is asked too.
bool HistoricalEventsConditionsUIControl::HoldsDraft() const {
    return HoldsNewEntry() || m_textEditor->IsOpenWithUnconfirmed() || m_window->m_uiEditor->HoldsDraft();
}
