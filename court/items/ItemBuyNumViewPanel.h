#pragma once
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class Text;

// How many pieces to buy: typed, or counted by two buttons that run on while they are held.
class ItemBuyNumViewPanel : public View<ItemBuyNumViewPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ItemBuyNumView";

    static void Show(const std::string& itemName);

    Ref<Object> m_buttonOK, m_buttonCancel, m_buttonAdd, m_buttonReduce;
    Ref<Text> m_textName, m_textCost, m_textNum;

private:
    void Created() override;
    void BindCount(Ref<Object> button, int by);
    Job RunOn(int by);
    void SetPieces(std::int64_t pieces);
    void Type(std::int64_t pieces);
    void OnButtonOK();

    std::string m_itemName;
    std::int64_t m_pieces = 0; // an int, to which a digit may be added
    bool m_isTyped = false;    // else the next digit begins a new number
    RunningJob m_run;
    bool m_hasRunOn = false; // since the last press
};
ELEMENTS(ItemBuyNumViewPanel, m_buttonOK, m_buttonCancel, m_buttonAdd, m_buttonReduce, m_textName, m_textCost,
         m_textNum)
