#pragma once
#include "core/Outcome.h"

struct RelationshipInfo;

namespace Children {

// Whether one of the marriage is old enough to be named.
bool HasGrownOne(const RelationshipInfo& marriage);
// The oldest child of the king and that spouse becomes his general. Done: the king's line; else what is wrong with
// the name.
Outcome Name(const std::string& spouse, std::string_view typedName, bool isBoy);

} // namespace Children
