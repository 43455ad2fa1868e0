// A slot that shows an item which a pet's buff hands out.
#pragma once

#include "game/pet/house/PetBuffItem.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class VtUIBaseItemSlotInfo;

class VtUILayoutPetBuffSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutPetBuffSlot)

public:
    struct SlotData final : VtUILayoutItem::DrawData {
        explicit SlotData(const PetBuffItem& item)
            : ItemId(item.ItemId), ItemCnt(item.ItemCnt), ItemAddCnt(item.ItemAddCnt), IsNewBadge(item.IsNew) {}

        int32_t ItemId, ItemCnt;
        int32_t ItemAddCnt;  // the part of ItemCnt that the pet's next evolution adds
        bool IsNewBadge;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    // Shows the item's name.
    void OnButton_Info();

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_ItemSlotInfo;
    Ref<Node> NewBadge;
    Color AddCountColor{1};  // the colour of the item's count if ItemAddCnt is above 0

private:
    SlotData* MySlotData() const { return GetDrawData<SlotData>(); }
};
