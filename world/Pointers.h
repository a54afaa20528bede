#pragma once
#include "engine/Shared.h"

#include <algorithm>
#include <string>
#include <vector>

// Records are shared: a script, panel or marker that keeps one too long sees an old record, never freed memory.
using GeneralPtr = Shared<class GeneralInfo>;
using KingPtr = Shared<class KingInfo>;
using CityPtr = Shared<class CityInfo>;
using ArmyPtr = Shared<class ArmyInfo>;
using RelationPtr = Shared<struct RelationshipInfo>;

// Records refer to one another by name only.
using Names = std::vector<std::string>;

template<class T> bool Holds(const std::vector<T>& list, const std::type_identity_t<T>& item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}
