/*
 * Shifts a view sideways so that it covers as little as possible of what matters on the map.
 * PlaceTip passes a tip on to PlaceAtTop, which lists the shifts that fit the screen, and
 * StandAside takes the one with the lowest total weight of cities and armies underneath.
 */
#include "campaign/panels/Notices.h"

#include "campaign/WorldMapControl.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/view/Box.h"
#include "engine/view/Text.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/InputManager.h"
#include "world/DataManager.h"
#include "world/EraInPlay.h"
#include "world/World.h"

#include <cmath>

namespace {

// Of a place or army, with its name, on the canvas; from its point.
constexpr Vec2 Middle{0, -25}, Reach{65, 75};

struct Sight {
    Vec2 place;
    float weight;
};

// One named place (1000) outweighs 32 of the player's own, which come to 31 each at most, or 992.
// Names are found as plain parts of the words.
std::vector<Sight> SightsFor(const std::string& words) {
    constexpr float Named = 1000, Own = 30, Other = 1;
    const std::string& player = World::Current().CurrentKing;
    const Camera& camera = *InputManager::Instance().SceneCamera();
    const float middle = Window::CanvasSize().x / 2;
    std::vector<Sight> sights;
    const auto add = [&](Vec3 position, bool isNamed, bool isOwn) {
        const Vec2 place = camera.WorldToCanvas(Utility::GetMapPosition(position)) + Middle;
        // 1 at the middle of the screen, 0 at its edges and beyond; at three quarters of the width
        // it is 0.5. It only decides between sights of the same kind.
        const float nearness = std::max(0.0f, 1 - std::abs(place.x - middle) / middle);
        sights.push_back({place, (isNamed ? Named : isOwn ? Own : Other) + nearness});
    };
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if (!city->IsHide) add(city->Pos, words.find(name) != words.npos, city->King() == player);
    for (const ArmyPtr& army : DataManager::Instance().Armys)
        if (army->IsInPlay()) add(army->Position, words.find(army->Major) != words.npos, army->King == player);
    return sights;
}

float Hidden(const std::vector<Sight>& sights, const Rect& area) {
    float hidden = 0;
    for (const auto& [place, weight] : sights) {
        const Vec2 off = place - Vec2{area.x + area.width / 2, area.y + area.height / 2};
        // Each sight counts as a box of 130 by 150 around its place: an area 400 wide hides it if
        // their centres are less than 265 apart across.
        if (std::abs(off.x) < area.width / 2 + Reach.x && std::abs(off.y) < area.height / 2 + Reach.y) hidden += weight;
    }
    return hidden;
}

} // namespace

void StandAside(Object& view, const Rect& area, const std::string& words, const std::vector<float>& ways) {
    const std::vector<Sight> sights = SightsFor(words);
    const auto cost = [&](float way) { return Hidden(sights, {area.x + way, area.y, area.width, area.height}); };
    // On a tie the earliest way wins, so the list must start with the most welcome one and must
    // not be empty. The shift replaces the position, so area has to be the one the view has at
    // position 0.
    view.SetPosition({std::ranges::min(ways, {}, cost) / Ref(view.Get<Box>())->Unit(), 0});
}

void PlaceAtTop(Object& view, const Rect& area, const std::string& words) {
    constexpr float Clock = 200, Margin = 24, Step = 60; // the clock stands at the left
    const float width = Window::CanvasSize().x, left = Clock - area.x, right = width - Margin - area.width - area.x;
    std::vector<float> ways{0};
    // Tries right and left in turn, ever farther. With a width of 1280 and an area at 440, 400
    // wide, left is -240 and right 416: the last round, 420, is cut to 416 and -240. The extra
    // Step in the limit is what lets that round reach the ends.
    for (float way = Step; way < std::min(std::max(-left, right), width) + Step; way += Step) {
        ways.push_back(std::min(way, right));
        ways.push_back(std::max(-way, left));
    }
    StandAside(view, area, words, ways);
}

void PlaceTip(FloatTipsControl& tip) {
    if (WorldMapControl::Instance().Scene()) PlaceAtTop(tip.Owner(), tip.Area(), tip.m_text->GetText());
}
