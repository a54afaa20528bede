/*
 * Turns the name of a general, king or city into a reference to its current record, and throws on
 * an unknown name, so callers need no test for null.
 */
#include "config/Table.h"
#include "world/DataManager.h"

namespace {

template<class Record>
Record& Existing(const OrderedMap<std::string, Shared<Record>>& records, const char* noun, const std::string& name) {
    const auto record = records.ValueOr(name);
    if (!record) ThrowUnknown(noun, name);
    // The share held here ends on return, so the reference lasts only while the registry or
    // another holder keeps the record.
    return *record;
}

} // namespace

GeneralInfo& General(const std::string& name) {
    return Existing(DataManager::Instance().Generals, "general", name);
}

KingInfo& King(const std::string& name) {
    return Existing(DataManager::Instance().Kings, "king", name);
}

CityInfo& City(const std::string& name) {
    return Existing(DataManager::Instance().Citys, "city", name);
}
