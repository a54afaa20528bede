/*
 * Shows the landscape of a map when the view is near, and has it laid out anew when its plan
 * changes. The setters just write into m_plan; LateStep compares that with the basis of the
 * landscape at hand and takes over the latest finished one or starts LayOut. The job works on a
 * landscape with its own copy of the plan, so the former one can be drawn until the new one takes
 * its place.
 */
#include "campaign/map/Countryside.h"

#include "core/Singleton.h"
#include "engine/Resources.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "ui/map/LandSurvey.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float AppearSeconds = 0.4f, RestSeconds = 0.3f;
constexpr float WholeAtSize = 270, GoneAtSize = 400;      // half the view's height, in units
constexpr float ColouredAtSize = 190, TintedAtSize = 235; // by the realms

// From 0 at the one size of the view to 1 at the other.
float Nearness(float far, float near) {
    // Between 400 and 270, a half height of 335 gives 65 / 130 = 0.5. Without a camera everything
    // counts as near.
    const Camera* camera = Camera::Main();
    return camera ? std::clamp((far - camera->HalfHeight) / (far - near), 0.0f, 1.0f) : 1;
}

} // namespace

struct Countryside::Latest : Singleton<Latest> {
    // Shared by all instances and holding one landscape, the last finished; another plan replaces
    // it.
    std::shared_ptr<const Landscape> landscape;
};

// A damaged table or a script may say anything, and what is no number would never equal itself.
void Countryside::SetPlace(size_t index, Landscape::Place place) {
    if (!std::isfinite(place.position.Length())) place.position = LandSurvey::Nowhere;
    // SetPlaceCount must have made room for index before.
    m_plan.places[index] = std::move(place);
}

void Countryside::SetRoads(const std::vector<std::vector<Vec3>>& roads) {
    m_plan.roads = roads;
    // One bad point drops the whole road, since a plan with NaN in it would be laid out again
    // without end.
    std::erase_if(m_plan.roads, [](const std::vector<Vec3>& road) {
        return !std::ranges::all_of(road, [](Vec3 point) { return std::isfinite(point.Length()); });
    });
}

void Countryside::LateStep() {
    m_strength = std::min(m_strength + Time::Delta(Clock::Real) / AppearSeconds, 1.0f);
    m_plan.map = Map ? std::string_view(Map->Name()) : "";
    m_plan.generation = Resources::Generation();
    // Changes made while a job runs are not lost: its landscape then has another basis than
    // m_plan, and the next step after it starts anew.
    if (m_work.IsRunning() || (m_landscape && m_landscape->Basis() == m_plan)) return;
    if (const auto& latest = Latest::Instance().landscape; latest && latest->Basis() == m_plan)
        m_landscape = latest;
    else
        m_work = StartJob(this, LayOut());
}

Job Countryside::LayOut() {
    if (m_landscape) co_await Seconds(RestSeconds, Clock::Real); // a place may be on its way in the editor
    // The plan is copied after the rest, so that all changes made during it go into one layout.
    const auto landscape = std::make_shared<Landscape>(m_plan);
    // Holds the picture for the worker, even if Map is set to another meanwhile.
    const PicturePtr map = Map;
    co_await InWorker([&] { landscape->LayOut(map.get()); });
    // Only the first landscape fades in; a later one replaces its forerunner at the strength
    // reached.
    if (!m_landscape) m_strength = 0;
    m_landscape = Latest::Instance().landscape = landscape;
}

void Countryside::Draw(Canvas& canvas, float alpha) const {
    const float seen = alpha * m_strength * Nearness(GoneAtSize, WholeAtSize);
    if (!m_landscape || seen == 0) return;
    const Canvas::Scope scope(canvas);
    canvas.Tint(Palette::White.WithAlpha(seen));
    for (const auto& [picture, box, isMirrored] : m_landscape->Things())
        if (canvas.Shows(box)) canvas.Draw(*picture, box, {.flip = isMirrored});
}

void Countryside::DrawOverRealms(Canvas& canvas, float alpha) const {
    constexpr float Most = 0.4f;
    // At a half height of 212.5 this is 0.4 * 0.5, so a fifth of alpha. Draw's own nearness is
    // already 1 at these sizes.
    Draw(canvas, Most * alpha * Nearness(TintedAtSize, ColouredAtSize));
}

void Countryside::DrawBridges(Canvas& canvas) const {
    // Neither strength nor nearness counts here, so bridges are drawn from afar too.
    if (m_landscape) m_landscape->Bridges().Draw(canvas);
}
