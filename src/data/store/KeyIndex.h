// A hash index from key to rows. Lookups are very frequent, so the index uses open addressing. Most lookups then need
// only one memory access.
#pragma once

#include <algorithm>
#include <bit>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct KeyedRows {
    const void* const* rows = nullptr;  // null only in empty slots
    const void* first = nullptr;
    uint32_t count = 0;
};

template <class Key>
class KeyIndex {
public:
    // The key's cached entry, or null. An entry may have no rows.
    template <class K>
    const KeyedRows* Find(const K& key) const {
        if (places.empty()) return nullptr;
        for (size_t at = Start(key);; at = (at + 1) & mask) {
            const Place& place = places[at];
            if (!place.rows) return nullptr;
            if (place.key == key) return &place;
        }
    }
    // Finds the key's entry, or adds one with `rows` and a count of 0. The result is valid until the index grows.
    template <class K>
    KeyedRows& Put(const K& key, const void* const* rows) {
        Reserve(count + 1);
        size_t at = Start(key);
        while (places[at].rows && !(places[at].key == key)) at = (at + 1) & mask;
        if (!places[at].rows) {
            places[at] = {{rows}, Key(key)};
            ++count;
        }
        return places[at];
    }
    void Reserve(size_t keys) {
        if (keys * 4 <= places.size() * 3) return;
        std::vector<Place> old(std::max<size_t>(16, std::bit_ceil(keys * 4 / 3 + 1)));
        old.swap(places);
        mask = places.size() - 1;
        for (Place& place : old) {
            if (!place.rows) continue;
            size_t at = Start(place.key);
            while (places[at].rows) at = (at + 1) & mask;
            places[at] = std::move(place);
        }
    }
    void Clear() { *this = KeyIndex(); }

private:
    struct Place : KeyedRows {
        Key key{};  // an int32_t key takes no extra memory: it fits into the padding of KeyedRows
    };
    size_t Start(int32_t key) const { return size_t(uint32_t(key) * 0x9E3779B97F4A7C15u >> 32) & mask; }
    size_t Start(std::string_view key) const { return std::hash<std::string_view>()(key) & mask; }

    std::vector<Place> places;  // their number is a power of two, and at most three quarters are used
    size_t mask = 0;
    size_t count = 0;
};
