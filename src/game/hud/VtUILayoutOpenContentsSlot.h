// A cell of the level-up window's list. It shows one thing that the new level has unlocked. A tap on the cell shows the
// thing's name.
#pragma once

#include "generated/net/feeds.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class VtUIItemIcon;

class VtUILayoutOpenContentsSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutOpenContentsSlot)

public:
    struct ItemSlotData final : VtUILayoutItem::DrawData {
        explicit ItemSlotData(const ContentInfo& content) : contentInfo(content) {}
        ContentInfo contentInfo;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnButton_ShowItemNamePopup();
    // The name of the item, crop or zone that the new level has unlocked; empty for an unknown ID.
    static Text GetItemName(int32_t ID, Ref_OpenContentType Type);

    Ref<VtUIItemIcon> OpenContentsIcon;
    Ref<Node> m_ToolTipStringTrans;
};
