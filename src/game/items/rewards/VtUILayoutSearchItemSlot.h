// An item that a search has found. A tap shows where to get the item or, on the request board, opens a new request.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class UIRect;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;

class VtUILayoutSearchItemSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutSearchItemSlot)

public:
    enum class SearchUIType : int32_t { None = 0, RequestSelect = 1 };

    struct ItemData : VtUILayoutItem::DrawData {
        ItemData(int32_t itemId, std::string name, Ref<UIRect> rect)
            : ItemId(itemId), ItemName(std::move(name)), mRect(rect) {}
        ItemData(int32_t itemId, SearchUIType type) : ItemId(itemId), searchUIType(type) {}

        int32_t ItemId;
        std::string ItemName;  // if not empty, shown instead of the item's name
        Ref<UIRect> mRect;     // the area to which furniture is clipped; null for the list's area
        SearchUIType searchUIType = SearchUIType::None;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout.
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<VtUIBaseItemSlotInfo> m_ItemSlot;
    Ref<Label> m_NameLabel;
};
