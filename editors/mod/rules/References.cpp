#include "editors/mod/rules/References.h"

void OnCityDelete(const Names&) {}
