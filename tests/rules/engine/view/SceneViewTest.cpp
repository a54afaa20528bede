/*
 * Checks views that stand in the scene instead of on the screen: where the camera puts them, how
 * they sort among sprites, and which of them gets a tap. Marks are built from a template beneath
 * the map object and record their colour when tapped. Seen draws the scene and then the screen's
 * views, so both kinds appear in one picture.
 */
#include "engine/view/SceneView.h"

#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Button.h"
#include "tests/rules/engine/view/ViewFixture.h"

namespace {

// A map of 400 by 200 whose data count y downwards, at two canvas units to one of its own. Its point (300, 50) lies at
// (1160, 440) on the canvas.
class ViewInScene : public ViewFixture {
protected:
    // With a half height of 270 the canvas shows 540 units on 1080, two to one. Map point (300,
    // 50) is (100, 50) in the world, hence 960 + 200 and 540 - 100. The button's scale of -1
    // undoes the map's flip.
    ViewInScene() {
        camera.HalfHeight = 270;
        map.SetPosition({-200, 100});
        map.Scale = {1, -1, 1};
        AddText("Views/Marks", R"(<View space="small">
            <Button name="mark" color="#ff0000" x="300" y="50" width="40" height="20" scale="1 -1">
              <Image color="#00ff00" top="0" height="5"/>
            </Button></View>)");
    }

    Button& AddMark(Color color, float z) {
        // Every mark gets a view of its own, because depth and sorting order belong to the view.
        Object& view = *Template::Build("Views/Marks", map);
        view.SetPosition({0, 0, z});
        Button& mark = *view.Child("mark")->Get<Button>();
        mark.Tint = color;
        mark.OnClick = [this, color] { tapped.push_back(color); };
        return mark;
    }

    static Bitmap Seen() {
        return DrawFrame([](Canvas& canvas) {
            DrawScene(canvas, 1);
            Views::Draw(canvas, 1);
        });
    }

    static constexpr Vec2 OnMark{1160, 440};
    Camera& camera = Object::Create("camera").AddComponent<Camera>();
    Object& map = Object::Create("map");
    std::vector<Color> tapped;
};

} // namespace

TEST_F(ViewInScene, StandsUprightOnTheMapAndFollowsTheCamera) {
    const Button& mark = AddMark(Red, 0);
    EXPECT_THAT(Inked(Seen()), IsBox(Rect{1120, 420, 80, 40}, 1));
    EXPECT_THAT(Seen().At(1160, 424), IsColor(0x00FF00));

    // Now four canvas units go to one of the map's, and the camera looks straight at the mark, so
    // 40 by 20 becomes 160 by 80 around the middle. The old place no longer hits it; (885, 575) is
    // just inside its corner.
    camera.HalfHeight = 135;
    camera.Owner().SetPosition({100, 50});
    EXPECT_THAT(Inked(Seen()), IsBox(Rect{880, 500, 160, 80}, 1));
    EXPECT_THAT(mark.Area().OnCanvas(), IsBox(Rect{880, 500, 160, 80}, 0.01f));
    TapAt(OnMark);
    TapAt({885, 575});
    EXPECT_EQ(tapped.size(), 1u);

    camera.Layers = 2;
    EXPECT_EQ(Inked(Seen()), Rect{});
    TapAt(Middle);
    EXPECT_EQ(tapped.size(), 1u) << "what no camera sees takes no taps";
}

TEST_F(ViewInScene, IsSortedAmongSpritesAndLiesBeneathTheScreen) {
    // The smaller z lies in front, although the blue mark was added later.
    AddMark(Red, -1);
    const Button& far = AddMark(Blue, 1);
    EXPECT_THAT(Seen().At(1160, 440), IsColor(0xFF0000));
    TapAt(OnMark);

    Object& flag = Object::Create("flag", map);
    flag.SetPosition({300, 50, -2});
    flag.AddComponent<SpriteRenderer>().Sprite = Picture::FromBitmap(Bitmap(8, 8, Palette::White), {0.5f, 0.5f});
    EXPECT_THAT(Seen().At(1160, 440), IsColor(0xFFFFFF));

    // The sorting order goes before depth: the blue mark now covers even the flag at z -2 and
    // takes the tap.
    far.Owner().Parent()->Get<SceneView>()->SortingOrder = 1;
    EXPECT_THAT(Seen().At(1160, 440), IsColor(0x0000FF));
    TapAt(OnMark);

    // The solid view takes the third tap, which is why only two colours are recorded.
    Show(R"(<View order="hud" solid="true"><Image color="#00ff00"/></View>)");
    EXPECT_THAT(Seen().At(1160, 440), IsColor(0x00FF00));
    TapAt(OnMark);
    EXPECT_EQ(tapped, (std::vector{Red, Blue}));
}

TEST_F(ViewInScene, IsDrawnOnceWhereverItIsMoved) {
    Object& view = *AddMark(Red, 0).Owner().Parent();
    view.SetParent(Views::Root());
    // Beneath the root the view counts in small units of 2.25: 960 + 675 - 45 = 1590. Had it
    // stayed in the scene too, the inked box would be larger.
    EXPECT_THAT(Inked(Seen()), IsBox(Rect{1590, 405, 90, 45}, 1));
    view.SetParent(map);
    EXPECT_THAT(Inked(Seen()), IsBox(Rect{1120, 420, 80, 40}, 1));
}
