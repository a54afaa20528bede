/*
 * Shares figures, worn parts and the atlas of baked poses among all bodies. Current gives out one
 * wardrobe until the resources change; its figures come from a map that can outlive it, and its
 * parts are cut and dyed on their first use by FindPart. TendPoses has to run before the atlas is
 * used, as it sets the size of the poses and refills the turns to bake.
 */
#include "engine/figure/Wardrobe.h"

#include "engine/Clock.h"
#include "engine/Resources.h"
#include "engine/Workers.h"
#include "engine/draw/Window.h"

#include <algorithm>
#include <fmt/core.h>
#include <utility>

namespace {

constexpr int RimPixels = 2;
constexpr float PoseSizeAt1080 = 0.72f; // most men are shown at 0.35 to 1.2
constexpr int BakesAStep = 8;

} // namespace

std::shared_ptr<Wardrobe> Wardrobe::Current() {
    static std::weak_ptr<Wardrobe> current;
    auto wardrobe = current.lock();
    // An old wardrobe lives on with the outfits that hold it; only new requests get the new one.
    if (!wardrobe || wardrobe->m_generation != Resources::Generation()) wardrobe.reset(new Wardrobe);
    current = wardrobe;
    return wardrobe;
}

Wardrobe::Wardrobe() : m_generation(Resources::Generation()), m_step(Time::StepCount()) {}

// They take long to read, so the next wardrobe gets them too.
std::shared_ptr<Wardrobe::Figures> Wardrobe::KnownFigures() {
    static std::shared_ptr<Figures> figures;
    static int generation = 0;
    if (std::exchange(generation, Resources::Generation()) != generation || !figures)
        figures = std::make_shared<Figures>();
    return figures;
}

void Wardrobe::Prefetch(const std::string& figure) {
    const auto figures = KnownFigures();
    if (figures->contains(figure)) return;
    const auto read = std::make_shared<std::optional<Figure>>();
    // The worker writes into `read` alone, and the second function moves the result into the map.
    // If the figure is there by then, emplace leaves it, so references to it stay good.
    Workers::Run([read, figure] { *read = Figure::Read(figure); },
                 [read, figures, figure] {
                     if (*read) figures->emplace(figure, std::move(**read));
                 });
    FigureParts::Prefetch();
}

const Figure& Wardrobe::FigureNamed(std::string_view name) {
    auto found = m_figures->find(name);
    return (found != m_figures->end() ? found : m_figures->emplace(name, Figure::Read(name)).first)->second;
}

FigurePart* Wardrobe::FindPart(const std::string& part, float size, const std::string& side, const std::string& cloth,
                               bool isFine) {
    const std::string name = size == 1 ? part : fmt::format("{}*{:g}", part, size);
    const FigureParts::Part* found = m_parts->Find(name, side);
    if (!found) return nullptr;
    // Unsided parts ignore the cloth and share one entry under an empty name.
    const std::optional<Color> dye = found->isSided ? Color::Parse(cloth) : std::nullopt;
    std::unique_ptr<FigurePart>& worn = m_worn[{found, dye ? cloth : "", isFine}];
    if (worn) return worn.get();
    const PixelBox rimmed{-RimPixels, -RimPixels, found->source.Width() + RimPixels,
                          found->source.Height() + RimPixels};
    const PicturePtr fine = isFine ? Picture::Find("figures/fine/" + name) : nullptr;
    // A fine part 40 units wide is cut from -4 to 84 pixels, yet its box still spans -2 to 42
    // before the corner is added.
    const int density = fine ? 2 : 1;
    const Sheet picture =
        (fine ? fine->Sheets().Original(0).Shared() : m_parts->PictureOf(*found))
            .Cut({rimmed.left * density, rimmed.top * density, rimmed.right * density, rimmed.bottom * density});
    worn.reset(new FigurePart{Affine::Move(found->corner).Bounds(rimmed.ToRect()),
                              PictureSheets(dye ? picture.Dyed(*dye) : picture.Shared())});
    return worn.get();
}

// Three steps since the last call give 24 turns, and unused ones are not saved up; within one step
// the count just runs down.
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
