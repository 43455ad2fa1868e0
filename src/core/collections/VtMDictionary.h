// A multimap. Keys and each key's values keep their insertion order.
#pragma once

#include "engine/base/Containers.h"

template <class K, class V>
class VtMDictionary {
public:
    void Add(const K& key, V value) { m_datas[key].push_back(std::move(value)); }
    // Replaces the key's list.
    void Set(const K& key, std::vector<V> values) { m_datas.Set(key, std::move(values)); }
    void Clear() { m_datas.clear(); }
    // Empties a key's list; the key stays.
    void ClearValueList(const K& key) {
        if (std::vector<V>* values = m_datas.Find(key)) values->clear();
    }

    // The key's values. Empty if the key is missing.
    const std::vector<V>& operator[](const K& key) const {
        static const std::vector<V> nothing;
        const std::vector<V>* values = m_datas.Find(key);
        return values ? *values : nothing;
    }
    // Returns the key's list, or null if the key is missing.
    std::vector<V>* TryGetValue(const K& key) { return m_datas.Find(key); }
    bool ContainsKey(const K& key) const { return m_datas.Contains(key); }
    bool ContainsValue(const V& value) const {
        for (const auto& [key, values] : m_datas)
            if (std::find(values.begin(), values.end(), value) != values.end()) return true;
        return false;
    }
    // Calls visit(key, value) for all values in order.
    template <class Visit>
    void ForEach(Visit visit) const {
        for (const auto& [key, values] : m_datas)
            for (const V& value : values) visit(key, value);
    }

private:
    Dict<K, std::vector<V>> m_datas;
};
