/*
 * Builds a list of kings to pick from and passes the choice on according to m_type. Started
 * filters the registry and adds a row for each king who qualifies; switching a row on leads to
 * OnSelect, which records the king, may open the confirm box and calls a script hook. For the last
 * three purposes, OK hands the recorded king to a handler from Doors and then calls the script
 * that leaves the map.
 */
#include "ui/toolkit/SelectKingListView.h"

#include "config/GlobalConfig.h"
#include "config/Labels.h"
#include "config/Language.h"
#include "core/Children.h"
#include "core/GameStatesManager.h"
#include "core/Numbers.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/view/Box.h"
#include "ui/Doors.h"
#include "ui/toolkit/Controls.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GamePublic.h"

#include <cmath>

COMPONENT(SelectKingListView)

void SelectKingListView::Started() {
    if (!m_content) m_content = Owner();
    if (m_confirmBoxRoot) {
        m_confirmBoxRoot->SetActive(false);
        BindClick(m_buttonConfirmOK, &SelectKingListView::OnConfirmOK);
        BindClick(m_buttonConfirmCancel, [this] { m_confirmBoxRoot->SetActive(false); });
    }
    const auto& registry = DataManager::Instance();
    const float step = GlobalConfig::Data.FontButtonsVSpace;
    std::vector<Ref<Object>> rows;
    Names bound;
    for (const std::string& name : registry.GetKingList()) {
        const KingInfo& king = *registry.GetKingInfo(name);
        if (!IsOffered(king)) continue;
        if (IsBound(king))
            bound.push_back(Utility::GetLanguageText(name));
        else
            rows.push_back(AddRow(name, step * rows.size()));
    }
    if (m_textBound && !bound.empty())
        Utility::SetText(m_textBound, "已与他国共约伐敌，今不另盟：" + Join(bound, "、"));
    // The step may be negative, which makes the rows run downwards, but a height must not be.
    // Three rows at -60 stand at 0, -60 and -120 in a height of 180.
    m_content->GetOrAdd<Box>().SetHeight(std::abs(step) * rows.size());
    if (!rows.empty()) Ref(rows[0]->Get<UIToggle>())->Toggle(true);
}

bool SelectKingListView::IsOffered(const KingInfo& king) const {
    // The purposes after ForceMap concern another realm, so the player's own king is left out.
    if (m_type > Purpose::ForceMap && king.Name == GamePublic::Instance().CurrentKing) return false;
    if (king.Select == 0 && GameStatesManager::Instance().CurrentName() == "SelectKingState") return false;
    return king.Active && !king.Generals.empty();
}

// He has promised somebody to fight a common enemy.
bool SelectKingListView::IsBound(const KingInfo& king) const {
    return m_type == Purpose::AlliancePartner && !king.Enemy.empty();
}

Ref<Object> SelectKingListView::AddRow(const std::string& king, float y) {
    Object& row = Utility::AddChild(m_content, m_itemExample);
    auto& toggle = row.GetOrAdd<UIToggle>();
    toggle.SetText(Utility::AlignText(king));
    toggle.SetGroup(m_content);
    if (m_note) Utility::SetText(row.Child("Note"), m_note(king));
    if (const Ref<Object> flag = row.Child("Flag")) Ref(flag->Get<RealmFlag>())->Show(king);
    row.Name = king;
    row.SetPosition({0, y});
    row.SetActive(true);
    row.GetOrAdd<Box>().Clickable = true; // a toggle by itself is silent while it stays on
    // Tapping the chosen row again therefore reopens a confirm box that was cancelled.
    BindClick(row, [this] {
        OfferToConfirm();
        FocusRing::Instance().GoOn();
    });
    // The king is captured as a copy, because the handler outlives the reference passed in.
    BindToggle(row, [this, king](Ref<Object>, bool on) {
        if (on)
            OnSelect(king);
        else
            CallHook("UnSelectKing", king);
    });
    return row;
}

void SelectKingListView::OnSelect(const std::string& king) {
    m_currentSelect = king;
    if (m_buttonsRoot) m_buttonsRoot->SetActive(true);
    // Set before the hook below, so that the script already finds the new king in place.
    if (m_type == Purpose::KingChoice) GamePublic::Instance().CurrentKing = king;
    OfferToConfirm();
    CallHook("SetCurrentKing", king);
}

void SelectKingListView::OfferToConfirm() {
    // Compares by the order of Purpose, as do IsOffered and CallHook: a new purpose must be placed
    // in the enum with these ranges in mind.
    if (m_confirmBoxRoot && m_type >= Purpose::AlliancePartner && m_type <= Purpose::GiftReceiver)
        m_confirmBoxRoot->SetActive(true);
}

void SelectKingListView::CallHook(const std::string& function, const std::string& king) const {
    // Purpose::None calls no script. KingChoice leads to "SelectKingView.SetCurrentKing", for
    // example, and the others to the same function in ForceMapView.
    if (m_type < Purpose::KingChoice || m_type > Purpose::GiftReceiver) return;
    LuaFunctionHelper::CallFunction((m_type == Purpose::KingChoice ? "SelectKingView." : "ForceMapView.") + function,
                                    {king});
}

void SelectKingListView::OnConfirmOK() {
    m_confirmBoxRoot->SetActive(false);
    Door()(m_currentSelect);
    LuaFunctionHelper::CallFunction("ForceMapControl.MoveExit");
}

Handler<std::string> SelectKingListView::Door() const {
    switch (m_type) {
    case Purpose::AlliancePartner: return Doors::Instance().SetAlliance;
    case Purpose::AllianceEnemy: return Doors::Instance().SetAllianceEnemy;
    case Purpose::GiftReceiver: return Doors::Instance().SetGiftTarget;
    // Not reached through the confirm box, which OfferToConfirm opens only for the three purposes
    // above.
    default: return {};
    }
}
