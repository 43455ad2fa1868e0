// What the player owns apart from money and placed objects: stacks of countable items, unique items of the dress room,
// and the slots that they take. CDUser has one, the guild has one, and the edit mode works on a copy.
//
// There are two stack lists. "The current list" is the guild's while the player stands in the guild field and the
// player's own anywhere else. Operations with My or Donate in their names always use the player's own.
#pragma once

#include "engine/bind/Context.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/InventoryList.h"
#include "generated/enums/Type_EnoughInventory.h"

class CDEnumItemType;
class CDHudDisplay;
class CDPostBox;
struct UserGameData;
struct VtDBInventory;
struct VtDBItem;
struct VtPacketInventoryModifiedInfo;
template <class K, class V>
struct ModifiedInfo;
enum class Type_InvenTapType : int32_t;
enum class Type_ItemCharSkinType : int32_t;
enum class Type_ItemUseAloneType : int32_t;

class CDInventory : public Context {
    CLASS_TYPE(CDInventory)

public:
    using StackList = InventoryList<CDInventoryStackItem>;
    using UniqueList = InventoryList<CDInventoryUniqItem>;
    using Stack = std::shared_ptr<CDInventoryStackItem>;
    using Unique = std::shared_ptr<CDInventoryUniqItem>;
    using StackCounts = Dict<int32_t, int32_t>;  // the count of each item, by item id
    using UniqueIds = Dict<int64_t, int32_t>;    // item ids by server key

    CDInventory();
    // Empties the player's lists. The guild's list, the numbers of slots and the expansion steps stay.
    virtual void Clear();

    // Replace the items. If a dictionary IsNone(), the old items stay. If gameData is null, the numbers of slots stay.
    void SetByDB(const Dict<int32_t, UserStackItem>& stackItems, const Dict<int64_t, UserDressroomItem>& dressroomItems,
                 const UserGameData* gameData);
    void SetByDB(const VtDBInventory* inventory);
    // Replaces the guild's list. With isBuy, changes only the counts of the items in `guildItems`.
    void SetByDB(const List<GuildStackItem>& guildItems, bool isBuy);

    // Apply the changes that a reply reports; null is ignored. A count in `added` is the number of new items. All other
    // counts are totals.
    void SetByModifiedInfo(const ModifiedInfo<int32_t, UserStackItem>* changes);
    void SetByModifiedInfo(const UserStackItem* record);
    // Like SetByModifiedInfo, but updates the collection book even while the player is in the guild field.
    void SetByDonateModifiedInfo(const ModifiedInfo<int32_t, UserStackItem>* changes);
    void SetByModifiedInfo(const ModifiedInfo<int32_t, GuildStackItem>* changes);  // changes the guild's list of items
    void SetByModifiedInfo(const ModifiedInfo<int64_t, UserDressroomItem>* changes);
    void SetByModifiedInfo(const List<UserDressroomItem>& added, const List<UserDressroomItem>& updated,
                           const List<int64_t>& removed);
    void SetByModifiedInfo(const UserDressroomItem* record);
    // Applies an answer of the developer mode's local server. If items went to the mailbox, `postBox` shows new mail.
    void SetByModifiedInfo(const VtPacketInventoryModifiedInfo* changes, CDPostBox* postBox = nullptr);

    // Remove items that the player has sold or handed in, and recount the used slots.
    void UpdateRemoveItems(const StackCounts& stackItems, const UniqueIds& uniqueItems);
    void UpateRemoveStackItems(const StackCounts& stackItems);
    void UpateRemoveUniqueItems(const List<int64_t>& uniqueKeys);
    // Removes the given numbers of items from the player's stacks. Unique items stay, but get the state IsUseItem.
    void UpdateUseItems(const StackCounts& stackItems, const UniqueIds& uniqueItems);

    // Tops up the item's smallest stack, puts the rest into new stacks, and recounts the used slots.
    void AddStackItem(int32_t itemID, int32_t addStack);
    void AddDonateStackItem(int32_t itemID, int32_t addStack);
    void AddStackItems(const StackCounts& stackItems);
    // Empties the smallest stacks first. The caller must recount the slots.
    void RemoveStackItem(int32_t itemID, int32_t removeStack);
    void RemoveDonateStackItem(int32_t itemID, int32_t removeStack);
    void RemoveStackItems(const StackCounts& stackItems);
    // Remove an item's stacks from `list`, but only the stacks that are also in the inventory.
    void RemoveStackItemByItemID(int32_t itemID, StackList& list);
    void RemoveDonateStackItemByItemID(int32_t itemID, StackList& list);
    // Appends `count` items to `list` as new stacks, the full ones first. False for an unknown item.
    static bool AddCDInventoryItem(int32_t itemID, int32_t count, eItemState state, StackList& list);
    // The item's first stack that isn't full, or null.
    Stack GetAddEnableStackItem(int32_t itemID) const;
    // How many new stacks AddStackItem would make.
    int32_t GetCurrentCountAfterAddItem(int32_t itemID, int32_t addStack) const;

    // Adds a unique item. False if there is one with this key already.
    bool AddUniqItem(int64_t uniqueKey, int32_t itemID);
    bool RemoveUniqItemByUniqueKey(int64_t key);
    bool RemoveUniqItemByUniqueKey(int64_t key, int32_t itemID);
    // Sets the avatar preset that wears a unique item. 0 means that no preset wears the item.
    void SetUniqItemAvatarId(int64_t key, int32_t avatarId);

    // Count an item. In the guild's field, GetItemCount and GetStackItemCount count the guild's stacks.
    int32_t GetItemCount(int32_t itemID) const { return CountIn(GetStackItemList(), itemID); }
    int32_t GetMyItemCount(int32_t itemID) const { return CountIn(StackItemList, itemID); }
    int32_t GetStackItemCount(int32_t itemID) const { return GetStackItemList().CountOf(itemID); }
    int32_t GetMyStackItemCount(int32_t itemID) const { return StackItemList.CountOf(itemID); }
    int32_t GetHaveUniqItemCount(int32_t itemID) const;
    bool IsHaveUniqItem(int32_t itemID) const { return !UniqueItemList.OfItem(itemID).empty(); }

    // Lookups return null or an empty list when nothing matches. For overloaded lookups, pass an item id as int32_t, or
    // a key as int64_t.
    StackList& GetStackItemList();
    const StackList& GetStackItemList() const;
    StackList& GetMyStackItemList() { return StackItemList; }
    // An item's stacks, the smallest first.
    std::vector<Stack> GetStackItems(int32_t itemID) const;
    std::vector<Stack> GetDonateStackItems(int32_t itemID) const;
    Stack GetStackItem(int32_t itemID) const;
    Stack GetStackItem(int64_t clientKey) const;
    // These five search the player's own stacks, even in the guild's field.
    std::vector<Stack> GetStackItems(int64_t clientKey) const;
    Stack GetStackItemByIndex(int32_t index) const { return StackItemList.At(index); }
    std::vector<Stack> GetStackItemsbyItemGroupId(int32_t ItemGroupId) const;
    std::vector<Stack> UpdateInventoryByItemUseAloneType(Type_ItemUseAloneType type) const;
    std::vector<Row<DBC_ItemData>> GetItemIDInventoryByItemUseAloneType(Type_ItemUseAloneType type) const;

    UniqueList& GetUniqItemList() { return UniqueItemList; }
    const UniqueList& UniqItems() const { return UniqueItemList; }
    Unique GetUniqItemByUniqueKey(int64_t key) const;
    Unique GetUniqItemByClientKey(int64_t key) const;
    Unique GetUniqItemByIndex(int32_t index) const { return UniqueItemList.At(index); }
    std::vector<Unique> GetUniqItemByItemID(int32_t itemID) const;
    std::vector<Unique> GetUniqItemByAvatarID(int32_t avatarId) const;
    Dict<int64_t, Unique> GetUniqItemClientKeyDic() const;
    // The stack or unique item with this key, or null.
    std::shared_ptr<CDInventoryItem> GetItem(int64_t clientKey) const;
    // The skin types of the items, in the same order.
    static std::vector<Type_ItemCharSkinType> GetIconTypeList(const std::vector<Unique>& items);
    std::vector<Type_ItemCharSkinType> GetIconTypeListByAvatarID(int32_t avatarId) const;

    // Puts the sorted stacks of one tab into DisPlayInventoryCollection. The tab Max has all stacks except clothes.
    const std::vector<Stack>& SortByIndex(const StackList& list, bool IsCheckFavorite, Type_InvenTapType tabType,
                                          bool IsReverseSort);
    const std::vector<Stack>& UpdateInventoryByITemType(Type_InvenTapType tabType);
    // Sorts the unique items in place: new ones first, then those that fit the body.
    const UniqueList& SortByIndexUniqItems(int32_t charID);
    void AllResetInvenItemNewMark();
    void AllResetUniqItemNewMark();

    // Updates the counts of used and free stack slots. Ignores the guild's items, which have no limit.
    void SetSlotCountInfo(const StackList& list, int32_t slotExpandID);
    void UpdateSlotCountInfo() { SetSlotCountInfo(GetStackItemList(), InventorySlotExpandID()); }
    // Recounts the dress room's slots. Clothes take no slot while one of the player's avatars wears them.
    void SetUniqueSlotCountInfo(const UniqueList& list, int32_t ExpandDataID);
    void UpdateUniqueSlotCountInfo() { SetUniqueSlotCountInfo(UniqueItemList, DressRoomExpandDataID()); }

    // The HUD that shows how many stack slots are used. May be null.
    void SetHudDisplay(CDHudDisplay* display);
    CDHudDisplay* HudDisplay() const { return hudDisplay.Get(); }

    // The slots for item stacks: the expansion step, the used and total counts, and whether another step follows.
    OBSERVABLE_WITH_SETTER(int32_t, InventorySlotExpandID, 0)
    OBSERVABLE_WITH_SETTER(int32_t, CurrentInventorySlotCount, 0)
    OBSERVABLE_WITH_SETTER(int32_t, InventorySlotCount, 0)
    OBSERVABLE(bool, IsInventorySlotExpand, false)
    OBSERVABLE(Type_EnoughInventory, EnoughtInventoryType, Type_EnoughInventory::EnoughInventory)
    OBSERVABLE(float, InventoryProgressValue, 0)
    int32_t RemainInventorySlotCount = 0;  // never negative

    // The dress room's slots: the expansion step, the used and total counts, and whether the room is full or
    // expandable.
    const int32_t& DressRoomExpandDataID() const { return dressRoomExpandDataID; }
    void SetDressRoomExpandDataID(const int32_t& step);
    OBSERVABLE(int32_t, CurrentUniqueSlotCount, 0)
    OBSERVABLE(int32_t, MaxUniqueSlotCount, 0)
    OBSERVABLE(bool, IsDressRoomInvenFull, false)
    OBSERVABLE(bool, IsDressRoomInvenExpand, false)
    int32_t RemainUniqueSlotCount = 0;  // negative when overfull

    StackList StackItemList;
    StackList GuildStackItemList;
    UniqueList UniqueItemList;
    std::vector<Stack> DisPlayInventoryCollection;
    std::shared_ptr<CDEnumItemType> SortByItemType;
    Collection<Context> ItemSlotCollection;  // always empty

protected:
    // Copies another inventory's items, slot counts and expansion steps.
    void CopyFrom(const CDInventory& other);

private:
    // The cases in which a new item is also entered in the player's collection book.
    enum class Collect { Never, OutsideGuildField, Always };

    // A new record with a fresh client key; null if the tables don't have the item or its type.
    static Stack CreateStack(int32_t itemID);
    static Unique CreateUniqItem(int32_t itemID);

    static bool AppendStacks(StackList& list, int32_t itemID, int32_t count, eItemState state, bool markNew);
    static void RemoveCount(StackList& list, int32_t itemID, int64_t count);
    static void RemoveStacksOf(int32_t itemID, const StackList& holder, StackList& list);
    static void CheckCollection(int32_t itemID, Collect when);
    void AddCount(StackList& list, int32_t itemID, int32_t count, Collect when);
    void SetTotal(StackList& list, int32_t itemID, int32_t total, Collect when);
    template <class Record>
    void ApplyChanges(StackList& list, const ModifiedInfo<int32_t, Record>& changes, Collect when);
    void SetPurchasedGuildTotal(const GuildStackItem& record);
    void AppendLocalStacks(const VtDBItem& record);
    void AppendLocalUniqItem(const VtDBUniqItem& record);
    void ApplyLocalStackCounts(const VtPacketInventoryModifiedInfo& changes);
    int32_t CountIn(const StackList& list, int32_t itemID) const;
    void RecountMySlots() { SetSlotCountInfo(StackItemList, InventorySlotExpandID()); }
    void UpdateHudGauge() const;

    int32_t dressRoomExpandDataID = 0;
    Ref<CDHudDisplay> hudDisplay;
};
