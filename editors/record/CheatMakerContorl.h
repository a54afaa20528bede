#pragma once
#include "engine/view/Text.h"
#include "records/RecordController.h"
#include "ui/toolkit/View.h"

class CheatMakerCityPage;
class CheatMakerGeneralPage;
class CheatMakerKingPage;
class CheatMakerNewPage;
class CheatMakerView;

// What the rows in sight stand for. A tap asks here, so that scripts may change it.
using RowNames = OrderedMap<Ref<Object>, std::string>;

// The record editor: a menu and its pages. They change the current world, which only Save writes into the slot.
class CheatMakerContorl : public View<CheatMakerContorl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/CheatMaker";
    enum Page : int { NoSlot, MainMenu, KingView, CityView, GeneralView, NewView };

    // Closes it, with all that lies over it.
    static void UnInitialize();
    void ShowMainMenu(int selectIndex);
    void BackMainState();
    void OnBack();

    // The general's panel takes the editor's place, and gives it back with the next call.
    void EditGeneral(const std::string& name);
    void OnGeneralViewGeneralViewBack();
    void OnGeneralViewSearch();

    // For a list that fills a row: what a script has put there since then stays.
    void NameRow(RowNames& names, Object& row, const std::string& name);

    Page State = NoSlot;
    bool IsMenuMoving = false, IsSubMenuShowing = false, m_isGeneralDataShow = false; // heeded by the back key
    int m_recordIndex = 0;
    std::string m_currentGeneral; // of the general's panel
    RecordController::Templates m_dicGeneralDataTemplate;
    RowNames m_dicKingName, m_dicCityName, m_dicGeneralName, m_dicFlagName;
    Ref<CheatMakerView> m_view; // the pick list
    Ref<Object> m_scrollViewPanel, m_modelSelectPanel;

    Ref<Object> m_BG, m_frameRoot, m_buttonBack, m_buttonSave, m_mainMenu;
    Ref<Object> m_buttonKing, m_buttonCity, m_buttonGeneral, m_buttonNewInfluence, m_buttonNewGeneral, m_buttonEvents;
    Ref<Text> m_textRecord;
    Ref<CheatMakerKingPage> m_kingViewRoot;
    Ref<CheatMakerCityPage> m_cityViewRoot;
    Ref<CheatMakerGeneralPage> m_generalViewRoot;
    Ref<CheatMakerNewPage> m_newShiliRoot;

private:
    void Created() override;
    template<class P, class... A> void BindPage(Ref<Object> button, Page state, Ref<P> page, A... arguments);
    void TurnTo(Page state, Ref<Object> page);
    void OnButtonEvents();
    void Save(Callback onSaved);
    void Write(Callback onSaved);
    bool IsSaved() const;

    Ref<Object> m_shown;                       // the menu or a page
    RowNames m_namesAsFilled;                  // of all lists
    size_t m_savedFingerprint = 0;             // of the world as the slot holds it
    std::filesystem::file_time_type m_written; // that slot, when it was read or saved here
};
ELEMENTS(CheatMakerContorl, m_BG, m_frameRoot, m_buttonBack, m_buttonSave, m_mainMenu, m_buttonKing, m_buttonCity,
         m_buttonGeneral, m_buttonNewInfluence, m_buttonNewGeneral, m_buttonEvents, m_textRecord, m_kingViewRoot,
         m_cityViewRoot, m_generalViewRoot, m_newShiliRoot)
DESCRIBE(CheatMakerContorl, Show, UnInitialize, ShowMainMenu, BackMainState, OnBack, OnGeneralViewSearch,
         OnGeneralViewGeneralViewBack, State, IsMenuMoving, IsSubMenuShowing, m_isGeneralDataShow, m_recordIndex,
         m_currentGeneral, m_dicGeneralDataTemplate, m_dicKingName, m_dicCityName, m_dicGeneralName, m_dicFlagName,
         m_view, m_scrollViewPanel, m_modelSelectPanel, m_BG, m_frameRoot, m_buttonBack, m_buttonSave, m_mainMenu,
         m_buttonKing, m_buttonCity, m_buttonGeneral, m_buttonNewInfluence, m_buttonNewGeneral, m_buttonEvents)
