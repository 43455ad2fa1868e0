// The bag and the dress room of a local player. If an inventory has a ModifiedInfo, added and removed items are
// recorded there.
#pragma once

#include "engine/base/Containers.h"

struct ResLevelUpInfo;
struct VtDBInventory;
struct VtDBItem;
struct VtDBUniqItem;
struct VtDBUser;

namespace LocalDB {

// Gives a new player their first items, and the smallest bag, dress room and market stand. Puts the clothes on.
void InitInventory(VtDBUser& user);
// Set the expansion id of the bag or the dress room, and the number of slots for this id.
void SetInventoryExpandId(VtDBInventory& inventory, int32_t invenId);
void SetDressRoomExpandId(VtDBInventory& inventory, int32_t dressroomId);

// Whether each copy of the item has a key of its own, as clothes have. False for an unknown item.
bool IsUniqueItem(int32_t itemId);
// True for items that never go into the bag: bundles, gold, cash, hearts, experience and affection.
bool IsMoneyItem(int32_t itemId);

// How many of an item are in the bag or in the dress room. Leaves out clothes that the player wears or that belong to a
// saved look.
int32_t GetItemCount(const VtDBUser& user, int32_t itemId);
// Whether there are at least `count` of an item. False for money.
bool IsEnoughItemCount(const VtDBInventory& inventory, int32_t itemId, int32_t count = 1);
// Whether the player has space for `count` more of an item. For clothes, one free slot is enough. False for money.
bool IsAddItemToInventory(const VtDBUser& user, int32_t itemId, int32_t count);
int32_t GetStackItemTotalSlotCount(const VtDBInventory& inventory);

// Adds an item of any kind. An item that doesn't fit goes to the mailbox, unless ignoreMaxCheck is true.
void AddItemToInventory(VtDBUser& user, int32_t itemId, int32_t count, bool ignoreMaxCheck = false,
                        ResLevelUpInfo* levelUpInfo = nullptr, int32_t skinColorIdA = 0, int32_t skinColorIdB = 0);
// Credits an item for which IsMoneyItem returns true. Returns false for other items.
bool AddMoneyByItemID(VtDBUser& user, int32_t itemId, int32_t count, ResLevelUpInfo* levelUpInfo);
// Add an item even if there is no space. AddItem returns false for an unknown item. AddUniqItem returns false if the
// item's key is already in use.
bool AddItem(VtDBUser& user, const VtDBItem& item, ResLevelUpInfo* levelUpInfo);
bool AddUniqItem(VtDBInventory& inventory, const VtDBUniqItem& item);
// Makes a piece of clothing with a new key. A colour of 0 means the item's usual colour.
VtDBUniqItem MakeUniqItem(int32_t itemId, int32_t skinColorIdA = 0, int32_t skinColorIdB = 0);

// Starts the buff of a piece of clothing, and marks the clothing as used.
void SetBuffEndTime(VtDBUniqItem& item, int32_t buffSeconds);

// Removes `count` units of an item, or nothing if there are fewer. Never removes worn clothes.
bool SubtractItem(VtDBInventory& inventory, int32_t itemId, int32_t count = 1);
bool RemoveUniqItem(VtDBInventory& inventory, int64_t itemUniqueKey);  // removes clothes even if the player wears them

// Sell at the price from GradedSellPrice. Clothes can't be sold while the player or a saved look wears them.
bool SellStackItem(VtDBUser& user, int32_t itemId, int32_t count);
bool SellUniqItem(VtDBUser& user, int64_t itemUniqueKey);

// For the guide book: UpdateCollections records the items that the player has now. CountCollected tells how many items
// of a collection have been recorded.
void UpdateCollections(VtDBUser& user);
int32_t CountCollected(const VtDBInventory& inventory, int32_t bookId);

// The items of a group that have at least this grade, in table order.
List<int32_t> GetGroupItemID(int32_t groupId, int32_t grade = 1);
void UnequipByAvatarId(VtDBInventory& inventory, int32_t avatarId);

}  // namespace LocalDB
