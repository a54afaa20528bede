#pragma once
#include "config/Naming.h"
#include "core/OrderedMap.h"
#include "engine/Describe.h"
#include "engine/Log.h"
#include "engine/Shared.h"

#include <string>

// KEYED(Row, Member, "noun") names the column that keys a table, and what error messages call one of its rows.
#define KEYED(Row, member, noun) \
    constexpr auto KeyMember(const Row*) { \
        return &Row::member; \
    } \
    constexpr const char* RowNoun(const Row*) { \
        return noun; \
    }

// WHEN_MISSING(Row, "text") is what Table<Row>::GetInfoByName logs before a key that it does not have.
#define WHEN_MISSING(Row, text) \
    constexpr const char* MissingText(const Row*) { \
        return text; \
    }

// There is no general "李牧".
[[noreturn]] void ThrowUnknown(const char* noun, const std::string& name);
[[noreturn]] void ThrowUnknown(const char* noun, int number);

template<class Row> const auto& KeyOf(const Row& row) {
    return PlainOf(row.*KeyMember(&row));
}
template<class Row> using KeyType = std::remove_cvref_t<decltype(KeyOf(std::declval<Row>()))>;

// Rows by key, in the order of their file:   for (auto& [name, item] : LuaDataManager::Item) ... item->Level ...
// A row that somebody keeps outlives the next load.
template<class Row> class Rows : public OrderedMap<KeyType<Row>, Shared<Row>> {
public:
    using RowType = Row;

    // None when there is no such row.
    Shared<Row> Get(const KeyType<Row>& key) const { return this->ValueOr(key); }

    // For a row that must be there: throws, naming the key.
    Row& At(const KeyType<Row>& key) const {
        const auto row = Get(key);
        if (!row) ThrowUnknown(RowNoun(row.get()), key);
        return *row;
    }

    // A row of the same key gives way, and the new one takes its place.
    Row& Put(Row row) {
        auto stored = std::make_shared<Row>(std::move(row));
        this->Set(KeyOf(*stored), stored);
        return *stored;
    }
};

// Rows that are expected to be there.
template<class Row> class Table : public Rows<Row> {
public:
    // Like Get, but a key that is missing is logged.
    Shared<Row> GetInfoByName(const std::string& key) const {
        auto row = this->Get(key);
        if (!row) Log::Error(MissingText(row.get()) + key);
        return row;
    }
};

// One thing that is wrong with a MOD's data. See ContentReport.
struct ContentError {
    std::string place; // Times1_General.xml:41 Weapon
    std::string text;  // 武将「李牧」的武器「长茅」不是已有的物品，是不是「长矛」？

    bool operator==(const ContentError&) const = default;
    std::string LogLine() const { return place.empty() ? text : place + ": " + text; }
};
using ContentErrors = std::vector<ContentError>;

// Logs them with their places, and answers the texts, one a line.
std::string LogAndTell(const ContentErrors& errors);
