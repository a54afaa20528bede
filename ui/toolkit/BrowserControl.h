#pragma once
#include "ui/toolkit/SlidingView.h"

class Text;

// Picks a file or a folder, first of the player's home folder. Scripts can neither read nor work it.
class BrowserControl : public SlidingView<BrowserControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/BrowserPanel";
    enum class Type { File, Directory };

    // pattern: "*.png|*.jpg", for files only. `onSelect` gets the whole path when the picker begins to leave.
    static void Show(const std::string& title, Type type, const std::string& pattern, Handler<std::string> onSelect);

    Ref<Object> m_scrollViewRoot, m_scrollViewContentRoot, m_buttonExample, m_buttomAnchor;
    Ref<Object> m_buttonClose, m_buttonOK, m_buttonCancel;
    Ref<Text> m_scrollViewTitle, m_filePath, m_folder;

private:
    struct Entry {
        std::string name;
        bool isFolder = false;
    };

    void Created() override;
    bool IsOnOtherDisk() const;
    std::string Way() const;
    std::string CurrentFolder() const;
    std::vector<Entry> GetListItem() const;
    void ShowFolder();
    void ShowOneItem(Ref<Object> row, int index);
    void OnItemSelect(Entry entry);
    void OnButtonOK();

    Type m_type = Type::File;
    std::vector<std::string> m_patterns; // in capitals
    Handler<std::string> m_onSelect;
    std::vector<std::string> m_listDirectory; // from the home folder down, or from a disk's whole path
    std::string m_currentFileName;
    std::vector<Entry> m_entries;
};
ELEMENTS(BrowserControl, m_scrollViewRoot, m_scrollViewContentRoot, m_buttonExample, m_buttomAnchor, m_buttonClose,
         m_buttonOK, m_buttonCancel, m_scrollViewTitle, m_filePath, m_folder)
