#pragma once
#include "core/OrderedMap.h"

#include <string>

namespace INIHandler {

// The game's tables that an INI file of the older PC edition holds, as XML by their paths: "Config/dm02/Magic".
// `name` has no extension, and tells what the file is: MAGIC, THINGS, MESSAGE, DUNMAR or TIMES<era>. A key or a table
// that cannot be taken over is told in `faults`, and so are lines with characters that are no Big5. Throws for another
// name.
// Safe to call from workers.
OrderedMap<std::string, std::string> HandleINI(const std::string& name, std::string_view big5,
                                               std::vector<std::string>& faults);

} // namespace INIHandler
