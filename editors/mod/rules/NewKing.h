#pragma once
#include "core/Outcome.h"
#include "editors/mod/rules/TableMap.h"
#include "world/Pointers.h"

#include <optional>

// One form makes a king of the edited era: his row, his own general's, and the city that he rules.
namespace NewKing {

// None for an era without generals: the first of them lends his face, arms and skills.
std::optional<TableRecord> Form();
// The form with the general's own face, figures and arms, when it names one who is no king yet; else as it is.
TableRecord WithOwnFigures(TableRecord form);
// The king who would not appear without that city, for he has no other, or is there; empty for none.
std::string WhoNeeds(const std::string& city);
// What the author may not know of a form that Create takes, a line each: whom its city takes from another king, a
// strength that nobody matches, and a face that is still somebody else's.
std::string DoubtsAbout(const TableRecord& form);
// The king who has that flag; empty for none.
std::string BearerOf(const std::string& flag);
// Stages the three tables, or nothing. A general of that name becomes the king; `deserted` gets the city that he leaves
// without anybody.
Outcome Create(const TableRecord& form, Names& deserted);

} // namespace NewKing
