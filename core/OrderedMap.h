#pragma once
#include <list>
#include <stddef.h>
#include <unordered_map>
#include <utility>
#include <vector>

// A map in order of first insertion, which decides ties, first matches and random draws.
// References to entries last until the entry is removed.   for (auto& [name, row] : table) ...
// An entry may have an alias: another key under which it is found, but not listed.
template<class K, class V> class OrderedMap {
    using Entries = std::list<std::pair<K, V>>; // keys change through Rename only

public:
    using key_type = K;
    using mapped_type = V;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<K, V>> entries) {
        for (const auto& [key, value] : entries) Set(key, value);
    }
    OrderedMap(const OrderedMap& other) {
        for (const auto& [key, value] : other) Set(key, value);
        if (other.m_index.size() > other.size())
            for (const auto& [key, entry] : other.m_index) AddAlias(entry->first, key);
    }
    OrderedMap(OrderedMap&&) noexcept = default;
    OrderedMap& operator=(OrderedMap other) {
        m_entries.swap(other.m_entries);
        m_index.swap(other.m_index);
        return *this;
    }
    bool operator==(const OrderedMap& other) const { return m_entries == other.m_entries; }

    auto begin() { return m_entries.begin(); }
    auto end() { return m_entries.end(); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }
    size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }

    bool Contains(const K& key) const { return m_index.contains(key); }
    const V* Find(const K& key) const {
        auto found = m_index.find(key);
        return found == m_index.end() ? nullptr : &found->second->second;
    }
    V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
    V ValueOr(const K& key, V otherwise = {}) const {
        const V* found = Find(key);
        return found ? *found : otherwise;
    }
    std::vector<K> Keys() const {
        std::vector<K> keys;
        keys.reserve(size());
        for (const auto& entry : m_entries) keys.push_back(entry.first);
        return keys;
    }

    // Keeps an entry that is there, and then answers false.
    bool Add(const K& key, V value) {
        auto [place, isNew] = m_index.try_emplace(key);
        if (isNew) place->second = m_entries.emplace(m_entries.end(), key, std::move(value));
        return isNew;
    }
    // Adds a default value at the end when there is none.
    V& operator[](const K& key) {
        if (V* found = Find(key)) return *found;
        Add(key, V{});
        return m_entries.back().second;
    }
    // An entry that is there keeps its place.
    void Set(const K& key, V value) {
        if (V* found = Find(key))
            *found = std::move(value);
        else
            Add(key, std::move(value));
    }
    // Under all its keys.
    bool Remove(const K& key) {
        const auto node = m_index.extract(key);
        if (!node) return false;
        if (m_index.size() >= m_entries.size())
            std::erase_if(m_index, [&](const auto& other) { return other.second == node.mapped(); });
        m_entries.erase(node.mapped());
        return true;
    }
    // Refused when `key` is missing or `alias` is taken.
    bool AddAlias(const K& key, const K& alias) {
        const auto found = m_index.find(key);
        if (found == m_index.end()) return false;
        const auto entry = found->second;
        return m_index.try_emplace(alias, entry).second;
    }
    // In place. Refused when `from` is missing or `to` is taken, unless by its alias: then they change places.
    bool Rename(const K& from, const K& to) {
        if (!Contains(from) || from == to) return false;
        if (const auto taken = m_index.find(to); taken != m_index.end()) {
            if (taken->second != m_index.at(from)) return false;
            taken->second->first = to;
            return true;
        }
        auto node = m_index.extract(from);
        node.mapped()->first = node.key() = to;
        m_index.insert(std::move(node));
        return true;
    }
    void Clear() { *this = {}; }

private:
    Entries m_entries;
    std::unordered_map<K, typename Entries::iterator> m_index;
};
