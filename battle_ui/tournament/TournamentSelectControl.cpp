/*
 * Offers the player the tournament and lets him fill the team's slots by hand or with one button.
 * Offer shows the question, and its OK opens the view if he still has enough generals. Created
 * empties the slots; after that, Choose and OnButtonBest change them through Fill, which keeps the
 * name in m_chosen and what the slot shows in step. OnButtonOK turns a full team into an army,
 * hands it to the TournamentManager and starts the interlude that leads to the bracket.
 */
#include "battle_ui/tournament/TournamentSelectControl.h"

#include "battle/Interludes.h"
#include "battle_ui/rules/TournamentManager.h"
#include "config/Labels.h"
#include "core/GameStatesManager.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "court/rules/Player.h"
#include "engine/Strings.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "world/ArmyInfo.h"
#include "world/EraInPlay.h"

#include <fmt/format.h>

COMPONENT(TournamentSelectControl)

namespace {

constexpr size_t Strategist = 1; // his place among the chosen; the commander has the first

size_t CountGenerals() {
    return PlayerForce().Generals.size();
}

} // namespace

void TournamentSelectControl::Offer() {
    static constexpr const char* TooFew = "参赛势力武将数不能小于5人...";
    const bool isClosed = CountGenerals() < TournamentManager::Team;
    const auto enter = [] { // some may have left him meanwhile
        if (CountGenerals() < TournamentManager::Team) return MessageBox::Show(TooFew);
        Show();
    };
    const std::string terms = isClosed ? fmt::format("{}\n我国仅有{}将，此届不能参赛。", TooFew, CountGenerals())
                                       : "各遣五将，不带士卒，冠军得宝物与金币。\n连比数轮颇费工夫，不去也无妨。";
    const bool isFirstYear = EraInPlay::YearsPlayed() == 0; // he doesn't know his generals yet
    const std::string favourites = Join(TournamentManager::Instance().Favourites(), "、");
    const Ref<MessageBox> box =
        MessageBox::Offer("五年一度的比武大赛开始了, 是否参加比赛?\n" +
                              (favourites.empty() ? "" : "听说" + favourites + "或将登台。\n") + terms,
                          enter, {}, {.ok = "参赛", .cancel = "不去"}, isFirstYear || isClosed);
    // There may be no box to change, hence the check. With too few generals he can still read the
    // terms, but not accept.
    if (box) Utility::SetButtonEnable(box->m_buttonOK, !isClosed);
}

void TournamentSelectControl::Created() {
    // The slots must exist before the loop, since Fill writes to them by index.
    m_chosen.resize(TournamentManager::Team);
    for (size_t slot = 0; slot < m_chosen.size(); ++slot) {
        Fill(slot, "");
        BindClick(m_buttonSelectGeneral.at(slot), [this, slot] { OnButtonSelectGeneral(slot); });
    }
    BindClick(m_buttonOK, &TournamentSelectControl::OnButtonOK);
    if (m_buttonBest) BindClick(m_buttonBest, &TournamentSelectControl::OnButtonBest);
    BindClose(m_buttonCancel, [] { DestroyView(); });
    GameStatesManager::Instance().Prepare("TournamentState");
}

void TournamentSelectControl::OnButtonSelectGeneral(size_t slot) {
    Names candidates = PlayerForce().Generals;
    // Those already chosen are left out, this slot's own general among them. With exactly five
    // generals and a full team nobody remains, so the other four are listed instead, and Choose
    // then swaps the two places.
    std::erase_if(candidates, [this](const std::string& name) { return Holds(m_chosen, name); });
    if (candidates.empty()) { // he has no others, but may change their places
        candidates = m_chosen;
        std::erase(candidates, m_chosen[slot]);
    }
    GeneralSelectPanel_New::Show(candidates, {this, [this, slot](std::string name) { Choose(slot, name); }});
}

// The strongest take the places that are still free, and the cleverest of them the strategist's.
void TournamentSelectControl::OnButtonBest() {
    Names others = TournamentManager::SortByStrength(PlayerForce().Generals);
    std::erase_if(others, [this](const std::string& name) { return Holds(m_chosen, name); });
    // Cuts the list to the number of free slots: of nine others and three free slots, the three
    // strongest stay. The minimum matters, because resize would otherwise lengthen a short list
    // with empty names.
    others.resize(std::min<size_t>(others.size(), std::ranges::count(m_chosen, "")));
    if (m_chosen[Strategist].empty() && !others.empty()) {
        const auto intellect = [](const std::string& name) { return General(name).Intellect; };
        const auto cleverest = std::ranges::max_element(others, {}, intellect);
        // Fill comes before erase, as the iterator points into the list. With slots 0 and 1 free
        // and A stronger but B cleverer, B goes to 1 and A is left for 0.
        Fill(Strategist, *cleverest);
        others.erase(cleverest);
    }
    // Taken only now, since the erase above would have invalidated an earlier iterator.
    auto next = others.begin();
    for (size_t slot = 0; slot < m_chosen.size() && next != others.end(); ++slot)
        if (m_chosen[slot].empty()) Fill(slot, *next++);
}

void TournamentSelectControl::Choose(size_t slot, const std::string& general) {
    // A general who already has a slot trades it: with A in 0 and B in 1, choosing B for 0 first
    // puts A in 1, then B in 0. The name passed in must not refer into m_chosen, because the first
    // Fill overwrites that entry.
    if (const auto place = std::ranges::find(m_chosen, general); place != m_chosen.end())
        Fill(place - m_chosen.begin(), std::string(m_chosen[slot]));
    Fill(slot, general);
}

void TournamentSelectControl::Fill(size_t slot, const std::string& general) {
    m_chosen[slot] = general;
    const GeneralPtr known = DataManager::Instance().Generals.ValueOr(general);
    // The figures are optional in a view, so their number is checked here. The names and faces are
    // required, and at() throws if there are too few.
    if (slot < m_textFigures.size())
        Utility::SetText(m_textFigures[slot],
                         known ? fmt::format("武力{}　智力{}", known->Strength, known->Intellect) : "");
    Utility::SetText(m_textGeneralName.at(slot), general);
    Utility::SetGeneralFace(m_imageFace.at(slot), general);
}

void TournamentSelectControl::OnButtonOK() {
    if (Holds(m_chosen, "")) return MessageBox::Show("请选择5个出场武将!");
    // The commander and the strategist are named apart, but they stay in Generals too.
    const ArmyInfo team{.King = PlayerKing(), .Major = m_chosen[0], .Wise = m_chosen[Strategist], .Generals = m_chosen};
    if (!TournamentManager::Instance().GetData(std::make_shared<ArmyInfo>(team)))
        return MessageBox::Show("其他势力参赛的人数不足, 本次比武大赛取消!!!", &TournamentSelectControl::DestroyView);
    DestroyView();
    // The view is already closed here, so only the managers are used from now on and no member. If
    // the interlude does not begin, the tournament just set up is released again.
    if (!BeginInterlude(Interlude::Tournament, "TournamentState")) TournamentManager::Instance().Release();
}
