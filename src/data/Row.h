// Rows of the game's tables are never changed and never destroyed: whoever has one may keep it, also when the tables
// are emptied for a new login. A database that is opened again gives the same rows again.
//
//     if (Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true)) name = item->GetName();
//     for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) ...
#pragma once

#include <cstddef>
#include <iterator>

// A row, or null.
template <class T>
using Row = const T*;

// Some rows in their order, or none where there is no database to read. None is not the same as empty.
template <class T>
class Rows {
public:
    Rows() = default;
    Rows(const void* const* first, size_t count) : first(first), count(count), given(true) {}

    bool IsNone() const { return !given; }
    bool empty() const { return count == 0; }
    size_t size() const { return count; }
    Row<T> operator[](size_t index) const { return static_cast<Row<T>>(first[index]); }

    class Iterator {
    public:
        using iterator_category = std::input_iterator_tag;
        using value_type = Row<T>;
        using difference_type = std::ptrdiff_t;
        using pointer = void;
        using reference = Row<T>;
        explicit Iterator(const void* const* at) : at(at) {}
        Row<T> operator*() const { return static_cast<Row<T>>(*at); }
        Iterator& operator++() {
            ++at;
            return *this;
        }
        Iterator operator++(int) { return Iterator(at++); }
        bool operator==(const Iterator& other) const { return at == other.at; }

    private:
        const void* const* at;
    };
    Iterator begin() const { return Iterator(first); }
    Iterator end() const { return Iterator(first + count); }

private:
    const void* const* first = nullptr;
    size_t count = 0;
    bool given = false;
};
