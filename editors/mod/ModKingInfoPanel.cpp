#include "editors/mod/ModKingInfoPanel.h"

#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/rules/NewKing.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/ModConfigEditPanel.h"
#include "editors/mod/tables/ModConfigEditPropertyPanel.h"
#include "engine/Untrusted.h"
#include "ui/toolkit/MessageBox.h"

COMPONENT(ModKingInfoPanel)

namespace {

void ShowForm(const TableRecord& form) {
    const auto filled = std::make_shared<TableMap>();
    ModConfigEditPropertyPanel::Show("NewKing", "NAME", form, filled, [filled](std::string key) {
        const TableRecord form = filled->ValueOr(key);
        if (const Outcome created = NewKing::Create(form))
            ModEditorHelper::SavePack();
        else
            MessageBox::Show(created.text, [form] { ShowForm(form); }); // what was typed is not lost
    });
}

void CreateKing(int era) {
    EditedEra::Instance().TimesIndex = era;
    if (const auto form = NewKing::Form())
        ShowForm(*form);
    else
        MessageBox::Show("这个时期还没有武将，请先添加一位。");
}

void EditKings(int era) {
    EditedEra::Instance().TimesIndex = era;
    ModConfigEditPanel::Show(EditedTable::Named("King"));
    ModKingInfoPanel::DestroyView();
}

} // namespace

void ModKingInfoPanel::Created() {
    Untrusted::KeepOut(Owner());
    BindClose(m_buttonClose, &DestroyView);
    BindClick(m_buttonCreate, [] { ModEditorHelper::ChooseEra(CreateKing); });
    BindClick(m_buttonInfo, [] { ModEditorHelper::ChooseEra(EditKings); });
}
