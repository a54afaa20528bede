#pragma once
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/SlidingView.h"
#include "world/Pointers.h"

struct XMLDataGeneralPromotion;

// Every title, what it asks and grants, and who holds it.
class PromotionPanel : public SlidingView<PromotionPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/PromotionPanel";

    Ref<Object> m_buttonClose, m_scrollViewRoot, m_scrollViewContentRoot, m_example;
    Ref<Object> m_buttonProposal; // a MOD's own view may lack it

private:
    void Created() override;
    void FillRow(Object& row, const XMLDataGeneralPromotion& title);
    void OnButtonSet(const std::string& title);
    void OnButtonProposal();

    Names m_titles;
    RowList<ListRow> m_list;
};
ELEMENTS(PromotionPanel, m_buttonClose, m_scrollViewRoot, m_scrollViewContentRoot, m_example)
MAYBE(PromotionPanel, m_buttonProposal)
