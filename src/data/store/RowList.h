// An ordered list of rows from an index of the game data. It is immutable: rebuilding the index makes new lists, so a
// list may be kept.
//
//     if (RowList<DBC_FarmData> farms = VtNetGameData::Get().GetFarmDatasByItemID(itemId))
//         for (Row<DBC_FarmData> farm : *farms) ...
#pragma once

#include "data/store/Row.h"

// A list of rows, or null.
template <class T>
using RowList = std::shared_ptr<const std::vector<Row<T>>>;

// A pointer to one entry of a shared map, or null for a missing key. The pointer keeps the whole map alive.
template <class Map>
std::shared_ptr<const typename Map::mapped_type> Entry(const std::shared_ptr<Map>& map,
                                                       const typename Map::key_type& key) {
    auto found = map->find(key);
    if (found == map->end()) return nullptr;
    return {map, &found->second};
}

// Groups rows by a key. The classes in data/indexes use it for their look-ups.
template <class Key, class T>
class RowGroups {
public:
    void Clear() { lists = std::make_shared<Lists>(); }
    std::vector<Row<T>>& operator[](const Key& key) { return (*lists)[key]; }
    template <class Less>
    void Sort(const Less& isBefore) {
        for (auto& [key, rows] : *lists) std::stable_sort(rows.begin(), rows.end(), isBefore);
    }

    RowList<T> Find(const Key& key) const { return Entry(lists, key); }
    const std::map<Key, std::vector<Row<T>>>& All() const { return *lists; }

private:
    using Lists = std::map<Key, std::vector<Row<T>>>;
    std::shared_ptr<Lists> lists = std::make_shared<Lists>();
};
