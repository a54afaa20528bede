#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

// The year's orders to all generals and prisoners. The scripts decide and change the world; these answer the king's
// report.
namespace Affairs {

std::string Develop();
std::string Search();

// Each prisoner is asked once a year. Done: somebody joined.
Outcome Persuade(const std::string& prisoner);
Outcome PersuadeAll(const Names& prisoners);

// The twelve months begin, and everybody may act again.
void End();

} // namespace Affairs
