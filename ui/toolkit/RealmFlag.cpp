/*
 * Works out the colours of a force from its flag's picture, and shows them on a piece of cloth. A
 * king's name leads to his flag number, that to a picture, and a point of the picture to the
 * cloth; the ink follows from how light the cloth is. For a map, OfLands compares the cloths of
 * all forces given and shades those that look alike. Where king or picture is missing, Of and
 * OfFlag fall back to bronze, while OfLands keeps the clear colour.
 */
#include "ui/toolkit/RealmFlag.h"

#include "config/LuaDataManager.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/KingInfo.h"

#include <algorithm>
#include <cmath>

COMPONENT(RealmFlag)

namespace {

constexpr float LightCloth = 0.55f;
constexpr size_t BytesOfACharacter = 3;

// Green weighs most, as it does for the eye: full yellow comes to 0.93 and is light, full blue to
// 0.07 and is dark.
bool IsLight(Color cloth) {
    return 0.21f * cloth.r + 0.72f * cloth.g + 0.07f * cloth.b > LightCloth;
}

// Colours that differ by 0.1 in each channel are about 0.173 apart, and so still alike.
bool AreAlike(Color one, Color other) {
    constexpr float Distance = 0.18f; // less than between any two of the old realms
    return std::hypot(one.r - other.r, one.g - other.g, one.b - other.b) < Distance;
}

// Of the cloth, for the land of the second force that flies it, the third ...
Color ShadeOf(Color cloth, int number) {
    constexpr float Step = 0.4f;
    const Color toward = IsLight(cloth) ? Palette::Black : Palette::White;
    // Number 0 leaves the cloth as it is; 1 keeps 0.6 of it and 2 keeps 0.36, so shades draw
    // nearer to black or white without reaching it.
    return Lerp(toward, cloth, std::pow(1 - Step, float(number))).WithAlpha(cloth.a);
}

} // namespace

RealmColors RealmColors::Of(const std::string& king) {
    const KingPtr force = king.empty() ? nullptr : DataManager::Instance().Kings.ValueOr(king);
    return force ? OfFlag(force->FlagNum) : RealmColors{Palette::Bronze2, Palette::Ink0, ""};
}

RealmColors RealmColors::OfFlag(int flag) {
    const PicturePtr picture = Utility::GetFlagPicture(flag);
    if (!picture) return {Palette::Bronze2, Palette::Ink0, ""};
    const Color cloth = Utility::GetClothColor(picture);
    const auto row = LuaDataManager::ThingsFlags.Get(std::to_string(flag));
    return {cloth, InkOn(cloth), row ? row->FLAGS : ""};
}

Color RealmColors::InkOn(Color cloth) {
    return IsLight(cloth) ? Palette::Ink0 : Palette::Silk0;
}

OrderedMap<std::string, Color> RealmColors::OfLands() {
    std::vector<Force> forces;
    for (const auto& [name, king] : DataManager::Instance().Kings)
        forces.push_back({king->Name, king->FlagNum, king->Index});
    return OfLands(std::move(forces));
}

// The order decides who keeps the plain cloth: the lowest flag, then the lowest index, however the
// forces were handed in.
OrderedMap<std::string, Color> RealmColors::OfLands(std::vector<Force> forces) {
    // An heir's force is a new one, but keeps both.
    std::ranges::stable_sort(forces, {}, [](const Force& force) { return std::pair(force.flag, force.index); });
    OrderedMap<std::string, Color> lands;
    std::vector<Color> cloths;
    for (const Force& force : forces) {
        const Color cloth = Utility::GetClothColor(Utility::GetFlagPicture(force.flag));
        const auto isLikeIt = [&](Color other) { return AreAlike(cloth, other); };
        // Counts the plain cloths of earlier forces, not their shades, so three forces under one
        // flag get numbers 0, 1 and 2 at least.
        lands.Set(force.king, cloth.a > 0 ? ShadeOf(cloth, int(std::ranges::count_if(cloths, isLikeIt))) : cloth);
        cloths.push_back(cloth);
    }
    return lands;
}

void RealmFlag::Show(const std::string& king) {
    Owner().SetActive(!king.empty());
    if (!king.empty()) Show(RealmColors::Of(king));
}

void RealmFlag::Show(const RealmColors& colors) {
    m_cloth->Tint = colors.cloth;
    m_word->Tint = colors.ink;
    m_word->SetText(colors.word);
    // Several characters stand one above the other.
    const size_t characters = (colors.word.size() + BytesOfACharacter - 1) / BytesOfACharacter;
    // Six bytes make two characters and a scale of 0.58; the count is rounded up, and an empty
    // word keeps scale 1.
    const float size = characters > 1 ? 1.16f / characters : 1;
    m_word->Owner().Scale = {size, size, 1};
}
