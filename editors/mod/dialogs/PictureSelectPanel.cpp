/*
 * Shows a list of picture keys in pages of twelve and hands the chosen one to a callback. Search
 * filters m_listPicTotal into m_listPic through ShowList, and paging, selection and drawing all
 * work on m_listPic by way of EntryAt. Slots are fixed widgets, so their handlers carry a slot
 * number and look up the entry when they run. A choice, whether from the list or freshly imported,
 * leaves through Answer, which closes the panel before calling back.
 */
#include "editors/mod/dialogs/PictureSelectPanel.h"

#include "core/FileTools.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/dialogs/Thumbnail.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Tweens.h"

#include <filesystem>
#include <fmt/core.h>

COMPONENT(PictureSelectPanel)

namespace {

// Anywhere on the panel.
class PageWheel : public PointerListener {
public:
    Handler<int> OnTurned; // by 1 or -1

    bool TakesWheel() const override { return true; }
    void Wheeled(Vec2 notches) override {
        // The sign is turned, so positive notches go back a page. Three parts of -0.4 add up to
        // 1.2, which turns one page forward.
        m_notches -= notches.y; // a touchpad sends parts of one
        if (const int pages = int(m_notches)) {
            // The remainder is dropped as well, so each turn starts counting afresh.
            m_notches = 0;
            // A burst of several notches still turns a single page.
            OnTurned(std::clamp(pages, -1, 1));
        }
    }

private:
    float m_notches = 0;
};

} // namespace

void PictureSelectPanel::Show(std::vector<std::string> pictures, Handler<std::string> onSelect, std::string addDir,
                              bool isShowName, const std::string& current) {
    const Ref<PictureSelectPanel> panel = View::Show();
    if (!panel) return;
    panel->m_listPicTotal = std::move(pictures);
    panel->m_onSelectCallback = std::move(onSelect);
    panel->m_addDir = std::move(addDir);
    panel->m_isShowName = isShowName;
    // Texts from Explain belong to one use of the dialog and arrive after Show.
    panel->m_about.Clear();
    panel->m_searchIntput->SetText("");
    panel->Search();
    // Must follow Search, which goes back to the first page and slot.
    panel->TurnTo(current);
}

void PictureSelectPanel::Explain(std::function<TextMap()> about) {
    // Does nothing unless the dialog is open.
    if (const Ref<PictureSelectPanel> panel = Instance()) StartJob(panel, panel->LookUp(std::move(about)));
}

Job PictureSelectPanel::LookUp(std::function<TextMap()> about) {
    TextMap found;
    // The worker fills a local; m_about, which the view reads, is replaced only after the job
    // resumes.
    co_await InWorker([&] { found = about(); });
    m_about = std::move(found);
    // Only the names depend on these texts, so the thumbnails and the selection are left alone.
    for (int slot = 0; slot < PAGE_NUM; ++slot) ShowName(slot);
}

void PictureSelectPanel::Created() {
    Untrusted::KeepOut(Owner());
    Utility::SetImageBlink(m_selectFrame);
    for (int slot = 0; slot < PAGE_NUM; ++slot)
        BindClick(m_arrPicture.at(slot)->Owner(), [this, slot] { OnSlot(slot); });
    BindClick(m_buttonPrev, [this] { TurnPage(-1); });
    BindClick(m_buttonNext, [this] { TurnPage(1); });
    Owner().AddComponent<PageWheel>().OnTurned = {this, [this](int by) {
                                                      const int page = m_currentPage + by;
                                                      // The wheel stops at the first and last page, where
                                                      // the buttons go round, and it rests while the
                                                      // search box is open.
                                                      if (!m_searchRoot->Active() && page >= 0 && page < PageCount())
                                                          TurnPage(by);
                                                  }};
    BindClick(m_buttonAdd, &PictureSelectPanel::PickFile);
    BindClick(m_buttonAddFolder, &PictureSelectPanel::PickFolder);
    BindClick(m_buttonOK, &PictureSelectPanel::OnButtonOK);
    BindClick(m_buttonCancel, &DestroyView);
    // The first step back closes an open search box, the next one the dialog.
    BindBack([this] { m_searchRoot->Active() ? m_searchRoot->SetActive(false) : DestroyView(); });

    BindClick(m_buttonSearch, [this] {
        m_searchRoot->SetActive(true);
        m_searchIntput->Focus();
    });
    BindClick(m_buttonSearchCancel, [this] { m_searchRoot->SetActive(false); });
    BindClick(m_buttonSearchOK, &PictureSelectPanel::Search);
    m_searchIntput->OnSubmit = {this, &PictureSelectPanel::Search};
    Search();
}

void PictureSelectPanel::Search() {
    m_searchRoot->SetActive(false);
    const std::string text(Trim(m_searchIntput->GetText()));
    const std::string total = fmt::format("共 {} 张", m_listPicTotal.size());
    // An empty search is the way back to the full list.
    if (text.empty()) return ShowList(m_listPicTotal, m_listPicTotal.empty() ? "还没有图片" : total);

    const Names found = Find(text);
    // Without a match the full list stays in view, and the caption says that nothing was found.
    if (found.empty()) return ShowList(m_listPicTotal, fmt::format("没有名称含“{}”的图片，{}", text, total));
    ShowList(found, fmt::format("名称含“{}”的有 {} 张", text, found.size()));
}

std::vector<std::string> PictureSelectPanel::Find(const std::string& text) const {
    Names named, meant;
    for (const std::string& key : m_listPicTotal) {
        // File names match in either case.
        if (ToUpper(Utility::FileNameOf(key)).find(ToUpper(text)) != key.npos) named.push_back(key);
        // These texts are matched exactly as typed. They go by the key alone, so a caption is cut
        // off at the tab; without a tab, substr takes the whole entry.
        if (m_about.ValueOr(key.substr(0, key.find('\t'))).find(text) != key.npos) meant.push_back(key);
    }
    // Matches in the texts count only when no file name matches.
    return named.empty() ? meant : named;
}

void PictureSelectPanel::ShowList(std::vector<std::string> pictures, const std::string& caption) {
    m_listPic = std::move(pictures);
    // Added after the caption was worded, so the count leaves it out.
    if (!m_addDir.empty()) m_listPic.emplace_back();
    for (const Ref<Object>& button : {m_buttonAdd, m_buttonAddFolder}) button->SetActive(!m_addDir.empty());
    m_textCount->SetText(caption);
    // PageCount reads m_listPic, so this has to come after the list is replaced.
    for (const Ref<Object>& button : {m_buttonPrev, m_buttonNext}) Utility::SetButtonEnable(button, PageCount() > 1);
    // The former page may not exist in the new list.
    m_currentPage = m_currentSlot = 0;
    UpdateView();
}

int PictureSelectPanel::PageCount() const {
    // Rounds up: 12 entries make one page and 13 make two. An empty list still has one, which
    // keeps the modulo in TurnPage from dividing by zero.
    return std::max<int>((m_listPic.size() + PAGE_NUM - 1) / PAGE_NUM, 1);
}

void PictureSelectPanel::TurnPage(int by) {
    // Adding the count keeps the sum from going negative: from page 0 of 3, a step of -1 gives (0
    // - 1 + 3) % 3 = 2.
    m_currentPage = (m_currentPage + by + PageCount()) % PageCount();
    UpdateView();
}

void PictureSelectPanel::TurnTo(const std::string& picture) {
    const int place = std::ranges::find(m_listPic, picture) - m_listPic.begin();
    // An empty text would find the import entry, and an unknown picture ends at the list's size;
    // both leave the view at the start.
    if (picture.empty() || place == std::ssize(m_listPic)) return;
    // Place 29 is slot 5 of page 2, counted from 0.
    m_currentPage = place / PAGE_NUM;
    m_currentSlot = place % PAGE_NUM;
    UpdateView();
}

// The pointer goes into m_listPic and is good only until that list is replaced.
const std::string* PictureSelectPanel::EntryAt(int slot) const {
    const size_t index = m_currentPage * PAGE_NUM + slot;
    return index < m_listPic.size() ? &m_listPic[index] : nullptr;
}

void PictureSelectPanel::UpdateView() {
    m_textPage->SetText(fmt::format("{} / {}", m_currentPage + 1, PageCount()));
    for (int slot = 0; slot < PAGE_NUM; ++slot) ShowSlot(slot);
    // A short last page may lack the selected slot, and then the first one is taken.
    Select(EntryAt(m_currentSlot) ? m_currentSlot : 0);
}

void PictureSelectPanel::ShowSlot(int slot) {
    const std::string* entry = EntryAt(slot);
    // Stopped before the slot is filled anew, or a slow load for the former page could put its
    // picture here.
    m_loading[slot].Stop();
    m_arrPicture[slot]->Owner().SetActive(entry);
    m_arrPicture[slot]->SetPicture(nullptr);
    ShowName(slot);
    if (!entry) return;
    const std::string key = entry->substr(0, entry->find('\t'));
    // An empty key is the import entry, which gets a picture of its own.
    m_loading[slot] = StartJob(this, ShowThumbnailOf(m_arrPicture[slot], key.empty() ? "Shape/PictureAdd" : key));
}

void PictureSelectPanel::ShowName(int slot) {
    // A slot past the end counts as an empty text, so its name is hidden below.
    const std::string entry = EntryAt(slot) ? *EntryAt(slot) : "", key = entry.substr(0, entry.find('\t'));
    const bool hasCaption = key.size() < entry.size();
    const std::string about = m_about.ValueOr(key), whose = about.substr(0, about.find(' '));
    // A caption is shown even when names are switched off, as it tells similar pictures apart.
    m_arrName.at(slot)->Owner().SetActive(hasCaption || (m_isShowName && !entry.empty()));
    // A caption wins over the first word of the explaining text, and that over the file name.
    m_arrName[slot]->SetText(hasCaption       ? entry.substr(key.size() + 1)
                             : !whose.empty() ? whose
                                              : Utility::FileNameOf(key));
}

void PictureSelectPanel::Select(int slot) {
    const std::string* entry = EntryAt(m_currentSlot = slot);
    m_selectFrame->SetActive(entry);
    m_selectFrame->SetPosition(m_arrPicture[slot]->Owner().Position());
    // The import entry can be selected but not confirmed.
    Utility::SetButtonEnable(m_buttonOK, entry && !entry->empty());
}

void PictureSelectPanel::OnButtonOK() {
    // Checked again here, because a double tap arrives without the button.
    if (const std::string* entry = EntryAt(m_currentSlot); entry && !entry->empty()) Answer(*entry);
}

void PictureSelectPanel::OnSlot(int slot) {
    // Both taps must fall on the same slot; a quick tap on another one only selects it.
    if (slot == m_currentSlot && m_slotTap.IsSecond()) return OnButtonOK();
    m_slotTap.NoteFirst();
    Select(slot);
    // With an addDir, ShowList has put the import entry last, so back() exists and is that entry.
    if (!m_addDir.empty() && EntryAt(slot) == &m_listPic.back()) PickFile();
}

void PictureSelectPanel::PickFile() {
    BrowserControl::Show("请选择本地图片", BrowserControl::Type::File, "*.png|*.jpg|*.shp",
                         {this, &PictureSelectPanel::OnFilePicked});
}

void PictureSelectPanel::OnFilePicked(std::string file) {
    // The name without folder and extension: "flag" for "art/flag.png".
    const std::string name = std::filesystem::path(file).stem();
    const std::string key = ModEditorHelper::PictureFolder(m_addDir) + "/" + name;
    const Callback answer{this, [this, key] { Answer(key); }};
    // Captures by value, since it may run only after the question is answered, when this function
    // has returned.
    const auto bringIn = [=] { ModEditorHelper::ImportPicture(file, key, answer); };
    // An empty text means that nothing needs confirming, and the import starts at once.
    const std::string question = ModEditorHelper::AboutReplaced({key});
    question.empty() ? bringIn() : MessageBox::Warn(question, bringIn, {"替换", ""});
}

// The new ones come first, as they will when the dialog opens again.
void PictureSelectPanel::PickFolder() {
    // The list as it is before the import, against which the new keys are told apart afterwards.
    const auto showNew = [this, former = ModEditorHelper::GetPictureList(m_addDir)] {
        Names all = ModEditorHelper::GetPictureList(m_addDir);
        std::erase_if(all, [&](const std::string& key) { return Holds(former, key); });
        all.insert(all.end(), m_listPicTotal.begin(), m_listPicTotal.end());
        m_listPicTotal = std::move(all);
        // A search left in the field would filter out new pictures that do not match it.
        m_searchIntput->SetText("");
        Search();
    };
    ModEditorHelper::ImportDir(m_addDir, {this, showNew});
}

// In this order, so that a chooser which the call opens is a fresh one.
void PictureSelectPanel::Answer(std::string picture) {
    // `picture` came by value for the same reason as this copy: the chosen entry lies in the
    // panel's own list.
    const Handler<std::string> onSelect = m_onSelectCallback;
    DestroyView();
    onSelect(std::move(picture));
}
