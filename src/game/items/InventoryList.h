// One list of an inventory: its records in order, with a quick lookup by item. Read it like a const std::vector.
#pragma once

#include <algorithm>

#include "game/items/ItemIndex.h"

template <class T>
class InventoryList {
public:
    using Item = std::shared_ptr<T>;
    using Records = ItemIndex<T>::Records;

    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    size_t size() const { return items.size(); }
    bool empty() const { return items.empty(); }
    // The record at a position, or null.
    Item At(int64_t position) const {
        return position >= 0 && size_t(position) < size() ? items[size_t(position)] : nullptr;
    }

    // The records of an item or an item group, in list order. Valid until the list changes.
    Records OfItem(int32_t itemId) const { return Index().OfItem(itemId); }
    Records OfGroup(int32_t itemGroupId) const { return Index().OfGroup(itemGroupId); }
    // The total count of an item, added up over all its records.
    int32_t CountOf(int32_t itemId) const {
        int64_t sum = 0;
        for (const Item& item : OfItem(itemId)) sum += item->Item_Count();
        return int32_t(std::min<int64_t>(sum, INT32_MAX));
    }

    // Find() returns the first record that passes a test, or null. FindAll() returns all records that pass.
    template <class Test>
    Item Find(Test test) const {
        const auto found = std::find_if(begin(), end(), [&](const Item& item) { return test(*item); });
        return found == end() ? nullptr : *found;
    }
    template <class Test>
    std::vector<Item> FindAll(Test test) const {
        std::vector<Item> found;
        std::copy_if(begin(), end(), std::back_inserter(found), [&](const Item& item) { return test(*item); });
        return found;
    }

    void Add(Item item) {
        index.Add(item->Item_ID, item);
        items.push_back(std::move(item));
    }
    // Removes a record. False if it is null or not in this list.
    bool Remove(Item item) {
        if (!item || !std::erase(items, item)) return false;
        index.Remove(item->Item_ID, item);
        return true;
    }
    void Clear() {
        items.clear();
        index.Invalidate();
    }
    template <class Less>
    void Sort(Less isBefore) {
        std::stable_sort(items.begin(), items.end(), [&](const Item& a, const Item& b) { return isBefore(*a, *b); });
        index.Invalidate();
    }
    // Call this when the item id of a record changes.
    void Reindex() { index.Invalidate(); }
    // A list of copies of the records.
    InventoryList Clone() const {
        InventoryList copy;
        for (const Item& item : items) copy.Add(std::static_pointer_cast<T>(item->Clone()));
        return copy;
    }

private:
    const ItemIndex<T>& Index() const {
        if (!index.IsBuilt()) {
            index.Begin();
            for (const Item& item : items) index.Add(item->Item_ID, item);
        }
        return index;
    }

    std::vector<Item> items;
    mutable ItemIndex<T> index;
};
