/*
 * Finds pictures by path and puts them on sprites in the scene. GetSprite sorts the paths: those
 * with "~/" go to CreateTexture, the others to Picture::Find below a root. A picture that is not
 * found is a null PicturePtr, and a renderer that is given one loses the picture it had.
 */
#include "config/Pictures.h"

#include "config/GlobalConfig.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "engine/draw/PictureSize.h"
#include "engine/draw/SpriteRenderer.h"

#include <algorithm>
#include <fmt/core.h>

namespace {

SpriteRenderer* RendererOf(Ref<Object> object) {
    return object ? object->Get<SpriteRenderer>() : nullptr;
}

PicturePtr FindBelow(const std::string& root, const std::string& path) {
    return Picture::Find(Files::Join(root, ReplaceAll(path, "\\", "/")));
}

} // namespace

PicturePtr Utility::GetSprite(const std::string& path) {
    if (!path.starts_with("~/")) return FindBelow("Shape", path);
    // Such paths come from MODs and saved games. A MOD brings a copy of what its author took from his own files.
    for (const std::string& folder : {Folders::Data(), Folders::Mod()}) {
        // "~/FACE/name" becomes the folder, "FACE/name" and ".png", so the folders must end in a
        // slash.
        const std::string file = folder + path.substr(2) + ".png";
        // A file that is refused, missing or damaged in the data folder gives the MOD's copy its
        // turn.
        if (PicturePtr picture = Folders::MayShow(file) ? CreateTexture(file) : nullptr) return picture;
    }
    return nullptr;
}

PicturePtr Utility::CreateTexture(const std::string& file) try {
    // That is 33,554,432 bytes; 2400 by 2400 pixels at 4 bytes each take 23,040,000 and fit.
    constexpr size_t MostBytes = 32 << 20; // of such a picture without any compression
    const auto contents = ReadUpTo(MostBytes, file);
    if (!contents) return nullptr;
    const Vec2 size = PictureSize(*contents);
    // Checked before FromFile, so a picture that is too large is never decoded. A longest side of
    // 2400 passes, 2401 does not.
    if (std::max(size.x, size.y) > LongestSideOfOwn)
        throw std::runtime_error(fmt::format("图片太大，最长边不能超过 {} 像素", LongestSideOfOwn));
    return Picture::FromFile(*contents);
} catch (const std::exception& error) {
    Log::Warning(file + ": " + error.what());
    return nullptr;
}

std::shared_ptr<Picture> Utility::CopyOf(const PicturePtr& picture) {
    return picture ? std::make_shared<Picture>(*picture) : nullptr;
}

void Utility::ScaleTexture(const Picture& source, Picture& destination) {
    destination.Redraw(source.ToBitmap());
}

Object& Utility::CreateSprite(const std::string& name, const std::string& resource) {
    Object& object = Object::Create(name);
    object.AddComponent<SpriteRenderer>().Sprite = Picture::Find(resource);
    return object;
}

void Utility::SetSprite(Ref<Object> object, const std::string& path) {
    if (!object || path.empty()) return;
    object->GetOrAdd<SpriteRenderer>().Sprite = GetSprite(path);
    object->SetActive(true);
}

void Utility::SetPlanTexture(Ref<Object> object, const std::string& path) {
    SpriteRenderer* renderer = RendererOf(object);
    if (!renderer || path.empty()) return;
    // Here "~/" has no special meaning.
    renderer->Sprite = FindBelow(GlobalConfig::Data.PathShape, path);
    object->SetActive(true);
}

Vec2 Utility::GetSpriteSize(Ref<Object> object) {
    const SpriteRenderer* renderer = RendererOf(object);
    return renderer && renderer->Sprite ? renderer->Sprite->Size() : Vec2{};
}

int Utility::GetSpriteSortingOrder(Ref<Object> object) {
    // A z of -3 gives 3, and 2.5 gives -2, since the cast cuts off toward zero. The object must
    // exist.
    return static_cast<int>(-object->Position().z);
}

void Utility::SetSpriteSortingOrder(Ref<Object> object, int order) {
    if (SpriteRenderer* renderer = RendererOf(object)) renderer->SortingOrder = order;
}
