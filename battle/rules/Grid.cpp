/*
 * Maps positions to cells and answers who stands where and whom a soldier can go for. Each side
 * has one 64-bit word per column, with a bit for each of the 51 rows, so a search passes over an
 * empty column with one test. The bits decide whether a cell is held; the man stored for it counts
 * only while they do.
 */
#include "battle/rules/Grid.h"

#include <algorithm>

namespace {

constexpr int FarOutside = 1000; // cells; scripts may name any place
constexpr int SearchedBehind = 5, SearchedAside = 5;

// Limited before the cast, since a float too large for int has no defined result. x 1100 gives
// 2200 / 12 = 183, the last column.
int Truncated(float cells, int count) {
    return cells > -FarOutside ? int(std::min(cells, count - 1.0f)) : -FarOutside;
}

} // namespace

int Grid::ColumnOf(float x) {
    return Truncated((x + MAN_POS_MAX_X) / LOCATION_STEP_X, Columns);
}

int Grid::RowOf(float z) {
    return Truncated((z + MAN_POS_MAX_Z) / LOCATION_STEP_Z, Rows);
}

Span Grid::Reach(Cell from, Side towards, int cells) {
    // The limits keep the sums below from overflowing; a negative range becomes -1, which makes an
    // empty span.
    const int column = std::clamp(from.column, -FarOutside, FarOutside), range = std::clamp(cells, -1, FarOutside);
    return towards == Side::Left ? Span{column - range, column, from.row} : Span{column, column + range, from.row};
}

void Grid::Put(Cell cell, Ref<HumanEntity> man, Side side, bool isSought) {
    if (!IsInside(cell)) return;
    const std::uint64_t bit = std::uint64_t{1} << cell.row;
    m_held[side][cell.column] |= bit;
    // A cell belongs to one side at most, and SideAt relies on it.
    m_held[Other(side)][cell.column] &= ~bit;
    m_sought[cell.column] = isSought ? m_sought[cell.column] | bit : m_sought[cell.column] & ~bit;
    m_men[cell.column][cell.row] = man;
}

Ref<HumanEntity> Grid::At(Cell cell) const {
    return SideAt(cell) == Side::None ? Ref<HumanEntity>() : m_men[cell.column][cell.row];
}

Side Grid::SideAt(Cell cell) const {
    if (!IsInside(cell)) return Side::None;
    for (Side side : BothSides)
        if (m_held[side][cell.column] >> cell.row & 1) return side;
    return Side::None;
}

bool Grid::HoldsEnemyOf(Side side, Span span) const {
    // Also guards the shift below, which is undefined for a row beyond the word.
    if (!IsInside({0, span.row})) return false;
    const RowBits& enemies = m_held[Other(side)];
    std::uint64_t rows = 0;
    for (int column = std::max(span.first, 0); column <= std::min(span.last, Columns - 1); ++column)
        rows |= enemies[column];
    return rows >> span.row & 1;
}

std::optional<Cell> Grid::FindTarget(Side side, Cell from) const {
    for (int back = 1; back <= SearchedBehind; ++back)
        if (const auto found = FindTargetIn(from.column - Forward(side) * back, side, from.row)) return found;
    const int ahead = side == Side::Left ? Columns - 2 - from.column : from.column - 1;
    for (int step = 1; step <= ahead; ++step)
        if (const auto found = FindTargetIn(from.column + Forward(side) * step, side, from.row)) return found;
    return std::nullopt;
}

// The last column and the last row hold whoever is beyond the field, and are passed over.
std::optional<Cell> Grid::FindTargetIn(int column, Side side, int ownRow) const {
    if (column < 0 || column >= Columns - 1) return std::nullopt;
    const std::uint64_t rows = m_held[Other(side)][column] & m_sought[column];
    // Nearer rows come first, and the higher of two equally near: from row 20 it tries 21, 19, 22,
    // 18 and so on. The own row isn't tried.
    for (int aside = 1; rows && aside <= SearchedAside; ++aside)
        for (int row : {ownRow + aside, ownRow - aside})
            if (row >= 0 && row < Rows - 1 && rows >> row & 1) return Cell{column, row};
    return std::nullopt;
}
