/*
 * Supplies the player's own inventory to the base class and highlights wanted items in the list.
 * The FocusIndicatorByItemID and FocusIndicatorByItemType methods only store what to look for.
 * OnListed does the work each time the base class has filled the grid, so a focus set on a window
 * that is already filled shows up at the next UpdateSlotInfo.
 */
#include "game/items/VtUIWindowInventory.h"

#include "engine/asset/Fields.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_ItemType.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

DESCRIBE_EMPTY(VtUIWindowInventory, VtUIWindowInventoryBase)

VtUIWindowInventory::VtUIWindowInventory() : VtUIWindowInventoryBase(eVtUIMode::Inventory, Type_InvenTapType::Max) {}

CDInventory* VtUIWindowInventory::GetInventory() const {
    const CDUser* player = CDUser::Mine();
    return player ? player->Inventory.get() : nullptr;
}

// Doesn't check for a missing player. The base class calls this only after GetInventory has
// returned an inventory.
int32_t VtUIWindowInventory::CountFreeSlots() const { return GetInventory()->RemainInventorySlotCount; }

void VtUIWindowInventory::FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option) {
    FocusIndicatorByItemID(List<int32_t>{itemID}, option);
}

void VtUIWindowInventory::FocusIndicatorByItemID(const List<int32_t>& itemIDs, eVtIndicatorOption option) {
    FocusItemIDList = itemIDs;
    // OnListed prefers the type to the list, so a type left over from an earlier focus would hide
    // these items.
    FocusItemType.reset();
    FocusIndicatorOption = option;
}

void VtUIWindowInventory::FocusIndicatorByItemType(Ref_ItemType itemType, eVtIndicatorOption option) {
    FocusItemIDList.clear();
    FocusItemType = itemType;
    FocusIndicatorOption = option;
}

void VtUIWindowInventory::OnListed() {
    if (FocusItemIDList.empty() && !FocusItemType) return;
    std::vector<const VtUILayoutItem*> matches;
    for (const VtUILayout::Item& item : LayoutItemList) {
        VtUILayoutInventorySlot::ItemSlotData* data = item->GetDrawData<VtUILayoutInventorySlot::ItemSlotData>();
        if (!data) continue;
        // A free cell has data but no item row, so it never matches.
        const Row<DBC_ItemData> row = data->ItemData();
        const bool isMatch =
            row && (FocusItemType ? row->ItemType == *FocusItemType : FocusItemIDList.Contains(row->ItemId));
        data->IndicatorOption = isMatch ? FocusIndicatorOption : eVtIndicatorOption::None;
        if (isMatch) matches.push_back(item.get());
    }
    // The grid was filled before the options above were set, so the slots have to be told to
    // update their indicators.
    for (VtUILayoutInventorySlot* slot : InventoryLayout->FindDrawItems<VtUILayoutInventorySlot>(true, true))
        slot->UpdateIndicator();
    ScrollToMatches(InventoryLayout.Get(), matches);
}

void VtUIWindowInventory::OnHideBefore() {
    VtUIWindowInventoryBase::OnHideBefore();
    FocusItemIDList.clear();
    FocusItemType.reset();
}
