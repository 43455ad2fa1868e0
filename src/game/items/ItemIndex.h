// Finds the records of an item, or of an item group, without walking all of them. An inventory keeps one for each of
// its lists and a field one for its objects. It is built on the first lookup, so a login pays nothing for it, and
// follows additions and removals from then on. Results keep the order of the owner's records.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

// The ItemGroupId of an item; none when the item has no row.
std::optional<int32_t> FindItemGroupId(int32_t itemId);

template <class T>
class ItemIndex {
public:
    // Valid until the owner's records change.
    using Records = std::span<const std::shared_ptr<T>>;

    bool IsBuilt() const { return built; }
    // Drops everything; the owner builds the index again on the next lookup.
    void Invalidate() {
        built = false;
        byItem.clear();
        byGroup.clear();
    }
    // Starts to follow the records; the owner then adds those that it has.
    void Begin() { built = true; }

    void Add(int32_t itemId, const std::shared_ptr<T>& record) {
        if (!built) return;
        byItem[itemId].push_back(record);
        if (const auto groupId = FindItemGroupId(itemId)) byGroup[*groupId].push_back(record);
    }
    void Remove(int32_t itemId, const std::shared_ptr<T>& record) {
        if (!built) return;
        std::erase(byItem[itemId], record);
        if (const auto groupId = FindItemGroupId(itemId)) std::erase(byGroup[*groupId], record);
    }

    Records OfItem(int32_t itemId) const { return Find(byItem, itemId); }
    Records OfGroup(int32_t itemGroupId) const { return Find(byGroup, itemGroupId); }

private:
    using Lists = std::unordered_map<int32_t, std::vector<std::shared_ptr<T>>>;
    static Records Find(const Lists& lists, int32_t key) {
        const auto found = lists.find(key);
        return found == lists.end() ? Records() : Records(found->second);
    }

    Lists byItem;
    Lists byGroup;
    bool built = false;
};
