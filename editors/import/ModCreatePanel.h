#pragma once
#include "core/Outcome.h"
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class Field;
class Text;
class Toggle;

// Makes a new MOD, of the built-in content alone or of a folder, or adds a folder's files to the open one.
class ModCreatePanel : public View<ModCreatePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModCreatePanel";

    // A new one is made while no MOD is open, and none is afterwards.
    static void Show(bool isNew);

    Ref<Field> m_inputName, m_inputVersion;
    Ref<Toggle> m_toggleBuiltIn, m_toggleFolder, m_toggleCompress;
    Ref<Text> m_textTitle, m_textSrcDir;
    Ref<Object> m_buttonSrc, m_buttonOK, m_buttonCancel;
    Ref<Object> m_whenNew, m_whenAdding, m_whenBuiltIn, m_whenFolder;

private:
    void Created() override;
    void SetMode(bool isNew);
    void ShowSource();
    void SetSrcDir(std::string folder);
    std::string ModName() const;
    Outcome CheckForm() const;
    void OnButtonOK();
    void AskToReplace();
    void Begin();
    Job Make();

    bool m_isNew = false;
    std::string m_srcDir;
};
ELEMENTS(ModCreatePanel, m_inputName, m_inputVersion, m_toggleBuiltIn, m_toggleFolder, m_toggleCompress, m_textTitle,
         m_textSrcDir, m_buttonSrc, m_buttonOK, m_buttonCancel, m_whenNew, m_whenAdding, m_whenBuiltIn, m_whenFolder)
