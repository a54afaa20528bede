#pragma once
#include "battle/rules/Side.h"
#include "engine/Geometry.h"
#include "engine/Ref.h"

#include <optional>

class HumanEntity;

// Men stand at y 0 within these bounds, the left side at negative x.
constexpr float MAN_POS_MAX_X = 1100, MAN_POS_MAX_Z = 200;
constexpr float LOCATION_STEP_X = 12, LOCATION_STEP_Z = 8;           // a cell
constexpr float GENERAL_POINT_FRONT = 120, GENERAL_POINT_BACK = 600; // from the middle

struct Cell {
    int column = 0, row = 0;
    bool operator==(const Cell&) const = default;
};

// Columns of one row, both ends included.
struct Span {
    int first = 0, last = 0, row = 0;
    bool Holds(Cell cell) const { return cell.row == row && cell.column >= first && cell.column <= last; }
};

// Who stands where. A cell shows one man, the last that was put there; outside the grid there is nobody.
class Grid {
public:
    static constexpr int Columns = 184, Rows = 51;

    // Beyond the far ends these give the last cell, beyond the near ends one outside.
    static int ColumnOf(float x);
    static int RowOf(float z);
    static Cell CellOf(Vec3 position) { return {ColumnOf(position.x), RowOf(position.z)}; }
    // Of a blow that goes towards that end of the field; the own cell is part of it.
    static Span Reach(Cell from, Side towards, int cells);

    void Clear() { m_held = {}, m_sought = {}; }
    // isSought: by soldiers who look for a target.
    void Put(Cell cell, Ref<HumanEntity> man, Side side, bool isSought);

    Ref<HumanEntity> At(Cell cell) const;
    Side SideAt(Cell cell) const;
    bool HoldsEnemyOf(Side side, Span span) const;
    // An enemy soldier in the five rows to either side of the own: just behind, else the first ahead.
    std::optional<Cell> FindTarget(Side side, Cell from) const;

private:
    using RowBits = std::array<std::uint64_t, Columns>;

    static bool IsInside(Cell cell) { return unsigned(cell.column) < Columns && unsigned(cell.row) < Rows; }
    std::optional<Cell> FindTargetIn(int column, Side side, int ownRow) const;

    PerSide<RowBits> m_held;
    RowBits m_sought{};
    std::array<std::array<Ref<HumanEntity>, Rows>, Columns> m_men; // stale where no side holds the cell
};
