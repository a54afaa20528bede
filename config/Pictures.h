#pragma once
#include "engine/Object.h"
#include "engine/draw/Picture.h"

namespace Utility {

// "~/FACE/name" is a PNG file that the player brought into his data folder, read anew each time; any other path lies
// below "Shape/" in the resources. None when there is no such picture.
PicturePtr GetSprite(const std::string& path);
// In pixels. Such pictures are decoded each time they are shown, on the game's thread.
constexpr int LongestSideOfOwn = 2400;
// From a PNG or JPG file, with the anchor in the middle; none when it is missing, damaged or larger than that.
PicturePtr CreateTexture(const std::string& file);

// A picture that a script may draw into while everybody else's stays as it is; none for none.
std::shared_ptr<Picture> CopyOf(const PicturePtr& picture);
// Draws the source into the other picture, which keeps its size.
void ScaleTexture(const Picture& source, Picture& destination);

// A new object at the top level that shows the resource of exactly this name.
Object& CreateSprite(const std::string& name, const std::string& resource);
// Shows GetSprite(path) in the scene and makes the object active. Nothing happens for an empty path.
void SetSprite(Ref<Object> object, const std::string& path);
// The same for a picture below PathShape, and only on an object that has a SpriteRenderer.
void SetPlanTexture(Ref<Object> object, const std::string& path);
Vec2 GetSpriteSize(Ref<Object> object);
// The order that suits its depth: nearer is later.
int GetSpriteSortingOrder(Ref<Object> object);
void SetSpriteSortingOrder(Ref<Object> object, int order);

} // namespace Utility
