#include "battle/field/Spectators.h"

#include "battle/WarControl.h"
#include "battle/men/HumanEntity.h"
#include "battle/men/ManBody.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"

namespace {

constexpr float RowHalfWidth = 900, RowZ = 78, EndsZ = 40; // units; it bends towards the viewer
constexpr float RankUnits = 24;                            // between two ranks
constexpr int Ranks = 2, MenOfARank = 94;

} // namespace

void Spectators::Created() {
    Random& looks = Random::Looks();
    for (int rank = 0; rank < Ranks; ++rank)
        for (int i = 0; i < MenOfARank; ++i) {
            const float along = 2 * (i + rank * 0.5f) / MenOfARank - 1;
            const Side side = along < 0 ? Side::Left : Side::Right;
            const auto kind = LuaDataManager::Force.Get(m_kinds[side]);
            if (!kind) continue;
            Object& man = Object::Create("Spectator", Owner());
            man.SetPosition({along * RowHalfWidth + looks.Between(-5, 5), 0,
                             Lerp(RowZ, EndsZ, along * along) + rank * RankUnits + looks.Between(-3, 3)});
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
