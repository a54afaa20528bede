/*
 * Lays out the generals and items that were found as centred rows of cells, then fits the frame
 * around them. Show first fixes the number of columns and clears the old cells, then calls AddRows
 * for each group. m_rows runs on across both calls, so the things come below the men, and the
 * frame's height is taken from it last.
 */
#include "court/people/YearsFinds.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/Children.h"
#include "court/Display.h"
#include "court/rules/ItemTexts.h"
#include "engine/view/Box.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"

#include <fmt/format.h>

COMPONENT(YearsFinds)

namespace {

constexpr int LeastColumns = 4, MostColumns = 12;
constexpr float CellWidth = 112, CellHeight = 188, Frame = 28, Heading = 64, MostHeight = 690;

std::string FirstGains(const std::string& item) {
    const auto row = LuaDataManager::Item.Get(item);
    Names gains = row ? GainsOf(*row) : Names{};
    // Keeps the first two gains. An item without a data row yields an empty note.
    if (gains.size() > 2) gains.resize(2);
    return Join(gains, "\n");
}

} // namespace

void YearsFinds::Show(const Affairs::Finds& finds) {
    const int widest = std::max(finds.generals.size(), finds.items.size());
    // The larger group decides: 2 finds still get 4 columns, while 15 get 12 and wrap into a
    // second row.
    m_columns = std::clamp(widest, LeastColumns, MostColumns);
    m_rows = 0;
    // Clears what an earlier Show left behind, since the cells are made afresh each time.
    for (const Ref<Object>& cell : std::exchange(m_cells, {})) cell->Destroy();
    AddRows(m_man, finds.generals, [](const Object& cell, const std::string& name) {
        Utility::SetGeneralFace(cell.Child("Face"), name);
        Utility::SetText(cell.Child("Name"), name);
        const GeneralInfo& man = General(name);
        Utility::SetText(cell.Child("Note"), fmt::format("武力 {}\n智力 {}", man.Strength, man.Intellect));
    });
    AddRows(m_thing, finds.items, [](const Object& cell, const auto& found) {
        const auto& [item, count] = found;
        ShowItemIcon(cell.Child("Plate/Icon"), item);
        Utility::SetText(cell.Child("Name"), item);
        Utility::SetText(cell.Child("Note"), FirstGains(item));
        Utility::SetText(cell.Child("Plate/Count"), count > 1 ? "×" + std::to_string(count) : "");
    });

    Box& frame = Owner().GetOrAdd<Box>();
    // Three rows make 656 and keep their full size; four make 844 and shrink everything to about
    // 0.82.
    const float height = Heading + m_rows * CellHeight + Frame, scale = std::min(1.0f, MostHeight / height);
    frame.SetWidth(m_columns * CellWidth + 2 * Frame);
    frame.SetHeight(height);
    Owner().Scale = {scale, scale, 1};
    Owner().SetActive(true);
}

template<class Entries, class Fill> void YearsFinds::AddRows(Ref<Object> example, const Entries& entries, Fill fill) {
    const int count = entries.size();
    int index = 0;
    for (const auto& entry : entries) {
        // How many cells share this row, so that a short last row is centred as well. With 7
        // entries in 4 columns, entry 5 is in column 1 of a row of 3 and lands at x = 0.
        const int column = index % m_columns, inRow = std::min(m_columns, count - (index - column));
        Object& cell = Utility::AddChild(m_table, example);
        m_cells.push_back(cell);
        cell.SetPosition({(column - (inRow - 1) / 2.0f) * CellWidth, -(m_rows + 0.5f) * CellHeight});
        cell.SetActive(true);
        fill(cell, entry);
        // A row counts once it is full or the entries run out. An empty group therefore adds none,
        // and the next group starts on a fresh row.
        if (++index % m_columns == 0 || index == count) ++m_rows;
    }
}
