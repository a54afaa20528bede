/*
 * Lets the player pick a king and starts the campaign with him. Created lists the offered kings,
 * and a selection passes the king's name to the realm panel and, if there is one, to the
 * difficulty choice. The fight button prepares the next state, lets the curtain fall and enthrones
 * the king behind it. Row numbers of m_list are indices into m_listKing, so the two must keep the
 * same order.
 */
#include "ui/front/SelectKingPanel_New.h"

#include "config/Labels.h"
#include "config/Pictures.h"
#include "core/GameStatesManager.h"
#include "engine/Tween.h"
#include "ui/front/ScreenChange.h"
#include "ui/front/SelectTimes_New.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GamePublic.h"
#include "world/GeneralInfo.h"
#include "world/Hardship.h"

COMPONENT(SelectKingPanel_New)
COMPONENT(SelectKingItem)

namespace {

// Whom the MOD lets the player choose; where that is nobody, all.
Names OfferedKings() {
    const Names all = DataManager::Instance().GetKingList();
    Names offered = all;
    std::erase_if(offered, [](const std::string& king) { return King(king).Select == 0; });
    return offered.empty() ? all : offered;
}

// The world learns its king before the state changes, so that the new state finds him already set.
void Enthrone(const std::string& king) {
    World::Current().CurrentKing = king;
    World::Current().IsFirstEnter = true;
    SelectKingPanel_New::DestroyView();
    GameStatesManager::Instance().ChangeState("InternalAffairsState");
}

} // namespace

void SelectKingItem::Created() {
    // Taken from the template's cloth before a tween has changed it; Show measures both lengths
    // from here.
    m_length = m_flag->Owner().GetOrAdd<Box>().Height();
}

void SelectKingItem::Show(const std::string& king, bool isChosen) {
    constexpr float LowerBy = 44, Seconds = 0.14f;
    static constexpr const char* Words[] = {"较易", "适中", "较难", "极难"};
    m_flag->Show(king);
    Utility::SetGeneralFace(m_face, king);
    Utility::SetLanguageText(m_textName, king);
    m_textHardship->SetText(Words[int(HardshipOf(King(king)))]);
    for (Ref<Text> text : {m_textName, m_textCaption, m_textHardship}) text->Tint = m_flag->m_word->Tint;

    const Ref<Box> cloth = m_flag->Owner().Get<Box>();
    // isChosen counts as 0 or 1: with m_length 200 the chosen cloth goes to 244 and the others to
    // 200. It starts from the present height, so a change of choice halfway through does not make
    // it jump.
    const float from = cloth->Height(), to = m_length + LowerBy * isChosen;
    if (from == to) return;
    const auto hang = [=](float share) { cloth->SetHeight(from + (to - from) * share); };
    StartTween(cloth, {.seconds = Seconds, .ease = Ease::OutCubic, .apply = hang});
}

void SelectKingPanel_New::Created() {
    BindClose(m_buttonReturn, [] { ReplaceViewBehindCurtain<SelectKingPanel_New, SelectTimes_New>(); });
    BindClick(m_buttonFight, &SelectKingPanel_New::OnButtonFight);

    m_realm->m_mapRoot->SetPlaces(SmallMap::Places(), World::Current().CurrentTimes);
    m_listKing = OfferedKings();
    for (const std::string& king : m_listKing)
        if (const PicturePtr face = Utility::GetSprite(Utility::PresentFace(General(king)))) face->Prefetch();
    // The callback is set before Select(0) below, so that the first selection can already fill the
    // realm panel.
    m_list.LeadsOn = true;
    m_list.OnSelected = {this, [this](int row) {
                             m_realm->ShowKing(m_listKing.at(row));
                             // Setting the name is enough: DifficultyChoice::Step notices the
                             // changed pair and writes the new text.
                             if (m_difficulty) m_difficulty->King = m_listKing.at(row);
                         }};
    m_list.Show(m_root, m_itemExample, SelectKingItem::Step, m_listKing.size(),
                [this](SelectKingItem& row, int index) { row.Show(m_listKing.at(index), m_list.Selected() == index); });
    m_list.Select(0);
}

void SelectKingPanel_New::OnButtonFight() {
    // Selected() is an optional, so row 0 passes this test and just a missing choice stops here.
    if (!m_list.Selected()) return;
    GameStatesManager::Instance().Prepare("InternalAffairsState");
    // The name is copied, since Enthrone destroys the view that owns m_listKing.
    ChangeBehindCurtain([king = m_listKing.at(m_list.Selected().value())] { Enthrone(king); });
}
