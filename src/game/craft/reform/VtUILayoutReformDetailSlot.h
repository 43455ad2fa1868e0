// The crafting list's cell for a stack of items that can be reformed. Its data holds a CDReformDetailSlot.
#pragma once

#include "game/craft/VtUILayoutCraftEntrySlot.h"

class VtUILayoutReformDetailSlot : public VtUILayoutCraftEntrySlot {
    CLASS_TYPE(VtUILayoutReformDetailSlot)

private:
    int32_t GetCount(const CDCraftEntry& entry) const override;
    void ShowItem(VtUIBaseItemSlotInfo& slot, const CDCraftEntry& entry) const override;
    void OpenCondition(const CDCraftEntry& entry) const override;
    void Open(const Entry& entry) const override;
    // Called when the player drags the cell onto the workbench. Selects the entry, but doesn't open the reform window.
    void SetCurrentDragCrafting(const Entry& entry) const override { Select(*entry); }
};

// The cell of VtUIWindowGuildReformSelect, which lists what the guild's reform bench can work on.
class VtUILayoutGuildReformSlot final : public VtUILayoutReformDetailSlot {
    CLASS_TYPE(VtUILayoutGuildReformSlot)

private:
    void Open(const Entry& entry) const override;
};
