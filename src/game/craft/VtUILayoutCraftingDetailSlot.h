// The cell that shows a recipe: in the crafting list, in an item's information, and in the windows before and after an
// upgrade. Its data holds a CDCraftingDetailSlot.
#pragma once

#include "game/craft/VtUILayoutCraftEntrySlot.h"

class VtUILayoutCraftingDetailSlot final : public VtUILayoutCraftEntrySlot {
    CLASS_TYPE(VtUILayoutCraftingDetailSlot)

private:
    int32_t GetCount(const CDCraftEntry& entry) const override;
    void ShowItem(VtUIBaseItemSlotInfo& slot, const CDCraftEntry& entry) const override;
    void OpenCondition(const CDCraftEntry& entry) const override;
    void Open(const Entry& entry) const override;
    void SetCurrentDragCrafting(const Entry& entry) const override { Open(entry); }
    void GoToWorkbench(const Entry& entry) const override;
};
