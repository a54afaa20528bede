#include "editors/mod/dialogs/Thumbnail.h"

#include "engine/Log.h"
#include "engine/draw/Window.h"
#include "engine/view/Image.h"

#include <algorithm>
#include <cmath>

Job ShowThumbnail(Ref<Image> image, PictureEntry picture) {
    const Vec2 boxPixels = image->Area().Size() * (image->Area().Unit() * Window::PixelsPerUnit());
    Bitmap pixels;
    co_await InWorker([&] {
        pixels = Bitmap::Decode(picture.readFile());
        const float share = std::min(boxPixels.x / pixels.width, boxPixels.y / pixels.height);
        const auto shrunk = [&](int length) { return std::max<int>(std::lround(length * share), 1); };
        if (share < 1) pixels = pixels.Resized(shrunk(pixels.width), shrunk(pixels.height));
    });
    image->SetPicture(Picture::FromBitmap(pixels));
}

Job ShowThumbnailOf(Ref<Image> image, std::string key) try {
    if (const auto picture = Resources::For(key)->FindPicture(key)) co_await ShowThumbnail(image, *picture);
} catch (const std::exception& damage) {
    Log::Warning(key + ": " + damage.what());
    image->SetPicture(Picture::StandIn());
}
