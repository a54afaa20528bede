#pragma once
#include "core/Outcome.h"
#include "records/RecordController.h"

// Generals that the player keeps for other campaigns of this MOD, each as he was then.
namespace GeneralTemplates {

// Reads them unless there are some. Refused when there are none, or the file cannot be read.
Outcome Load(RecordController::Templates& templates);
// Keeps him, or drops the template of his name, and writes the file; the text tells which. A file that cannot be read
// is left as it is.
Outcome Toggle(RecordController::Templates& templates, const GeneralPtr& general);

} // namespace GeneralTemplates
