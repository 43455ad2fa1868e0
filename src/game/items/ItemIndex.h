// Finds the records of an item or of an item group quickly. Each list of an inventory has an index, and each field has
// an index of its objects. An index is built on the first lookup, so it doesn't slow down the login. Afterwards, the
// owner must report each record that it adds or removes. Results keep the order of the owner's records.
//
// ItemIndex.cpp instantiates the template for each type of record.
#pragma once

#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

template <class T>
class ItemIndex {
public:
    // The result of a lookup, which is valid until the owner's records change.
    using Records = std::span<const std::shared_ptr<T>>;

    bool IsBuilt() const { return built; }
    // Drops everything; the owner builds the index again on the next lookup.
    void Invalidate();
    // Starts the index, so that Add and Remove have an effect. The owner must then add all its records.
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
