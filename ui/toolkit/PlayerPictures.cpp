#include "ui/toolkit/PlayerPictures.h"

#include "config/Pictures.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "engine/Strings.h"
#include "engine/draw/Bitmap.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/MessageBox.h"

#include <filesystem>

namespace {

constexpr int LongestFaceSide = 768; // pixels; a photograph is not kept in its full size

Bitmap NoLargerThan(int side, Bitmap bitmap) {
    const int longest = std::max(bitmap.width, bitmap.height);
    if (longest <= side) return bitmap;
    return bitmap.Resized(std::max(1, bitmap.width * side / longest), std::max(1, bitmap.height * side / longest));
}

std::string FileOf(const std::string& name) {
    return Files::Join(Folders::Data(), name + ".png");
}

// The name itself, or with a number where another picture has it: all saved games of all MODs may show that one.
std::string NameFor(const Bytes& picture, const std::string& name) {
    const auto isFree = [&](const std::string& wanted) {
        const std::optional<Bytes> there = Files::Read(FileOf(wanted));
        return !there || *there == picture;
    };
    std::string free = name;
    for (int number = 2; !isFree(free); ++number) free = name + "-" + std::to_string(number);
    return free;
}

// Answers the name that records hold; empty when the file has gone.
std::string KeepCopy(const std::string& path, const std::string& folder) {
    const auto file = Files::Read(path);
    if (!file) return "";
    const int longestSide = folder == "FACE" ? LongestFaceSide : Utility::LongestSideOfOwn;
    const Bytes picture = NoLargerThan(longestSide, Bitmap::Decode(*file)).EncodePng();
    // A file's name may be any bytes; a record's text may not.
    const std::string stem = ToUtf8(ToCharacters(std::filesystem::path(path).stem().string()));
    const std::string name = NameFor(picture, Files::Join(folder, stem));
    Files::Replace(FileOf(name), picture);
    return "~/" + name;
}

} // namespace

void ImportPlayerPicture(const std::string& title, const std::string& folder, Handler<std::string> onImported) {
    BrowserControl::Show(title, BrowserControl::Type::File, "*.png|*.jpg", [=](const std::string& path) {
        std::string name;
        try {
            name = KeepCopy(path, folder);
        } catch (const std::runtime_error& error) {
            MessageBox::Show("无法导入图片 " + path + "\n" + Utility::Reason(error));
        }
        if (!name.empty()) onImported(name);
    });
}
