#pragma once
#include "engine/Describe.h"

#include <string>
#include <vector>

// One courtship, and the marriage that comes of it.
struct RelationshipInfo {
    static constexpr int FullRelation = 100;

    std::string m_name;       // the general who is courted
    std::string m_king;       // the suitor
    std::string m_marryKing;  // empty until the wedding
    int m_relation = 0;       // 0 to FullRelation
    int m_childCount = 0;     // born so far
    std::vector<int> m_child; // birth years of the children not yet named, the oldest first
};
DESCRIBE(RelationshipInfo, m_name, m_king, m_marryKing, m_relation, m_childCount, m_child)
