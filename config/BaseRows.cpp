/*
 * Adapts the tables' lookup by name: message keys lose the spaces around them, and an empty item
 * name gives null without a search.
 */
#include "config/BaseRows.h"

#include "engine/Strings.h"

Shared<DataMessage> MessageTable::GetInfoByName(const std::string& key) const {
    return Table::GetInfoByName(std::string(Trim(key)));
}

Shared<DataItem> ItemTable::GetInfoByName(const std::string& name) const {
    return name.empty() ? nullptr : Table::GetInfoByName(name);
}

std::vector<std::string> ItemTable::GetItemList() const {
    std::vector<std::string> names;
    // Items with a Skill are left out, so the list may be shorter than the table.
    for (const auto& [name, item] : *this)
        if (item->Skill.empty()) names.push_back(name);
    return names;
}
