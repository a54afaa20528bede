#pragma once
#include "engine/Job.h"
#include "engine/view/Elements.h"
#include "ui/toolkit/View.h"

class Text;

// What lies behind the workshop and its editors.
class MainBG : public View<MainBG> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/MainBG";

    Ref<Text> m_version;

private:
    void Created() override;
};
ELEMENTS(MainBG, m_version)

// The workshop's menu. While it is up no MOD is open, so that any may be edited, replaced or deleted.
class MainMenuPanel : public View<MainMenuPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/MainMenuPanel_mod";

    static void Show();
    // As its own buttons do, for a MOD that is known. Nothing unless the menu is up.
    static void Edit(const std::string& mod);
    static void Launch();

    Ref<Object> m_buttonCheaker, m_buttonOpenGame, m_buttonMODEditor, m_buttonMODCreate, m_buttonMODDownload;
    Ref<Object> m_buttonTutorial, m_buttonRecordTutorial, m_buttonBackup, m_buttonExit, m_buttonLog;

private:
    void Created() override;
    // Asks which MOD, unless there is only one, and opens it for an editor.
    void SelectMode(Callback then);
    void OnSelectMod(const std::string& name, Callback then);
    Job LaunchGame();
};
ELEMENTS(MainMenuPanel, m_buttonCheaker, m_buttonOpenGame, m_buttonMODEditor, m_buttonMODCreate, m_buttonMODDownload,
         m_buttonTutorial, m_buttonRecordTutorial, m_buttonBackup, m_buttonExit, m_buttonLog)
