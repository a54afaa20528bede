#pragma once
#include "engine/Object.h"
#include "engine/draw/Picture.h"
#include "world/OwnFaces.h"

class Image;

// A general is shown the same way everywhere.
namespace Utility {

// On the object's image: his animated face, the face of the present year, or his own; with a badge when he has won a
// challenge. An empty or unknown name hides the object.
void SetGeneralFace(Ref<Object> go, const std::string& name);
// The same for a record, whose general may have left the world since, as guards do after a war.
void SetFaceOf(Ref<Object> go, const GeneralPtr& general);
// The head that he has on the field, for a painted scene. One whose face is of the player's own making has a
// stranger's.
void SetGeneralHead(Ref<Image> image, const std::string& name);
// An empty slot hides its image.
void SetGeneralItemsIcon(const std::string& name, Ref<Object> weapon, Ref<Object> horse, Ref<Object> thing);
// Its first picture; none when there is no such flag.
PicturePtr GetFlagPicture(int number);
// What most of a flag's cloth is; clear without a picture.
Color GetClothColor(const PicturePtr& flag);

} // namespace Utility
