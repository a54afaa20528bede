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
    const DataManager& registry = DataManager::Instance();
    const std::string& ruler = World::Current().CurrentKing;
    const KingPtr force = registry.Kings.ValueOr(ruler);
    if (!force) return;
    m_flags->Tint = RealmColors::Of(ruler).cloth;
    Utility::SetGeneralFace(m_face, ruler);
    Utility::SetLanguageText(m_textName, ruler);
    std::int64_t men = 0, people = 0;
    for (const std::string& name : force->Citys) {
        men += City(name).TotalSoldier() + City(name).Reservist;
        people += City(name).Population;
    }
    const auto show = [](Ref<Text> label, std::int64_t figure) { label->SetText(Utility::Grouped(figure)); };
    show(m_textYears, EraInPlay::YearsPlayed() + 1);
    show(m_textCities, force->Citys.size());
    show(m_textGenerals, force->Generals.size());
    show(m_textMen, men);
    show(m_textPeople, people);
}
