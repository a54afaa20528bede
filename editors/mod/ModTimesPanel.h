/*
 * Declares a dialog that lists a MOD's eras and holds a second, smaller dialog for the fields of
 * one era. The era under edit and its scene are kept in the panel, apart from the widgets.
 */
#pragma once
#include "core/Outcome.h"
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class Field;
class Image;
class Text;

// Lists the MOD's eras, to rename, add and delete them. Each change is saved at once.
class ModTimesPanel : public View<ModTimesPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModTimesPanel";

    Ref<Object> m_buttonOK, m_buttonCancel, m_itemRoot, m_itemExample;
    // The dialog for one era.
    Ref<Object> m_editNameRoot, m_importFromOldTimeRoot, m_buttonImportTimes, m_buttonEditOK, m_buttonEditCancel;
    Ref<Object> m_buttonScene;
    Ref<Image> m_imageScene;
    Ref<Field> m_inputName, m_inputYear, m_inputWords;
    Ref<Text> m_importTimesName;

private:
    void Created() override;
    void InitView();
    void OnShowOneItem(Ref<Object> row, int index);
    void OnButtonEdit(int era);
    void OnButtonAdd();
    void OnButtonEditOK();
    void ShowScene(const std::string& scene);
    void ChooseScene();
    void CopyFrom(std::string title);
    void OnButtonDelete(int era);
    // The text comes by value, so that it stays valid if the job outlives the call that started
    // it.
    Job Delete(int era, std::string keptAs);
    void OnButtonOK();
    void OnBack();
    void Save(const Outcome& changed);

    // An optional and not a bare number, so that era 0 stays distinct from a new era.
    std::optional<int> m_editedEra; // none for a new one
    std::string m_scene;
};
// Names the public Refs above, without the private state.
ELEMENTS(ModTimesPanel, m_buttonOK, m_buttonCancel, m_itemRoot, m_itemExample, m_editNameRoot, m_importFromOldTimeRoot,
         m_buttonImportTimes, m_buttonEditOK, m_buttonEditCancel, m_buttonScene, m_imageScene, m_inputName, m_inputYear,
         m_inputWords, m_importTimesName)
