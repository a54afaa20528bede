/*
 * Declares the view that the road editor shows over its map. Show takes the
 * ModCityPathEditorControl that the panel serves, and a Ref to it stays in m_editor for the
 * private handlers. State comes in the other way, through ShowState, ShowPathButton, KeepClear and
 * ShowHint, which are given what they need as arguments. ELEMENTS at the end names the public Ref
 * fields once more, so a field that is added, renamed or removed has to be changed in both places.
 */
#pragma once
#include "editors/mod/rules/EraMap.h"
#include "ui/toolkit/View.h"

class ModCityPathEditorControl;
class Text;

// What lies over the map of the city and road editor: its state, its menu, the tools for what is selected, and the
// dialog for a new road.
class ModCityPathEditorUIPanel : public View<ModCityPathEditorUIPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModCityPathEditor";

    static Ref<ModCityPathEditorUIPanel> Show(ModCityPathEditorControl& editor);

    void ShowState(const EraMap& map, bool isSaved);
    // The selection may be a city or a point of a road, as PointInfo holds either; without one the
    // optional is empty.
    void ShowPathButton(const EraMap& map, const std::optional<PointInfo>& selected);
    // The tools go to the upper edge when they would cover that point of the canvas.
    void KeepClear(Vec2 point);
    void ShowHint(const std::string& hint);

    Ref<Text> m_textEra, m_textCounts, m_textHint;
    Ref<Object> m_markUnsaved;
    Ref<Object> m_buttonMenu, m_menuRoot, m_buttonAddCity, m_buttonDeleteCity, m_buttonFindCity, m_buttonRestoreCity,
        m_buttonAddPath, m_buttonImportPath, m_buttonUndo;
    Ref<Object> m_buttonShowPath, m_buttonHidePath, m_buttonSave, m_buttonResume, m_buttonQuit;
    Ref<Object> m_pathRoot, m_buttonAddPoint, m_buttonDeletePoint, m_buttonDeleteSelected, m_buttonCopySelected;
    Ref<Text> m_textSelected, m_textSelectedDetail;
    Ref<Object> m_newPathRoot, m_buttonCityStart, m_buttonCityEnd, m_buttonNewPathOK, m_buttonNewPathCancel;
    Ref<Text> m_textCityStart, m_textCityEnd;
    Ref<Object> m_near;
    std::vector<Ref<Object>> m_buttonsNear;

private:
    void Created() override;
    void BindMenu();
    void ShowMenu();
    void ShowNewPath();
    void ShowNear();
    // The texts of both ends are passed in, so one method can serve the start and the end of a new
    // road.
    void ChooseCity(Ref<Text> text, Ref<Text> otherEnd);
    void OnButtonNewPathOK();
    void OnButtonQuit();
    void OnBack();

    Ref<ModCityPathEditorControl> m_editor;
};
ELEMENTS(ModCityPathEditorUIPanel, m_textEra, m_textCounts, m_textHint, m_markUnsaved, m_buttonMenu, m_menuRoot,
         m_buttonAddCity, m_buttonDeleteCity, m_buttonFindCity, m_buttonRestoreCity, m_buttonAddPath,
         m_buttonImportPath, m_buttonUndo, m_buttonShowPath, m_buttonHidePath, m_buttonSave, m_buttonResume,
         m_buttonQuit, m_pathRoot, m_buttonAddPoint, m_buttonDeletePoint, m_buttonDeleteSelected, m_buttonCopySelected,
         m_textSelected, m_textSelectedDetail, m_newPathRoot, m_buttonCityStart, m_buttonCityEnd, m_buttonNewPathOK,
         m_buttonNewPathCancel, m_textCityStart, m_textCityEnd, m_near, m_buttonsNear)
