#pragma once
#include "ui/toolkit/View.h"

#include <array>

class Text;

// Sets up to eight of a general's magics, or of his strategist's skills.
class SetGeneralSkillPanel : public View<SetGeneralSkillPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/SetGeneralSkillPanel";

    enum class Kind { Magic, Wise };
    struct Skills {
        std::vector<int> ids, levels; // each is learnt at its level
    };

    // `onOK` gets those that the table has, closed up.
    static void Show(Kind kind, const Skills& skills, Handler<Skills> onOK);

    Ref<Text> m_textTitle;
    Ref<Object> m_buttonOK, m_buttonCancel, m_itemRoot, m_itemExample;

private:
    struct Slot {
        int id = 0, level = 0;
        Ref<Object> row;
    };

    void Created() override;
    void SetData(Kind kind, const Skills& skills);
    void UpdateItemInfo(const Slot& slot);
    void OnButtonItemName(Slot& slot);
    void OnButtonItemLevel(Slot& slot);
    void OnButtonOK();

    Kind m_uiType = Kind::Magic;
    std::array<Slot, 8> m_slots;
    Handler<Skills> m_callback;
};
ELEMENTS(SetGeneralSkillPanel, m_textTitle, m_buttonOK, m_buttonCancel, m_itemRoot, m_itemExample)
