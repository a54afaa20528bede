/*
 * Flies arrows along a row of the grid and reports the first enemy met. The creator takes a spent
 * arrow of the same troop kind or stocks a new one, and Init places, wakes and looses it. Step
 * then moves it until it hits or has gone too far, and switches it off, which is what marks it as
 * spent.
 */
#include "battle/field/RangedWeapon.h"

#include "battle/WarControl.h"
#include "battle/field/ArrowFlight.h"
#include "battle/field/FieldSounds.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/HumanEntity.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "ui/toolkit/Tweens.h"

namespace {

constexpr float UnitsASecond = 500, RangeUnits = 1000, LimitX = 1000;
constexpr Vec3 PictureOffset{-40, 66, 0}; // where the crossbow is
constexpr Vec3 PictureScale{-0.8f, 0.8f, 0.8f};

} // namespace

void RangedWeapon::Init(Side side, Side direction, Vec3 from) {
    m_side = side;
    m_direction = direction;
    m_startX = from.x;
    Owner().SetPosition(from);
    // The names are crossed because they tell the side of a man: one of the right side faces left,
    // as this arrow does.
    Owner().Scale = direction == Side::Left ? SCALE_RIGHT : SCALE_LEFT;
    Owner().SetActive(true);
    // Comes after the placing, since both the search for the enemy and the flight start from the
    // position. The divisor undoes the scales of this object and its picture, so that scene units
    // become the picture's own.
    Shown->Loose(UnitsToEnemy(), 1 / (SCALE_RIGHT.x * PictureScale.y));
}

float RangedWeapon::UnitsToEnemy() const {
    constexpr int SightCells = 40;
    const Grid& grid = WarControl::Instance().Cells();
    Cell cell = Grid::CellOf(Owner().Position());
    int cells = 0;
    // Begins with the arrow's own cell, so an enemy there gives 0, and one three cells on gives
    // three steps. With none in sight the range is that of 40 cells.
    for (; cells < SightCells && grid.SideAt(cell) != Other(m_side); ++cells)
        cell.column += m_direction == Side::Left ? -1 : 1;
    return cells * LOCATION_STEP_X;
}

void RangedWeapon::Step() {
    WarControl& war = WarControl::Instance();
    const bool isOver = war.Phase() == WarPhase::End; // the men stand still; arrows come down, and hurt nobody
    const float units = UnitsASecond * Time::Delta(isOver ? Clock::Real : Clock::Game);
    const int sign = m_direction == Side::Left ? -1 : 1;
    const Vec3 from = Owner().Position(), to = from + Vec3{sign * units, 0, 0};
    // While the clock stands the arrow neither moves nor strikes.
    if (to == from) return;
    if (std::abs(to.x) >= LimitX || std::abs(to.x - m_startX) > RangeUnits) return Owner().SetActive(false);
    Owner().MoveTo(to);

    // A step is longer than a cell.
    for (Cell cell = Grid::CellOf(from); sign * cell.column <= sign * Grid::ColumnOf(to.x); cell.column += sign) {
        // The walk begins at the cell being left, which an enemy may have entered since. The sign
        // turns the comparison round for flight to the left: from column 7 to 4 it tests -7 <= -4
        // and visits 7, 6, 5 and 4.
        if (war.Cells().SideAt(cell) != Other(m_side)) continue;
        Owner().SetActive(false);
        if (!isOver) war.OnSoliderHitChecking(m_side, force, m_direction, 1, cell.column, cell.row);
        return;
    }
}

RangedWeapon& RangedWeaponCreator::Stock(const DataForce& kind) {
    auto& arrow = Object::Create(kind.ShortName + "_Arrow", Owner()).AddComponent<RangedWeapon>();
    arrow.force = kind.ShortName;
    const auto own = LuaDataManager::ThingsThrownWeapon.Get(std::to_string(kind.ThrownWeaponID));
    Object& picture = Object::Create("Arrow", arrow.Owner());
    arrow.Shown = picture.AddComponent<ArrowFlight>();
    Utility::PlayAnimation(picture, own ? own->Directory : "/Effects/arrow/", own ? own->Wait : "1", true);
    picture.SetPosition(PictureOffset);
    picture.Scale = PictureScale;
    // Asleep until Init, or it would fly from nowhere; this also lets arrows stocked in advance be
    // found as spent.
    arrow.Owner().SetActive(false);
    return *m_arrows.emplace_back(arrow);
}

void RangedWeaponCreator::SetRangedWeapon(Side side, Side direction, const DataForce& kind, Vec3 from) {
    // The kind must match because picture and force were set for it when stocked. References to
    // destroyed arrows are passed over.
    const auto spent = std::ranges::find_if(m_arrows, [&](Ref<RangedWeapon> arrow) {
        return arrow && !arrow->Owner().Active() && arrow->force == kind.ShortName;
    });
    (spent != m_arrows.end() ? **spent : Stock(kind)).Init(side, direction, from);
    WarControl::Instance().m_warScene->Sounds->PlayAt("ARROW01", from);
}
