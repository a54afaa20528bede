#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

// Records are shared: a script, panel or marker that keeps one too long sees an old record, never freed memory.
using GeneralPtr = std::shared_ptr<class GeneralInfo>;
using KingPtr = std::shared_ptr<class KingInfo>;
using CityPtr = std::shared_ptr<class CityInfo>;
using ArmyPtr = std::shared_ptr<class ArmyInfo>;
using RelationPtr = std::shared_ptr<struct RelationshipInfo>;

// Records refer to one another by name only.
using Names = std::vector<std::string>;

template<class T> bool Holds(const std::vector<T>& list, const std::type_identity_t<T>& item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}
