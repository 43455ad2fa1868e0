// An item that the player can request, with the number that the player owns. A tap opens the form for the request.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
struct DBC_ItemData;

class VtUILayoutRequestSelectItemSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutRequestSelectItemSlot)

public:
    struct RequestSelectSlotData : VtUILayoutItem::DrawData {
        explicit RequestSelectSlotData(Row<DBC_ItemData> item) : ItemData(item) {}
        Row<DBC_ItemData> ItemData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout.
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<VtUIBaseItemSlotInfo> m_ItemSlot;
    Ref<Label> m_RequestItemCountLabel;
};
