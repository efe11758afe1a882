#pragma once
#include "engine/core/Error.h"
#include <string>
#include <unordered_map>
#include <vector>

// A map that keeps the order in which its keys were added.
template <class K, class V> class OrderedMap {
public:
    using Entry = std::pair<K, V>;

    V& operator[](const K& key) {
        auto [place, isNew] = index.try_emplace(key, entries.size());
        if (isNew) entries.emplace_back(key, V());
        return entries[place->second].second;
    }
    V* Find(const K& key) {
        auto place = index.find(key);
        return place == index.end() ? nullptr : &entries[place->second].second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    const V& at(const K& key) const {
        if (const V* value = Find(key)) return *value;
        throw Error("a key is missing in a map");
    }
    bool contains(const K& key) const { return index.contains(key); }
    void erase(const K& key) {
        auto place = index.find(key);
        if (place == index.end()) return;
        entries.erase(entries.begin() + place->second);
        index.clear();
        for (size_t i = 0; i < entries.size(); ++i) index.emplace(entries[i].first, i);
    }
    void clear() {
        entries.clear();
        index.clear();
    }
    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::vector<Entry> entries;
    std::unordered_map<K, size_t> index;
};
