/*
 * Checks, by numbers and sampled pixels, where a scene's objects land on a canvas whose middle is
 * (960, 540), and which of them wins a point. The scene is shared state: a camera, sprite or hit
 * area takes part by having been created, and is not handed to the draw or the lookup. So each
 * test builds its objects first, then projects a point, asks what is hit, or draws a frame and
 * reads it. Under the flat camera (x, y) falls on (960 + x, 540 - y), on which the flat tests'
 * numbers rest.
 */
#include "engine/draw/Camera.h"
#include "engine/draw/Ground.h"
#include "engine/draw/HitArea.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/rules/engine/Frames.h"

namespace {

class SceneDrawingTest : public BothWays {};
DRAWN_BOTH_WAYS(SceneDrawingTest);

// One canvas unit for each of the scene's.
Camera& FlatCamera() {
    auto& camera = Object::Create("Camera").AddComponent<Camera>();
    camera.HalfHeight = 540;
    return camera;
}

// The tilt and the place belong together: 655 * tan 20° is about 238, so the view's axis meets the
// ground close to the origin.
Camera& BattleCamera() {
    Camera& camera = FlatCamera();
    camera.Orthographic = false;
    camera.Owner().SetPosition({0, 238, -655});
    camera.Owner().Rotation.x = 20;
    return camera;
}

// As the map's: 1000 by 800, y downwards from its upper left corner.
Object& TurnedRoot() {
    Object& root = Object::Create("Map");
    root.SetPosition({-500, 400, 0});
    root.Scale = {1, -1, 1};
    return root;
}

// The pivot is the middle of the lower edge, so position is where the feet stand: 20 by 20 at the
// origin covers x 950 to 970 and y 520 to 540 under the flat camera.
SpriteRenderer& AddSprite(const Bitmap& bitmap, Vec3 position, Ref<Object> parent = {}) {
    auto& sprite = Object::Create("Sprite", parent).AddComponent<SpriteRenderer>();
    sprite.Sprite = Picture::FromBitmap(bitmap, {0.5f, 0});
    sprite.Owner().SetPosition(position);
    return sprite;
}

Bitmap DrawnScene(float blend = 1) {
    return DrawFrame([&](Canvas& canvas) { DrawScene(canvas, blend); });
}

TEST(Camera, GoesFromCanvasToWorldAndBack) {
    Camera& flat = FlatCamera();
    flat.HalfHeight = 240;
    flat.Owner().SetPosition({100, 50, 0});
    // 540 / 240 makes a unit 2.25 wide, so 225 to the right is 100 units, and the upper edge lies
    // 240 above the camera's 50.
    EXPECT_LT((flat.CanvasToWorld({960 + 225, 0}) - Vec3{200, 290, 0}).Length(), 0.01f);
    EXPECT_LT((flat.WorldToCanvas({200, 290, 7}) - Vec2{1185, 0}).Length(), 0.01f);

    Camera& battle = BattleCamera();
    EXPECT_EQ(Camera::Main(), &battle);
    const Vec2 seen = battle.WorldToCanvas({100, 0, 0});
    EXPECT_LT((seen - Vec2{1185, 539}).Length(), 1) << "a unit is 2.25 in the middle of the view";
    EXPECT_LT((*battle.CanvasToGround(seen) - Vec3{100, 0, 0}).Length(), 0.05f);
    // So far above the canvas the ray rises past the horizon and meets no ground, hence the empty
    // result.
    EXPECT_FALSE(battle.CanvasToGround({960, -200}));
    battle.Owner().Destroy();
    EXPECT_EQ(Camera::Main(), &flat);
}

TEST(Camera, KeepsAPointInPlaceWhileItGlidesNearer) {
    Camera& camera = FlatCamera();
    const Vec3 gate{0, 300, 0};
    const auto seenAt = [&](float blend) { return camera.Project(blend).ToCanvas(gate).y; };
    EXPECT_FLOAT_EQ(seenAt(1), 240);
    camera.ZoomTo(270);
    camera.Owner().MoveTo({0, 150, 0});
    // Height and place must blend in step. At 0.6 the half height is 378 and the camera at 90, so
    // the gate is (300 - 90) * 540 / 378 = 300 above the middle, as at either end.
    for (const float blend : {0.0f, 0.1f, 0.6f, 1.0f}) EXPECT_FLOAT_EQ(seenAt(blend), 240);
    RunFrames(1);
    EXPECT_FLOAT_EQ(seenAt(0.1f), 240) << "it has arrived";
}

TEST(HitArea, FollowsTurnsAndMirrorsAndTheNearestWins) {
    Object& root = TurnedRoot();
    auto& city = Object::Create("City", root).AddComponent<HitArea>();
    auto& map = Object::Create("Picture", root).AddComponent<HitArea>();
    map.Box = {0, 0, 1000, 800};
    map.Owner().SetPosition({0, 0, 10});
    city.Box = {0, 0, 40, 10};
    city.Owner().Scale = {-1, -1, 1};
    SetWorldPosition(city.Owner(), {-400, 300, 1});
    // Mirrored both ways, the box reaches back from (100, 100) to (60, 90) in the root, which is x
    // -440 to -400 and y 300 to 310 in the world.
    EXPECT_EQ(city.Owner().Position(), (Vec3{100, 100, 1}));

    EXPECT_EQ(HitArea::At({-430, 305}), &city);
    EXPECT_EQ(HitArea::At({-430, 295}), &map);
    EXPECT_EQ(HitArea::At({-510, 295}), nullptr);
    city.Owner().Rotation.z = 90;
    // The quarter turn leaves the box at x -400 to -390 and y 300 to 340. The map holds this point
    // too, but lies deeper, at 10 against 1.
    EXPECT_EQ(HitArea::At({-395, 330}), &city);
    city.Owner().SetActive(false);
    EXPECT_EQ(HitArea::At({-395, 330}), &map);
}

TEST_P(SceneDrawingTest, AFlipInsideTheTurnedRootCancelsOut) {
    FlatCamera();
    Object& marker = AddSprite(Quarters(40, 60), {100, 200, 0}, TurnedRoot()).Owner();
    marker.Scale = {-1, -1, 1};
    const Bitmap frame = DrawnScene();
    EXPECT_THAT(Inked(frame), IsBox(Rect{540, 280, 40, 60}, 0));
    // The two flips in y cancel out, but the one in x remains and brings green to the left; half a
    // turn about y undoes it.
    EXPECT_THAT(frame.At(541, 281), IsColor(0x00FF00));
    marker.Rotation.y = 180;
    EXPECT_THAT(DrawnScene().At(541, 281), IsColor(0xFF0000));
}

TEST_P(SceneDrawingTest, SortsByCameraThenOrderThenDepth) {
    Camera& camera = FlatCamera();
    auto& near = AddSprite(Bitmap(20, 20, Color::Hex(0xFF0000)), {0, 0, -1});
    auto& far = AddSprite(Bitmap(20, 20, Color::Hex(0x0000FF)), {0, 0, 10});
    const auto top = [] { return DrawnScene().At(960, 530); };
    EXPECT_THAT(top(), IsColor(0xFF0000));
    far.SortingOrder = 1;
    EXPECT_THAT(top(), IsColor(0x0000FF));

    far.Owner().Layer = 3;
    camera.Layers = 1;
    Camera& behind = FlatCamera();
    behind.Order = -1;
    behind.Layers = 1 << 3;
    // The camera's order outranks the sprite's: blue still has the higher SortingOrder, but the
    // camera that sees its layer draws first.
    EXPECT_THAT(top(), IsColor(0xFF0000));
    near.Enabled = false;
    EXPECT_THAT(top(), IsColor(0x0000FF));
    far.Owner().Destroy();
    EXPECT_THAT(top(), IsColor(Blank));
}

TEST_P(SceneDrawingTest, ShowsMoversOnTheirWay) {
    FlatCamera();
    Object& parent = Object::Create("Army");
    AddSprite(Quarters(20, 20), {}, parent);
    parent.MoveTo({100, 0, 0});
    // A quarter of the way is 25, less half the sprite's width: 960 + 25 - 10. The child has no
    // move of its own and follows its parent.
    EXPECT_EQ(Inked(DrawnScene(0.25f)).x, 975);
    RunFrames(1);
    EXPECT_EQ(Inked(DrawnScene(0.25f)).x, 1050);
}

TEST_P(SceneDrawingTest, TheGroundLiesWhereTheCameraSaysAndMenStandUprightOnIt) {
    const Camera& camera = BattleCamera();
    auto& man = AddSprite(Quarters(40, 40), {300, 0, 0});
    // 40 units at 2.25 make 90 both ways, so the camera's tilt does not shorten the man.
    EXPECT_THAT(Inked(DrawnScene()), IsBox(Rect{1590, 449, 90, 90}, 1));
    man.Owner().SetPosition({0, 0, -900}); // behind the camera
    EXPECT_EQ(Inked(DrawnScene()), Rect{});

    auto& ground = Object::Create("Ground").AddComponent<Ground>();
    ground.Tile = Picture::FromBitmap(Quarters(200, 200));
    ground.NearEdge = -200;
    ground.NearTint = Palette::Black;
    const Bitmap frame = DrawnScene();
    const auto at = [&](float x, float z) {
        const Vec2 point = camera.WorldToCanvas({x, 0, z});
        return frame.At(point.x, point.y);
    };
    // The tint fades evenly from the near edge at -200 to the far one at 200: z 150 keeps 350 /
    // 400 of 255, which is 0xDF, and z -150 keeps an eighth, 0x20. The picture repeats every 200
    // across, with x 0 in the middle of a tile.
    EXPECT_THAT(at(-50, 150), IsColor(0xDF0000));
    EXPECT_THAT(at(250, 150), IsColor(0x00DF00));
    EXPECT_THAT(at(-250, -150), IsColor(0x000020));
    EXPECT_THAT(at(0, 205), IsColor(Blank));
    EXPECT_THAT(at(0, -205), IsColor(Blank));
}

} // namespace
