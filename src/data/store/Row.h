// Table rows are immutable and never destroyed, so a row may be kept even when the tables are cleared for a new login.
// Reopening the same database gives the same rows.
//
//     if (Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true)) name = item->GetName();
//     for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) ...
#pragma once

#include <cstddef>
#include <iterator>

// A row, or null.
template <class T>
using Row = const T*;

// An ordered range of rows. IsNone() means that there was no database.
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
