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
// Whose only city that is; empty for nobody's. Without it he does not appear.
std::string WhoNeeds(const std::string& city);
// The king who has that flag; empty for none.
std::string BearerOf(const std::string& flag);
// Stages the three tables, or nothing. A general of that name becomes the king; `deserted` gets the city that he leaves
// without anybody.
Outcome Create(const TableRecord& form, Names& deserted);

} // namespace NewKing
