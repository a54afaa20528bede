/*
 * Edits one record in a form with a row for each field shown, typed in place or through a dialog
 * that suits the field's kind. `Show` puts a copy of the record into a `RecordForm`, and
 * `OnShowItem` fills the rows from it. Dialog answers go to `Take`, which checks names and
 * numbers, or straight to `Set`, which writes the field and redraws the rows. The table shared
 * with the list changes only on commit, at OK or when an existing king, city or general is
 * renamed, and such a rename is stored at once. `Finish` then closes the form and hands the
 * record's key to the caller.
 */
#include "editors/mod/tables/ModConfigEditPropertyPanel.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/dialogs/ModAnimationConfigPanel.h"
#include "editors/mod/dialogs/PictureSelectPanel.h"
#include "editors/mod/dialogs/SetGeneralSkillPanel.h"
#include "editors/mod/rules/PlacesByPeriod.h"
#include "editors/mod/rules/References.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/EditKinds.h"
#include "editors/mod/tables/Legend.h"
#include "editors/mod/tables/PictureNames.h"
#include "engine/Untrusted.h"
#include "engine/view/Box.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "ui/toolkit/TextInputPanel.h"

#include <fmt/format.h>

COMPONENT(PropertyRow)
COMPONENT(ModConfigEditPropertyPanel)

namespace {

constexpr float FieldWidth = 340, BesideButton = 38;
// The first row lies at -25: the margin of 5 and half a row of 40, counted downwards.
constexpr int RowStep = 40, MarginY = 5, FirstRowY = -MarginY - RowStep / 2;

// Key fields of these types get special care in `Take`: a new name is checked, and for an existing
// record of that table the rename is stored together with the references to it.
struct Renaming {
    EditType type;
    const char *table, *whenTaken;
};
constexpr Renaming Renamings[] = {{EditType::KingName, "King", "已存在君主名称: "},
                                  {EditType::CityName, "City", "已存在城市名称: "},
                                  {EditType::GeneralName, "General", "已存在武将名称: "}};

// What goes with a field: after a change, the first record of its kind that has the new value can lend it.
struct Company {
    const char *table, *field, *name;
    std::initializer_list<const char*> others;
    // The {} in the question takes the name of the record that lends its fields. The other two are
    // the labels of the buttons.
    const char *question, *all, *onlyThis;
};
// An effect has no looks of its own: these fields of its magic say what it shows, plays and tells.
constexpr Company Companies[] = {
    {"Magic",
     "SCRIPT",
     "NAME",
     {"Icon", "Directory", "Frame", "Speed", "Sound", "NOTE", "ATTRIB", "TITLE"},
     "效果已照{}。\n图标、图片、音效和说明也换成它的吗？",
     "都换",
     "只换效果"},
    {"Item", "Sprite", "Name", {"WeaponObject"}, "图标已照{}。\n战场上的模型也换成它的吗？", "都换", "只换图标"},
};

// "level,id,level,id". What is no pair of numbers, or names no skill, is dropped.
SetGeneralSkillPanel::Skills ParseSkills(const std::string& text, const TableMap& known) {
    // Steps from id to id and looks back for the level. Of "3,12,x,7,5" the pair 3 and 12 is kept
    // if skill 12 is known, x and 7 is dropped, and the 5 without a partner is not reached.
    // `levels` and `ids` stay equally long.
    SetGeneralSkillPanel::Skills skills;
    const Names pieces = Split(text, ',');
    for (size_t i = 1; i < pieces.size(); i += 2) {
        const auto level = ParseNumber<int>(pieces[i - 1]), id = ParseNumber<int>(pieces[i]);
        if (!level || !id || !known.Contains(std::string(Trim(pieces[i])))) continue;
        skills.levels.push_back(*level);
        skills.ids.push_back(*id);
    }
    return skills;
}

// Writes back the form that `ParseSkills` reads, "3,12,5,7" for two skills. It needs a level for
// each id. No skills give an empty text.
std::string SkillText(const SetGeneralSkillPanel::Skills& skills) {
    Names pairs;
    for (size_t i = 0; i < skills.ids.size(); ++i)
        pairs.push_back(fmt::format("{},{}", skills.levels[i], skills.ids[i]));
    return Join(pairs, ",");
}

std::string TitleOf(const RecordForm& form, const std::string& model) {
    const EditedTable* table = EditedTable::Find(form.ConfigName());
    // A form may be opened for a configuration that is no listed table, so the title must do
    // without one here.
    if (!table) return form.ConfigName() == "NewKing" ? "新建君主 · " + EditedEra::Title() : "编辑属性";
    const auto titleOf = [&](const std::string& key, const TableRecord& record) {
        return TitleOf(DescriptionsOf(table->name), key, record);
    };
    if (!form.OldKey().empty()) return table->title + " · " + titleOf(form.OldKey(), form.Data);
    // The model is looked up in the form's table. If there is none of that key, the title leaves
    // out what was copied.
    const TableRecord* copied = form.Table().Find(model);
    return "新增 · " + table->title + (copied ? "（抄自「" + titleOf(model, *copied) + "」）" : "");
}

// Before a number's description. 0 is no bound.
std::string BoundsOf(const FieldDescription& description) {
    // Bounds of 1 and 99 give "1 到 99。", and 99 alone gives "至多 99。". `TypeNumber` cuts the
    // closing 。 off again, so each variant must end with it.
    if (TypeOf(description) != EditType::Num) return "";
    const int least = ParseNumber<int>(description.Param1).value_or(0);
    const int most = ParseNumber<int>(description.Param2).value_or(0);
    if (least && most) return fmt::format("{} 到 {}。", least, most);
    return most ? fmt::format("至多 {}。", most) : least ? fmt::format("至少 {}。", least) : "";
}

// A description may ask for what the era's generals have of it: {0} the median, {1} the most.
std::string HelpOf(const FieldDescription& description, const RecordForm& form) {
    const std::string& help = description.Description;
    if (help.find("{0}") == help.npos) return help;
    std::optional<TableMap> generals;
    // In the form of a general the table at hand serves, with changes that are not stored yet.
    // Other forms load the generals.
    if (form.ConfigName() != "General") generals = EditedTable::Named("General").Load();
    std::vector<int> figures;
    for (const auto& [name, general] : generals ? *generals : form.Table())
        figures.push_back(NumberIn(general, description.Property));
    // Without figures the placeholders cannot be filled, so no help is better than one with {0} in
    // it. This also keeps the index below within range.
    if (figures.empty()) return "";
    std::ranges::sort(figures);
    // With an even count this takes the upper of the two in the middle: 60, 70, 80, 95 give a
    // median of 80 and a most of 95.
    const std::string median = std::to_string(figures[figures.size() / 2]), most = std::to_string(figures.back());
    return ReplaceAll(ReplaceAll(help, "{0}", median), "{1}", most);
}

// They go before his own face, and a new one would never be seen.
void TellOfFacesByYear(const RecordForm& form) {
    // Faces by year are looked up under the record's current key. In that very table the note
    // would be pointless, so it returns early there, as it does when the table has no such row or
    // cannot be read.
    const std::string name = form.Data.ValueOr(form.KeyName());
    if (form.ConfigName() == "GeneralFace" ||
        !EditedTable::Named("GeneralFace").Load().value_or(TableMap()).Contains(name))
        return;
    MessageBox::Show("「" + name +
                     "」的头像随年份而变，见到的是「历年头像」里的那几张。\n请到那张表里换，或删去他那一行。");
}

// Beside each stands what it is good for, if that is known of any.
void ChooseName(const EditKind& kind, const FieldDescription& description, const Choices& choices,
                const Handler<std::string>& onChosen) {
    Names names;
    TextMap uses;
    bool haveUses = false;
    for (const Choice& choice : choices) {
        // A note that comes with the choice goes before the one worked out from the stored value.
        const std::string use = choice.note.empty() ? UseOf(description, choice.stored) : choice.note;
        haveUses |= !use.empty();
        names.push_back(choice.shown);
        uses.Add(choice.shown, use);
    }
    // If nothing is known of any choice, the dialog gets no note function at all. Otherwise it
    // gets its own copy of the texts, as it outlives this call.
    ScrollViewPanel::Note note;
    if (haveUses) note = [uses](const std::string& name) { return uses.ValueOr(name); };
    ScrollViewPanel::Show(*kind.title ? kind.title : "编辑" + description.Name, names, onChosen, {}, note);
    ScrollViewPanel::TypeToSearch();
}

// Opens on the one that the field holds.
void ChoosePicture(const EditKind& kind, const EditedField& field, const Choices& choices,
                   const Handler<std::string>& onChosen) {
    // With no pictures to choose from, the kind's title serves as the message, and no empty
    // chooser opens.
    if (kind.dialog == EditKind::Pictures && choices.empty() && *kind.title) return MessageBox::Show(kind.title);
    const std::string held = ToUpper(field.Value());
    Names pictures;
    std::string current;
    // Compares what the field would hold after each choice with what it holds now, without regard
    // to case, because the shown name and the stored value can differ. The first match is marked
    // as current.
    for (const Choice& choice : choices) {
        pictures.push_back(choice.shown);
        if (current.empty() && ToUpper(kind.ValueAfter(field, choices, choice.shown).value_or("")) == held)
            current = choice.shown;
    }
    const std::string folder = kind.dialog == EditKind::Folder ? "SHAPE/" + kind.FolderOf(field.Description()) : "";
    PictureSelectPanel::Show(pictures, onChosen, folder, kind.type == EditType::GeneralFace, current);
    const int eras = LuaDataManager::DunmereSystem.Times.size();
    PictureSelectPanel::Explain([type = kind.type, eras] { return NamesOfPictures(type, eras); });
}

} // namespace

void ModConfigEditPropertyPanel::Show(const std::string& configName, const std::string& keyName, TableRecord record,
                                      TableMapPtr table, Handler<std::string> onOK, bool hasUnsaved,
                                      const std::string& model) {
    DestroyView(); // with it end the answers of the dialogs that it has opened
    const Ref<ModConfigEditPropertyPanel> panel = View::Show();
    if (!panel) return;
    // The record is the form's own, but the table is the very one of the list, so a commit is seen
    // there at once.
    panel->m_form = std::make_shared<RecordForm>(configName, keyName, std::move(record), std::move(table));
    panel->m_onOKCallback = std::move(onOK);
    // A rename stores the whole table, so `Rename` must know whether the list has other changes
    // that would go along.
    panel->m_hasUnsaved = hasUnsaved;
    panel->m_title->SetText(TitleOf(*panel->m_form, model));
    // The rows must be there before `BeginWithName`, which looks for the key's row by its object
    // name.
    panel->ShowRows();
    if (panel->m_form->OldKey().empty()) panel->BeginWithName();
}

// Unless that is typed in a dialog.
void ModConfigEditPropertyPanel::BeginWithName() {
    const Object* row = m_itemRoot->Child("Row_" + m_form->KeyName());
    // The key's row may be absent, and its input is hidden if the key is chosen or typed in a
    // dialog. In both cases nothing gets the focus.
    const Ref<Field> name = row ? row->Get<PropertyRow>()->m_input : nullptr;
    if (name && name->Owner().Active()) name->Focus();
}

// The rare fields lie folded beneath a row of their own.
void ModConfigEditPropertyPanel::ShowRows() {
    // With 14 fields, 4 of them rare, there are 10 rows and the fold, so 11, or 15 when unfolded.
    // The height for 11 rows is 11 * 40 + 10 = 450. This relies on the rare fields being last in
    // `Fields()`.
    const int rare = m_form->CountRare(), common = int(m_form->Fields().size()) - rare;
    const int rows = common + (rare ? 1 : 0) + (m_isUnfolded ? rare : 0);
    Utility::ShowScrowView(m_itemRoot, m_itemExample, FirstRowY, RowStep, rows,
                           {this, &ModConfigEditPropertyPanel::OnShowItem});
    m_itemRoot->GetOrAdd<Box>().SetHeight(rows * RowStep + 2 * MarginY); // no bar for a form that fits
}

void ModConfigEditPropertyPanel::ShowFold(PropertyRow& row) {
    row.Owner().Name = "Row_Fold";
    Utility::SetText(row.m_buttonFold,
                     fmt::format("{} 平常不必更改的 {} 项", m_isUnfolded ? "收起" : "展开", m_form->CountRare()));
    // The number of rows changes, so the whole list is shown anew. After unfolding it scrolls
    // down, where the rare fields have appeared.
    BindClick(row.m_buttonFold, [this] {
        m_isUnfolded = !m_isUnfolded;
        ShowRows();
        if (m_isUnfolded) Utility::ScrollToBottom(m_itemRoot);
    });
}

void ModConfigEditPropertyPanel::Created() {
    Untrusted::KeepOut(Owner());
    BindClick(m_buttonOK, &ModConfigEditPropertyPanel::OnButtonOK);
    BindClose(m_buttonCancel, &ModConfigEditPropertyPanel::OnBack);
}

void ModConfigEditPropertyPanel::OnShowItem(Ref<Object> object, int index) {
    PropertyRow& row = *Ref(object->Get<PropertyRow>());
    // This is the number of common fields and so the index of the fold's row. If there are no rare
    // fields it equals the number of fields, which no row reaches.
    const int fold = int(m_form->Fields().size() - m_form->CountRare());
    row.m_buttonFold->SetActive(index == fold);
    row.m_content->SetActive(index != fold);
    if (index == fold) return ShowFold(row);

    // Rows beneath the fold are one further down than their fields: with the fold at 10, row 9
    // shows field 9 and row 11 shows field 10.
    const std::string field = m_form->Fields()[index < fold ? index : index - 1];
    // A row that comes round for another field must not take the keys along.
    if (std::exchange(object->Name, "Row_" + field) != "Row_" + field) row.m_input->Blur();

    ExplainField(row, field);
    // The input is filled silently because a row used again still has the handler of its earlier
    // field here, which would write the new text into that field.
    ShowValue(row, field);

    // Typing writes to the record directly and not through `Set`, which would redraw the rows at
    // every key.
    row.m_input->OnChanged = {this, [this, field](const std::string& text) {
                                  m_form->Data.Set(field, text);
                                  m_isChange = true;
                              }};
    BindClick(row.m_buttonEdit, [this, field] { OnButtonEdit(field); });
    BindClick(row.m_buttonWrite, [this, field] { Write(field); });
    BindClick(row.m_buttonClear, [this, field] { Set(field, ""); });
}

// Of a list, the first item is explained at once, the others while they are pointed at.
void ModConfigEditPropertyPanel::ExplainField(PropertyRow& row, const std::string& field) {
    const FieldDescription& description = m_form->DescriptionOf(field);
    // An item of a list is named after the opponent it holds against, if there is one for its
    // place, and else gets its usual label.
    const std::string opponent = IsListItem(field) ? OpponentAt(description, m_form->PlaceOf(field)) : "";
    row.m_name->SetText(opponent.empty() ? m_form->LabelOf(field) : "对" + opponent);

    const bool isExplainedAbove = IsListItem(field) && m_form->PlaceOf(field) > 1;
    const std::string help = HelpOf(description, *m_form);
    // Text and question mark take turns: where the explanation is not shown, the mark stands in
    // its place. The text is worked out once and kept, so that pointing at a row does not load the
    // generals again.
    const auto explain = [&row, text = BoundsOf(description) + help](bool isExplained) {
        row.m_description->SetText(isExplained ? text : "");
        row.m_help->SetActive(!isExplained);
    };
    explain(!isExplainedAbove);
    // The first item stays explained when the pointer leaves it. The handler belongs to the row,
    // whose parts it changes.
    Ref(row.m_buttonDescript->Get<Control>())->OnHover = {
        &row, [=](bool isPointedAt) { explain(isPointedAt || !isExplainedAbove); }};
    // A click gives the help without the bounds, and `NoValue` if there is none.
    BindClick(row.m_buttonDescript, [help] { MessageBox::Show(help.empty() ? NoValue : help); });
}

void ModConfigEditPropertyPanel::ShowValue(PropertyRow& row, const std::string& field) {
    const FieldDescription& description = m_form->DescriptionOf(field);
    const EditKind* kind = EditKind::Of(description);
    const std::string value = m_form->Data.ValueOr(field);
    const Legend legend = LegendOf(description, m_form->Data, field);
    // A free text with a known meaning is not typed in place. It shows the meaning, and the edit
    // button leads to `Write` by way of `OnButtonEdit`.
    const bool isTyped = TypeOf(description) == EditType::None && legend.text.empty();
    const bool hasWriter = isTyped && !description.Param1.empty();
    row.m_input->Owner().SetActive(isTyped);
    // The button for writing needs 38 of the 340, so the input shrinks to 302 beside it. The width
    // is set both ways, as the row may have shown another field before.
    Ref(row.m_input->Owner().Get<Box>())->SetWidth(hasWriter ? FieldWidth - BesideButton : FieldWidth);
    row.m_buttonWrite->SetActive(hasWriter);
    row.m_input->SetTextSilently(value);
    row.m_edit->SetActive(!isTyped);
    // The quill marks a dialog in which something is typed, the chevron a choice from what is
    // offered. A field that cannot be edited has neither.
    const bool isWritten = kind && (kind->dialog == EditKind::Typed || kind->dialog == EditKind::Number);
    row.m_quill->SetActive(isWritten);
    const bool canChoose = TypeOf(description) != EditType::NoEdit;
    row.m_chevron->SetActive(canChoose && !isWritten);

    // Words for a code, and for a picture's path only the picture.
    const bool isPicture = kind && kind->ShowsPictures() && !legend.picture.empty();
    // The meaning goes first, then the invitation to change a picture, and last the stored value
    // itself.
    row.m_value->SetText(!legend.text.empty() ? legend.text : isPicture ? "点此更换" : std::string(Trim(value)));
    row.m_value->Tint = canChoose && !isPicture ? Palette::Ink0 : Palette::Ink2;
    row.m_picture->Show(legend.picture);

    // A combination ends at its first empty slot; the chooser of the last one offers that.
    const bool isSpare = m_form->IsSlot(field) && TypeOf(description) != EditType::MagicGroup;
    // There must be something to clear, and the kind must allow it or the field be one of several
    // slots, where an empty one does no harm to the others.
    row.m_buttonClear->SetActive(kind && !value.empty() && (kind->Has(EditKind::Clears) || isSpare));
}

void ModConfigEditPropertyPanel::OnButtonEdit(const std::string& field) {
    const FieldDescription& description = m_form->DescriptionOf(field);
    if (TypeOf(description) == EditType::NoEdit) return MessageBox::Show("不可编辑!");
    // Reached for a free text that shows a meaning instead of an input.
    if (TypeOf(description) == EditType::None) return Write(field);
    const EditKind* kind = EditKind::Of(description);
    if (!kind) return;

    // The value is read at the click and not when the row was drawn.
    const std::string value = m_form->Data.ValueOr(field);
    const Handler<std::string> take{this, [this, field](const std::string& text) { Take(field, text); }};
    switch (kind->dialog) {
    case EditKind::Names:
    case EditKind::Pictures:
    case EditKind::Folder: return Choose(*kind, field);
    case EditKind::Typed: return TypeName(field, value);
    case EditKind::Number: {
        // A key must not be taken yet, so an empty one starts with a free number. Other fields
        // start with 0. Nothing is stored until the dialog is answered.
        const std::string proposed = field == m_form->KeyName() ? m_form->FreeNumber() : "0";
        return TypeNumber(field, value.empty() ? proposed : value);
    }
    case EditKind::Skills: return EditSkills(field);
    // An animation also depends on the record's Directory, so the dialog gets both.
    case EditKind::Animation:
        return ModAnimationConfigPanel::Show(m_form->Data.ValueOr("Directory"), value,
                                             !Trim(description.Param1).empty(), take);
    }
}

void ModConfigEditPropertyPanel::TypeName(const std::string& field, const std::string& typed) {
    // `typed` may also be a name that was just refused, handed in by `RefuseName` so that it can
    // be corrected. The answer goes through `Take` and is checked again.
    TextInputPanel::Show(EditKind::Of(m_form->DescriptionOf(field))->title, typed,
                         {this, [this, field](const std::string& text) { Take(field, text); }}, false);
}

void ModConfigEditPropertyPanel::TypeNumber(const std::string& field, const std::string& typed) {
    const FieldDescription& description = m_form->DescriptionOf(field);
    std::string bounds = BoundsOf(description);
    // Turns "1 到 99。" into "，1 到 99" for the end of the title.
    if (!bounds.empty()) bounds = "，" + bounds.substr(0, bounds.rfind("。"));
    // The brackets are needed: `title` is a plain C string, and adding another literal to it
    // directly would not compile.
    TextInputPanel::Show(EditKind::Of(description)->title + (" · " + m_form->LabelOf(field)) + bounds, typed,
                         {this, [this, field](const std::string& text) { Take(field, text); }}, false,
                         Field::Type::Integer);
}

void ModConfigEditPropertyPanel::Choose(const EditKind& kind, const std::string& field) {
    const Choices choices = kind.choices({*m_form, field});
    // The dialog answers with the shown text, and `ValueAfter` turns it into what is to be stored.
    // It reads the record as it is then. If it yields nothing, the field stays as it was. The
    // choices are copied because they must last until the answer.
    const Handler<std::string> onChosen{this, [this, &kind, field, choices](const std::string& chosen) {
                                            const auto value = kind.ValueAfter({*m_form, field}, choices, chosen);
                                            if (value) Take(field, *value);
                                        }};
    if (kind.dialog == EditKind::Names)
        ChooseName(kind, m_form->DescriptionOf(field), choices, onChosen);
    else
        ChoosePicture(kind, {*m_form, field}, choices, onChosen);
}

// Beside a free text: room for many lines, or a chooser for suggestions or for a list of a table's names.
void ModConfigEditPropertyPanel::Write(const std::string& field) {
    const FieldDescription& description = m_form->DescriptionOf(field);
    // The order of the tests counts. A field for places has a Param2 as well, naming what to load,
    // so it must be recognised by its "{0}" before Param2 is taken to mean a list of names.
    if (description.Param1.find(',') != std::string::npos) return ChooseSuggestion(field);
    if (description.Param1.find("{0}") != std::string::npos) return ChoosePlaces(field);
    if (!description.Param2.empty()) return AddName(field);
    TextInputPanel::ShowLong("编辑" + description.Name, m_form->Data.ValueOr(field),
                             {this, [this, field](const std::string& text) { Set(field, text); }});
}

// To the others, after a comma; the empty choice removes them.
void ModConfigEditPropertyPanel::AddName(const std::string& field) {
    // Works on a copy of the description that claims to be of the kind `Config`, so the usual
    // chooser offers the table's names while the field itself remains a free text.
    FieldDescription named = m_form->DescriptionOf(field);
    named.Select = static_cast<int>(EditType::Config);
    Names names;
    for (const Choice& choice : EditKind::Of(named)->choices({*m_form, field})) names.push_back(choice.shown);
    // The field is read again when the answer comes. "白起" and the choice "王翦" give "白起,王翦"; an
    // empty field gets the name without a comma.
    const auto add = [this, field](const std::string& name) {
        const std::string others = m_form->Data.ValueOr(field);
        Set(field, name == NoValue ? "" : others.empty() ? name : others + "," + name);
    };
    ScrollViewPanel::Show("添加" + named.Name, names, {this, add}, {},
                          [named](const std::string& name) { return UseOf(named, name); });
    ScrollViewPanel::TypeToSearch();
}

// Comes back after each choice, until it is closed.
void ModConfigEditPropertyPanel::ChoosePlaces(const std::string& field) {
    const FieldDescription& description = m_form->DescriptionOf(field);
    // One line for each period, from the field's present value. They are made anew whenever the
    // dialog comes back, so the last choice shows.
    const Names periods = PlacesByPeriod::Lines(m_form->Data.ValueOr(field));
    const auto choosePlace = [=, this](const std::string& chosen) {
        // The position of the chosen line is the number of the period that `With` changes, so the
        // lines must stay in the order in which they were offered.
        const size_t period = std::ranges::find(periods, chosen) - periods.begin();
        // If the places cannot be loaded, `Nowhere` is still offered, so a period can at least be
        // emptied.
        Names places = ModEditorHelper::LoadConfig(InEditedEra(description.Param1), description.Param2)
                           .value_or(TableMap{})
                           .Keys();
        places.insert(places.begin(), PlacesByPeriod::Nowhere);
        ScrollViewPanel::Show(chosen, places,
                              {this, [=, this](const std::string& place) {
                                   // Changes this one period in the value and then opens the list
                                   // of periods again with the result.
                                   Set(field, PlacesByPeriod::With(m_form->Data.ValueOr(field), period, place));
                                   ChoosePlaces(field);
                               }});
        ScrollViewPanel::TypeToSearch();
    };
    ScrollViewPanel::Show("编辑" + description.Name, periods, {this, choosePlace});
}

// The empty choice makes room for a text of his own.
void ModConfigEditPropertyPanel::ChooseSuggestion(const std::string& field) {
    const FieldDescription& description = m_form->DescriptionOf(field);
    // Maps the shown text back to the stored one. A suggestion with a meaning is shown by it, one
    // without as it stands, and `NoValue` stores an empty text, after which the input can be typed
    // in.
    TextMap stored{{NoValue, ""}}; // by what is shown
    for (const std::string& suggestion : Split(description.Param1, ',')) {
        const std::string meaning = MeaningOf(description, suggestion);
        stored.Add(meaning.empty() ? suggestion : meaning, suggestion);
    }
    ScrollViewPanel::Show(
        "编辑" + description.Name, stored.Keys(),
        {this, [this, field, stored](const std::string& chosen) { Set(field, stored.ValueOr(chosen)); }});
}

void ModConfigEditPropertyPanel::EditSkills(const std::string& field) {
    using Panel = SetGeneralSkillPanel;
    // Two kinds of field share this dialog, and the type decides which table names their skills.
    const bool isMagic = TypeOf(m_form->DescriptionOf(field)) == EditType::GeneralSkill;
    const TableMap known = EditedTable::Named(isMagic ? "Magic" : "Wise").Load().value_or(TableMap{});
    // Ids that the table does not know are left out before the dialog opens, so they are also not
    // in what it starts from.
    Panel::Show(isMagic ? Panel::Kind::Magic : Panel::Kind::Wise, ParseSkills(m_form->Data.ValueOr(field), known),
                {this, [this, field](const Panel::Skills& skills) { Set(field, SkillText(skills)); }});
}

// A dialog's answer.
void ModConfigEditPropertyPanel::Take(const std::string& field, const std::string& value) {
    const EditType type = TypeOf(m_form->DescriptionOf(field));
    const auto renaming = std::ranges::find(Renamings, type, &Renaming::type);
    // The type alone is not enough: a name of a general can also stand in an ordinary field of
    // another record, where it is a mere value. It is a rename only in the key field.
    if (renaming != std::end(Renamings) && field == m_form->KeyName())
        return Rename(value, renaming->table, renaming->whenTaken);
    // A number is tested before it is stored. If there is an objection, the same dialog opens
    // again after the message with what was typed, and the record stays as it was.
    const std::string objection = type == EditType::Num ? m_form->ObjectionToNumber(field, value) : "";
    if (objection.empty()) {
        // The value must be in the record first, as both that follow read it from there.
        Set(field, value);
        if (type == EditType::GeneralFace) TellOfFacesByYear(*m_form);
        return OfferCompany(field);
    }
    MessageBox::Show(objection, {this, [this, field, value] { TypeNumber(field, value); }});
}

void ModConfigEditPropertyPanel::OfferCompany(const std::string& field) {
    const auto company = std::ranges::find_if(
        Companies, [&](const Company& each) { return m_form->ConfigName() == each.table && field == each.field; });
    if (company == std::end(Companies)) return;
    const TableRecord& edited = m_form->Data;
    // Compares without regard to case, like `ChoosePicture`, and a missing field counts as empty.
    const auto isSame = [&](const TableRecord& other, const char* name) {
        return ToUpper(other.ValueOr(name)) == ToUpper(edited.ValueOr(name));
    };
    const TableMap& records = m_form->Table();
    // The lending record must have the same new value and also the same TYPE. The first one in the
    // table's order is taken.
    const auto found = std::ranges::find_if(records, [&](const auto& record) {
        return isSame(record.second, company->field) && isSame(record.second, "TYPE");
    });
    if (found == records.end()) return;
    // A copy, since the question is answered later and the table may have changed by then.
    const TableRecord model = found->second;
    // If all the other fields agree already, the question would change nothing.
    if (std::ranges::all_of(company->others, [&](const char* other) { return isSame(model, other); })) return;
    const auto takeOver = [this, model, company] {
        for (const char* other : company->others) Set(other, model.ValueOr(other));
    };
    const std::string name = "「" + model.ValueOr(company->name) + "」";
    // The question is picked at run time, so `fmt` cannot check it while compiling and has to be
    // told so.
    MessageBox::Show(fmt::format(fmt::runtime(company->question), name), {this, takeOver}, {},
                     {company->all, company->onlyThis});
}

void ModConfigEditPropertyPanel::Set(const std::string& field, const std::string& value) {
    // Just the form's copy changes here, the table waits for the commit. All rows are redrawn,
    // since the legend of another field may depend on this one.
    m_form->Data.Set(field, value);
    m_isChange = true;
    Utility::RefreshRows(m_itemRoot);
}

void ModConfigEditPropertyPanel::Rename(const std::string& name, const std::string& tableName,
                                        const std::string& whenTaken) {
    RecordForm& form = *m_form;
    // The same name again is no rename and must not run into the test for names already taken,
    // which it would fail.
    if (name == form.Data.ValueOr(form.KeyName())) return;
    if (const std::string taken = form.Table().Contains(name) ? whenTaken + name : form.ObjectionToName(name);
        !taken.empty())
        return RefuseName(name, taken);
    // A new record has no old key that other tables could refer to, and a form for another
    // configuration is not that table's record. Both simply take the name and are stored later
    // with the rest.
    if (form.OldKey().empty() || form.ConfigName() != tableName) return Set(form.KeyName(), name);

    const EditedTable& table = EditedTable::Named(tableName);
    const auto rename = [this, &table, name] {
        // Kept for a failed store: by then the commit has already put the new name into the table
        // shared with the list.
        const TableMap former = m_form->Table();
        Names deserted;
        const auto store = [&] {
            // The name must be in the record before the commit, and the commit must precede the
            // store, which writes the shared table and makes the other tables follow from the old
            // key to the new.
            Set(m_form->KeyName(), name);
            m_form->Commit();
            deserted = StoreWithReferences(table, m_form->Table(), {{m_form->OldKey(), name}});
        };
        if (!ModEditorHelper::Stage(store)) {
            // Assigns into the shared map and does not replace it, so the list sees its former
            // rows again. The form stays open with the old name.
            m_form->Table() = former;
            return Set(m_form->KeyName(), m_form->OldKey());
        }
        // The list hears of the new key first and compares its table with the stored one.
        // `deserted` is a local, so it outlasts the closing of the form.
        Finish(name);
        ModEditorHelper::SaveTable(deserted);
    };
    // The store writes the whole table, with the changes of the list and of this form. If there
    // are any, the player is asked first.
    if (!m_hasUnsaved && !m_isChange) return rename();
    MessageBox::Show("改名会立即保存。\n其他未保存的修改会一并保存，继续吗？", {this, rename}, {});
}

// What was typed can be mended.
void ModConfigEditPropertyPanel::RefuseName(const std::string& name, const std::string& objection) {
    const std::string& field = m_form->KeyName();
    const EditKind* kind = EditKind::Of(m_form->DescriptionOf(field));
    const bool isTyped = kind && (kind->dialog == EditKind::Typed || kind->dialog == EditKind::Number);
    // An empty name has nothing to correct, so the field's usual dialog opens with its own
    // proposal. Otherwise the refused text is offered again.
    const auto typeAgain = [this, field, name] { name.empty() ? OnButtonEdit(field) : TypeName(field, name); };
    // A name picked from a list is not typed again, so there the message just closes.
    MessageBox::Show(objection, isTyped ? Callback{this, typeAgain} : Callback());
}

void ModConfigEditPropertyPanel::OnButtonOK() {
    if (!m_form) return;
    // Nothing is committed while there is an objection. If the key is missing, the message leads
    // on to the dialog for it; other objections are just told.
    if (const std::string objection = m_form->Objection(); !objection.empty())
        return m_form->Data.ValueOr(m_form->KeyName()).empty() ? RefuseName("", objection)
                                                               : MessageBox::Show(objection);
    const auto finish = [this] { Finish(m_form->Commit()); };
    // Empty if the note needs no change, and then the record is committed without a question.
    const std::string note = m_form->NoteWithNewPower();
    if (note.empty()) return finish();
    // The new note has to be set before `finish` commits the record. Both answers commit it, they
    // differ just in the note.
    const auto follow = [this, note, finish] {
        m_form->Data.Set("NOTE", note);
        finish();
    };
    MessageBox::ShowChoice("「说明」里还是原来的威力。\n改成这样吗？\n" + note, {this, follow}, {this, finish},
                           {"一起改", "不改"});
}

void ModConfigEditPropertyPanel::OnBack() {
    // What was edited lies in the form's own copy, so giving it up means no more than destroying
    // the view. The table needs no repair.
    if (!m_isChange) return CloseAfter(Closing::SlideOutSeconds);
    MessageBox::Warn("放弃对这一项的修改吗？", {this, [] { DestroyView(); }}, {"放弃修改", "继续编辑"});
}

// While it fades it swallows the second half of a double tap, which would land on the buttons of the list beneath.
void ModConfigEditPropertyPanel::Finish(const std::string& key) {
    // The handler is copied first, so that the call does not depend on this panel once it is
    // closing. It is called last, as the caller may open a question of its own.
    const Handler<std::string> onOK = m_onOKCallback;
    CloseAfter(Closing::SlideOutSeconds);
    onOK(key);
}
