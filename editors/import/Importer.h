#pragma once
#include "engine/Handler.h"
#include "engine/Job.h"

namespace Dm02ToModHandler {

// Imports a player's folder, at any depth, into the open pack and saves that in the MOD's folder `destDir`:
//   .shp .png .jpg   pictures (ShpHandler.h), named by their path without its extension
//   .xml .txt        texts, likewise; not those at the top, nor the pictures' ".info.txt"
//   .assetbundle     as they are
//   .mp3 .wav        copied into the MOD's "Music" and "Sound"
//   .lua             copied to the same path
// A file that fails is logged and left out, and the player hears how many did. `onFinish` runs once all is saved.
// When the job is stopped, what it has read waits in the open pack for the next save.
Job Import(std::string srcDir, std::string destDir, bool isCompressed, Callback onFinish = {});

} // namespace Dm02ToModHandler
