// The widgets that show a CDItemMaterialSlot: one with a fixed place in a window (Craft/Material), and the cell of a
// list (Craft/MaterialCell). A tap opens the item information, which tells where to get the item.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUIListView.h"

class CDItemMaterialSlot;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
struct DBC_ItemData;

class VtUIItemMaterialSlot final : public VtUIListViewItem {
    CLASS_TYPE(VtUIItemMaterialSlot)

public:
    // Centres the first `count` widgets, at EvenPosition if `count` is even, else at OddPosition. Does nothing if there
    // are too few widgets or positions.
    static void SetMaterialPosition(const List<Ref<VtUIItemMaterialSlot>>& widgets, size_t count,
                                    const List<Ref<Node>>& OddPosition, const List<Ref<Node>>& EvenPosition);
    // Shows an item. Null empties the slot. Returns whether the item appears as an icon.
    bool ShowItem(Row<DBC_ItemData> item);

    void OnClick_ItemMaterialSlot();
    // Opens the item information, but without the list of places where the player can get the item.
    void OnClick_ShowItemInfo();

    // Set by the layout; each may be missing.
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
};

class VtUILayoutMaterialItemSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutMaterialItemSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDItemMaterialSlot> row) : cdItemMaterialSlot(std::move(row)) {}
        std::shared_ptr<CDItemMaterialSlot> cdItemMaterialSlot;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout; each may be missing.
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
};
