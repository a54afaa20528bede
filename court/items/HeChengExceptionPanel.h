#pragma once
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

// What the forge may use, on the left, and what it must spare. A tap moves a name across.
class HeChengExceptionPanel : public View<HeChengExceptionPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/HeChengExceptionPanel";

    Ref<Object> m_rootLeft, m_exampleLeft, m_rootRight, m_exampleRight, m_buttonOK, m_buttonCancel;

private:
    struct Column {
        Names names;
        RowList<ListRow> list;
    };

    void Created() override;
    void ShowColumn(Column& column, Ref<Object> root, Ref<Object> example, Column& other);
    void OnButtonOK();

    Column m_left, m_right;
};
ELEMENTS(HeChengExceptionPanel, m_rootLeft, m_exampleLeft, m_rootRight, m_exampleRight, m_buttonOK, m_buttonCancel)
