#include "ui/toolkit/PlayerPictures.h"

#include "core/Folders.h"
#include "engine/Strings.h"
#include "engine/draw/Bitmap.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/MessageBox.h"

#include <filesystem>

namespace {

// In pixels. These pictures are decoded each time they are shown, so a photograph is not kept in its full size.
constexpr int LongestFaceSide = 768, LongestSceneSide = 2400;

Bitmap NoLargerThan(int side, Bitmap bitmap) {
    const int longest = std::max(bitmap.width, bitmap.height);
    if (longest <= side) return bitmap;
    return bitmap.Resized(std::max(1, bitmap.width * side / longest), std::max(1, bitmap.height * side / longest));
}

// Answers the name that records hold; empty when the file has gone.
std::string KeepCopy(const std::string& path, const std::string& folder) {
    const auto file = Files::Read(path);
    if (!file) return "";
    const Bitmap bitmap = NoLargerThan(folder == "FACE" ? LongestFaceSide : LongestSceneSide, Bitmap::Decode(*file));
    // A file's name may be any bytes; a record's text may not.
    const std::string name = Files::Join(folder, ToUtf8(ToCharacters(std::filesystem::path(path).stem().string())));
    Files::Replace(Files::Join(Folders::Data(), name + ".png"), bitmap.EncodePng());
    return "~/" + name;
}

} // namespace

void ImportPlayerPicture(const std::string& title, const std::string& folder, Handler<std::string> onImported) {
    BrowserControl::Show(title, BrowserControl::Type::File, "*.png|*.jpg", [=](const std::string& path) {
        std::string name;
        try {
            name = KeepCopy(path, folder);
        } catch (const std::runtime_error& error) {
            MessageBox::Show("无法导入图片 " + path + "\n" + error.what());
        }
        if (!name.empty()) onImported(name);
    });
}
