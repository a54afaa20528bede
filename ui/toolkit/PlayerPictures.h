#pragma once
#include "engine/Handler.h"

#include <string>

// Lets the player pick a PNG or JPG, and keeps a copy in that folder ("FACE", "Scene") of the user data. Calls with
// the name that records hold, "~/FACE/...". A file that is no picture is told, and nothing is written.
void ImportPlayerPicture(const std::string& title, const std::string& folder, Handler<std::string> onImported);
