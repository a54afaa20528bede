#pragma once
#include "court/rules/Loadout.h"
#include "ui/toolkit/View.h"

class Tabs;
class Text;

// An entry of the list, or a slot for a magic.
class SkillItem : public Component {
public:
    Ref<Object> m_buttonBG, m_icon, m_select, m_focus; // m_select: it is in use
    Ref<Text> m_textName;

    void Show(const Loadout::Entry& entry);
};
ELEMENTS(SkillItem, m_buttonBG, m_icon, m_select, m_focus, m_textName)

// What one general takes into battle. Each change holds at once.
class SkillPanel_New : public View<SkillPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SkillPanel";

    // While generals are being chosen for a battle, the troop kind is locked.
    static void Show(const std::string& generalName, Callback onClosed);

    Ref<Object> m_buttonBG, m_buttonClose, m_buttonUse, m_lockForce;
    Ref<Object> m_root, m_magicRoot, m_magicListRoot, m_itemExample;
    Ref<Tabs> m_titleRoot;
    std::vector<Ref<SkillItem>> m_useMagic;
    Ref<Object> m_icon;
    Ref<Text> m_name, m_info, m_magicHint;

private:
    void Created() override;
    void Init(const GeneralPtr& general);
    Loadout::Kind CurrentKind() const;
    Ref<Object> ListRoot() const;
    void ShowList();
    void AddEntry(int index);
    void ShowMarks();
    // Of the entry at that place among the keys; empty when there is none.
    void ShowInfo(const Names& keys, int index);
    void OnSelected(int index);
    void OnSelectMagicUse(int slot);
    void OnButtonOK();
    void OnButtonReturn();

    GeneralPtr m_generalInfo;
    Callback m_onClosed;
    Names m_listItems;
    std::vector<Ref<SkillItem>> m_entries;
    int m_currentSelect = 0;
    std::optional<int> m_currentUseMagic;
};
ELEMENTS(SkillPanel_New, m_buttonBG, m_buttonClose, m_buttonUse, m_lockForce, m_root, m_magicRoot, m_magicListRoot,
         m_itemExample, m_titleRoot, m_useMagic, m_icon, m_name, m_info, m_magicHint)
DESCRIBE(SkillPanel_New, Show, DestroyView)
