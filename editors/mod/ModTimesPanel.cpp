/*
 * Shows the list of eras with a form for adding or changing one, and saves the pack after each
 * change that succeeds. Eras are numbered from 1, so era n is entry n - 1 of Titles(). One form
 * serves both uses: m_editedEra holds the number of the era being changed and is empty while a new
 * one is added. Edits and deletions meet in Save, which shows a refusal or rebuilds the rows. A
 * deletion first makes a backup and goes ahead only if that worked.
 */
#include "editors/mod/ModTimesPanel.h"

#include "config/Labels.h"
#include "config/Pictures.h"
#include "core/Folders.h"
#include "core/pack/Backups.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/dialogs/PictureSelectPanel.h"
#include "editors/mod/rules/Eras.h"
#include "engine/Untrusted.h"
#include "engine/view/Field.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"

COMPONENT(ModTimesPanel)

namespace {

constexpr int FirstRowY = -25, RowStep = 40;
constexpr const char* NoYear = "0";

// A reference to the game's list, not a copy, so every call sees the eras as they are at that
// moment.
const Names& Titles() {
    return GamePublic::Instance().TimesList;
}

} // namespace

void ModTimesPanel::Created() {
    Untrusted::KeepOut(Owner());
    BindBack(&ModTimesPanel::OnBack);
    BindClick(m_buttonOK, &ModTimesPanel::OnButtonOK);
    BindClick(m_buttonCancel, &DestroyView);
    BindClick(m_buttonEditOK, &ModTimesPanel::OnButtonEditOK);
    BindClick(m_buttonEditCancel, &ModTimesPanel::OnBack);
    BindClick(m_buttonImportTimes, [this] {
        ScrollViewPanel::Show("选择剧本", Titles(), {this, &ModTimesPanel::CopyFrom});
    });
    BindClick(m_buttonScene, &ModTimesPanel::ChooseScene);
    m_inputName->OnSubmit = m_inputYear->OnSubmit = {this, &ModTimesPanel::OnButtonEditOK};
    InitView();
}

void ModTimesPanel::InitView() {
    m_editNameRoot->SetActive(false);
    // The extra row is the empty one for adding. With 3 eras there are 4 rows, and the last, with
    // index 3, stands for era 4, which is not in the list yet.
    Utility::ShowScrowView(m_itemRoot, m_itemExample, FirstRowY, RowStep, Titles().size() + 1,
                           {this, &ModTimesPanel::OnShowOneItem});
}

void ModTimesPanel::OnShowOneItem(Ref<Object> row, int index) {
    const int era = index + 1;
    const bool isNew = era > std::ssize(Titles());
    row->Name = "Row" + std::to_string(era);
    Utility::SetText(row->Child("TimesName"), isNew ? "空" : Titles()[index]);
    Ref(row->Child("BGDelete"))->SetActive(!isNew);
    Ref(row->Child("BGAdd"))->SetActive(isNew);
    BindClick(row->Child("TimesName"), [this, era, isNew] { isNew ? OnButtonAdd() : OnButtonEdit(era); });
    BindClick(row->Child("BGDelete/ButtonDelete"), [this, era] { OnButtonDelete(era); });
    BindClick(row->Child("BGAdd/ButtonAdd"), &ModTimesPanel::OnButtonAdd);
}

void ModTimesPanel::OnButtonEdit(int era) {
    m_editedEra = era;
    m_editNameRoot->SetActive(true);
    // The era to copy from matters only when adding, so its part of the form is hidden here.
    m_importFromOldTimeRoot->SetActive(false);
    m_inputName->SetText(Titles().at(era - 1));
    m_inputYear->SetText(Eras::YearOf(era));
    const Eras::Card card = Eras::CardOf(era);
    m_inputWords->SetText(card.words);
    ShowScene(card.scene);
}

void ModTimesPanel::ShowScene(const std::string& scene) {
    // Kept without the leading "SHAPE/": ChooseScene cuts it from the chosen key, so
    // "SHAPE/SCENE/X" is stored as "SCENE/X", and puts it back to mark the current picture.
    m_scene = scene;
    m_imageScene->SetPicture(scene.empty() ? nullptr : Utility::GetSprite(scene));
}

void ModTimesPanel::ChooseScene() {
    const std::string folder = "SHAPE/";
    const auto take = [=, this](const std::string& key) { ShowScene(key.substr(folder.size())); };
    PictureSelectPanel::Show(ModEditorHelper::GetPictureList("SCENE"), {this, take}, "SCENE", true,
                             folder + ToUpper(m_scene));
    PictureSelectPanel::Explain([] { return ModEditorHelper::BuiltInNames("Config/Language/Scenes"); });
}

void ModTimesPanel::CopyFrom(std::string title) {
    m_importTimesName->SetText(title);
    // The title has to be in the list. For an unknown one the search would end one past the last
    // era.
    const int era = std::ranges::find(Titles(), title) - Titles().begin() + 1;
    // Fills only what is still open, so a scene or year that the player has already chosen
    // survives a change of the source.
    if (m_scene.empty()) ShowScene(Eras::CardOf(era).scene);
    if (m_inputYear->GetText() == NoYear) m_inputYear->SetText(Eras::YearOf(era));
}

void ModTimesPanel::OnButtonAdd() {
    m_editedEra.reset();
    m_editNameRoot->SetActive(true);
    m_importFromOldTimeRoot->SetActive(true);
    m_inputWords->SetText("");
    // Has to come before CopyFrom, which takes over a scene only while none is set.
    ShowScene("");
    if (Holds(Titles(), m_importTimesName->GetText())) CopyFrom(m_importTimesName->GetText()); // as the last one
    m_inputYear->SetText(NoYear);
    m_inputName->Focus();
}

void ModTimesPanel::OnButtonEditOK() {
    const std::string &name = m_inputName->GetText(), &year = m_inputYear->GetText();
    const Outcome changed =
        m_editedEra ? Eras::Change(*m_editedEra, name, year) : Eras::Add(name, year, m_importTimesName->GetText());
    const Eras::Card card{m_scene, m_inputWords->GetText()};
    // Runs after Eras::Add, so for a new era the size of the list is the number of its last entry.
    // The card is set before Save, so that one save covers both.
    if (changed) ModEditorHelper::Stage([&] { Eras::SetCard(m_editedEra.value_or(Titles().size()), card); });
    Save(changed);
}

void ModTimesPanel::OnButtonDelete(int era) {
    if (Titles().size() == 1) return Save(Eras::Delete(era)); // which says why not
    // Fixed before the question is put, so that the backup carries the very name that the player
    // was shown.
    const std::string keptAs = Backups::NameNow("删除剧本前");
    MessageBox::Warn("确定要删除剧本吗?\n「" + Titles().at(era - 1) +
                         "」的君主、城市、武将和历史事件会一起删除。\n整个模组会先存为一个备份：\n" + keptAs,
                     {this, [=, this] { StartJob(this, Delete(era, keptAs)); }}, {"删除", ""});
}

Job ModTimesPanel::Delete(int era, std::string keptAs) {
    const Backups backups(Folders::ModName());
    const auto copy = [&](const ReportProgress& report) { backups.Make(keptAs, report); };
    bool isKept = false;
    // isKept starts as false and has to be set by a finished backup; otherwise the era stays. The
    // lambda may refer to locals, because they live in the coroutine while it waits.
    co_await ModEditorHelper::Attempt("正在备份...", copy, "未能备份，剧本没有删除", isKept);
    if (isKept) Save(Eras::Delete(era));
}

void ModTimesPanel::OnButtonOK() {
    // The view goes first, so nothing after this line may touch a member.
    DestroyView();
    if (ModEditorHelper::HasUnsaved()) ModEditorHelper::SavePack();
}

void ModTimesPanel::OnBack() {
    // Going back takes two steps: an open form closes to the list, and only from the list does the
    // panel close.
    if (m_editNameRoot->Active())
        m_editNameRoot->SetActive(false);
    else
        DestroyView();
}

void ModTimesPanel::Save(const Outcome& changed) {
    // A refusal returns before InitView, so the form stays open with what was typed.
    if (!changed) return MessageBox::Show(changed.text);
    // Hides the form and binds the rows anew. This is needed after a deletion, because the click
    // handlers hold era numbers and the later eras have moved up by one.
    InitView();
    ModEditorHelper::SavePack();
}
