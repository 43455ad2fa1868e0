// The records of an inventory: stacks of countable items, and unique items, which are clothes with their own dyes.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "engine/bind/Context.h"
#include "game/player/ObservableWithSetter.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/Type_AccessorySlot.h"

struct DBC_ItemData;
struct GuildStackItem;
struct UserDressroomItem;
struct UserStackItem;
struct VtDBUniqItem;

class CDInventoryItem : public Context {
    CLASS_TYPE(CDInventoryItem)

public:
    // A record of the same class with the same values, the client key included.
    virtual std::shared_ptr<CDInventoryItem> Clone() const { return std::make_shared<CDInventoryItem>(*this); }
    // Copies the members that this item's class and destObject's class have in common.
    void CopyTo(CDInventoryItem& destObject) const;

    // The item's row, or null.
    Row<DBC_ItemData> ItemData() const;

    int64_t Item_ClientKey = 0;
    int32_t Item_ID = 0;  // if it changes in an inventory, call InventoryList::Reindex
    eItemState ItemState = eItemState::None;
    Text ItemName;         // filled in for random clothes, but never read
    bool IsEmpty = false;  // a placeholder, which sorts last
    OBSERVABLE_AS(int32_t, Item_Count, ItemCountProperty, 1)
};

// One stack of a countable item.
class CDInventoryStackItem final : public CDInventoryItem {
    CLASS_TYPE(CDInventoryStackItem)

public:
    std::shared_ptr<CDInventoryItem> Clone() const override { return std::make_shared<CDInventoryStackItem>(*this); }
    void SetByDB(const UserStackItem& record);
    void SetGuildItemByDB(const GuildStackItem& record);

    void IsShowNewMarkInInventory(bool show) { isNewItem = show; }
    bool isShowNewMark() const { return isNewItem; }

    int32_t Item_TypeSortIndex = 0;  // SortIndex of the item's type
    int32_t Item_SortIndex = 0;      // SortIndex of the item
    bool isNewItem = false;
};

// A piece of clothing with its own server key. Its count is always 1.
class CDInventoryUniqItem : public CDInventoryItem {
    CLASS_TYPE(CDInventoryUniqItem)

public:
    std::shared_ptr<CDInventoryItem> Clone() const override { return std::make_shared<CDInventoryUniqItem>(*this); }
    // Copy a record. If a UserDressroomItem has no dye colour, the item's default colour is used.
    virtual void SetByDB(const UserDressroomItem& record);
    void SetByDB(const VtDBUniqItem& record);

    void IsShowNewItemMark(bool show) { isNewItemMark = show; }
    bool isShowNewItemMark() const { return isNewItemMark; }
    // Whether an avatar preset wears the item.
    bool IsEquipItem() const { return AvatarId != 0; }

    int64_t Item_UniqueKey = 0;  // the server's key of the item
    bool isNewItemMark = false;
    OBSERVABLE_WITH_SETTER(int32_t, SkinColorIdA, 0)  // ids in ColorListData; below 1 means undyed
    OBSERVABLE_WITH_SETTER(int32_t, SkinColorIdB, 0)
    Date BuffEndTime;  // developer mode only
    Type_AccessorySlot AccessorySlot = Type_AccessorySlot::NONE;
    int32_t AvatarId = 0;  // the avatar preset that wears the item, or 0

protected:
    virtual void OnChangeSkinColorID() {}
};
