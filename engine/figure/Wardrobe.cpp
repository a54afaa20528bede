#include "engine/figure/Wardrobe.h"

#include "engine/Clock.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/draw/Window.h"

#include <algorithm>
#include <fmt/core.h>
#include <stdexcept>
#include <utility>

namespace {

constexpr const char *AtlasName = "figures/atlas", *TableName = "figures/atlas-table";
constexpr int RimPixels = 2;
constexpr float PoseSizeAt1080 = 0.67f; // most men are shown at 0.35 to 0.9
constexpr int BakesAStep = 8;

} // namespace

std::shared_ptr<Wardrobe> Wardrobe::Current() {
    static std::weak_ptr<Wardrobe> current;
    auto wardrobe = current.lock();
    if (!wardrobe || wardrobe->m_generation != Resources::Generation()) wardrobe.reset(new Wardrobe);
    current = wardrobe;
    return wardrobe;
}

Wardrobe::Wardrobe()
    : m_generation(Resources::Generation()), m_step(Time::StepCount()), m_atlas(Picture::Find(AtlasName)) {
    const auto table = Resources::For(TableName)->ReadText(TableName);
    if (!m_atlas || !table) throw std::runtime_error(fmt::format("there is no {}", table ? AtlasName : TableName));
    for (const std::string& line : SplitTrimmed(*table, '\n')) {
        const auto cells = Split(line, '\t'); // part x y w h left top
        if (cells.size() != 7) continue;
        const auto whole = [&](int i) { return ParseNumber<std::uint16_t>(cells[i]).value_or(0); };
        const auto real = [&](int i) { return ParseNumber<float>(cells[i]).value_or(0); };
        const PixelBox source{whole(1), whole(2), whole(1) + whole(3), whole(2) + whole(4)};
        if (!source.IsEmpty()) m_rows[cells[0]] = {source, {real(5), real(6)}};
    }
}

// They take long to read, so the next wardrobe gets them too.
std::shared_ptr<Wardrobe::Figures> Wardrobe::KnownFigures() {
    static std::shared_ptr<Figures> figures;
    static int generation = 0;
    if (std::exchange(generation, Resources::Generation()) != generation || !figures)
        figures = std::make_shared<Figures>();
    return figures;
}

const Figure& Wardrobe::FigureNamed(std::string_view name) {
    auto found = m_figures->find(name);
    return (found != m_figures->end() ? found : m_figures->emplace(name, Figure::Read(name)).first)->second;
}

FigurePart* Wardrobe::FindPart(const std::string& part, float size, const std::string& side) {
    const std::string name = size == 1 ? part : fmt::format("{}*{:g}", part, size), sided = name + '/' + side;
    if (auto plain = m_rows.find(name); plain != m_rows.end()) return PartOf(plain->second);
    // Without a side, the first that the atlas has.
    auto found = side.empty() ? m_rows.lower_bound(sided) : m_rows.find(sided);
    return found != m_rows.end() && found->first.starts_with(sided) ? PartOf(found->second) : nullptr;
}

void Wardrobe::TendPoses() {
    // Steps that nobody saw count too, or a single picture would show all men alike.
    if (const long passed = Time::StepCount() - std::exchange(m_step, Time::StepCount()))
        m_turnsToBake = int(std::min(passed, 1000L)) * BakesAStep;

    const float size = std::fmin(1, PoseSizeAt1080 * Window::PixelsPerUnit());
    if (!Poses.IsFull() && size == PoseSize) return;
    Poses.Clear();
    PoseSize = size;
    ++PosesGeneration;
}

FigurePart* Wardrobe::PartOf(Row& row) const {
    if (row.part) return row.part.get();
    const PixelBox rimmed{-RimPixels, -RimPixels, row.source.Width() + RimPixels, row.source.Height() + RimPixels};
    row.part.reset(new FigurePart{Affine::Move(row.corner).Bounds(rimmed.ToRect()),
                                  PictureSheets(m_atlas->Sheets().Original(0).Cut(row.source).Cut(rimmed))});
    return row.part.get();
}
