/*
 * Fills in an alliance offer: partner, term, enemy and the enemy's city. The two kings are sought
 * on the force map, where a note tells how each stands or why he won't do, and are entered through
 * SetAlliance and SetEnemy. Every choice is written to m_offer before ShowChoice runs, because
 * that works out the chance from the whole offer.
 */
#include "court/diplomacy/AllianceUIPanel.h"

#include "core/Numbers.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/rules/Player.h"
#include "engine/view/Image.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/DataManager.h"

COMPONENT(AllianceUIPanel)

void AllianceUIPanel::Tell(const std::string& line) {
    LuaFunctionHelper::CallFunction("DialogueControl.ShowSingleWord", {PlayerKing(), line, 1});
}

void AllianceUIPanel::Created() {
    EnvoyPanel::Created();
    if (m_ours) m_ours->Tint = RealmColors::Of(PlayerKing()).cloth;
    if (m_ourHead) Utility::SetGeneralHead(m_ourHead, PlayerKing());
    BindTargetChoice(m_buttonAlliance, SelectKingListView::Purpose::AlliancePartner, &AllianceOffer::partner);
    BindKingChoice(m_buttonEnemy, SelectKingListView::Purpose::AllianceEnemy, [this](const std::string& king) {
        // The first test that fails supplies the note, so a king who is the partner himself isn't
        // also called unreachable.
        if (king == m_offer.partner) return Warning("即所选盟国，不可选");
        if (!AllianceOffer::WouldFight(m_offer.partner, king)) return Warning("盟国之友，不肯伐");
        // Until a partner is chosen there are no borders to compare, so distance rules nobody out.
        const bool isWithinReach = m_offer.partner.empty() || AllianceOffer::AreNeighbours(m_offer.partner, king);
        return isWithinReach ? StandingOf(king) : Warning("与盟国不接壤，难以相攻");
    });
    BindClick(m_buttonEnemyCity, &AllianceUIPanel::OnButtonEnemyCity);
    BindClick(m_buttonAllianceTime, [this] {
        // The loss is written by putting a 0 behind the years: "3" reads as 30% less, "5" as 50%.
        const auto note = [](const std::string& years) { return years + "年为期，把握减" + years + "0%"; };
        ScrollViewPanel::Show("选择结盟时间", {"1", "3", "5"}, {this, &AllianceUIPanel::SetAllianceTime}, {}, note);
    });
}

// Nobody is asked to fight himself.
bool AllianceUIPanel::IsTaken(const std::string& kingName, const std::string& otherChoice) {
    if (kingName == otherChoice) MessageBox::Show("势力名字重复!");
    return kingName == otherChoice;
}

void AllianceUIPanel::SetAlliance(const std::string& kingName) {
    if (IsTaken(kingName, m_offer.enemy)) return;
    m_offer.partner = kingName;
    for (const Ref<Image>& side : m_theirs) side->Tint = RealmColors::Of(kingName).cloth;
    if (m_theirHead) Utility::SetGeneralHead(m_theirHead, kingName);
    if (m_nobody) m_nobody->SetActive(kingName.empty());
    ShowChoice(m_labelAlliance, kingName);
}

void AllianceUIPanel::SetAllianceTime(std::string time) {
    m_offer.time = Utility::GetDataInt(time);
    ShowChoice(m_labelAllianceTime, time);
}

void AllianceUIPanel::SetEnemy(const std::string& kingName) {
    if (IsTaken(kingName, m_offer.partner)) return;
    m_offer.enemy = kingName;
    // The city belonged to the former enemy. It must go before ShowChoice, or the chance would be
    // worked out with a town of the wrong realm.
    m_offer.enemyCity.clear();
    ShowChoice(m_labelEnemy, kingName);
    Utility::SetText(m_labelEnemyCity, "可选");
}

void AllianceUIPanel::OnButtonEnemyCity() {
    // The towns offered are those of the enemy, so he has to be chosen first.
    if (m_offer.enemy.empty()) return MessageBox::Show("请先选择敌对势力!");
    Choose("选择进攻城市", King(m_offer.enemy).Citys, m_offer.enemyCity, m_labelEnemyCity);
}
