#pragma once
#include <algorithm>
#include <deque>
#include <string>
#include <utility>
#include <vector>

// One record's texts by field, the key field too, in their order. Works like an OrderedMap, but has no index: a table
// has thousands of these, of a few dozen fields each. References to values last until a field is removed.
class TableRecord {
public:
    using Field = std::pair<std::string, std::string>;

    TableRecord() = default;
    TableRecord(std::initializer_list<Field> fields) {
        for (const auto& [name, value] : fields) Set(name, value);
    }
    bool operator==(const TableRecord&) const = default;

    auto begin() { return m_fields.begin(); }
    auto end() { return m_fields.end(); }
    auto begin() const { return m_fields.begin(); }
    auto end() const { return m_fields.end(); }
    bool empty() const { return m_fields.empty(); }

    const std::string* Find(const std::string& name) const {
        const auto found = std::ranges::find(m_fields, name, &Field::first);
        return found == end() ? nullptr : &found->second;
    }
    std::string* Find(const std::string& name) { return const_cast<std::string*>(std::as_const(*this).Find(name)); }
    bool Contains(const std::string& name) const { return Find(name); }
    std::string ValueOr(const std::string& name, const std::string& otherwise = {}) const {
        const std::string* found = Find(name);
        return found ? *found : otherwise;
    }
    std::vector<std::string> Keys() const {
        std::vector<std::string> names;
        for (const Field& field : m_fields) names.push_back(field.first);
        return names;
    }

    // Keeps a field that is there, and then answers false.
    bool Add(std::string name, std::string value) {
        if (Contains(name)) return false;
        m_fields.emplace_back(std::move(name), std::move(value));
        return true;
    }
    std::string& operator[](const std::string& name) {
        std::string* found = Find(name);
        return found ? *found : m_fields.emplace_back(name, "").second;
    }
    void Set(const std::string& name, std::string value) { (*this)[name] = std::move(value); }
    bool Remove(const std::string& name) {
        return std::erase_if(m_fields, [&](const Field& field) { return field.first == name; });
    }

private:
    std::deque<Field> m_fields;
};
