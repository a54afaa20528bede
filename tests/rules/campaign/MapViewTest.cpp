/*
 * Checks the campaign map, from the limits of its camera and the places and names on it to the
 * land painted between them. The MapViews tests build live objects, let time pass and read
 * positions or pixels of a drawn frame. The tests of painters and surveys need no window: a
 * LandSurvey tells which place holds a spot, Holders give the inks, FindWater finds what stays
 * clear, and all three must be set before Paint or Titles is called. Where a map picture matters,
 * a test draws it and lays it over the resources before it is looked up.
 */
#include "campaign/map/MapView.h"
#include "campaign/map/ArmyMarker.h"
#include "campaign/map/Landscape.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/map/RealmLand.h"
#include "engine/Resources.h"
#include "engine/Workers.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/Window.h"
#include "engine/view/Text.h"
#include "tests/rules/engine/Frames.h"
#include "tests/rules/ui/Player.h"
#include "ui/toolkit/InputManager.h"
#include "world/ArmyInfo.h"

#include <thread>

namespace {

class MapViews : public Player {
protected:
    // The camera below is built by its member initializer, which runs before this body, so it
    // exists when it is handed over.
    MapViews() { InputManager::Instance().SetSceneCamera(camera); }

    Camera& camera = Object::Create("Camera", Object::Create("Scene Root")).AddComponent<Camera>();
};

} // namespace

// The map lies around the origin and the mouse pushes the camera as far as it can go. Half of 2048
// is 1024, and half the view at size 480 is 480 * 16 / 9, about 853, so the camera stops at x 171;
// upwards it stops at 768 - 480 = 288. A map of 200 by 100 is smaller than the view, which then
// stays at the centre.
TEST_F(MapViews, TheViewStaysOnTheMapOrAroundASmallOne) {
    const struct {
        int width, height;
        float zoom, size;
        Vec3 corner;
    } cases[] = {{2048, 1536, 10, 480, {1024 - 480 * 16 / 9.0f, 288}},
                 {2048, 1536, -10, 150, {1024 - 150 * 16 / 9.0f, 618}},
                 {2048, 900, 10, 345, {1024 - 345 * 16 / 9.0f, 105}},
                 {200, 100, 10, 150, {}}};
    for (const auto& [width, height, zoom, size, corner] : cases) {
        auto mod = std::make_shared<MemoryResources>();
        mod->AddPicture("Shape/MAP/CHINAMAP", Vec2(width, height), "");
        Resources::SetOverlay(mod);
        MapCameraControl& control = MapCameraControl::Instance();
        control.Initialize();
        control.OnZoom(zoom);
        control.OnMouseMove({9999, 9999});
        EXPECT_EQ(camera.HalfHeight, size);
        EXPECT_LT((camera.Owner().Position() - corner).Length(), 0.01f) << width << " by " << height;
    }
}

TEST_F(MapViews, PlacesAreFoundByPictureAndNameAlsoWithoutAMap) {
    MapView& view = MapView::Build(nullptr, {400, 300});
    view.SetPlace(0, {.name = "函谷关", .position = {100, 100}, .level = 1, .flag = 12345});
    view.SetPlace(1, {.name = "隐", .position = {200, 100}, .isHidden = true});
    Play();
    Window::Open({.withoutDisplay = true});
    DrawScene(Window::Begin(), 1);
    Window::Close();
    // One point lies on the picture and the next on the name at its side of the place. Farther
    // along the name's row there is nothing, and a hidden place is not found at all.
    EXPECT_EQ(view.PlaceAt({100, 80}), 0u);
    EXPECT_EQ(view.PlaceAt({112, 113}), 0u);
    EXPECT_EQ(view.PlaceAt({150, 113}), std::nullopt);
    EXPECT_EQ(view.PlaceAt({200, 95}), std::nullopt);
}

TEST_F(MapViews, NamesOfArmiesBesideEachOtherCanBeRead) {
    MapView& view = MapView::Build(nullptr, {400, 300});
    view.SetPlace(0, {.name = "武关", .position = {100, 100}, .level = 1});
    std::vector<Ref<Object>> plates;
    for (const char* name : {"白起部", "魏冉部", "司马错部"}) {
        plates.push_back(view.AddPlate());
        Ref(plates.back()->Get<Text>())->SetText(name);
    }
    Play();
    float x = 98;
    // The armies stand at x 100, 102 and 104, almost on top of the place and of each other.
    // PutPlate has to move the plates apart, so the checks use the position a plate really got.
    for (const Ref<Object>& plate : plates) view.PutPlate(*plate, {x += 2, 101});
    for (const Ref<Object>& plate : plates) {
        const Vec2 middle = plate->Position().XY();
        EXPECT_EQ(view.NameAt(middle), std::nullopt);
        // The middle of a plate must lie on that plate and on none of the others, or one name
        // would cover another.
        for (const Ref<Object>& other : plates) EXPECT_EQ(MapView::IsOnPlate(*other, middle), other == plate);
    }
}

TEST_F(MapViews, TheNameOfAnArmyStandsThereAtOnceAndThenGlidesWithIt) {
    MapView& view = MapView::Build(nullptr, {400, 300});
    const auto army = std::make_shared<ArmyInfo>();
    army->Major = "白起";
    army->Position = {100, 100};
    ArmyMarker& marker = ArmyMarker::Build(view, army);
    marker.ShowName(view, false);
    const Object& name = *Ref(view.Owner().Child("WorldMapCityName"))->Children().back();
    // Halfway between two steps the name is already in its place; otherwise it would glide in from
    // wherever it was created.
    EXPECT_EQ(name.DrawnPosition(0.5f), name.Position());
    Play();
    army->Position.x += 4;
    marker.ShowName(view, false);
    // Drawn halfway between the last step at 100 and the new one at 104.
    EXPECT_EQ(name.DrawnPosition(0.5f).x, 102);
    EXPECT_EQ(name.Position().x, 104);
}

TEST_F(MapViews, LandIsBackAtOnceWhenTheMapOpensAgain) {
    OpenWindow(Window::Drawing::Software, 1920, 1080);
    // Builds a land, waits, reads one pixel and takes the land away again. The first call gives
    // the painting 2 seconds, the second a mere tenth, so an equal colour means that the finished
    // land was still at hand.
    const auto seenAfter = [this](float seconds) {
        RealmLand& land = Object::Create("Land").AddComponent<RealmLand>();
        land.MapSize = {400, 300};
        land.Places = {{.position = {100, 150}, .owner = Color::Hex(0xE00000)}};
        PlaySeconds(seconds);
        const Color seen = DrawFrame([&](Canvas& canvas) { land.Draw(canvas); }).At(60, 60);
        land.Owner().Destroy();
        PlaySeconds(1);
        return seen;
    };
    const Color first = seenAfter(2), again = seenAfter(0.1f);
    // Without this the two colours would also agree if both were blank.
    EXPECT_GT(first.r, 0.1f);
    EXPECT_EQ(again, first);
    Window::Close();
}

TEST_F(MapViews, LandHasTheColourOfWhoeverHoldsTheNearestPlace) {
    constexpr std::uint32_t Red = 0xE00000, Blue = 0x0000E0;
    RealmLand& land = Object::Create("Land").AddComponent<RealmLand>();
    land.MapSize = {400, 300};
    // The hidden place lies 20 from the point (240, 150) read below and the visible one at 300
    // lies 60 away. The point must nevertheless take the colour of the farther one.
    land.Places = {{.position = {100, 150}}, {.position = {300, 150}}, {.position = {220, 150}, .isHidden = true}};
    OpenWindow(Window::Drawing::Software, 1920, 1080);
    // The 2 seconds let a change of owners be painted and shown before the pixel is read.
    const auto landAt = [&](Vec2 point) {
        PlaySeconds(2);
        return DrawFrame([&](Canvas& canvas) { land.Draw(canvas); }).At(int(point.x), int(point.y));
    };
    EXPECT_THAT(landAt({60, 60}), IsColor(Blank)) << "nobody's";

    land.Places[0].owner = Color::Hex(Red);
    land.Places[1].owner = Color::Hex(Blue);
    const Color ofRed = landAt({60, 60}), ofBlue = landAt({240, 150});
    EXPECT_GT(ofRed.r, ofRed.b + 0.1f);
    EXPECT_GT(ofBlue.b, ofBlue.r + 0.1f) << "a hidden place holds nothing";

    land.Places[0].owner = Color::Hex(Blue);
    const Color ofOthers = landAt({60, 60});
    EXPECT_THAT(ofOthers, IsColor(0x0D0940)) << "it has changed hands";
    land.Own = Color::Hex(Blue);
    EXPECT_GT(landAt({60, 60}).b, ofOthers.b + 0.1f) << "the player's own is the clearest";

    land.Places.clear();
    EXPECT_THAT(landAt({60, 60}), IsColor(Blank)) << "there is no place left";
    Window::Close();
}

TEST_F(MapViews, TheBorderBetweenEnemiesIsARedLine) {
    const Color green = Color::Hex(0x00A000), blue = Color::Hex(0x0000E0), grey = Color::Hex(0x808080);
    RealmLand& land = Object::Create("Land").AddComponent<RealmLand>();
    land.MapSize = {400, 300};
    land.Places = {{{100, 80}, green}, {{300, 80}, blue}, {{200, 280}, grey}};
    OpenWindow(Window::Drawing::Software, 1920, 1080);
    // Counts the rows with at least one red pixel. The break keeps a row from counting twice,
    // however thick the line is.
    const auto redRows = [&] {
        PlaySeconds(2);
        const auto frame = DrawFrame([&](Canvas& canvas) { land.Draw(canvas); });
        int rows = 0;
        for (int y = 0; y < 300; ++y)
            for (int x = 0; x < 400; ++x)
                if (const Color pixel = frame.At(x, y); pixel.r > 0.6f && pixel.g < 0.3f) {
                    ++rows;
                    break;
                }
        return rows;
    };
    EXPECT_EQ(redRows(), 0);
    // Green and blue meet at x 200, from the top down to about y 155, where grey becomes the
    // nearest. That gives some 155 red rows. The borders with grey run on down to about y 255, so
    // if they were red as well, the count would pass 240.
    land.Wars = {{blue, green}};
    const int rows = redRows();
    EXPECT_GT(rows, 100);
    EXPECT_LT(rows, 240) << "grey fights nobody";
    land.Wars.clear();
    EXPECT_EQ(redRows(), 0) << "peace";
    Window::Close();
}

TEST_F(MapViews, FieldsLeaveRoadsPlacesAndWaterClearAndABridgeCrossesTheRiver) {
    // The river crosses the road at x 380 to 400. The strips for the road and for the name under
    // the first place are the areas in which nothing may stand.
    const Rect river{380, 0, 20, 600}, road{200, 297, 400, 6}, names{170, 270, 60, 46};
    Bitmap ground(800, 600, Color::Hex(0xE0CCA0));
    // The second patch has the colour of water and lies across the road too, but it is a small
    // spot and no river, so it must not get a bridge.
    for (const Rect& blue : {river, Rect{480, 285, 24, 30}}) // and a mountain's shade
        for (int y = int(blue.y); y < blue.y + blue.height; ++y)
            for (int x = int(blue.x); x < blue.x + blue.width; ++x) ground.Set(x, y, Color::Hex(0x6090C0));
    auto mod = std::make_shared<MemoryResources>();
    mod->AddPicture("sea", {800, 600}, ground.EncodePng());
    // A picture with a size and no content, enough to be chosen and laid out for the place whose
    // land is called desert.
    mod->AddPicture("map/land/desert-wood-1", {40, 22}, "");
    Resources::SetOverlay(mod);
    Landscape landscape({.size = {800, 600},
                         .places = {{{200, 300}, "", 4}, {{600, 300}, "desert", 1}, {LandSurvey::Nowhere}},
                         .roads = {{{200, 300}, {600, 300}}}});
    landscape.LayOut(Picture::Find("sea").get());

    // Built from the two places that have a position, to tell independently who holds a spot.
    // Pixels are divided by SpotPixels because the survey is coarser than the map.
    const LandSurvey survey({{200, 300}, {600, 300}}, {800, 600});
    const auto holderAt = [&](Vec2 at) {
        return survey.Row(int(at.y) / LandSurvey::SpotPixels)[int(at.x) / LandSurvey::SpotPixels].place[0];
    };
    int fields = 0, suburbs = 0, desertWoods = 0;
    const auto meets = [](Rect one, Rect other) {
        const Rect shared = Overlap(one, other);
        return shared.width > 0 && shared.height > 0;
    };
    for (const auto& [picture, box, isMirrored] : landscape.Things()) {
        fields += picture->Name().starts_with("map/land/field");
        suburbs += picture->Name().starts_with("map/land/suburb");
        desertWoods += picture->Name() == "map/land/desert-wood-1";
        EXPECT_FALSE(meets(box, river)) << picture->Name() << box.x << " " << box.y;
        EXPECT_FALSE(meets(box, road) || meets(box, names)) << box.x << " " << box.y;
        // Two opposite corners, each 2 pixels inside the box, must belong to the same place.
        EXPECT_EQ(holderAt({box.x + 2, box.y + 2}), holderAt({box.x + box.width - 2, box.y + box.height - 2}))
            << "across a border, at " << box.x << " " << box.y;
    }
    EXPECT_GT(fields, 10) << "around the capital";
    EXPECT_EQ(suburbs, 4) << "as many as its level";
    EXPECT_GT(desertWoods, 10) << "a land with woods of its own";

    OpenWindow(Window::Drawing::Software, 1920, 1080);
    const auto frame = DrawFrame([&](Canvas& canvas) { landscape.Bridges().Draw(canvas); });
    // The bridge shows at x 390, in the middle of the river. At 300 there is plain road and at 492
    // the middle of the shade, and both stay blank.
    EXPECT_NE(frame.At(390, 300), frame.At(300, 300));
    for (int dry : {300, 492}) EXPECT_THAT(frame.At(dry, 300), IsColor(Blank)) << dry;
    Window::Close();
    Resources::SetOverlay(nullptr);
}

// One realm holds all five places, but the sea from x 400 to 800 cuts its land in two. The single
// title has to fit on the western part with its whole width; in the middle of everything, near x
// 600, it would stand in the water.
TEST(LandPainters, ARealmsNameStandsOnTheLargestPartOfItsLand) {
    constexpr int Shore = 400, FarShore = 800;
    Bitmap ground(1200, 600, Color::Hex(0xD8C090));
    for (int y = 0; y < ground.height; ++y)
        for (int x = Shore; x < FarShore; ++x) ground.Set(x, y, Color::Hex(0x6090C0));
    auto mod = std::make_shared<MemoryResources>();
    mod->AddPicture("sea", {1200, 600}, ground.EncodePng());
    Resources::SetOverlay(mod);
    LandPainter painter;
    const std::vector<Vec2> places{{100, 100}, {100, 500}, {350, 300}, {850, 300}, {900, 500}};
    painter.Survey = std::make_shared<LandSurvey>(places, Vec2{1200, 600});
    painter.Holders.resize(places.size(), {LandPainter::ToInk(Palette::Cinnabar)});
    painter.FindWater(Picture::Find("sea").get());
    const auto titles = painter.Titles();
    // Put back before the assertions, because a failing ASSERT leaves the test at once.
    Resources::SetOverlay(nullptr);
    ASSERT_EQ(titles.size(), 1u);
    EXPECT_GT(titles[0].middle.x, titles[0].size / 2);
    EXPECT_LT(titles[0].middle.x + titles[0].size / 2, Shore + 10);
}

TEST(LandPainters, NoWorkerTakesAPackedLandFromTheGraphicsCard) {
    const auto land = std::make_shared<PaintedLand>();
    land->painter.Survey = std::make_shared<LandSurvey>(std::vector<Vec2>{{50, 50}}, Vec2{100, 100});
    std::thread::id taker;
    // The texture is null but has a deleter, which notes the thread that lets go of it.
    land->sheet.Texture = {nullptr, [&](std::nullptr_t) { taker = std::this_thread::get_id(); }};
    PackLand(land);
    Workers::WaitForAll();
    // An id that was never set belongs to no thread, so the test also fails if the texture is not
    // released at all.
    EXPECT_EQ(taker, std::this_thread::get_id());
}

TEST(LandPainters, ANewOwnerChangesNothingBeyondWhatIsPaintedAnew) {
    const std::vector<Vec2> places{{90, 300}, {240, 120}, {260, 420}, {420, 280}, {610, 90}, {640, 500}, {760, 300}};
    const Pixel dark = LandPainter::ToInk(Palette::Ink0), light = LandPainter::ToInk(Palette::Cinnabar);
    LandPainter painter;
    painter.Survey = std::make_shared<LandSurvey>(places, Vec2{800, 600});
    painter.FindWater(nullptr);
    painter.Holders.assign(places.size(), {dark});
    // For one place after another, the sheet is painted with the old owner, the owner is changed,
    // and just the box around the place is painted anew and pasted in. The result must equal a
    // complete new painting, pixel by pixel. A box that is too small would leave old ink at its
    // rim.
    for (size_t place = 0; place < places.size(); ++place) {
        Sheet patched = painter.Paint(painter.Whole());
        painter.Holders[place].color = light;
        const PixelBox box = painter.Around(place);
        patched.Paste(painter.Paint(box), box.left, box.top);
        const Sheet whole = painter.Paint(painter.Whole());
        EXPECT_TRUE(std::equal(whole.Row(0), whole.Row(whole.Height()), patched.Row(0))) << place;
        // The owner is put back, so that the next place again starts from a map in one ink.
        painter.Holders[place].color = dark;
    }
}

// Whether or not a bold line, as around a chosen realm, runs there.
TEST(LandPainters, NobodysLandHasASoftEdgeAndIsClearWithin) {
    const std::vector<Vec2> places{{100, 200}, {300, 200}};
    const Pixel realm = LandPainter::ToInk(Palette::Cinnabar);
    LandPainter painter;
    painter.Survey = std::make_shared<LandSurvey>(places, Vec2{400, 400});
    // The second place has no holder, so the realm's land should end near x 200, halfway between
    // the two.
    painter.Holders = {{realm}, {}};
    painter.FindWater(nullptr);
    for (const bool isBold : {false, true}) {
        if (isBold) painter.BoldBorders = {LandPainter::BorderOf(realm, 0)};
        const Sheet sheet = painter.Paint(painter.Whole());
        int softRows = 0;
        for (int y = 0; y < sheet.Height(); ++y) {
            const auto alphaAt = [&](int x) { return int(sheet.Row(y)[x] >> 24); };
            // Walks from the right over the clear pixels to the last painted one of the row. The
            // alpha is the top byte of a pixel.
            int edge = sheet.Width() - 1;
            while (edge > 0 && alphaAt(edge) == 0) --edge;
            ASSERT_LT(edge, 250) << "painted within, in row " << y;
            // Soft means that the outermost pixel has less than three quarters of the alpha found
            // two pixels further in: beside 100, an alpha of 60 counts and one of 80 does not.
            softRows += alphaAt(edge) < alphaAt(edge - 2) * 3 / 4;
        }
        EXPECT_GT(softRows, sheet.Height() / 2) << isBold;
    }
}

// River and desert have the very same colour, so colour alone cannot decide. The band 14 pixels
// wide must stay clear at x 207, while the wide stretch from 400 on is painted like the ordinary
// ground on both sides of the river.
TEST(LandPainters, AMuddyRiverStaysClearAndADesertDoesNot) {
    constexpr int River = 200, RiverWidth = 14, Desert = 400;
    Bitmap ground(600, 300, Color::Hex(0xE6D5AE));
    for (int y = 0; y < ground.height; ++y)
        for (int x = River; x < ground.width; ++x)
            if (x < River + RiverWidth || x >= Desert) ground.Set(x, y, Color::Hex(0xD2B36A));
    auto mod = std::make_shared<MemoryResources>();
    mod->AddPicture("sand", {600, 300}, ground.EncodePng());
    Resources::SetOverlay(mod);
    LandPainter painter;
    painter.Survey = std::make_shared<LandSurvey>(std::vector<Vec2>{{300, 150}}, Vec2{600, 300});
    painter.Holders.push_back({LandPainter::ToInk(Palette::Cinnabar)});
    painter.FindWater(Picture::Find("sand").get());
    const Sheet sheet = painter.Paint(painter.Whole());
    Resources::SetOverlay(nullptr);
    const auto isClear = [&](int x) { return sheet.Row(150)[x] == 0; };
    EXPECT_TRUE(isClear(River + RiverWidth / 2));
    for (const int x : {River - 20, River + RiverWidth + 20, Desert + 100}) EXPECT_FALSE(isClear(x)) << x;
}

// Else islands of one place's land would lie beyond the border, with a border of their own.
TEST(LandSurveys, EachPlaceHoldsOnePieceOfLand) {
    std::vector<Vec2> places;
    // Scattered without chance, so that every run sees the same places: number 1 lies at 919 + 50
    // = 969 and 729 + 50 = 779. The 50 keeps them off the edge.
    for (int i = 0; i < 70; ++i) places.push_back({float(i * 7919 % 1400 + 50), float(i * 104729 % 1000 + 50)});
    const LandSurvey survey(places, {1500, 1100});
    const PixelBox whole{0, 0, survey.Width(), survey.Height()};
    std::vector<bool> isSeen(size_t(whole.right) * whole.bottom);
    std::vector<int> pieces(places.size());
    // Each spot not yet seen begins a new piece for its owner, and the search below then marks all
    // that hangs together with it.
    for (size_t first = 0; first < isSeen.size(); ++first) {
        if (isSeen[first]) continue;
        const int owner = survey.Row(0)[first].place[0];
        ++pieces[owner];
        isSeen[first] = true;
        std::vector<int> reached{int(first)};
        for (size_t i = 0; i < reached.size(); ++i) { // it grows meanwhile
            const int x = reached[i] % whole.right, y = reached[i] / whole.right;
            // The eight spots around count as neighbours, diagonal ones included; Within cuts the
            // box off at the edge of the survey.
            const PixelBox around = PixelBox{x - 1, y - 1, x + 2, y + 2}.Within(whole);
            for (int row = around.top; row < around.bottom; ++row)
                for (int column = around.left; column < around.right; ++column) {
                    const int next = row * whole.right + column;
                    if (isSeen[next] || survey.Row(row)[column].place[0] != owner) continue;
                    // Marked when it is added, not when it is visited, so no spot enters the list
                    // twice.
                    isSeen[next] = true;
                    reached.push_back(next);
                }
        }
    }
    // A count of 2 would mean an island, and 0 a place without any land.
    EXPECT_EQ(pieces, std::vector<int>(places.size(), 1));
}
