// Finds the rows of a key. Lookups are what the game does with its tables all day, so that this is open addressing:
// one place in memory for most of them.
#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/Row.h"

struct KeyedRows {
    const void* row = nullptr;   // the first of them
    RowStore* store = nullptr;   // none only in places without a key
    uint32_t first = 0;          // in the store's byKey
    uint32_t count = 0;
};

template <class Key>
class KeyIndex {
public:
    // What is known of a key, or null. A key may be known to have no rows.
    template <class K>
    const KeyedRows* Find(const K& key) const {
        if (places.empty()) return nullptr;
        for (size_t at = Start(key);; at = (at + 1) & mask) {
            const Place& place = places[at];
            if (!place.rows.store) return nullptr;
            if (place.key == key) return &place.rows;
        }
    }
    // The place of a key, which takes rows of the store when it is new. Valid until the next new key beyond the reserve.
    template <class K>
    KeyedRows& Put(const K& key, RowStore* store) {
        Reserve(++count);
        size_t at = Start(key);
        while (places[at].rows.store && !(places[at].key == key)) at = (at + 1) & mask;
        Place& place = places[at];
        if (place.rows.store) --count;
        else place = {{nullptr, store}, Key(key)};
        return place.rows;
    }
    void Reserve(size_t keys) {
        if (keys * 4 <= places.size() * 3) return;
        std::vector<Place> old(std::max<size_t>(16, std::bit_ceil(keys * 4 / 3 + 1)));
        old.swap(places);
        mask = places.size() - 1;
        for (Place& place : old) {
            if (!place.rows.store) continue;
            size_t at = Start(place.key);
            while (places[at].rows.store) at = (at + 1) & mask;
            places[at] = std::move(place);
        }
    }
    void Clear() { *this = KeyIndex(); }

private:
    struct Place {
        KeyedRows rows;
        Key key{};
    };
    size_t Start(int32_t key) const { return size_t(uint32_t(key) * 0x9E3779B97F4A7C15u >> 32) & mask; }
    size_t Start(std::string_view key) const { return std::hash<std::string_view>()(key) & mask; }

    std::vector<Place> places;   // a power of two, at most three quarters full
    size_t mask = 0;
    size_t count = 0;
};
