#include "battle/field/Spectators.h"

#include "battle/WarControl.h"
#include "battle/men/HumanEntity.h"
#include "battle/men/ManBody.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"

namespace {

constexpr float RingWidth = 430, RingDepth = 170, RingMiddleZ = 20; // units; its half axes
constexpr float FirstDegrees = 4, LastDegrees = 176;                // 90 is the farthest point
constexpr float RankUnits = 26;                                     // between two ranks
constexpr int Ranks = 2, MenOfARank = 46;

} // namespace

void Spectators::Created() {
    Random& looks = Random::Looks();
    for (int rank = 0; rank < Ranks; ++rank)
        for (int i = 0; i < MenOfARank; ++i) {
            const float angle = Radians(Lerp(FirstDegrees, LastDegrees, (i + rank * 0.5f) / MenOfARank));
            const float out = rank * RankUnits;
            const Side side = std::cos(angle) < 0 ? Side::Left : Side::Right;
            const auto kind = LuaDataManager::Force.Get(m_kinds[side]);
            if (!kind) continue;
            Object& man = Object::Create("Spectator", Owner());
            man.SetPosition({std::cos(angle) * (RingWidth + out) + looks.Between(-5, 5), 0,
                             RingMiddleZ + std::sin(angle) * (RingDepth + out / 2) + looks.Between(-3, 3)});
            man.Scale = side == Side::Left ? SCALE_LEFT : SCALE_RIGHT; // towards the middle
            m_men.push_back(
                ManBody::AddTo(man, LookOfSoldier(*kind, false, side, WarControl::Instance().Liveries[side])));
            m_men.back()->Wait();
        }
}

void Spectators::Cheer() {
    constexpr int OneOf = 3;
    for (Ref<ManBody> man : m_men)
        if (man && Random::Looks().Range(0, OneOf) == 0) man->Cheer();
}
