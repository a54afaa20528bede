#pragma once
#include "editors/mod/rules/TableMap.h"
#include "engine/Job.h"
#include "ui/toolkit/DoubleTap.h"
#include "ui/toolkit/View.h"

class Field;
class Image;
class Text;

// Picks one of many pictures, a page at a time.
class PictureSelectPanel : public View<PictureSelectPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/PictureSelectPanel";
    static constexpr int PAGE_NUM = 12;

    // `pictures` are keys of the pack; a tab and a caption may follow one, which then tells it from others that look
    // alike. With an `addDir`, the pack folder for them, the player may import one of his own, which is then his
    // choice, or a whole folder. It opens on `current`, one of the pictures.
    static void Show(std::vector<std::string> pictures, Handler<std::string> onSelect, std::string addDir = {},
                     bool isShowName = true, const std::string& current = {});
    // For the open dialog: texts by key, which a worker gets. The first word takes the place of the picture's name, and
    // a search that no file's name answers looks into all of it.
    static void Explain(std::function<TextMap()> about);

    std::vector<Ref<Image>> m_arrPicture;
    std::vector<Ref<Text>> m_arrName;
    Ref<Object> m_selectFrame, m_buttonPrev, m_buttonNext, m_buttonSearch, m_buttonAdd, m_buttonAddFolder, m_buttonOK,
        m_buttonCancel;
    Ref<Text> m_textPage, m_textCount;
    Ref<Object> m_searchRoot, m_buttonSearchOK, m_buttonSearchCancel;
    Ref<Field> m_searchIntput;

private:
    void Created() override;
    void ShowList(std::vector<std::string> pictures, const std::string& caption);
    int PageCount() const;
    void TurnPage(int by);
    void TurnTo(const std::string& picture);
    void UpdateView();
    void ShowSlot(int slot);
    void ShowName(int slot);
    // None past the end of the list.
    const std::string* EntryAt(int slot) const;
    void Select(int slot);
    void OnButtonOK();
    void OnSlot(int slot); // a double tap chooses
    void Search();
    std::vector<std::string> Find(const std::string& text) const;
    void PickFile();
    void OnFilePicked(std::string file);
    void PickFolder();
    Job LookUp(std::function<TextMap()> about);
    void Answer(std::string picture);

    std::vector<std::string> m_listPicTotal;
    std::vector<std::string> m_listPic; // those found; the empty text at the end stands for an import
    Handler<std::string> m_onSelectCallback;
    std::string m_addDir;
    TextMap m_about;
    bool m_isShowName = true;
    DoubleTap m_slotTap;
    int m_currentPage = 0, m_currentSlot = 0;
    std::array<RunningJob, PAGE_NUM> m_loading;
};
ELEMENTS(PictureSelectPanel, m_arrPicture, m_arrName, m_selectFrame, m_buttonPrev, m_buttonNext, m_buttonSearch,
         m_buttonAdd, m_buttonAddFolder, m_buttonOK, m_buttonCancel, m_textPage, m_textCount, m_searchRoot,
         m_buttonSearchOK, m_buttonSearchCancel, m_searchIntput)
