/*
 * Checks the readers and writers of the single formats: the encrypted container, AES, SHP pictures
 * and UPK folders. Most tests write something, read it back, and then change a few bytes to see
 * that the reader throws DamagedData instead of giving wrong contents. Decrypt is the exception
 * and returns what it can still read. The last test hands randomly spoilt samples to several
 * readers, including the one for whole packs.
 */
#include "core/Hash.h"
#include "core/pack/AES.h"
#include "core/pack/AssetArchive.h"
#include "core/pack/Encryption.h"
#include "core/pack/ShpReader.h"
#include "core/pack/UPKFolder.h"
#include "tests/rules/Support.h"
#include "tests/rules/core/pack/Samples.h"

#include <fstream>

using namespace std::string_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

Bytes RealTable() {
    return Files::Read(SourcePath("content/Config/dm02/Times1_General.xml")).value();
}

// Writes another size into the header and leaves the rest alone. IOSEncryption undoes itself, so
// the same call opens the 77 header bytes and closes them again. The size takes eight bytes from
// the sixth on.
Bytes ClaimingSize(Bytes container, std::int64_t size) {
    Bytes header = Encryption::IOSEncryption(container.substr(4, 77));
    std::memcpy(&header[5], &size, sizeof size);
    return container.replace(4, 77, Encryption::IOSEncryption(header));
}

std::vector<int> PixelAt(const Bitmap& bitmap, int x, int y) {
    const auto* pixel = &bitmap.rgba[(y * bitmap.width + x) * 4];
    return {pixel, pixel + 4};
}

TEST(Container, HasItsFixedHeaderAndGivesBackWhatItGot) {
    // Noise can hardly be made smaller, while the five megabytes of one letter shrink to almost
    // nothing, so both extremes are tried.
    Bytes noise(300'000, '\0');
    for (char& byte : noise) byte = Random::Looks().Range(0, 256);
    for (const Bytes& contents : {RealTable(), "x"s, noise, Bytes(5 << 20, 'a')}) {
        const Bytes container = Encryption::Encrypt(contents);
        // The first four bytes are the length of the header, 0x4D or 77, lowest byte first.
        EXPECT_EQ(container.substr(0, 4), "\x4D\0\0\0"s);
        EXPECT_EQ(container.substr(63, 5), "\0\x04\0\0\xD5"s);
        EXPECT_TRUE(Encryption::DecryptStrict(container) == contents);
        EXPECT_TRUE(Encryption::Decrypt(container) == contents);
    }
    // Empty contents get no header but a single zero byte. The strict form reads that as empty
    // again, while the lenient one answers even an empty input with the zero byte.
    EXPECT_EQ(Encryption::Encrypt(""), "\0"s);
    EXPECT_EQ(Encryption::Decrypt(""), "\0"s);
    EXPECT_EQ(Encryption::DecryptStrict("\0"s), "");
}

TEST(Container, TheStrictFormTellsDamageAndTheLenientOneGivesWhatIsLeft) {
    const Bytes table = RealTable(), whole = Encryption::Encrypt(table), half = whole.substr(0, whole.size() / 2);
    Bytes altered = whole;
    altered[altered.size() - 40] ^= 1;
    // Besides cut, altered and lengthened data, this tries 50 bytes, which end inside the header,
    // and sizes that are one too small, one too large, negative or enormous.
    for (const Bytes& damaged :
         {half, altered, whole + "more", whole.substr(0, 50), ""s, "\xFF\xFF\xFF\xFF"s,
          ClaimingSize(whole, table.size() - 1), ClaimingSize(whole, table.size() + 1), ClaimingSize(whole, -1),
          ClaimingSize(whole, 200 << 20), ClaimingSize(whole, 1LL << 40)})
        EXPECT_THROW(Encryption::DecryptStrict(damaged), DamagedData);

    // Half of the container still gives more than a quarter of the table, and what it gives is a
    // true beginning of it.
    const Bytes left = Encryption::Decrypt(half);
    EXPECT_GT(left.size(), table.size() / 4);
    EXPECT_TRUE(table.starts_with(left));
}

TEST(Container, ItsStartCanBeReadAlone) {
    const Bytes table = RealTable(), whole = Encryption::Encrypt(table);
    // A thousand bytes of the container are enough for the first 200 of the contents. Too short a
    // piece is damage, but contents shorter than asked for are simply given whole.
    EXPECT_EQ(Encryption::DecryptStart(whole.substr(0, 1000), 200), table.substr(0, 200));
    EXPECT_THROW(Encryption::DecryptStart(whole.substr(0, 100), 5000), DamagedData);
    EXPECT_EQ(Encryption::DecryptStart(Encryption::Encrypt("short"), 200), "short");
}

TEST(AES, PadsToWholeBlocksAndRefusesWhatItCannotDecipher) {
    // Sixteen bytes already fill a block, so the padding adds another and the result has 32. Cut
    // to 31 it no longer consists of whole blocks and is refused.
    const Bytes clear(16, 'q'), cipher = AES::AESEncrypt(clear, " ");
    EXPECT_EQ(cipher.size(), 32u);
    EXPECT_EQ(AES::AESDecrypt(cipher, " "), clear);
    EXPECT_THROW(AES::AESDecrypt(cipher, "other"), DamagedData);
    EXPECT_THROW(AES::AESDecrypt(cipher.substr(0, 31), " "), DamagedData);
    EXPECT_THAT([] { AES::AESEncrypt("", ""); }, testing::ThrowsMessage<DamagedData>("明文不得为空"));
    EXPECT_THAT([&] { AES::AESDecrypt(cipher, ""); }, testing::ThrowsMessage<DamagedData>("密钥不得为空"));
    EXPECT_EQ(Utility::GetMD5Hash("a"), "0cc175b9c0f1b6a831c399e269772661");
}

TEST(Shp, DecodesRunsWithinTheirLines) {
    // Each run is its first column, its number of pixels and their colours. The column counts from
    // the edge and not from the end of the run before: the green pixel lands at 254. A column of
    // 255 ends the line, so nothing is drawn there.
    const ShpReader shp(ShpFile(300, 30, 1,
                                {{1, 2, 0xFFFF, 0xF800, 0, 0, 254, 1, 0x07E0}, // with an empty run
                                 {255, 1, 0x001F},                             // ends the line
                                 {299, 3, 0x001F, 0xFFFF, 0xFFFF},             // reaches over the edge
                                 {}}));
    EXPECT_THAT(PixelAt(shp.Pixels, 0, 0), ElementsAre(0, 0, 0, 0));
    // Colours have 5, 6 and 5 bits, which are shifted up and not stretched: 31 becomes 248 and 63
    // becomes 252.
    EXPECT_THAT(PixelAt(shp.Pixels, 1, 0), ElementsAre(248, 252, 248, 255));
    EXPECT_THAT(PixelAt(shp.Pixels, 2, 0), ElementsAre(248, 0, 0, 255));
    EXPECT_THAT(PixelAt(shp.Pixels, 254, 0), ElementsAre(0, 252, 0, 255));
    EXPECT_THAT(PixelAt(shp.Pixels, 255, 1), ElementsAre(0, 0, 0, 0));
    EXPECT_THAT(PixelAt(shp.Pixels, 299, 2), ElementsAre(0, 0, 248, 255));
    // The two white pixels that reach over the edge must not spill into the line below.
    EXPECT_THAT(PixelAt(shp.Pixels, 0, 3), ElementsAre(0, 0, 0, 0));
    EXPECT_EQ(shp.GetPrivot(), (Vec2{0.1f, 0.75f}));
    EXPECT_EQ(ShpReader(ShpFile(4, 0, 0, {{}})).GetPrivot(), (Vec2{0.5f, 0.5f}));
    EXPECT_THROW(ShpReader(ShpFile(1 << 30, 0, 0, {{}})), DamagedData);
}

TEST(Upk, CarriesATreeWithoutItsMetaFiles) {
    Files::Replace(Scratch("in/脚本/a.lua"), RealTable());
    Files::Replace(Scratch("in/empty"), "");
    Files::Replace(Scratch("in/a.meta"), "x");
    // Unpacking replaces files of the same name and leaves others where they are.
    Files::Replace(Scratch("out/empty"), "old");
    Files::Replace(Scratch("out/other"), "stays");
    UPKFolder::PackFolder(Scratch("in"), Scratch("a.upk"));
    UPKFolder::UnPackFolder(Scratch("a.upk"), Scratch("out"));

    EXPECT_THAT(Files::ListTree(Scratch("out")), ElementsAre("empty", "other", "脚本/a.lua"));
    EXPECT_EQ(Files::Read(Scratch("out/empty")), "");
    EXPECT_TRUE(Files::Read(Scratch("out/脚本/a.lua")) == RealTable());
    // The stored path begins with a slash, which is why its length is 6.
    EXPECT_EQ(Files::Read(Scratch("a.upk"))->substr(0, 26), "\2\0\0\0\0\0\0\0\x37\0\0\0\1\0\0\0\6\0\0\0/empty"s);
}

TEST(Upk, WritesNothingWhenAPathLeavesTheFolder) {
    Files::Replace(Scratch("in/a"), "harmless");
    Files::Replace(Scratch("in/xx/b"), "hostile");
    UPKFolder::PackFolder(Scratch("in"), Scratch("a.upk"));
    Bytes archive = *Files::Read(Scratch("a.upk"));
    // Both names have five characters, so all lengths and positions in the archive still fit, and
    // only the path is wrong.
    Files::Replace(Scratch("a.upk"), archive.replace(archive.find("/xx/b"), 5, "/../b"));

    EXPECT_THROW(UPKFolder::UnPackFolder(Scratch("a.upk"), Scratch("out/deep")), DamagedData);
    // The first file would have been harmless, but all paths are checked before anything is
    // written. The search covers the folder above "deep", where "/../b" would have landed.
    EXPECT_THAT(Files::ListTree(Scratch("out")), IsEmpty());
}

// Worth most under the sanitizers; --gtest_repeat with --gtest_shuffle tries other bytes each time.
TEST(Readers, ReadOrRefuseWhateverTheyAreGiven) {
    // A pack is opened by its path, so the bytes go through a file. The stream is a temporary and
    // is closed before the path is returned.
    const auto onDisk = [](const Bytes& bytes) {
        std::ofstream(Scratch("sample")) << bytes;
        return Scratch("sample");
    };
    const auto readPack = [&](const Bytes& bytes) {
        const Pack pack = Pack::Open(onDisk(bytes));
        if (const auto picture = pack.FindPicture("Shape/Flag")) picture->readFile();
        // The contents are read as well, so that damage in the bodies meets a reader and not only
        // damage in the index.
        for (const std::string& key : pack.Keys()) pack.ReadText(key);
    };
    const struct {
        Bytes sample;
        int rounds;
        std::function<void(const Bytes&)> read;
    } readers[] = {
        {Encryption::Encrypt(RealTable().substr(0, 2000)), 2000, [](auto& bytes) { Encryption::DecryptStrict(bytes); }},
        {AssetArchive{{{"a", Bytes(20, '\1')}, {"b", "text"}}}.ToBytes(), 2000,
         [](auto& bytes) { AssetArchive::FromBytes(bytes).PictureFor("a"); }},
        {ShpFile(8, 1, 1, {{0, 2, 5, 6}, {6, 2, 7, 8}}), 2000, [](auto& bytes) { ShpReader{bytes}; }},
        {Files::Read(SourcePath("tests/rules/core/pack/Golden.pak")).value(), 200, readPack},
    };
    // Without shuffling the seed is fixed, and a failure can be repeated.
    Random random(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1);
    for (const auto& [sample, rounds, read] : readers) {
        int refused = 0;
        // Only DamagedData counts as a refusal. Any other exception leaves the loop and fails the
        // test.
        for (int round = 0; round < rounds; ++round) try {
                read(Mutilated(sample, random));
            } catch (const DamagedData&) {
                ++refused;
            }
        // Shows that the damage really arrives: of 2,000 rounds more than 200 must be refused.
        EXPECT_GT(refused, rounds / 10);
    }
}

} // namespace
