/*
 * Declares a screen as a set of public widget references, which the ELEMENTS list below the class
 * names again. The overrides and helpers that work on them are private, so from outside the class
 * the screen is opened through Show. Apart from the widgets it holds one piece of state, a weak
 * reference to a Pack.
 */
#pragma once
#include "ui/toolkit/View.h"

class Pack;
class Text;

// The MOD editor's main menu: one button for each thing that the open MOD holds.
class ModEditorPanel : public View<ModEditorPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModEditorPanel";

    // With the workshop's background, which an editor of the whole screen may have taken away.
    static void Show();

    // These four are the only texts; the other widgets are plain Objects, because a button needs
    // no more than something to click.
    Ref<Text> m_title, m_textMoney, m_textState, m_textHint;
    Ref<Object> m_buttonClose, m_buttonPlay, m_buttonAddResources, m_buttonDeleteResources, m_buttonBackup,
        m_buttonExportConfig, m_buttonGuide, m_buttonTimes, m_buttonEra, m_buttonKing, m_buttonCity, m_buttonGeneral,
        m_buttonHistoryEvents, m_buttonWorldMap, m_buttonAnchor, m_buttonMessage, m_buttonHideCity, m_buttonGod,
        m_buttonMoney, m_buttonFaults;
    // Each of these opens one table.
    Ref<Object> m_buttonItem, m_buttonMagic, m_buttonWise, m_buttonMagicExtend, m_buttonThingsFlag, m_buttonForce,
        m_buttonBattle, m_buttonShortName, m_buttonTimesYear, m_buttonAward, m_buttonGeneralFace,
        m_buttonGeneralHiddenAttributes, m_buttonGeneralLevelUp, m_buttonGeneralMagicExtend, m_buttonGeneralPromotion,
        m_buttonGeneralType, m_buttonItemPrice, m_buttonLovePoem, m_buttonObjectHiddenAttributes,
        m_buttonObjectMagicExtend, m_buttonTournamentAward, m_buttonCG, m_buttonMagicGroup, m_buttonFaceAnim;

private:
    void Created() override;
    void Step() override;
    void BindTables();
    void ExplainButtons();
    void ShowGold();

    // Being weak, it does not keep a replaced pack in memory. It can expire between two uses, so
    // lock it and test the result before reading through it.
    std::weak_ptr<const Pack> m_shownPack; // every change and every save makes another
};
// Holds the names of all the Ref fields above, so a widget that is added, renamed or removed has
// to be changed in both places. m_shownPack is left out because it is no widget.
ELEMENTS(ModEditorPanel, m_title, m_textMoney, m_textState, m_textHint, m_buttonClose, m_buttonPlay,
         m_buttonAddResources, m_buttonDeleteResources, m_buttonBackup, m_buttonExportConfig, m_buttonGuide,
         m_buttonTimes, m_buttonEra, m_buttonKing, m_buttonCity, m_buttonGeneral, m_buttonHistoryEvents,
         m_buttonWorldMap, m_buttonAnchor, m_buttonMessage, m_buttonHideCity, m_buttonGod, m_buttonMoney,
         m_buttonFaults, m_buttonItem, m_buttonMagic, m_buttonWise, m_buttonMagicExtend, m_buttonThingsFlag,
         m_buttonForce, m_buttonBattle, m_buttonShortName, m_buttonTimesYear, m_buttonAward, m_buttonGeneralFace,
         m_buttonGeneralHiddenAttributes, m_buttonGeneralLevelUp, m_buttonGeneralMagicExtend, m_buttonGeneralPromotion,
         m_buttonGeneralType, m_buttonItemPrice, m_buttonLovePoem, m_buttonObjectHiddenAttributes,
         m_buttonObjectMagicExtend, m_buttonTournamentAward, m_buttonCG, m_buttonMagicGroup, m_buttonFaceAnim)
