/*
 * Draws one reform entry in a list and decides what a click on it opens. Both cells share the
 * drawing and differ in Open: the crafting list's cell opens the reform window itself, while the
 * guild's cell hands its entry to the selection window, which opens the reform window in turn.
 */
#include "game/craft/reform/VtUILayoutReformDetailSlot.h"

#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/reform/CDReformMake.h"
#include "game/craft/reform/VtUIWindowGuildReformSelect.h"
#include "game/craft/reform/VtUIWindowReformMake.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUILayoutReformDetailSlot, VtUILayoutCraftEntrySlot)
DESCRIBE_EMPTY(VtUILayoutGuildReformSlot, VtUILayoutReformDetailSlot)

int32_t VtUILayoutReformDetailSlot::GetCount(const CDCraftEntry& entry) const {
    // An entry of another type, or one without a stack, counts as 0.
    const auto* reform = dynamic_cast<const CDReformDetailSlot*>(&entry);
    return reform && reform->ReformData ? reform->ReformData->Item_Count() : 0;
}

void VtUILayoutReformDetailSlot::ShowItem(VtUIBaseItemSlotInfo& slot, const CDCraftEntry& entry) const {
    slot.SetItemSlot(entry.GetItem(), 1,
                     {.IsForceHideFree = true, .parentRect = GetListRect(*this), .Item_Id = entry.GetListId()});
}

void VtUILayoutReformDetailSlot::OpenCondition(const CDCraftEntry& entry) const {
    if (const Row<DBC_ItemData> item = entry.GetItem())
        ShowOpenConditions(GetNode(), item->OpenDataIdArray, item->OpenValueArray, Ref_OpenTooltipType::OPENCONDITION);
}

void VtUILayoutReformDetailSlot::Open(const Entry& entry) const {
    // CDReformMake is shared with the guild flow, so a flag left over from there must be cleared
    // before the window opens. Otherwise the window would act as if it had no crafting list.
    CDReformMake::Get()->IsGuildReformMake = false;
    Select(*entry);
    const VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail();
    // The workbench comes from the crafting list, so without that list nothing opens.
    if (VtUIWindowReformMake* make = list ? VtUIMode::WindowReformMake().Get() : nullptr)
        make->SetCraftingMakeWindow(std::dynamic_pointer_cast<CDReformDetailSlot>(entry),
                                    list->CurrentCraftingObject());
}

void VtUILayoutGuildReformSlot::Open(const Entry& entry) const {
    if (VtUIWindowGuildReformSelect* selection = VtUIMode::WindowGuildReformSelect())
        selection->SetSelectedReformSlot(std::dynamic_pointer_cast<CDReformDetailSlot>(entry));
}
