#pragma once
#include "config/Columns.h"
#include "config/Table.h"

#include <algorithm>
#include <functional>
#include <span>

// The names that a column may hold: mostly the keys of a table, which must outlive this.
class KeySet {
public:
    // kind: what those names are, as in 「长茅」不是已有的物品
    // besides: names that it may hold, too
    template<class Row>
    KeySet(std::string kind, const OrderedMap<std::string, Row>& table, std::vector<std::string> besides = {})
        : m_kind(std::move(kind)), m_has([&table, besides = std::move(besides)](const std::string& key) {
              return table.Contains(key) || std::ranges::count(besides, key) > 0;
          }),
          m_list([&table] { return table.Keys(); }), m_isEmpty(table.empty()) {}
    KeySet(std::string kind, std::vector<std::string> keys);
    KeySet(std::string kind, std::span<const int> keys);

    // The empty key and the number 0 refer to nothing, and pass. An empty set lets everything pass: a table that could
    // not be read has had its line, and a thousand more would bury it.
    bool Allows(const std::string& key) const { return key.empty() || key == "0" || m_isEmpty || m_has(key); }
    // 「长茅」不是已有的物品，是不是「长矛」？
    std::string Objection(const std::string& key) const;

private:
    std::string m_kind;
    std::function<bool(const std::string&)> m_has;
    std::function<std::vector<std::string>()> m_list; // none for numbers, of which the nearest is no help
    bool m_isEmpty = false;
};

// One thing that is wrong with a row, or with a file.
struct Fault {
    std::string column; // as the file calls it; empty: none in particular
    std::string what;   // 「长茅」不是已有的物品
    std::string label;  // of the column; empty: the one in the workshop's forms
};

// A column or element that is none of those.
Fault NothingReads(const std::string& name, const std::vector<std::string>& knownNames);

// Collects the errors of one loading, and remembers for them where each row came from. Only here a fault becomes a
// sentence, so whoever finds one says no more than what is wrong.
class ContentReport {
public:
    struct Place {
        std::string file;
        int line = 0; // 0: not known
    };

    // Beyond these a file gets one last line. Finding a suggestion takes long, so ask IsFull before.
    static constexpr size_t MostErrorsOfFile = 50;
    bool IsFull(const std::string& file) const;

    explicit ContentReport(ContentErrors& errors) : m_errors(errors) {}

    // Of the file as a whole.
    void Say(const Place& place, const Fault& fault);
    void Say(const Place& place, const std::string& rowName, const Fault& fault);
    template<class Row> void Say(const Place& place, const Row& row, const Fault& fault) {
        Say(place, RowName(row), fault);
    }

    void Remember(const void* row, Place place) { m_places[row] = std::move(place); }
    Place PlaceOf(const void* row) const;

private:
    template<class Row> static std::string RowName(const Row& row) {
        if constexpr (requires { ShownName(row); }) return ShownName(row);
        if constexpr (std::is_same_v<KeyType<Row>, int>)
            return std::to_string(KeyOf(row));
        else
            return KeyOf(row);
    }
    void Add(const Place& place, const std::string& subject, const Fault& fault);

    ContentErrors& m_errors;
    std::unordered_map<const void*, Place> m_places;
    std::unordered_map<std::string, size_t> m_counts; // by file
};

// Checks the columns of one row. A column is handed over as the row's own field, by which its name is found.
//   CheckRows(report, generals, [&](auto& row, const RowCheck& check) { check.In(row.Weapon, items); });
class RowCheck {
public:
    template<class Row>
    RowCheck(ContentReport& report, Row& row)
        : m_say([&](const Fault& fault) { report.Say(report.PlaceOf(&row), row, fault); }),
          m_isFull([&] { return report.IsFull(report.PlaceOf(&row).file); }),
          m_columns([&row] { return ColumnsOf(row); }) {}

    void Say(const std::string& what) const { m_say({"", what}); }
    void SayOf(const void* column, const std::string& what) const { m_say({NameOf(column), what}); }

    template<class T> void In(const T& column, const KeySet& keys) const { PartIn(&column, column, keys); }
    template<class T> void In(const std::vector<T>& column, const KeySet& keys) const {
        for (const T& item : column) PartIn(&column, item, keys);
    }
    void PartIn(const void* column, const std::string& key, const KeySet& keys) const;
    void PartIn(const void* column, int key, const KeySet& keys) const { PartIn(column, std::to_string(key), keys); }

    // Texts that will be read as whole numbers. The empty one passes.
    template<class... Texts> void Numbers(const Texts&... columns) const { (Number(columns), ...); }

private:
    std::string NameOf(const void* column) const;
    void Number(const std::string& column) const;

    std::function<void(const Fault&)> m_say;
    std::function<bool()> m_isFull;
    std::function<Columns()> m_columns;
};

template<class Row, class F> void CheckRows(ContentReport& report, const Rows<Row>& rows, F checkRow) {
    for (const auto& [key, row] : rows) checkRow(*row, RowCheck(report, *row));
}
