#include "ui/toolkit/RealmFlag.h"

#include "config/LuaDataManager.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/KingInfo.h"

COMPONENT(RealmFlag)

namespace {

constexpr float LightCloth = 0.55f;
constexpr size_t BytesOfACharacter = 3;

bool IsLight(Color cloth) {
    return 0.21f * cloth.r + 0.72f * cloth.g + 0.07f * cloth.b > LightCloth;
}

} // namespace

RealmColors RealmColors::Of(const std::string& king) {
    const KingPtr force = king.empty() ? nullptr : DataManager::Instance().Kings.ValueOr(king);
    const PicturePtr flag = force ? Utility::GetFlagPicture(force->FlagNum) : nullptr;
    if (!flag) return {Palette::Bronze2, Palette::Ink0, ""};
    const Color cloth = Utility::GetClothColor(flag);
    const auto row = LuaDataManager::ThingsFlags.Get(std::to_string(force->FlagNum));
    return {cloth, IsLight(cloth) ? Palette::Ink0 : Palette::Silk0, row ? row->FLAGS : ""};
}

void RealmFlag::Show(const std::string& king) {
    Owner().SetActive(!king.empty());
    if (king.empty()) return;
    const RealmColors colors = RealmColors::Of(king);
    m_cloth->Tint = colors.cloth;
    m_word->Tint = colors.ink;
    m_word->SetText(colors.word);
    // Two characters stand one above the other.
    const float size = colors.word.size() > BytesOfACharacter ? 0.58f : 1;
    m_word->Owner().Scale = {size, size, 1};
}
