#pragma once
#include "events/editor/HistoricalEventsPage.h"
#include "ui/toolkit/RowList.h"
#include "world/events/HistoricalEventsDefine.h"

class Field;
class Image;
class Text;
class Toggle;

// The event editor's second page. Every change goes into the event at once; only OK checks it, and puts a new one into
// the list.
class HistoricalEventsEditorUIControl : public HistoricalEventsPage {
public:
    // For the next time that the page enters.
    void SetEvent(EventPtr event, bool isEditable);
    void OnBack() override;
    bool HoldsDraft() const override;

    Ref<Object> m_title, m_leftAnchor, m_rightAnchor, m_bottomAnchor;
    Ref<Object> m_buttonCreateCondition, m_buttonResult, m_buttonSave, m_listRoot, m_itemExample;
    Ref<Text> m_textTitle, m_textHint;
    Ref<Object> m_noEntries, m_changePicture;
    Ref<Toggle> m_toggleIsRepeat;
    Ref<Field> m_inputEventTitle, m_inputEventDescript;
    Ref<Object> m_buttonBG, m_selectBGPanel, m_buttonPrev, m_buttonNext, m_buttonBGOK, m_buttonSelectLocalPic,
        m_buttonImportPictures, m_buttonAllPictures;
    Ref<Image> m_imageBG, m_imageSelectBG;
    Ref<Text> m_textPictureNumber;

private:
    void Created() override;
    void ShowView() override;
    void ShowConditionList();
    void ShowEntry(Object& row, int index);
    void OnButtonListItemEdit(int index);
    void OnButtonListItemDelete(int index);
    void CreateEntry(bool isCondition);
    void OnButtonOK();
    void Leave();

    void ShowSelectBG();
    void StepPicture(int by);
    void OnButtonSelectLocalPic();
    void OnPicturesImported();
    void SetPicture(std::string path);

    EventPtr m_eventInfo;
    std::string m_formerName;
    bool m_isEditable = false; // decided once: switching off the repeat of an event that has happened must not lock it
    std::vector<std::string> m_listBG;
    RowList<ListRow> m_list;
};
ELEMENTS(HistoricalEventsEditorUIControl, m_window, m_title, m_leftAnchor, m_rightAnchor, m_bottomAnchor,
         m_buttonCreateCondition, m_buttonResult, m_buttonSave, m_listRoot, m_itemExample, m_textTitle, m_textHint,
         m_noEntries, m_changePicture, m_toggleIsRepeat, m_inputEventTitle, m_inputEventDescript, m_buttonBG,
         m_selectBGPanel, m_buttonPrev, m_buttonNext, m_buttonBGOK, m_buttonSelectLocalPic, m_buttonImportPictures,
         m_buttonAllPictures, m_imageBG, m_imageSelectBG, m_textPictureNumber)
