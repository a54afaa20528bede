/*
 * Checks the content of the built-in pack against the source list and against samples with known
 * values. Each test gets its own fixture and so opens the pack anew, finds entries by name and
 * decodes their bytes into pictures or sounds. A missing entry, a wrong size or an empty result
 * therefore shows up here under its name.
 */
#include "core/pack/ModPicture.h"
#include "core/pack/Pack.h"
#include "engine/Strings.h"
#include "engine/draw/Bitmap.h"
#include "engine/sound/SoundClip.h"
#include "tests/rules/Support.h"

using namespace testing;

namespace {

class BuiltInPack : public Test {
protected:
    const Pack pack = Pack::Open(Pack::BuiltInPath());
};

} // namespace

TEST_F(BuiltInPack, HoldsEveryListedPictureAndNoneIsBlank) {
    int pictures = 0;
    // The list comes from the source tree, not from the pack, so a picture left out of the pack is
    // noticed. Lines with # and the heading line name no picture.
    for (const std::string& line : SplitTrimmed(Files::Read(SourcePath("content/pictures.tsv")).value(), '\n')) {
        if (line.starts_with('#') || line.starts_with("path\t")) continue;
        const std::string name = Split(line, '\t')[0];
        const auto entry = pack.FindPicture(name);
        // This must end the test on failure, because the entry is dereferenced next.
        ASSERT_TRUE(entry) << name;
        const Bitmap bitmap = Bitmap::Decode(entry->readFile());
        // One byte other than zero among all colour and alpha values is enough to count as not
        // blank.
        EXPECT_TRUE(std::ranges::any_of(bitmap.rgba, std::identity())) << name;
        ++pictures;
    }
    // Without a lower bound, an empty list would pass, since the loop would check nothing.
    EXPECT_GT(pictures, 900);
}

// Units are the size used for layout and may differ from the pixels in the file: ui/panel@2 keeps
// the 112 units of ui/panel but has 224 pixels each way.
TEST_F(BuiltInPack, PicturesHaveTheirUnitsAnchorsAndPixels) {
    const struct {
        const char* name;
        Vec2 units, anchor, pixels;
    } cases[] = {
        {"ui/panel", {112, 112}, {56, 56}, {112, 112}},
        {"ui/panel@2", {112, 112}, {56, 56}, {224, 224}},
        {"scenes/start-menu", {2400, 1080}, {1200, 540}, {2400, 1080}},
        {"Shape/Map/CHINAMAP", {2048, 1536}, {1024, 768}, {4096, 3072}},
        {"Shape/Map/Flags/101", {25, 27}, {2, 2}, {50, 54}},            // the foot of the pole
        {"Shape/Effects/fire/1", {130, 150}, {65, 15}, {260, 300}},     // on the ground
        {"Shape/Effects/sword-00/1", {108, 384}, {54, 205}, {90, 320}}, // turned upwards, enlarged, lifted
        {"Shape/WarScene/Grass/Background", {1280, 288}, {640, 0}, {2880, 648}},
        {"Shape/WarScene/Grass/Floor", {1100, 400}, {550, 200}, {4400, 800}},
    };
    for (const auto& [name, units, anchor, pixels] : cases) {
        const PictureEntry entry = pack.FindPicture(name).value();
        EXPECT_EQ(entry.size, units) << name;
        EXPECT_EQ(entry.anchor, anchor) << name;
        EXPECT_EQ(ModPicture::PngSize(entry.readFile()), pixels) << name;
    }
    EXPECT_THAT(Split(pack.ReadText("pictures").value(), '\n'),
                AllOf(Contains("ui/message\t72 40 44 40"), Not(Contains(StartsWith("ui/seal-chu")))));
}

TEST_F(BuiltInPack, IconsAreWhiteForTemplatesAndColouredForTables) {
    // Finds the first fully opaque pixel, four bytes at a time, since half transparent edges could
    // mislead. The result is packed as 0xRRGGBB. A picture without such a pixel makes at() throw
    // instead of running past the end.
    const auto solidColour = [&](const char* name) {
        const auto rgba = Bitmap::Decode(pack.FindPicture(name)->readFile()).rgba;
        size_t at = 0;
        while (rgba.at(at + 3) != 255) at += 4;
        return rgba[at] << 16 | rgba[at + 1] << 8 | rgba[at + 2];
    };
    EXPECT_EQ(solidColour("icon/coins"), 0xFFFFFF);
    EXPECT_EQ(solidColour("icon/plus@2"), 0xFFFFFF);
    EXPECT_EQ(solidColour("Shape/Icon/fang"), 0xC89F5E);
}

TEST_F(BuiltInPack, HoldsTheEffectsThatTheCodeNames) {
    // Decoding the clip and asking for its length catches a file that is present but holds next to
    // no sound.
    for (const std::string name : {"ACCEPT", "CHARGE-00", "HIT01", "VICTORY", "BG04A", "poem"})
        EXPECT_GT(SoundClip::Decode(pack.ReadBytes("Sound/" + name).value()).Seconds(), 0.1) << name;
}
