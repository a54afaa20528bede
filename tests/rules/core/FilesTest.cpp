/*
 * Exercises the file functions on a real disk: each test lays out files below the paths that
 * Folders hands out, then reads back what remains. The setup leans on Files::Replace to create
 * missing parent folders, as for in/diary. Links, letter case, competing writers and occupied
 * names get a test each.
 */
#include "core/FileTools.h"
#include "core/Folders.h"
#include "tests/rules/Support.h"

#include <filesystem>
#include <future>

using testing::ElementsAre;
using testing::IsEmpty;

namespace fs = std::filesystem;

TEST(Files, NoLinkInTheGamesFolderIsFollowed) {
    const std::string outside = Folders::Storage() + "outside/", mod = Folders::Mod("m");
    Files::Replace(outside + "in/diary", "his own");
    Files::Replace(mod + "own", "");
    fs::create_directory_symlink(outside, mod + "folder");
    fs::create_symlink(outside + "in/diary", mod + "file");
    // Both dotted names share the diary's content and sit beside files that are replaced below. A
    // write that went through either one would change the diary, which must still read "his own"
    // at the end.
    fs::create_symlink(outside + "in/diary", mod + ".file.bk");
    fs::create_hard_link(outside + "in/diary", mod + ".own.bk");

    EXPECT_FALSE(Files::Read(mod + "file") || Files::Read(mod + "folder/in/diary"));
    EXPECT_THAT(Files::ListFolders(mod), IsEmpty());
    EXPECT_THAT(Files::ListTree(mod + "folder/"), IsEmpty());
    EXPECT_ANY_THROW(Files::Replace(mod + "folder/in/diary", "lost"));
    EXPECT_ANY_THROW(Files::Replace(mod + "folder/new/file", ""));
    EXPECT_ANY_THROW(Utility::MoveFile(mod + "own", mod + "folder/in/diary"));
    EXPECT_ANY_THROW(Utility::DeleteFile(mod + "folder/in/diary"));
    // Unlike the calls above, this one must refuse silently, since an exception would fail the
    // test.
    Utility::DeleteFolder(mod + "folder/in");
    Files::Replace(mod + "own.bk", "his copy");
    for (const char* name : {"file", "own"}) Files::Replace(mod + name, "new");

    EXPECT_THAT(Files::ListTree(mod), ElementsAre("file", "own", "own.bk"));
    EXPECT_THAT(Files::ListTree(outside), ElementsAre("in/diary"));
    EXPECT_EQ(Files::Read(outside + "in/diary"), "his own");
}

TEST(Files, AreFoundWhateverTheCaseOfTheirLetters) {
    const std::string mod = Folders::Mod("m");
    for (const char* name : {"SOUND/HIT.WAV", "Sound/Hit.wav", "MUSIC/03.MP3"}) Files::Replace(mod + name, "");
    // An exact match wins for each part of the path, then one in other letters. Sound/hit.WAV thus
    // stays in Sound, while New.mp3, which doesn't exist, keeps its spelling behind the MUSIC that
    // was found.
    for (const auto& [asked, found] : {std::pair{"Sound/Hit.wav", "Sound/Hit.wav"},
                                       {"Sound/hit.WAV", "Sound/Hit.wav"},
                                       {"sound/hit.wav", "SOUND/HIT.WAV"},
                                       {"Music/03.mp3", "MUSIC/03.MP3"},
                                       {"Music/New.mp3", "MUSIC/New.mp3"},
                                       {"Scripts/a/b.lua", "Scripts/a/b.lua"}})
        EXPECT_EQ(Files::InAnyCase(mod + asked), mod + found);
}

TEST(Files, SeveralWritersOfOneFileAllSucceedAndLeaveItWhole) {
    constexpr size_t Length = 50'000;
    const std::string path = Folders::Data() + "shared";
    const auto write = [&](char letter) {
        for (int round = 0; round < 50; ++round) {
            Files::Replacement file(path);
            for (int half = 0; half < 2; ++half) file.Write(Bytes(Length / 2, letter));
            file.Commit();
            const Bytes seen = Files::Read(path).value();
            // Another writer may have committed in between, so the letter is free, but all 50,000
            // must be the same one: a mixture or a short file means a torn write.
            ASSERT_TRUE(!seen.empty() && seen == Bytes(Length, seen[0]));
        }
    };
    std::vector<std::future<void>> writers;
    for (const char letter : {'a', 'b', 'c'}) writers.push_back(std::async(std::launch::async, write, letter));
    for (auto& writer : writers) EXPECT_NO_THROW(writer.get());
    EXPECT_THAT(Files::ListFiles(Folders::Data()), ElementsAre("shared"));
}

TEST(Files, WhatTheDiskRefusesIsToldInTheGamesLanguageWithItsPlace) {
    const std::string folder = Folders::Data() + "SAVE1.bin", file = Folders::Data() + "Save";
    fs::create_directories(folder);
    Files::Replace(file, "");
    // The first path is itself a folder; the second needs a folder where the file Save lies. There
    // the message must name Save, the thing in the way, and not the path asked for.
    for (const std::string& path : {folder, file + "/SAVE1.bin"}) try {
            Files::Replace(path, "new");
            FAIL() << path;
        } catch (const std::exception& failure) {
            EXPECT_EQ(Utility::Reason(failure),
                      "有同名的文件或文件夹占着位置，请把它移走或改名：" + (path == folder ? folder : file));
        }
}
