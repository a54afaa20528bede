#pragma once
#include "editors/mod/rules/TableMap.h"
#include "world/Pointers.h"

// Stages what the edited era's other tables must forget when these cities are deleted. The caller saves the pack.
void OnCityDelete(const Names& cities);
