/*
 * Keeps the records of one owner in two hash maps, by item id and by group id, so that a lookup
 * returns a view of one vector. Add and Remove do nothing until the owner calls Begin, and
 * Invalidate returns to that state.
 */
#include "game/items/ItemIndex.h"

#include "generated/data/DBC_ItemData.h"

class CDFieldObject;
class CDInventoryStackItem;
class CDInventoryUniqItem;

namespace {

// The group of an item, or none if the item has no row.
std::optional<int32_t> FindItemGroupId(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    return item ? std::optional(item->ItemGroupId) : std::nullopt;
}

template <class Lists>
auto Find(const Lists& lists, int32_t key) {
    // Uses find and not operator[], so a lookup of an unknown key gives an empty span and adds no
    // entry.
    const auto found = lists.find(key);
    return found == lists.end() ? std::span<const typename Lists::mapped_type::value_type>() : std::span(found->second);
}

}  // namespace

template <class T>
void ItemIndex<T>::Invalidate() {
    built = false;
    byItem.clear();
    byGroup.clear();
}

template <class T>
void ItemIndex<T>::Add(int32_t itemId, const std::shared_ptr<T>& record) {
    // The owner adds its whole list after Begin, so a record stored earlier would appear twice.
    if (!built) return;
    byItem[itemId].push_back(record);
    if (const auto groupId = FindItemGroupId(itemId)) byGroup[*groupId].push_back(record);
}

template <class T>
void ItemIndex<T>::Remove(int32_t itemId, const std::shared_ptr<T>& record) {
    if (!built) return;
    // The id must be the one under which the record was added.
    std::erase(byItem[itemId], record);
    if (const auto groupId = FindItemGroupId(itemId)) std::erase(byGroup[*groupId], record);
}

template <class T>
ItemIndex<T>::Records ItemIndex<T>::OfItem(int32_t itemId) const {
    return Find(byItem, itemId);
}

template <class T>
ItemIndex<T>::Records ItemIndex<T>::OfGroup(int32_t itemGroupId) const {
    return Find(byGroup, itemGroupId);
}

template class ItemIndex<CDFieldObject>;
template class ItemIndex<CDInventoryStackItem>;
template class ItemIndex<CDInventoryUniqItem>;
