// A recipe in the crafting list or in the item information. So far it only shows the result.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDCraftingDetailSlot;
class VtUIItemIcon;

class VtUILayoutCraftingDetailSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutCraftingDetailSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDCraftingDetailSlot> slot) : Item(std::move(slot)) {}
        std::shared_ptr<CDCraftingDetailSlot> Item;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnClick() override;

    Ref<VtUIItemIcon> m_ResultIcon;
};
