/*
 * Keeps a working copy of an inventory during an edit, lists the items that can be placed, and
 * works out the changes for saving. Init copies the real inventory and remembers where it is.
 * Adding, removing and selling then touch the copy, and sales are also counted separately.
 * GetEditMode_ModifiedInfo finally compares the copy with the original. Stacks are compared by
 * item id and unique items by client key, so how copies are spread over stacks makes no
 * difference.
 */
#include "game/edit/CDEditModeInventory.h"

#include "core/text/VtUtilText.h"
#include "data/rules/ItemGrade.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/EditCategoryStatus.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/farm/parking/SpotArea.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDProfile.h"
#include "game/player/Saturate.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_InvenTapType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"
#include "generated/enums/Type_ItemPlaceType.h"

DESCRIBE_EMPTY(CDEditModeInventory, CDInventory)

namespace {

using Stack = CDInventory::Stack;
using eKind = CDEditMode::eKind;

bool IsSkin(const DBC_ItemData& item) { return item.PlaceType == Type_ItemPlaceType::SKINTYPE; }

// The id under which the inventory stacks an item. Reformed items have stacks of their own.
int32_t StackIdOf(const DBC_ItemData& item, int32_t itemId) { return itemId > ReformGradeStep ? itemId : item.ItemId; }

// The keyword counts in both categories of RoomEdit, but in FieldEdit only for TOTAL. The other
// categories of FieldEdit ignore it. Edible items and workbenches are kept out of FURNITURE there,
// as they have categories of their own.
bool IsInCategory(Row<DBC_ItemData> item, eKind kind, EditSearchType category, std::string_view keyword) {
    using enum EditSearchType;
    const bool isFurniture = item->PlaceType == Type_ItemPlaceType::FUNITURETYPE;
    const auto isNamed = [&] { return VtUtil::IsContainStringIgnoreCase(item->GetName(), keyword); };
    if (kind == eKind::RoomEdit)
        return (category == TOTAL || category == FURNITURE) && isFurniture && VtUtil::IsPossiblePlaceInRoom(item) &&
               isNamed();
    if (kind != eKind::FieldEdit) return false;
    const bool isWorkbench = int32_t(item->CraftObjType) != 0;
    switch (category) {
        case TOTAL:
            return !IsSkin(*item) && isNamed();
        case FURNITURE:
            return isFurniture && !item->Eatable && !isWorkbench;
        case FOOD:
            return item->Eatable;
        case FARMCRAFT:
            return item->PlaceType == Type_ItemPlaceType::PRODUCETYPE || isWorkbench;
        default:
            return false;
    }
}

// An item can have several bits. One that has IsFloor and IsGround and is placed on the floor gets
// INDOOR, OUTDOOR and FLOOR. An item for the wall never gets OUTDOOR.
int32_t LocationBitsOf(const DBC_ItemData& item) {
    const bool isOnWall = item.PlaceLocate == Type_ItemPlaceLocateType::WALLTYPE;
    return (item.IsFloor ? EditSelectType::INDOOR : 0) |
           (!isOnWall && (item.IsGround || item.IsFishery) ? EditSelectType::OUTDOOR : 0) |
           (isOnWall ? EditSelectType::WALL : 0) |
           (item.PlaceLocate == Type_ItemPlaceLocateType::FLOORTYPE ? EditSelectType::FLOOR : 0);
}

}  // namespace

// Items whose count is the same as before stay in stackItems with the value 0, so a filled
// dictionary alone doesn't mean that something changed.
bool InventoryChanges::Any() const {
    return !newUniqItemDic.empty() || !removeUniqItemDic.empty() ||
           std::ranges::any_of(stackItems, [](const auto& change) { return change.second != 0; });
}

// Only the address of the original is kept. That inventory must therefore stay alive until
// ClearAll or the next Init, because GetEditMode_ModifiedInfo reads it.
void CDEditModeInventory::Init(const CDInventory& inventory) {
    CopyFrom(inventory);
    Clear();
    originalInventory = &inventory;
    UpdateSlotCountInfo();
}

void CDEditModeInventory::Clear() {
    SellStackItemDic.clear();
    SellUniqItemDic.clear();
}

// Once originalInventory is null, GetEditMode_ModifiedInfo returns empty changes.
void CDEditModeInventory::ClearAll() {
    CDInventory::Clear();
    GuildStackItemList.Clear();
    Clear();
    originalInventory = nullptr;
}

// Collects the stacks that pass the test and sorts them. Stacks without item data are dropped
// first, so the test can use its row without a null check.
template <class Test>
std::vector<Stack> CDEditModeInventory::SortedWhere(Test test) {
    StackList passed;
    for (const Stack& stack : GetStackItemList())
        if (const Row<DBC_ItemData> item = stack->ItemData(); item && test(item)) passed.Add(stack);
    return SortByIndex(passed, false, Type_InvenTapType::Max, false);
}

// Kinds other than RoomEdit and FieldEdit get an empty list.
std::vector<Stack> CDEditModeInventory::GetDisplayStackItems(eKind kind) {
    return SortedWhere([&](Row<DBC_ItemData> item) {
        if (kind == eKind::RoomEdit) return VtUtil::IsPossiblePlaceInRoom(item);
        return kind == eKind::FieldEdit && item->ItemType == Ref_ItemType::PLACEITEM && !IsSkin(*item);
    });
}

// selectType is a set of EditSelectType bits, and one bit in common with the item's locations is
// enough. With INDOOR and WALL selected, an item that has only INDOOR is listed. If selectType is
// 0, nothing is.
std::vector<Stack> CDEditModeInventory::GetInventoryItemsBySearchType(eKind editModeKind, EditSearchType searchType,
                                                                      int32_t selectType, std::string_view keyword) {
    const std::string name = VtUtil::Trim(keyword);
    return SortedWhere([&](Row<DBC_ItemData> item) {
        return !HasSpotOfItsOwn(*item) && item->ItemType == Ref_ItemType::PLACEITEM &&
               (LocationBitsOf(*item) & selectType) != 0 && IsInCategory(item, editModeKind, searchType, name);
    });
}

// Unlike the other lists, this one isn't passed through SortByIndex. If loadAllSkins is true, the
// type is ignored.
std::vector<Stack> CDEditModeInventory::GetDisplaySkinStackItems(Type_ItemPlaceSkinType type, bool loadAllSkins) const {
    return GetStackItemList().FindAll([&](const CDInventoryStackItem& stack) {
        const Row<DBC_ItemData> item = stack.ItemData();
        return item && IsSkin(*item) && (loadAllSkins || item->PlaceSkinType == type);
    });
}

// Checks whether itemStack more copies fit, first into stacks of the same item and then into free
// slots. The order of the checks matters: items that use no slot fit whatever the count is, and in
// an Association field any positive count fits.
bool CDEditModeInventory::IsCheck_InventorySlot(Row<DBC_ItemData> dbcItemData, int32_t itemStack,
                                                int32_t itemId) const {
    if (!dbcItemData) return false;
    if (!dbcItemData->UseSlot) return true;
    if (itemStack < 1) return false;
    if (ObjectManager::GetCurFieldType() == FieldType::Association) return true;
    // Needs a single free slot. The count isn't looked at beyond being positive.
    if (dbcItemData->IsUnique) return RemainInventorySlotCount > 0;

    // Example with a maximum of 99: 150 copies are to be added, and there are stacks of 90 and 99.
    // The first has room for 9, so 141 are left. One free slot holds 99 and isn't enough, but two
    // hold 198. The 64-bit type keeps the product below from overflowing.
    const int64_t maximum = std::max(1, VtUtil::GetItemMaxStack(dbcItemData));
    int64_t rest = itemStack;
    // A stack above the maximum counts as having no room. Without the lower bound of 0, it would
    // make the rest larger.
    for (const Stack& stack : GetStackItemList().OfItem(StackIdOf(*dbcItemData, itemId)))
        rest -= std::max<int64_t>(0, maximum - stack->Item_Count());
    return rest <= RemainInventorySlotCount * maximum;
}

// Unique items are identified by Item_UniqueKey, and ItemId is ignored for them. For stacked items
// it is the other way round, and ItemId decides whether the copy goes to a reformed item's stack.
bool CDEditModeInventory::EditMode_AddItem(Row<DBC_ItemData> dbcItemData, int64_t Item_UniqueKey, int32_t ItemId) {
    if (!dbcItemData) return false;
    if (dbcItemData->IsUnique) return AddUniqItem(Item_UniqueKey, dbcItemData->ItemId);
    AddStackItem(StackIdOf(*dbcItemData, ItemId), 1);
    return true;
}

// The argument's type selects the overload: a 64-bit value is a client key, and a 32-bit value is
// an item id. A key that is narrowed to 32 bits would be taken for an item id. For a stack, one
// copy is removed by item id, and the key only serves to find that id.
bool CDEditModeInventory::EditMode_RemoveItem(int64_t itemClientKey) {
    if (const Stack stack = GetStackItem(itemClientKey)) return EditMode_RemoveItem(stack->Item_ID);
    const Unique unique = GetUniqItemByClientKey(itemClientKey);
    return unique && RemoveUniqItemByUniqueKey(unique->Item_UniqueKey, unique->Item_ID);
}

bool CDEditModeInventory::EditMode_RemoveItem(int32_t itemId) {
    if (GetStackItemCount(itemId) < 1) return false;
    RemoveStackItem(itemId, 1);
    UpdateSlotCountInfo();
    return true;
}

bool CDEditModeInventory::EditMode_SellItem(int32_t itemID, int32_t sellCount, CDProfile& profile,
                                            int64_t itemClientKey) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    // All checks come before the first change, so a refused sale leaves the inventory and the
    // profile as they were.
    if (!item || sellCount < 1 || GetStackItemCount(itemID) < sellCount) return false;
    RemoveStackItem(itemID, sellCount);
    UpdateSlotCountInfo();
    if (VtTutorialManager* tutorial = VtTutorialManager::Running()) tutorial->CheckTutorialItemSell(itemID);
    const int64_t price = GradedSellPrice(item->SellPriceValue, itemID);
    // The price is a 64-bit value, so 3,000,000 copies at 1,000 each give 3,000,000,000 without
    // overflow, and the total is brought into the 32-bit range afterwards.
    profile.SellPrice(item->SellPriceType, SaturateToInt32(sellCount * price));
    // Skins are recorded by the skin manager if there is one, and are then missing from
    // SellStackItemDic. A sale is counted in one of the two places, not in both.
    if (IsSkin(*item) && VtFieldSkinManager::instance)
        VtFieldSkinManager::instance->AddInvenToSellList(itemClientKey, itemID, sellCount, price);
    else
        SellStackItemDic[itemID] += sellCount;
    return true;
}

// Fills up an open stack of the item first and puts what is left into a new stack. With a maximum
// of 99, an open stack of 95 and 10 copies to add, topUp is 4 and a new stack of 6 is made. The
// argument itself isn't changed, because the rest is a copy.
void CDEditModeInventory::AddItem(const CDInventoryStackItem& Item) {
    auto rest = std::make_shared<CDInventoryStackItem>(Item);
    if (const Stack open = GetAddEnableStackItem(Item.Item_ID)) {
        const int32_t topUp =
            std::min(Item.Item_Count(), VtUtil::GetItemMaxStack(Item.ItemData()) - open->Item_Count());
        open->SetItem_Count(open->Item_Count() + topUp);
        // No stack was added, so the slot count needs no update.
        if (topUp == Item.Item_Count()) return;
        rest->SetItem_Count(Item.Item_Count() - topUp);
    }
    GetStackItemList().Add(std::move(rest));
    UpdateSlotCountInfo();
}

InventoryChanges CDEditModeInventory::GetEditMode_ModifiedInfo() const {
    InventoryChanges changes;
    if (!originalInventory) return changes;
    // Adds up the present counts and subtracts the earlier ones. Stacks of 99 and 5 that became 60
    // and 40 give -4. Sold copies are part of this difference as well as being listed in
    // sellStackItemDic, so the two must not be added together.
    for (const Stack& stack : GetStackItemList()) changes.stackItems[stack->Item_ID] += stack->Item_Count();
    for (const Stack& stack : originalInventory->GetStackItemList())
        changes.stackItems[stack->Item_ID] -= stack->Item_Count();

    const Dict<int64_t, Unique> before = originalInventory->GetUniqItemClientKeyDic(), now = GetUniqItemClientKeyDic();
    for (const auto& [key, unique] : before)
        if (!now.Contains(key) && SellUniqItemDic.Contains(key)) changes.removeUniqItemDic.Set(key, unique);
    for (const auto& [key, unique] : now)
        if (!before.Contains(key)) changes.newUniqItemDic.Set(key, unique);
    changes.sellStackItemDic = SellStackItemDic;
    changes.sellUniqItemDic = SellUniqItemDic;
    return changes;
}
