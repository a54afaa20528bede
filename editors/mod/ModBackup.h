#pragma once
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class Field;
class Text;

// Makes, restores and deletes the backups of the MOD in use, whose pack need not be open.
class ModBackup : public View<ModBackup> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModBackup";

    Ref<Object> m_buttonClose, m_buttonBackup, m_root, m_example, m_empty;
    Ref<Field> m_inputName;
    Ref<Text> m_title;

private:
    void Created() override;
    void ShowList();
    void ShowRow(Ref<Object> row, int index);
    void OnButtonBackup();
    Job Make(std::string name);
    void Delete(const std::string& name);

    std::vector<std::string> m_listModName;
};
ELEMENTS(ModBackup, m_buttonClose, m_buttonBackup, m_root, m_example, m_empty, m_inputName, m_title)
