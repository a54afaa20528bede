#include "court/people/Capital.h"

#include "ui/toolkit/RealmFlag.h"
#include "world/CityInfo.h"
#include "world/DataManager.h"
#include "world/KingInfo.h"

#include <algorithm>
#include <fmt/format.h>

COMPONENT(Capital)

namespace {

const Color Dusk = Color::Hex(0xCFCBD2); // lies over the smallest of the three pictures

// His own capital while he holds it, else the first of his places; its shape may name a land with a capital of its own.
std::string LandOf(const KingInfo& force) {
    if (force.Citys.empty()) return "";
    const auto own = std::ranges::find_if(force.Citys, [](const std::string& city) { return City(city).IsCapital(); });
    return City(own != force.Citys.end() ? *own : force.Citys.front()).SHAPE;
}

// Black cloth would hide its folds.
Color InDaylight(Color cloth) {
    constexpr float Least = 0.12f;
    return {Least + cloth.r * (1 - Least), Least + cloth.g * (1 - Least), Least + cloth.b * (1 - Least), 1};
}

} // namespace

Capital::Stage Capital::StageOf(size_t places) {
    constexpr size_t LeastForCity = 4, LeastForHeart = 18;
    return places < LeastForCity ? Town : places < LeastForHeart ? City : Heart;
}

void Capital::Show(const std::string& king) {
    constexpr const char* Pictures[] = {"capital-town", "capital", "capital-heart"};
    const KingPtr force = DataManager::Instance().GetKingInfo(king);
    const Stage stage = StageOf(force ? force->Citys.size() : 0);
    const PicturePtr ofLand = force ? Picture::Find(fmt::format("{}-{}", Pictures[stage], LandOf(*force))) : nullptr;
    m_scene->SetPicture(ofLand ? ofLand : Picture::Get(Pictures[stage]));
    for (size_t i = 0; i < m_growth.size(); ++i) m_growth[i]->SetActive(int(i) < stage);
    const Color cloth = InDaylight(RealmColors::Of(king).cloth);
    for (const Ref<Image>& image : m_cloth) image->Tint = cloth;
    for (const Ref<Passers>& passers : m_passers) {
        passers->Cloth = cloth;
        passers->Light = stage == Town ? Dusk : Palette::White;
    }
}
