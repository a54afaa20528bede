#pragma once
#include "editors/mod/rules/TableMap.h"
#include "engine/Handler.h"
#include "engine/Resources.h"
#include "world/Pointers.h"

namespace ModEditorHelper {

// "SHAPE/FACE" for "face", "\FACE\" and "Shape/Face".
std::string PictureFolder(const std::string& folder);
// Those of the MOD, then the built-in ones.
Names GetPictureFolders();
// The keys of the pictures directly in a folder, "FACE" or "SHAPE/FACE": the MOD's own, then the built-in ones.
Names GetPictureList(const std::string& folder);

// The game's own names for its pictures, by key, from a text of the built-in content.
TextMap BuiltInNames(const std::string& text);
// Lets the player pick an event's picture. Each can be found by its name and by the events that show it.
void ChooseEventPicture(const Names& pictures, const std::string& current, Handler<std::string> onChosen);

// The question whether pictures of these keys may take the place of those that are there; empty when there are none.
std::string AboutReplaced(const Names& keys);
// Imports the pictures of a folder that the player picks into that one, each under its file's name, and saves the pack.
// Tells him how it went, and calls only when some have come in.
void ImportDir(const std::string& folder, Callback onFinish = {});
// Imports one file under a key of the pack, and saves that. Calls only when the pack holds it; else the player is told.
// size: see ShpHandler::Convert.
void ImportPicture(const std::string& file, const std::string& key, Callback onImported, Vec2 size = {});

// A picture, the MOD's own or built in, whose anchor can be set. For any other it throws, with a text for the player.
// Safe to call from workers.
PictureEntry ReadShpResources(const std::string& path);
// Stores it in the MOD with the anchor that it has now, and saves the pack.
void SaveShpResources(const std::string& path, const PictureEntry& picture);

} // namespace ModEditorHelper
