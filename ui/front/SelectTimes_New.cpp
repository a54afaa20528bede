/*
 * Shows the eras as a strip of cards and loads the one the player enters. Created copies the eras
 * from LuaDataManager::TimesInfo into m_eras, whose order is that of the cards, and a selection
 * shows the era's scene and description. The fight button fetches the king screen ahead, then
 * EnterEra loads the era behind the curtain. The king screen is built from what was loaded, so
 * loading has to come first.
 */
#include "ui/front/SelectTimes_New.h"

#include "config/Labels.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "core/Folders.h"
#include "engine/view/Box.h"
#include "ui/front/RecordPanel_New.h"
#include "ui/front/ScreenChange.h"
#include "ui/front/SelectKingPanel_New.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"

COMPONENT(SelectTimes_New)
COMPONENT(SelectTimesItem)

namespace {

// Two fill the strip. More are narrower, and where it goes on, its end shows a part of the next.
float CardStep(size_t eras) {
    constexpr float StripWidth = 1384, MostInSight = 3.4f;
    // One or two eras give 1384 / 2 = 692, three give about 461. From four on it is 1384 / 3.4,
    // about 407, so the fourth card starts at 1221 and is cut off by the end of the strip.
    return StripWidth / std::clamp<float>(eras, 2, MostInSight);
}

void Return() {
    ReplaceViewBehindCurtain<SelectTimes_New, RecordPanel_New>(RecordPanel_New::ShowType::GameStart);
}

// An era that was named in the workshop has no language text, and perhaps no year in its title.
std::string TitleOf(const XMLDataTimesInfo& era) {
    const Names& titles = GamePublic::Instance().TimesList;
    // Index counts from 1 and titles from 0: with five titles, 5 is the last Index that has its
    // own.
    const bool hasOwn = era.Name == 0 && era.Index >= 1 && era.Index <= std::ssize(titles);
    if (!hasOwn) return Utility::GetLanguageText(era.Name);
    const std::string& title = titles[era.Index - 1];
    const bool tellsYear = title.find("年") != title.npos;
    return tellsYear ? title : Utility::YearText(LuaDataManager::ReadEraYear(era.Index)) + " " + title;
}

// A failed load leaves this screen standing, so the player can choose again. The text is tested
// apart from the result, so a load that succeeded can bring a message too.
void EnterEra(int era) {
    const Outcome loaded = GamePublic::Instance().LoadTimesInfo(era);
    if (loaded) ReplaceView<SelectTimes_New, SelectKingPanel_New>();
    if (!loaded.text.empty()) MessageBox::Show(loaded.text);
}

} // namespace

void SelectTimesItem::Show(const XMLDataTimesInfo& era) {
    m_textName->SetText(TitleOf(era));
    Utility::SetImage(m_imageScene, era.Scene);
}

// Hides View's function of the same name, so that ReplaceViewBehindCurtain, which calls
// New::Prefetch(), fetches the scenes as well.
void SelectTimes_New::Prefetch() {
    View::Prefetch();
    for (const auto& [index, era] : LuaDataManager::TimesInfo)
        if (const PicturePtr scene = Utility::GetSprite(era->Scene)) scene->Prefetch();
}

void SelectTimes_New::Created() {
    BindClose(m_buttonReturn, Return);
    BindClick(m_buttonFight, &SelectTimes_New::OnButtonFight);

    for (const auto& [index, era] : LuaDataManager::TimesInfo) m_eras.push_back(era);
    m_list.LeadsOn = true;
    m_list.OnSelected = {this, &SelectTimes_New::OnSelected};
    constexpr float Gap = 20;
    const float step = CardStep(m_eras.size());
    // The step includes the space between cards: with three eras, a step of about 461 leaves a
    // card of 441.
    Ref(m_itemExample->Get<Box>())->SetWidth(step - Gap);
    m_list.Show(m_root, m_itemExample, step, m_eras.size(),
                [this](SelectTimesItem& card, int index) { card.Show(*m_eras.at(index)); });
    // Starts on the era whose Index is 1, wherever it stands in the list, or on the first row if
    // there is none.
    const auto first = std::ranges::find(m_eras, 1, &XMLDataTimesInfo::Index);
    m_list.Select(first == m_eras.end() ? 0 : first - m_eras.begin());
}

void SelectTimes_New::OnSelected(int row) {
    Utility::SetImage(m_imageScene, m_eras.at(row)->Scene);
    const std::string& own = m_eras.at(row)->Words;
    // The era's own words come first, then the language text, and last a line that names the MOD.
    const std::string about = own.empty() ? Utility::GetLanguageText(m_eras.at(row)->Description) : own;
    m_textDescript->SetText(about.empty() ? "模组「" + Folders::ModName() + "」的剧本。" : about);
}

void SelectTimes_New::OnButtonFight() {
    if (!m_list.Selected()) return;
    SelectKingPanel_New::Prefetch();
    // Takes the number along and not the row, as EnterEra may destroy this view and its m_eras.
    ChangeBehindCurtain([era = m_eras.at(m_list.Selected().value())->Index] { EnterEra(era); });
}
