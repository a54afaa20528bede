/*
 * Lines the field with standards and drums, and for a duel with two ranks of men. Created tells a
 * duel by whether the left side has a troop kind, and sets the distances by it. All are placed by
 * one curve along the row, whose sign also decides the side and so the colours. The men and drums
 * are kept for Cheer and ClearDrumsBehind.
 */
#include "battle/field/Spectators.h"

#include "battle/WarControl.h"
#include "battle/men/HumanEntity.h"
#include "battle/men/ManBody.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "ui/toolkit/Tweens.h"

namespace {

constexpr float RowHalfWidth = 900, RowZ = 78, EndsZ = 40; // units; it bends towards the viewer
constexpr float RankUnits = 24;                            // between two ranks
constexpr int Ranks = 2, MenOfARank = 94;

// From the middle, along the row and towards the far end.
Vec3 InRow(float along, float behind) {
    // along runs from -1 to 1. Squaring it makes both halves alike: the depth is 78 in the middle,
    // 68.5 at 0.5 and 40 at the ends.
    return {along * RowHalfWidth, 0, Lerp(RowZ, EndsZ, along * along) + behind};
}

Side SideAt(float along) {
    return along < 0 ? Side::Left : Side::Right;
}

SpriteRenderer& AddMoving(Ref<Object> parent, const char* folder, const char* frames, Vec3 place, float scale) {
    for (const PicturePtr& picture : AnimationComponent::PicturesOf(folder, frames)) picture->Prefetch();
    Object& object = Utility::AddAnimationObject(parent, folder, frames, true).Owner();
    object.SetPosition(place);
    object.Scale = {scale, scale, scale};
    return object.GetOrAdd<SpriteRenderer>();
}

} // namespace

void Spectators::Created() {
    constexpr float BehindMen = Ranks * RankUnits, BeforeMen = -RankUnits, FieldsEnd = 112;
    const bool isDuel = !m_kinds[Side::Left].empty();
    // In a duel the standards stand 48 units back, behind both ranks, and the drums 24 units
    // before the first. Otherwise both are moved 112 units back, out of the way of the fighting.
    AddSigns(isDuel ? BehindMen : FieldsEnd, isDuel ? BeforeMen : FieldsEnd);
    if (isDuel) AddMen();
}

void Spectators::AddSigns(float standardsBehind, float drumsBehind) {
    constexpr float Apart = 0.1f, Paler = 0.15f; // a black standard would be but a shadow
    // Odd steps from -9 to 9 give ten standards, five to a side, and none on the middle, where the
    // side would be in doubt.
    for (int i = -9; i < 10; i += 2) {
        const float along = i * Apart;
        const Color cloth = WarControl::Instance().Liveries[SideAt(along)].cloth;
        AddMoving(Owner(), "/Effects/standard/", "#4,1,2,3,4,5,6", InRow(along, standardsBehind), 0.4f).Tint =
            cloth * (1 - Paler) + Palette::White * Paler;
    }
    for (float along : {-0.6f, -0.2f, 0.2f, 0.6f})
        m_drums.push_back(
            AddMoving(Owner(), "/Effects/drum/", "#3,1,2,3,4,5,6,7,8", InRow(along, drumsBehind), 0.22f).Owner());
}

void Spectators::AddMen() {
    Random& looks = Random::Looks();
    for (int rank = 0; rank < Ranks; ++rank)
        for (int i = 0; i < MenOfARank; ++i) {
            // The second rank is shifted by half a place, so its men show in the gaps of the
            // first. Places are 2 / 94 * 900, about 19 units, apart, so the shift of up to 5 below
            // cannot make neighbours change places.
            const float along = 2 * (i + rank * 0.5f) / MenOfARank - 1;
            const Side side = SideAt(along);
            const auto kind = LuaDataManager::Force.Get(m_kinds[side]);
            // A side whose kind is not in the data stays without men; the other is still filled.
            if (!kind) continue;
            Object& man = Object::Create("Spectator", Owner());
            man.SetPosition(InRow(along, rank * RankUnits) + Vec3{looks.Between(-5, 5), 0, looks.Between(-3, 3)});
            man.Scale = side == Side::Left ? SCALE_LEFT : SCALE_RIGHT; // towards the middle
            m_men.push_back(
                ManBody::AddTo(man, LookOfSoldier(*kind, false, side, WarControl::Instance().Liveries[side])));
            m_men.back()->Wait();
        }
}

void Spectators::Cheer() {
    constexpr int OneOf = 3;
    // Each man draws for himself, so about a third cheer, and others each time.
    for (Ref<ManBody> man : m_men)
        if (man && Random::Looks().Range(0, OneOf) == 0) man->Cheer();
}

void Spectators::ClearDrumsBehind(float x) {
    constexpr float HalfHorse = 30; // units
    if (m_men.empty()) return;      // but for a duel they stand far off
    // Within 30 units on either side of the rider a drum is switched off, and nothing here brings
    // it back.
    for (Ref<Object> drum : m_drums)
        if (std::abs(drum->Position().x - x) < HalfHorse) drum->SetActive(false);
}
