// The working copy of the player's or the guild's inventory during an edit. Placing an object takes it from here, and
// putting it away returns it. The class also remembers what has been sold.
#pragma once

#include "game/items/CDInventory.h"

class CDProfile;
enum class CDEditMode_eKind : int32_t;
enum class EditSearchType : int32_t;
enum class Type_ItemPlaceSkinType : int32_t;

// How the working inventory differs from the real one. The dictionaries of unique items are indexed by client key.
struct InventoryChanges {
    // Whether the working inventory differs from the real one.
    bool Any() const;

    CDInventory::StackCounts stackItems;  // the change of each item's total, possibly 0
    Dict<int64_t, CDInventory::Unique> newUniqItemDic, removeUniqItemDic;
    CDInventory::StackCounts sellStackItemDic;
    Dict<int64_t, CDInventory::Unique> sellUniqItemDic;
};

class CDEditModeInventory final : public CDInventory {
    CLASS_TYPE(CDEditModeInventory)

public:
    void Init(const CDInventory& inventory);
    void Clear() override;  // forgets what was sold, but keeps the items
    void ClearAll();

    // The items that the player can place in this kind of edit, in the inventory's order.
    std::vector<Stack> GetDisplayStackItems(CDEditMode_eKind kind);
    // Finds items by category, by place (bits of EditSelectType) and by `keyword`, a part of the name. In FieldEdit,
    // `keyword` is ignored unless the category is TOTAL.
    std::vector<Stack> GetInventoryItemsBySearchType(CDEditMode_eKind editModeKind, EditSearchType searchType,
                                                     int32_t selectType, std::string_view keyword = {});
    std::vector<Stack> GetDisplaySkinStackItems(Type_ItemPlaceSkinType type, bool loadAllSkins) const;

    // Whether `itemStack` more copies of the item fit into the inventory. A reformed item's `itemId` includes the
    // grade.
    bool IsCheck_InventorySlot(Row<DBC_ItemData> dbcItemData, int32_t itemStack, int32_t itemId) const;
    // Puts one copy of the item back into the inventory. Returns false for a unique item that is there already.
    bool EditMode_AddItem(Row<DBC_ItemData> dbcItemData, int64_t Item_UniqueKey, int32_t ItemId);
    // Take one copy of the item out; false when there is none.
    bool EditMode_RemoveItem(int64_t itemClientKey);
    bool EditMode_RemoveItem(int32_t itemId);
    // Sells `sellCount` copies of the item and credits the price. If there are fewer, returns false and changes
    // nothing.
    bool EditMode_SellItem(int32_t itemID, int32_t sellCount, CDProfile& profile, int64_t itemClientKey);

    void AddItem(Unique UniqItem) { UniqueItemList.Add(std::move(UniqItem)); }
    // Fills the item's first stack that has room; what is left over becomes one new stack.
    void AddItem(const CDInventoryStackItem& Item);

    InventoryChanges GetEditMode_ModifiedInfo() const;

    // The items that the player has sold from the inventory, except skins. VtFieldSkinManager lists the sold skins.
    StackCounts SellStackItemDic;
    Dict<int64_t, Unique> SellUniqItemDic;

private:
    template <class Test>
    std::vector<Stack> SortedWhere(Test test);

    Ref<const CDInventory> originalInventory;
};
