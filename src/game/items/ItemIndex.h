// Finds the records of an item, or of an item group, without walking all of them. An inventory keeps one for each of
// its lists and a field one for its objects. It is built on the first lookup, so a login pays nothing for it, and
// follows additions and removals from then on. Results keep the order of the owner's records.
//
// It is compiled once, in ItemIndex.cpp, for each type of record that is listed there.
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
    // Starts to follow the records; the owner then adds those that it has.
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
