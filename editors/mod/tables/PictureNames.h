#pragma once
#include "editors/mod/rules/EditType.h"
#include "editors/mod/rules/TableMap.h"

// Whose or what the pictures are that such a field is chosen from, by key, in the first so many eras: a chooser finds
// them by it. Reads whole tables: for a worker.
TextMap NamesOfPictures(EditType type, int eras);
