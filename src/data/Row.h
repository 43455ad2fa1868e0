// How the game holds rows of its tables: shared and never changed. Whoever keeps a row, or a list of rows, keeps it valid
// also when the tables are emptied for a new login.
//
//     if (Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true)) name = item->GetName();
//     for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) ...
#pragma once

#include <cstddef>
#include <cstdint>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

struct Type;

// Rows that were read together. They live until nobody holds one of them. Main thread only, like all about tables.
class RowStore {
public:
    explicit RowStore(const Type& type) : type(type) {}
    ~RowStore();
    RowStore(const RowStore&) = delete;

    // A new row with its defaults, at the end of the list.
    void* Add();

    std::vector<const void*> list;    // in the order of the database
    std::vector<const void*> byKey;   // those of one key side by side

private:
    friend class RowStoreRef;
    const Type& type;
    std::vector<std::unique_ptr<std::byte[]>> memory;
    size_t room = 0;                  // rows that the newest piece of memory still takes
    uint32_t holders = 0;
};

class RowStoreRef {
public:
    RowStoreRef() = default;
    explicit RowStoreRef(RowStore* store) : store(store) { if (store) ++store->holders; }
    RowStoreRef(const RowStoreRef& other) : RowStoreRef(other.store) {}
    RowStoreRef(RowStoreRef&& other) noexcept : store(std::exchange(other.store, nullptr)) {}
    RowStoreRef& operator=(RowStoreRef other) noexcept { std::swap(store, other.store); return *this; }
    ~RowStoreRef() { if (store && --store->holders == 0) delete store; }

    RowStore* Get() const { return store; }
    RowStore* operator->() const { return store; }
    explicit operator bool() const { return store; }

private:
    RowStore* store = nullptr;
};

// One row, or none.
template <class T>
class Row {
public:
    Row() = default;
    Row(std::nullptr_t) {}
    Row(const void* row, RowStore* store) : row(static_cast<const T*>(row)), store(store) {}

    const T* Get() const { return row; }
    explicit operator bool() const { return row; }
    const T* operator->() const { return row; }
    const T& operator*() const { return *row; }
    friend bool operator==(const Row& a, const Row& b) { return a.row == b.row; }

private:
    const T* row = nullptr;
    RowStoreRef store;
};

// Some rows in their order. None where there is no database to read, which is not the same as empty.
template <class T>
class Rows {
public:
    Rows() = default;
    Rows(const void* const* first, size_t count, RowStore* store) : first(first), count(count), store(store) {}

    bool IsNone() const { return !store; }
    bool empty() const { return count == 0; }
    size_t size() const { return count; }
    Row<T> operator[](size_t index) const { return {first[index], store.Get()}; }

    class Iterator {
    public:
        using iterator_category = std::input_iterator_tag;
        using value_type = Row<T>;
        using difference_type = std::ptrdiff_t;
        using pointer = void;
        using reference = Row<T>;
        Iterator(const void* const* at, RowStore* store) : at(at), store(store) {}
        Row<T> operator*() const { return {*at, store}; }
        Iterator& operator++() { ++at; return *this; }
        Iterator operator++(int) { Iterator old = *this; ++at; return old; }
        bool operator==(const Iterator& other) const { return at == other.at; }

    private:
        const void* const* at;
        RowStore* store;
    };
    Iterator begin() const { return {first, store.Get()}; }
    Iterator end() const { return {first + count, store.Get()}; }

private:
    const void* const* first = nullptr;
    size_t count = 0;
    RowStoreRef store;
};
