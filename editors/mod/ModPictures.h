#pragma once
#include "engine/Handler.h"
#include "world/Pointers.h"

namespace ModEditorHelper {

// The keys of the pictures directly in a folder, "FACE" or "SHAPE/FACE": the MOD's own, then the built-in ones.
Names GetPictureList(const std::string& folder);

// Imports the pictures of a folder that the player picks into that one, and saves the pack.
void ImportDir(const std::string& folder, Callback onFinish = {});
// Imports one file under a key of the pack, and saves that. Calls only when the pack holds it.
void ImportPicture(const std::string& file, const std::string& key, Callback onImported);

} // namespace ModEditorHelper
