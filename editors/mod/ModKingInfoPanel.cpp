/*
 * Leads from two buttons either to a form that makes a king or to the table of kings, in both
 * cases by way of OpenEra. ShowForm and Create call each other: the form hands its record to
 * Create, and a refusal or a second thought opens the form again with that record. Their bool
 * parameters mark a question as just answered, so that the next step does not repeat it.
 */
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

void ShowForm(const TableRecord& form, bool asksAboutOwn = true);

void Create(const TableRecord& form, bool asksAboutDoubts = true) {
    if (const std::string doubts = NewKing::DoubtsAbout(form); asksAboutDoubts && !doubts.empty())
        return MessageBox::Warn(
            doubts, [form] { Create(form, false); }, {"仍然新建", "返回修改"}, [form] { ShowForm(form); });
    // Looked up before the king is made, since afterwards he could be found as a bearer himself.
    const std::string bearer = NewKing::BearerOf(form.ValueOr("FLAGNUM"));
    const auto tellOfFlag = [bearer] {
        if (!bearer.empty())
            MessageBox::Show("「" + bearer + "」也用这面旗，地图上两家会分不清。\n可在「君主列表」里换一面。");
    };
    Names deserted;
    Outcome created;
    if (!ModEditorHelper::Stage([&] { created = NewKing::Create(form, deserted); })) return ShowForm(form);
    if (created)
        ModEditorHelper::SaveTable(deserted, tellOfFlag);
    else
        MessageBox::Show(created.text, [form] { ShowForm(form); }); // what was typed is not lost
}

void ShowForm(const TableRecord& form, bool asksAboutOwn) {
    // Shared with the callback, which still needs it after this function has returned.
    const auto filled = std::make_shared<TableMap>();
    ModConfigEditPropertyPanel::Show("NewKing", "NAME", form, filled, [=](std::string key) {
        const TableRecord form = filled->ValueOr(key), own = NewKing::WithOwnFigures(form);
        // Equal records mean that his own figures would change nothing, so there is no question to
        // ask. Choosing his own figures does not create him yet: the form comes back with them
        // filled in.
        if (!asksAboutOwn || own == form) return Create(form);
        MessageBox::Show(
            "已有武将「" + key + "」，由他自立为王。\n他的头像、本领和装备，也照这张表改写吗？",
            [form] { Create(form); }, [own] { ShowForm(own, false); }, {"照表改写", "用他自己的"});
    });
}

void CreateKing() {
    if (const auto form = NewKing::Form())
        ShowForm(*form);
    else
        MessageBox::Show("这个时期还没有武将，请先添加一位。");
}

void EditKings() {
    ModConfigEditPanel::Show(EditedTable::Named("King"));
    ModKingInfoPanel::DestroyView();
}

} // namespace

void ModKingInfoPanel::Created() {
    Untrusted::KeepOut(Owner());
    BindClose(m_buttonClose, &DestroyView);
    BindClick(m_buttonCreate, [] { ModEditorHelper::OpenEra(CreateKing); });
    BindClick(m_buttonInfo, [] { ModEditorHelper::OpenEra(EditKings); });
}
