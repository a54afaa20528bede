/*
 * Declares the view of the yearly affairs with the elements its template supplies and the little
 * state it keeps. The elements fall into two lists at the end: those the view relies on, and those
 * a template may leave out, which the code tests before it uses them. The private state only
 * remembers what was last drawn, so that Step can tell when to draw again.
 */
#pragma once
#include "court/people/Capital.h"
#include "court/rules/Affairs.h"
#include "ui/front/RealmPanel.h"
#include "ui/toolkit/View.h"

// The view holds these two only through Ref, so their headers are needed just where their methods
// are called.
class YearsFinds;
class YearsWorks;

// The player's capital during the year's affairs.
class InternalAffairsPanel_New : public View<InternalAffairsPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/InternalAffairsPanel";

    Ref<Capital> m_capital; // a MOD's own view may show something else
    Ref<RealmPanel> m_realm;
    Ref<Text> m_textYear, m_textTournament;
    Ref<Object> m_titlesWaiting, m_captivesWaiting; // beside the doors that lead to them
    Ref<Object> m_buttonTreasury, m_accounts;       // the accounts show while one points at the count
    Ref<Object> m_tournament, m_buttonSetting, m_buttonMap, m_buttonNews, m_buttonEnd;
    Ref<Object> m_buttonInternalAffairs, m_buttonGeneral, m_buttonMarry, m_buttonManager, m_buttonItem, m_buttonShop,
        m_buttonPrison, m_buttonDuanzao, m_buttonPlot;
    // The root is the whole group that opens and closes; Give hides m_orders by itself, so that
    // the root can stay up behind the results.
    Ref<Object> m_rootInternalAffairs, m_buttonInternalAffairsBG, m_orders, m_buttonDeveloper, m_buttonSearch,
        m_buttonOrdersBack;
    Ref<YearsWorks> m_works;
    Ref<YearsFinds> m_finds;
    Ref<Object> m_generalManagerRoot, m_buttonGeneralManagerBG, m_buttonGeneralTitle, m_buttonFire, m_buttonKill,
        m_buttonManagerBack;

private:
    void Created() override;
    void Step() override;
    void BindGroup(Ref<Object> button, Ref<Object> group, std::initializer_list<Ref<Object>> exits,
                   Callback onOpened = {});
    void ShowOrders();
    void ShowProspects();
    // Built anew for each call, and each pair holds its own copy of the order.
    std::vector<std::pair<Ref<Object>, Affairs::Order>> Cards() const;
    void ShowRealm();
    void ShowWhatWaits();
    void ShowNextTournament();
    void ShowWhetherOrderIsLeft();
    void Give(const Affairs::Order& order);
    void OnButtonEnd();

    // The king's name, then generals, cities, passes, money, soldiers and population, in the order
    // Step writes them. The name is included so that a new king with equal totals still causes a
    // redraw. Another total needs a larger array here and a value there.
    std::pair<std::string, std::array<int, 6>> m_shownRealm;
    double m_shownWaitingTime = 0; // on the real clock
};
// An element that becomes optional must move to the second list and get a test wherever it is
// used.
ELEMENTS(InternalAffairsPanel_New, m_realm, m_textYear, m_buttonPlot, m_buttonSetting, m_buttonMap, m_buttonEnd,
         m_buttonInternalAffairs, m_buttonGeneral, m_buttonMarry, m_buttonManager, m_buttonItem, m_buttonShop,
         m_buttonPrison, m_buttonDuanzao, m_rootInternalAffairs, m_buttonInternalAffairsBG, m_orders, m_buttonDeveloper,
         m_buttonSearch, m_buttonOrdersBack, m_works, m_finds, m_generalManagerRoot, m_buttonGeneralManagerBG,
         m_buttonGeneralTitle, m_buttonFire, m_buttonKill, m_buttonManagerBack)
MAYBE(InternalAffairsPanel_New, m_capital, m_buttonNews, m_buttonTreasury, m_accounts, m_tournament, m_textTournament,
      m_titlesWaiting, m_captivesWaiting)
