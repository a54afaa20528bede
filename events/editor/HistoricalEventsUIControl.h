#pragma once
#include "core/TimerManager.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"
#include "world/events/HistoricalEventsDefine.h"

#include <functional>

class HistoricalEventsPage;
class HistoricalEventsListUIControl;
class HistoricalEventsEditorUIControl;
class HistoricalEventsConditionsUIControl;

// The event editor: the list of events, one event, or one of its entries. Scripts can neither read nor work it.
class HistoricalEventsUIControl : public View<HistoricalEventsUIControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/HistoricalEvents";

    // The editor that has opened this one.
    struct Host {
        bool editsSystemEvents = false; // else those can only be viewed
        Handler<Callback> save;         // calls back once the events are on the disk; a failure it tells itself
        Callback onClose;
        bool dropsUnsaved = false; // what is not saved here is lost, so the player is asked before he leaves
        std::string title = "历史事件";
        Handler<Callback> importPictures = {}; // a folder of them into the open MOD; calls back when some have come in
        // Shows all those pictures, of which the second is the present one.
        std::function<void(const Names&, const std::string&, Handler<std::string> onChosen)> choosePicture = {};
        std::function<std::vector<EventPtr>()> formerEvents = {}; // of which each can be had back
    };

    // Edits the events of the current world in place. Closing does not save.
    static void Show(Host host);
    // With its backdrop.
    static void Prefetch();

    const Host& GetHost() const { return m_host; }
    void OnChangeToList();
    void OnChangeToEditor();
    void OnChangeToCondition();
    void UnInitialize();

    Ref<HistoricalEventsListUIControl> m_uiList;
    Ref<HistoricalEventsEditorUIControl> m_uiEditor;
    Ref<HistoricalEventsConditionsUIControl> m_uiCondition;
    Ref<Object> m_buttonClose, m_BG;

private:
    void Created() override;
    void ChangeTo(Ref<HistoricalEventsPage> page);
    void SwapPages();

    Host m_host;
    Ref<HistoricalEventsPage> m_page, m_shownPage; // they differ while the shown one slides out
    TimerManager::TimerPtr m_swap;
};
ELEMENTS(HistoricalEventsUIControl, m_uiList, m_uiEditor, m_uiCondition, m_buttonClose, m_BG)
