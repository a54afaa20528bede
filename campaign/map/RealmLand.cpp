/*
 * Paints the realms of a map, keeps the painting in step with Places, Own and Wars, and draws it
 * with its titles. While there are places, LateStep waits for a running job, starts one to unpack
 * or survey the land, or follows new owners and wars by repainting parts of the land at hand. The
 * finished land is shared by m_land and Latest, and its use count tells whether another map is
 * showing it.
 */
#include "campaign/map/RealmLand.h"

#include "core/Singleton.h"
#include "engine/Resources.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "world/Pointers.h"

#include <algorithm>

namespace {

constexpr float AppearSeconds = 0.4f, SpreadSeconds = 0.6f, RestSeconds = 0.2f, SeasonSeconds = 4;
constexpr float PaledBySeason = 0.5f; // so that snow looks white in every realm
constexpr float TitleAlpha = 0.18f;
constexpr float TitlesFromSize = 190, TitlesFullAtSize = 290; // half the view's height, in units

// A damaged table may say anything.
Vec2 PositionOf(const RealmLand::Place& place) {
    // Survey and Fits both see positions through this, so a hidden place keeps its index and still
    // matches. A NaN differs even from itself: left as it is, it would make Fits ask for a new
    // survey again and again.
    return place.isHidden || !std::isfinite(place.position.Length()) ? LandSurvey::Nowhere : place.position;
}

LandPainter::Border BorderIn(const std::pair<Color, Color>& war) {
    return LandPainter::BorderOf(LandPainter::ToInk(war.first), LandPainter::ToInk(war.second));
}

// By no more than that in any part.
Color Towards(Color goal, Color from, float way) {
    const Color off = goal - from;
    // The largest difference sets the pace: with 0.4 and 0.2 to go and a way of 0.1, the parts
    // move by 0.1 and 0.05. Equal colours return the goal, so nothing is divided by zero.
    const float most = std::max({std::abs(off.r), std::abs(off.g), std::abs(off.b), std::abs(off.a)});
    return most <= way ? goal : from + off * (way / most);
}

float TitleStrength() {
    const Camera* camera = Camera::Main();
    const float size = camera ? camera->HalfHeight : TitlesFullAtSize;
    return std::clamp((size - TitlesFromSize) / (TitlesFullAtSize - TitlesFromSize), 0.0f, 1.0f);
}

} // namespace

struct RealmLand::Latest : Singleton<Latest> {
    std::shared_ptr<Land> land;
};

void RealmLand::LateStep() {
    // Stands before the returns, so that the season goes on fading during a survey. The first
    // frame takes it unfaded.
    m_season = Towards(Season, m_season.value_or(Season), Time::Delta(Clock::Real) / SeasonSeconds);
    if (m_survey.IsRunning()) return;
    if (Places.empty()) return Forget();
    // Two maps that lie open at once have their own: each would paint its owners over the other's.
    if (const auto& latest = Latest::Instance().land; !m_land && latest.use_count() == 1 && Fits(*latest)) {
        // m_land stays empty while the worker unpacks; a later frame comes here again and takes
        // the land.
        if (latest->IsPacked()) {
            m_survey = StartJob(this, Unpack());
            return;
        }
        m_land = latest;
        m_strength = 1;
        WriteTitles();
    }
    if (!m_land || !Fits(*m_land)) {
        m_survey = StartJob(this, Survey());
        return;
    }
    m_strength = std::min(m_strength + Time::Delta(Clock::Real) / AppearSeconds, 1.0f);
    FollowOwners();
}

// Owners and wars are left out, since they are repainted in place. Equal ranges also have equal
// lengths, which FollowOwners needs to use one index for Places and Holders.
bool RealmLand::Fits(const Land& land) const {
    const LandSurvey& survey = *land.painter.Survey;
    return land.generation == Resources::Generation() && land.map == (Map ? std::string_view(Map->Name()) : "") &&
           land.painter.Chosen == LandPainter::ToInk(Own) && survey.MapSize() == MapSize &&
           std::ranges::equal(Places, survey.Places(), {}, PositionOf);
}

Job RealmLand::Survey() {
    if (m_land) co_await Seconds(RestSeconds, Clock::Real); // a place may be on its way in the editor
    if (Places.empty()) co_return;                          // all have gone meanwhile
    const auto land = std::make_shared<Land>();
    land->map = Map ? Map->Name() : "";
    land->generation = Resources::Generation();
    std::vector<Vec2> positions;
    for (const Place& place : Places) {
        positions.push_back(PositionOf(place));
        land->painter.Holders.push_back({LandPainter::ToInk(place.owner)});
    }
    land->painter.Chosen = LandPainter::ToInk(Own);
    for (const auto& war : Wars) land->painter.BoldBorders.push_back(BorderIn(war));
    co_await PaintLand(land, std::move(positions), MapSize, Map);
    co_await InWorker([&] { land->ground = land->painter.Ground(Map.get()); });
    // The former land is shown until here. Owners that changed during the survey still differ from
    // Holders, so FollowOwners will find them; the old changes go, as their boxes belong to the
    // former land.
    m_land = Latest::Instance().land = land;
    m_changes.clear();
    WriteTitles();
}

Job RealmLand::Unpack() {
    const auto land = Latest::Instance().land;
    co_await InWorker([&] { land->Unpack(); });
}

void RealmLand::FollowOwners() {
    std::vector<LandPainter::Holder>& holders = m_land->painter.Holders;
    for (size_t i = 0; i < Places.size(); ++i) {
        const Pixel color = LandPainter::ToInk(Places[i].owner);
        if (holders[i].color == color) continue;
        // The colour so far becomes the one to spread over, from radius 0. A second change during
        // the first replaces its entry, so a place has at most one.
        holders[i] = {color, holders[i].color, 0};
        std::erase_if(m_changes, [&](const NewOwner& change) { return change.place == i; });
        m_changes.push_back({i, m_land->painter.Around(i), m_land->painter.RadiusOf(i)});
    }
    if (m_changes.empty()) return FollowWars();
    Spread(Time::Delta(Clock::Real) / SpreadSeconds);
    if (m_changes.empty()) WriteTitles();
}

// One in each frame, since a border may be long.
void RealmLand::FollowWars() {
    std::vector<LandPainter::Border>& shown = m_land->painter.BoldBorders;
    const auto isOver = [&](LandPainter::Border border) {
        return std::ranges::find(Wars, border, BorderIn) == Wars.end();
    };
    const auto isNew = [&](const auto& war) { return !Holds(shown, BorderIn(war)); };
    LandPainter::Border changed;
    // Ended wars go first, so one that ends and one that begins take two frames. The list changes
    // even if the box is empty, or the same war would be found again in each frame.
    if (const auto ended = std::ranges::find_if(shown, isOver); ended != shown.end()) {
        changed = *ended;
        shown.erase(ended);
    } else if (const auto begun = std::ranges::find_if(Wars, isNew); begun != Wars.end()) {
        changed = shown.emplace_back(BorderIn(*begun));
    } else {
        return;
    }
    if (const PixelBox box = m_land->painter.Around(changed); !box.IsEmpty()) m_land->Paint(box);
}

// share: of the way to the ends of their lands. Those of a whole realm lie side by side, so all are painted as one.
void RealmLand::Spread(float share) {
    PixelBox changed;
    for (const NewOwner& change : m_changes) {
        // A radius of 50 and a share of 0.1 add 5 pixels. INFINITY marks the end for the erasure
        // below, which waits until the last box is painted.
        float& reached = m_land->painter.Holders[change.place].spread;
        reached += change.radius * share;
        if (reached >= change.radius) reached = INFINITY;
        changed = changed.Joined(change.land);
    }
    if (!changed.IsEmpty()) m_land->Paint(changed);
    std::erase_if(m_changes,
                  [&](const NewOwner& change) { return m_land->painter.Holders[change.place].spread == INFINITY; });
}

// A colour may be spreading, and the land will be shown again.
void RealmLand::Forget() {
    if (!m_changes.empty()) Spread(1);
    m_land.reset();
}

void RealmLand::Destroyed() {
    // m_land must be let go first: a count of 1 then means that Latest alone holds the land.
    Forget();
    if (const auto& latest = Latest::Instance().land; latest.use_count() == 1 && !latest->IsPacked()) PackLand(latest);
}

void RealmLand::WriteTitles() {
    m_titles.clear();
    for (const auto& [color, middle, size] : m_land->painter.Titles()) {
        const auto place =
            std::ranges::find(Places, color, [](const Place& one) { return LandPainter::ToInk(one.owner); });
        if (place == Places.end() || place->realm.empty()) continue;
        const float width = TextLayout::Measure(place->realm, {.size = size}).x;
        const Vec2 box{2 * width, 2 * size};
        Title& title = m_titles.emplace_back();
        // Scales the word until it is about as wide as size: 120 wide at size 40 gives 40 * 40 /
        // 120, about 13.
        title.text.Set(place->realm, {.size = size * size / width, .across = Align::Middle}, box);
        title.corner = middle - box * 0.5f;
    }
}

void RealmLand::Draw(Canvas& canvas) {
    if (!m_land) return;
    const Canvas::Scope scope(canvas);
    canvas.Tint(Palette::White.WithAlpha(m_strength));
    const Sheet& sheet = m_land->sheet;
    const Rect whole{0, 0, MapSize.x, MapSize.y};
    if (m_season && m_season->a > 0) canvas.Draw(m_land->ground, m_land->ground.Box().ToRect(), whole, *m_season);
    canvas.Draw(sheet, sheet.Box().ToRect(), whole, Palette::White.WithAlpha(1 - PaledBySeason * SeasonCover()));
    const Color ink = Palette::Ink0.WithAlpha(TitleAlpha * TitleStrength());
    for (const Title& title : m_titles) canvas.Draw(title.text, title.corner, ink);
}
