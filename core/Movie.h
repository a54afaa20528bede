#pragma once
#include "engine/Job.h"

#include <string>

namespace Utility {

// Plays a film of the MOD in use ("Movie/Start.mp4"), else the one beside the program if that is wanted, over the whole
// window, until it is over or any key or button is pressed. Without such a file it ends at once, without a pause; a
// damaged one is logged and skipped.
//   co_await Utility::PlayMovie("Movie/Start.mp4");
Job PlayMovie(std::string path, bool orTheGames = true);

} // namespace Utility
