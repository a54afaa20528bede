#pragma once
#include "core/Outcome.h"
#include "records/RecordController.h"

// Generals that the player keeps for other campaigns of this MOD. Only their file holds them, so each stays as he was.
namespace GeneralTemplates {

// Refused when there are none, or the file cannot be read.
Outcome Load(RecordController::Templates& templates);
bool Has(const std::string& name);
// Keeps him, or drops the template of his name; the text tells which. A file that cannot be read is left as it is.
Outcome Toggle(const GeneralPtr& general);

} // namespace GeneralTemplates
