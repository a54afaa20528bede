/*
 * Fills the ending's labels, face and flags once, at creation, from the ruler's force as it stands
 * in the world now. It keeps nothing and doesn't follow later changes.
 */
#include "campaign/year/VictorShow.h"

#include "config/Labels.h"
#include "core/Numbers.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"

COMPONENT(VictorShow)

void VictorShow::Created() {
    const std::string& ruler = World::Current().CurrentKing;
    const KingPtr force = DataManager::Instance().Kings.ValueOr(ruler);
    // For a ruler who has lost his force everything stays as it was laid out.
    if (!force) return;
    m_flags->Tint = RealmColors::Of(ruler).cloth;
    Utility::SetGeneralFace(m_face, ruler);
    Utility::SetLanguageText(m_textName, ruler);
    const ForceSummary realm = ForceSummary::Of(*force);
    const auto show = [](Ref<Text> label, std::int64_t figure) { label->SetText(Utility::Grouped(figure)); };
    // The year in progress counts as well, so 4 years played show as 5.
    show(m_textYears, EraInPlay::YearsPlayed() + 1);
    show(m_textCities, realm.cities + realm.passes);
    show(m_textGenerals, realm.generals);
    show(m_textMen, realm.soldiers);
    show(m_textPeople, realm.population);
}
