/*
 * Draws a table of what each place has gained, filled column by column, with a heading over every
 * column. Show settles the columns first, because AddCell centres each cell by m_columns.
 */
#include "court/people/YearsWorks.h"

#include "config/Labels.h"
#include "core/Children.h"
#include "engine/view/Box.h"

#include <fmt/format.h>

COMPONENT(YearsWorks)

namespace {

constexpr int MostColumns = 4, UsualRows = 9;
constexpr float CellWidth = 334, CellHeight = 32, Frame = 28, Heading = 60;

} // namespace

void YearsWorks::Show(const Affairs::Gains& gains) {
    const int count = gains.size();
    // Adds a column for every nine places, up to four: 20 places take 3 columns of 7 rows, and 40
    // take 4 columns of 10.
    m_columns = std::clamp((count + UsualRows - 1) / UsualRows, 1, MostColumns);
    const int rows = (count + m_columns - 1) / m_columns;
    Box& frame = Owner().GetOrAdd<Box>();
    frame.SetWidth(m_columns * CellWidth + 2 * Frame);
    // The extra row is the heading.
    frame.SetHeight(Heading + (1 + rows) * CellHeight + Frame);

    // The heading for levels stays blank unless some place has risen.
    const bool hasRisen = std::ranges::any_of(gains, [](const auto& entry) { return entry.second.levels > 0; });
    for (int column = 0; column < m_columns; ++column)
        Utility::SetText(AddCell(m_head, column, 0).Child("Levels"), hasRisen ? "升级" : "");
    int index = 0;
    for (const auto& [place, gain] : gains) {
        // Row 0 holds the headings. With 7 rows, entry 8 goes to column 1, row 2. rows is zero
        // only without gains, and then this loop does not run.
        const Object& cell = AddCell(m_row, index / rows, 1 + index % rows);
        Utility::SetText(cell.Child("Name"), place);
        Utility::SetText(cell.Child("Population"), gain.obstacle ? "" : fmt::format("{:+}", gain.population));
        // A place that was not developed shows the reason here, and its population stays blank.
        Utility::SetText(cell.Child("Defense"), gain.obstacle ? gain.obstacle : fmt::format("{:+}", gain.defense));
        Utility::SetText(cell.Child("Levels"), gain.levels ? fmt::format("{:+}", gain.levels) : "");
        ++index;
    }
    Owner().SetActive(true);
}

Object& YearsWorks::AddCell(Ref<Object> example, int column, int row) {
    Object& cell = Utility::AddChild(m_table, example);
    cell.SetPosition({(column - (m_columns - 1) / 2.0f) * CellWidth, -(row + 0.5f) * CellHeight});
    cell.SetActive(true);
    return cell;
}
