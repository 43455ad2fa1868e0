// Finds the records of an item, or of an item group, without a search through all records. Each list of an inventory
// has an index, and so have the objects of a field. An index is built on the first lookup, so it doesn't slow down the
// login. From then on it follows additions and removals. Results keep the order of the owner's records.
//
// The template is compiled in ItemIndex.cpp, for the types of records that are listed there.
#pragma once

#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

template <class T>
class ItemIndex {
public:
    // Valid until the owner's records change.
    using Records = std::span<const std::shared_ptr<T>>;

    bool IsBuilt() const { return built; }
    // Drops everything; the owner builds the index again on the next lookup.
    void Invalidate();
    // Marks the index as built. The owner must then add all its records.
    void Begin() { built = true; }

    void Add(int32_t itemId, const std::shared_ptr<T>& record);
    void Remove(int32_t itemId, const std::shared_ptr<T>& record);

    Records OfItem(int32_t itemId) const;
    Records OfGroup(int32_t itemGroupId) const;

private:
    using Lists = std::unordered_map<int32_t, std::vector<std::shared_ptr<T>>>;

    Lists byItem;
    Lists byGroup;
    bool built = false;
};
