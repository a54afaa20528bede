/*
 * Keeps the enemy marches on the player's cities in one list and shows the newest of them in a
 * single view. Show adds to the list, LateStep takes out what no longer holds in each frame, and
 * Tell sets the words, the help button and the place only when other words are due.
 */
#include "campaign/panels/AlarmView.h"

#include "campaign/WorldMapControl.h"
#include "campaign/panels/CommandPanels.h"
#include "campaign/panels/Notices.h"
#include "campaign/rules/Levy.h"
#include "campaign/rules/Marches.h"
#include "engine/view/Box.h"
#include "world/DataManager.h"
#include "world/World.h"

COMPONENT(AlarmView)

void AlarmView::Show(std::string enemy, std::string city, std::string words) {
    const Attack attack{std::move(enemy), std::move(city), std::move(words)};
    const Ref<AlarmView> view = WorldMapControl::Instance().Scene() && IsComing(attack) ? View::Show() : nullptr;
    if (!view) return;
    std::erase_if(view->m_attacks, [&](const Attack& known) { // other help may be near by now
        return std::tie(known.enemy, known.city) == std::tie(attack.enemy, attack.city);
    });
    view->m_attacks.push_back(attack);
}

// An unknown city counts as no attack, and so does one that has passed to another king.
bool AlarmView::IsComing(const Attack& attack) {
    const CityPtr city = DataManager::Instance().Citys.ValueOr(attack.city);
    return city && city->King() == World::Current().CurrentKing && Holds(KingsMarchingOn(*city), attack.enemy);
}

void AlarmView::Created() {
    BindClick(m_buttonShow, [this] {
        if (!m_attacks.empty()) WorldMapControl::Instance().SetCameraMoveToCity(m_attacks.back().city, {});
    });
    BindClick(m_buttonHelp, [this] {
        if (!m_attacks.empty()) SendHelp(m_attacks.back().city);
    });
}

void AlarmView::LateStep() {
    std::erase_if(m_attacks, std::not_fn(IsComing));
    if (m_attacks.empty()) return FadeView();
    m_root->SetActive(!WorldMapControl::Instance().IsPause());
    // An earlier attack can come up again: with A and then B listed B is shown, and when B turns
    // back A's words differ from m_told.
    if (m_told != m_attacks.back().words) Tell();
}

void AlarmView::Tell() {
    m_told = m_attacks.back().words;
    m_words->SetText(m_told);
    m_buttonHelp->SetActive(!FindHelp(City(m_attacks.back().city)).parties.empty());
    Owner().SetPosition({}); // the last one may have moved it
    PlaceAtTop(Owner(), Ref(m_root->Get<Box>())->OnCanvas(), m_told);
}
