/*
 * Shows the state of the city and road editor and passes its buttons on to
 * ModCityPathEditorControl. The editor pushes counts, selection and hints in here whenever they
 * change; the panel asks it back only for what a menu or dialog needs as it opens. The new road's
 * two cities are kept nowhere but in the dialog's two texts, which ShowNear and OnButtonNewPathOK
 * read. Changes to the map are left to the editor.
 */
#include "editors/mod/map/ModCityPathEditorUIPanel.h"

#include "config/Labels.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/map/ModCityPathEditorControl.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Untrusted.h"
#include "engine/draw/Window.h"
#include "engine/view/Box.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"

#include <fmt/format.h>

COMPONENT(ModCityPathEditorUIPanel)

using Editor = ModCityPathEditorControl;

Ref<ModCityPathEditorUIPanel> ModCityPathEditorUIPanel::Show(Editor& editor) {
    const Ref<ModCityPathEditorUIPanel> panel = View::Show();
    // Known only after View::Show has returned, so the click handlers read m_editor when they are
    // clicked, not when they are bound.
    panel->m_editor = editor;
    return panel;
}

void ModCityPathEditorUIPanel::Created() {
    if (Untrusted::IsRunning()) return Owner().Destroy(); // only the workshop opens it
    Untrusted::KeepOut(Owner());
    m_textEra->SetText(EditedEra::Title());

    BindMenu();
    BindBack(&ModCityPathEditorUIPanel::OnBack);
    BindClick(m_buttonAddPoint, [this] { m_editor->AddPoint(); });
    BindClick(m_buttonDeletePoint, [this] { m_editor->DeletePoint(); });
    BindClick(m_buttonCopySelected, [this] { m_editor->AddCityLike(m_editor->SelectedCity()); });
    BindClick(m_buttonDeleteSelected, [this] { m_editor->DeleteCity(m_editor->SelectedCity()); });
    BindClick(m_buttonCityStart, [this] { ChooseCity(m_textCityStart, m_textCityEnd); });
    BindClick(m_buttonCityEnd, [this] { ChooseCity(m_textCityEnd, m_textCityStart); });
    BindClick(m_buttonNewPathOK, &ModCityPathEditorUIPanel::OnButtonNewPathOK);
    BindClick(m_buttonNewPathCancel, [this] { m_newPathRoot->SetActive(false); });
}

void ModCityPathEditorUIPanel::BindMenu() {
    const auto bind = [this](Ref<Object> entry, Callback action) {
        BindClick(entry, [this, action] {
            // Closed before the action, so that the menu doesn't stay open with the list, dialog
            // or question that many entries bring up.
            m_menuRoot->SetActive(false);
            action();
        });
    };
    bind(m_buttonAddCity, [this] { m_editor->AddCity(); });
    bind(m_buttonDeleteCity, [this] { m_editor->ChooseCityToDelete(); });
    bind(m_buttonRestoreCity, [this] { m_editor->RestoreCity(); });
    bind(m_buttonFindCity, [this] { m_editor->FindCity(); });
    bind(m_buttonAddPath, [this] { ShowNewPath(); });
    bind(m_buttonImportPath, [this] { ModEditorHelper::ChooseEra({&*m_editor, &Editor::ImportPath}); });
    bind(m_buttonUndo, [this] { m_editor->Undo(); });
    bind(m_buttonShowPath, [this] { m_editor->ShowPath(true); });
    bind(m_buttonHidePath, [this] { m_editor->ShowPath(false); });
    bind(m_buttonSave, [this] { m_editor->Save(); });
    // Has no action of its own: closing the menu is all it does.
    bind(m_buttonResume, {});
    // Without bind, so the menu stays open while the question about quitting is asked.
    BindClick(m_buttonQuit, &ModCityPathEditorUIPanel::OnButtonQuit);
    BindClick(m_buttonMenu, &ModCityPathEditorUIPanel::ShowMenu);
}

void ModCityPathEditorUIPanel::ShowState(const EraMap& map, bool isSaved) {
    m_textCounts->SetText(fmt::format("城市 {} · 道路 {}", map.Cities()->size(), map.Roads().size()));
    m_markUnsaved->SetActive(!isSaved);
}

void ModCityPathEditorUIPanel::ShowPathButton(const EraMap& map, const std::optional<PointInfo>& selected) {
    // Also hidden while something is held, as Refresh then passes no selection.
    m_pathRoot->SetActive(bool(selected));
    if (!selected) return;
    const bool isCity = selected->IsCity();
    const size_t roads = map.CountRoadsOf(selected->city);
    if (isCity) {
        const std::string king = map.KingOf(selected->city);
        m_textSelected->SetText(selected->city + " · " + (king.empty() ? "无主" : king));
        m_textSelectedDetail->SetText(roads ? fmt::format("{} 条道路", roads) : "尚无道路，请在菜单中新增");
    } else {
        const PathInfo& road = map.Road(selected->road);
        m_textSelected->SetText(road.Start + " → " + road.End);
        // The index counts from 0: the first of three points reads 1 / 3.
        m_textSelectedDetail->SetText(fmt::format("路径点 {} / {}{}", selected->index + 1, road.Point.size(),
                                                  road.IsClosed() ? "，此路不通" : ""));
    }
    Ref(Text::Of(*m_buttonAddPoint))->SetText(isCity ? "城市信息" : "添加路径点");
    Ref(Text::Of(*m_buttonDeletePoint))->SetText(isCity ? "删除道路" : "删除路径点");
    // A city without roads has none to delete. A path point keeps the button even as the last of
    // its road, since the editor then offers to delete the road.
    Utility::SetButtonEnable(m_buttonDeletePoint, !isCity || roads > 0);
    m_buttonCopySelected->SetActive(isCity);
    // DeleteCity doesn't count the cities itself, so the last one is kept from it here.
    m_buttonDeleteSelected->SetActive(isCity && map.Cities()->size() > 1);
}

void ModCityPathEditorUIPanel::KeepClear(Vec2 point) {
    constexpr float Covered = 240, Fixed = 312; // canvas units: from the lower edge, and what the tools don't rise by
    const float height = Window::CanvasSize().y, above = height - point.y; // below 0 the map is about to glide there
    // On a canvas 720 high, a point at y = 600 is 120 above the lower edge, so the tools rise by
    // 720 - 312 = 408. At y = 400 it is 320 above, and they stay at home.
    const float rise = above > 0 && above < Covered ? height - Fixed : 0;
    const Vec2 home = m_pathRoot->Get<Box>()->Home();
    // Counted from home and not from the present position, so repeated calls don't add up.
    m_pathRoot->SetPosition({home.x, home.y + rise});
}

void ModCityPathEditorUIPanel::ShowHint(const std::string& hint) {
    m_textHint->SetText(hint);
}

void ModCityPathEditorUIPanel::ShowMenu() {
    m_menuRoot->SetActive(true);
    // Set at each opening, since the steps and the visible roads change while the menu is closed.
    Utility::SetButtonEnable(m_buttonUndo, m_editor->CanUndo());
    m_buttonHidePath->SetActive(m_editor->IsShowPath());
    m_buttonShowPath->SetActive(!m_editor->IsShowPath());
}

void ModCityPathEditorUIPanel::ShowNewPath() {
    // Empty if no city is selected; ShowNear then offers no neighbours. It has to run after this
    // text is set.
    m_textCityStart->SetText(m_editor->SelectedCity());
    m_textCityEnd->SetText("");
    m_newPathRoot->SetActive(true);
    ShowNear();
}

// Most roads lead from a city to one of its neighbours: each is one tap away.
void ModCityPathEditorUIPanel::ShowNear() {
    const std::string& start = m_textCityStart->GetText();
    const Names near = start.empty() ? Names() : m_editor->WithoutRoadTo(start);
    m_near->SetActive(!near.empty());
    for (size_t i = 0; i < m_buttonsNear.size(); ++i) {
        m_buttonsNear[i]->SetActive(i < near.size());
        // There are as many neighbour buttons as the panel has: spare ones are hidden, and names
        // beyond the last button are left to the full list.
        if (i >= near.size()) continue;
        Utility::SetText(m_buttonsNear[i], near[i]);
        // The city is copied into the handler, as the list of names ends with this call.
        BindClick(m_buttonsNear[i], [this, city = near[i]] { m_textCityEnd->SetText(city); });
    }
}

void ModCityPathEditorUIPanel::ChooseCity(Ref<Text> text, Ref<Text> otherEnd) {
    Names cities = m_editor->CityNames();
    // A road can't be given the same city at both ends, so the other end's choice isn't offered.
    std::erase(cities, otherEnd->GetText());
    const auto take = [this, text](std::string city) {
        text->SetText(city);
        // The start may have changed, and with it the neighbours on offer.
        ShowNear();
    };
    ScrollViewPanel::Show("选择城市", cities, {this, take});
    ScrollViewPanel::TypeToSearch();
}

void ModCityPathEditorUIPanel::OnButtonNewPathOK() {
    const std::string &start = m_textCityStart->GetText(), &end = m_textCityEnd->GetText();
    if (start.empty() || end.empty()) return MessageBox::Show("城市名不能为空!");
    // Copies both names, as the question may be answered after this call has returned. It runs at
    // once if there is no road between them yet, else only after consent: two cities may have
    // several roads.
    const Callback add{this, [this, start, end] {
                           m_newPathRoot->SetActive(false);
                           m_editor->AddPath(start, end);
                       }};
    if (m_editor->HasRoadBetween(start, end))
        MessageBox::Show("「" + start + "」与「" + end + "」之间已经有一条路。\n再修一条吗？", add, {});
    else
        add();
}

void ModCityPathEditorUIPanel::OnButtonQuit() {
    const std::string question = "退出之前请确定已经保存了修改!";
    const Callback quit{&*m_editor, &Editor::UnInitialize};
    if (m_editor->IsSaved()) return MessageBox::Show(question + "\n现在都已保存。", quit, {});
    // Quitting is passed to Save as what follows the saving, so whoever turns back at the warning
    // about cities without roads stays in the editor.
    const auto saveAndQuit = [this, quit] { m_editor->Save(quit); };
    MessageBox::ShowChoice(question + "\n<color=#AD3628>现有修改尚未保存。</color>", {this, saveAndQuit}, quit,
                           {"保存并退出", "不保存"});
}

void ModCityPathEditorUIPanel::OnBack() {
    // Each press undoes one thing: first it closes the new road's dialog, then the menu, then it
    // clears the selection. With none of these left it opens the menu.
    for (const Ref<Object>& dialog : {m_newPathRoot, m_menuRoot})
        if (dialog->Active()) return dialog->SetActive(false);
    if (!m_editor->ReleaseSelection()) ShowMenu();
}
