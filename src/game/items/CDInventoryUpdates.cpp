// The functions of CDInventory that load the items and apply the changes in the server's replies.
#include "game/items/CDInventory.h"
#include "game/items/VtUtilItem.h"
#include "game/mail/CDPostBox.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/dbitems.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "net/ModifiedInfo.h"

// Loads the lists from the server's records. A dictionary that is None leaves its list untouched,
// so a caller can replace the stacks and keep the unique items, or the other way round.
void CDInventory::SetByDB(const Dict<int32_t, UserStackItem>& stackItems,
                          const Dict<int64_t, UserDressroomItem>& dressroomItems, const UserGameData* gameData) {
    if (!stackItems.IsNone()) StackItemList.Clear();
    if (!dressroomItems.IsNone()) UniqueItemList.Clear();
    for (const auto& [itemID, record] : stackItems)
        AppendStacks(StackItemList, record.itemId, record.count, eItemState::None, false);
    for (const auto& [key, record] : dressroomItems) {
        Unique unique = CreateUniqItem(record.itemId);
        // An item that can't be created is skipped, and the loading goes on with the next record.
        if (!unique) continue;
        unique->SetByDB(record);
        UniqueItemList.Add(std::move(unique));
        // The unique item was moved into the list above, so its number has to come from the record
        // here.
        CheckCollection(record.itemId, Collect::Always);
    }
    // Without the game data, the slot counts keep their earlier values, although the lists have
    // already been replaced.
    if (!gameData) return;
    SetSlotCountInfo(StackItemList, gameData->inventoryId);
    SetUniqueSlotCountInfo(UniqueItemList, gameData->dressroomId);
}

// Loads the lists from the local inventory. Unlike the overload for the server's dictionaries, it
// clears both lists in every case except a null inventory, which changes nothing. The slots are
// counted last, when the lists are complete.
void CDInventory::SetByDB(const VtDBInventory* inventory) {
    if (!inventory) return;
    SetInventorySlotExpandID(inventory->InventorySlotExpandID);
    StackItemList.Clear();
    UniqueItemList.Clear();
    for (const auto& [itemID, record] : inventory->m_InventoryItemDict) AppendLocalStacks(record);
    for (const auto& [key, record] : inventory->m_InventoryBuffItemDict) AppendLocalUniqItem(record);
    RecountMySlots();
    SetUniqueSlotCountInfo(UniqueItemList, inventory->DressRoomExpandDataID);
}

// With isBuy, the list is kept and each record gives the new total of one item. Without it, the
// records are the whole content, so the old stacks are dropped first.
void CDInventory::SetByDB(const List<GuildStackItem>& guildItems, bool isBuy) {
    if (!isBuy) GuildStackItemList.Clear();
    for (const GuildStackItem& record : guildItems) {
        if (isBuy)
            SetPurchasedGuildTotal(record);
        else
            AppendStacks(GuildStackItemList, record.itemId, record.count, eItemState::None, false);
    }
}

// Adds all newly bought items to one stack, even if the stack then exceeds its maximum.
void CDInventory::SetPurchasedGuildTotal(const GuildStackItem& record) {
    // A count of zero or less also ends up as a null item here, so such a record changes nothing.
    const Row<DBC_ItemData> item = record.count > 0 ? DBC_ItemData::GetData(record.itemId, true) : nullptr;
    if (!item) return;
    // The record holds a total, not the number bought. With 30 held and a record of 35, gained is
    // 5.
    const int32_t gained = record.count - GuildStackItemList.CountOf(record.itemId);
    // If the total has not grown, the surplus is taken away and nothing is marked as new. With 30
    // held and a record of 28, gained is -2 and 2 items are removed.
    if (gained <= 0) return RemoveCount(GuildStackItemList, record.itemId, -gained);

    Stack partial;
    // The loop runs to the end, so the last matching stack wins. The test is for inequality, so a
    // stack above its maximum matches too: with a maximum of 10 and stacks of 10 and 12, the stack
    // of 12 receives the new items.
    for (const Stack& stack : GuildStackItemList.OfItem(record.itemId))
        if (stack->Item_Count() != VtUtil::GetItemMaxStack(item)) partial = stack;
    if (partial) {
        partial->isNewItem = true;
        partial->SetItem_Count(partial->Item_Count() + gained);
    } else if (Stack stack = CreateStack(record.itemId)) {
        stack->isNewItem = true;
        stack->SetItem_Count(gained);
        GuildStackItemList.Add(std::move(stack));
    }
}

// Turns a total into a change. With 12 held, a total of 20 adds 8 and a total of 5 removes 7. The
// subtraction is done in 64 bits so that it can't overflow. The collection rule in when is passed
// on only if items are added.
void CDInventory::SetTotal(StackList& list, int32_t itemID, int32_t total, Collect when) {
    const int64_t difference = int64_t(total) - CountIn(list, itemID);
    if (difference > 0)
        AddCount(list, itemID, int32_t(difference), when);
    else
        RemoveCount(list, itemID, -difference);
}

// The three groups mean different things: an added record holds an amount to add, an updated
// record holds the new total, and a removed entry drops the item's stacks. With 5 held, a count of
// 3 gives 8 as an addition but 3 as an update. The slots are not recounted here, so callers that
// change the player's own list do it afterwards.
template <class Record>
void CDInventory::ApplyChanges(StackList& list, const ModifiedInfo<int32_t, Record>& changes, Collect when) {
    for (const auto& [key, record] : changes.added) AddCount(list, record.itemId, record.count, when);
    for (const auto& [key, record] : changes.updated) SetTotal(list, record.itemId, record.count, when);
    for (int32_t itemID : changes.removed) RemoveStacksOf(itemID, list, list);
}

void CDInventory::SetByModifiedInfo(const ModifiedInfo<int32_t, UserStackItem>* changes) {
    if (!changes) return;
    ApplyChanges(StackItemList, *changes, Collect::OutsideGuildField);
    RecountMySlots();
}

// The count in a single record is the new total, as in the updated group of a larger change, so it
// goes through SetTotal.
void CDInventory::SetByModifiedInfo(const UserStackItem* record) {
    if (!record) return;
    SetTotal(StackItemList, record->itemId, record->count, Collect::OutsideGuildField);
    RecountMySlots();
}

// Differs from the overload for ordinary stack changes only in the collection rule, which is
// Always here.
void CDInventory::SetByDonateModifiedInfo(const ModifiedInfo<int32_t, UserStackItem>* changes) {
    if (!changes) return;
    ApplyChanges(StackItemList, *changes, Collect::Always);
    RecountMySlots();
}

// Guild stacks never count for the collection, and the player's own slots are not recounted.
void CDInventory::SetByModifiedInfo(const ModifiedInfo<int32_t, GuildStackItem>* changes) {
    if (changes) ApplyChanges(GuildStackItemList, *changes, Collect::Never);
}

// Drops the dictionary keys and hands over to the overload for lists, so that both forms of the
// change are applied by the same code.
void CDInventory::SetByModifiedInfo(const ModifiedInfo<int64_t, UserDressroomItem>* changes) {
    if (!changes) return;
    List<UserDressroomItem> added, updated;
    for (const auto& [key, record] : changes->added) added.push_back(record);
    for (const auto& [key, record] : changes->updated) updated.push_back(record);
    SetByModifiedInfo(added, updated, changes->removed);
}

// Added and updated records take the same path, which looks for the key first. An added record
// whose key is already held therefore changes that item instead of creating a second one.
void CDInventory::SetByModifiedInfo(const List<UserDressroomItem>& added, const List<UserDressroomItem>& updated,
                                    const List<int64_t>& removed) {
    for (const UserDressroomItem& record : added) SetByModifiedInfo(&record);
    for (const UserDressroomItem& record : updated) SetByModifiedInfo(&record);
    for (int64_t key : removed) RemoveUniqItemByUniqueKey(key);
    RecountMySlots();
    // The calls for single records have done this too, but the removals come after them.
    UpdateUniqueSlotCountInfo();
}

// Updates the item with this key in place, or creates it. Only a created item is marked as new and
// checked for the collection.
void CDInventory::SetByModifiedInfo(const UserDressroomItem* record) {
    if (!record) return;
    if (const Unique held = GetUniqItemByUniqueKey(record->id)) {
        if (held->Item_ID != record->itemId) UniqueItemList.Reindex();
        held->SetByDB(*record);
    } else if (Unique unique = CreateUniqItem(record->itemId)) {
        unique->SetByDB(*record);
        unique->isNewItemMark = true;
        UniqueItemList.Add(std::move(unique));
        CheckCollection(record->itemId, Collect::Always);
    }
    UpdateUniqueSlotCountInfo();
}

// Keeps the state that the local record carries, whereas stacks from the server start with the
// state None.
void CDInventory::AppendLocalStacks(const VtDBItem& record) {
    AppendStacks(GetStackItemList(), record.Item_ID, record.ItemStackCount, record.ItemState, false);
}

// Leaves the slot counts to the callers, which refresh them once after all their records.
void CDInventory::AppendLocalUniqItem(const VtDBUniqItem& record) {
    Unique unique = CreateUniqItem(record.Item_ID);
    if (!unique) return;
    unique->SetByDB(record);
    UniqueItemList.Add(std::move(unique));
}

// Applies the difference between the two counts, not the new count itself: from 3 to 7 adds 4,
// from 7 to 3 removes 4, and equal counts do nothing. All increases come before the first
// decrease.
void CDInventory::ApplyLocalStackCounts(const VtPacketInventoryModifiedInfo& changes) {
    for (const auto& [itemID, stack] : changes.UpdateStackList)
        if (stack.NewStack > stack.PrevStack) AddStackItem(itemID, stack.NewStack - stack.PrevStack);
    for (const auto& [itemID, stack] : changes.UpdateStackList)
        if (stack.NewStack < stack.PrevStack) RemoveStackItem(itemID, stack.PrevStack - stack.NewStack);
}

// Whole records are added and removed first, then the counts of stacks are adjusted, and the slots
// are counted once at the end. The post box may be null; then the mark for new post is not set.
void CDInventory::SetByModifiedInfo(const VtPacketInventoryModifiedInfo* changes, CDPostBox* postBox) {
    if (!changes) return;
    for (const VtDBItem& record : changes->AddItemList) AppendLocalStacks(record);
    for (const VtDBUniqItem& record : changes->AddUniqItemList) AppendLocalUniqItem(record);
    for (int32_t itemID : changes->RemoveItemList) RemoveStackItemByItemID(itemID, StackItemList);
    for (int64_t key : changes->RemoveUniqItemList) RemoveUniqItemByUniqueKey(key);
    ApplyLocalStackCounts(*changes);
    RecountMySlots();
    UpdateUniqueSlotCountInfo();
    if (changes->IsAddPost && postBox) postBox->SetNewPostState(true);
}

// Removes sold, used or handed-in items from the player's own list, even while the player is in the guild field.
static void TakeOwnItems(CDInventory& inventory, const CDInventory::StackCounts& stackItems) {
    for (const auto& [itemID, count] : stackItems) inventory.RemoveDonateStackItem(itemID, count);
}

void CDInventory::UpdateRemoveItems(const StackCounts& stackItems, const UniqueIds& uniqueItems) {
    TakeOwnItems(*this, stackItems);
    for (const auto& [key, itemID] : uniqueItems) RemoveUniqItemByUniqueKey(key, itemID);
    RecountMySlots();
    UpdateUniqueSlotCountInfo();
}

void CDInventory::UpateRemoveStackItems(const StackCounts& stackItems) {
    if (stackItems.IsNone()) return;
    TakeOwnItems(*this, stackItems);
    RecountMySlots();
}

// Has only the keys, without item numbers, and refreshes only the count of unique slots.
void CDInventory::UpateRemoveUniqueItems(const List<int64_t>& uniqueKeys) {
    if (uniqueKeys.IsNone()) return;
    for (int64_t key : uniqueKeys) RemoveUniqItemByUniqueKey(key);
    UpdateUniqueSlotCountInfo();
}

// Used stacks are taken away, but a used unique item stays in the list and gets the IsUseItem flag
// on top of its other flags. CDItemInfo::SetButton no longer offers the use button for an item
// with that flag. Keys that are not held are skipped.
void CDInventory::UpdateUseItems(const StackCounts& stackItems, const UniqueIds& uniqueItems) {
    TakeOwnItems(*this, stackItems);
    for (const auto& [key, itemID] : uniqueItems)
        if (const Unique unique = GetUniqItemByUniqueKey(key))
            unique->ItemState = eItemState(int32_t(unique->ItemState) | int32_t(eItemState::IsUseItem));
    RecountMySlots();
    UpdateUniqueSlotCountInfo();
}
