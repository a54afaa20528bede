/*
 * Checks what scripts get from ResourcesManager.Load and that drawing into a loaded picture leaves
 * the game's own unchanged. Both tests open the built-in pack first, since the names are looked up
 * there.
 */
#include "core/pack/Pack.h"
#include "core/script/Convert.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/engine/Frames.h"

namespace {

PicturePtr PictureOf(const std::string& source, const Values& arguments = {}) {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    // at(0) throws if the script returns nothing, so its source must end with a return.
    return FromValue<PicturePtr>(runtime.Compile("test.lua", source, runtime.Globals()).Call(arguments).at(0));
}

} // namespace

TEST(ScriptPictures, AndTablesAreAllThatLoadAnswers) {
    Pack::OpenBuiltIn();
    EXPECT_EQ(PictureOf("return ResourcesManager.Load('Shape/Map/City01')")->Name(), "Shape/Map/City01");
    EXPECT_THAT(Evaluate("return ResourcesManager.Load('Config/dm02/Magic')"), testing::HasSubstr("<root>"));
    // Whether the name is unknown or of another kind, the script gets nil and exactly one error
    // naming it is logged.
    const char* others[] = {"Version", "pictures", "Sound/ACCEPT", "Shape/Nothing"};
    for (const char* name : others) {
        EXPECT_EQ(Evaluate("return ResourcesManager.Load(...)", {Value(name)}), "nil") << name;
        EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr(name)));
    }
}

TEST(ScriptPictures, AreDrawnIntoWhileTheGamesOwnStayAsTheyAre) {
    Pack::OpenBuiltIn();
    const PicturePtr own = Picture::Find("Shape/Map/City01"),
                     red = Picture::FromBitmap(Bitmap(3, 2, Color::Hex(0xFF0000)));
    const Vec2 middle = own->Size() * 0.5f;
    const Color before = own->ColorAt(middle);
    // The dots are cut to one value here because another argument follows, so the red picture is
    // the source. It is stretched over the loaded one, which keeps its size and turns red at
    // corner and centre, while the picture found earlier must keep its colour.
    const PicturePtr drawn = PictureOf(R"(local picture = ResourcesManager.Load("Shape/Map/City01")
        Utility.ScaleTexture(..., picture)
        return picture)",
                                       {ToValue(red)});
    EXPECT_EQ(drawn->Size(), own->Size());
    for (Vec2 point : {Vec2{0, 0}, middle}) EXPECT_THAT(drawn->ColorAt(point), IsColor(0xFF0000));
    EXPECT_EQ(own->ColorAt(middle), before);
}
