/*
 * Holds the references to a menu prefab's two toggles, three buttons and one text, and names the
 * same six members again in ELEMENTS for the view toolkit.
 */
#pragma once
#include "engine/view/Elements.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"
#include "ui/toolkit/View.h"

class StartMenu_New : public View<StartMenu_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/StartMenu";

    Ref<Toggle> m_toggleEffect, m_toggleMusic;
    Ref<Object> m_buttonStart, m_buttonChangeMusic, m_buttonExit;
    Ref<Text> m_version;

private:
    void Created() override;
};
ELEMENTS(StartMenu_New, m_toggleEffect, m_toggleMusic, m_buttonStart, m_buttonChangeMusic, m_buttonExit, m_version)
