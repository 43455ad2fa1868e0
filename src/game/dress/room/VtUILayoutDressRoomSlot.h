// A cell of the dress room's list: a piece of clothing, or a free slot. A tap opens the item information. Dragging
// the piece onto the avatar tries it on.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDInventoryUniqItem;
class Sprite;
class VtUIBaseItemSlotInfo;
class VtUICustomColorInfo;
enum class eVtIndicatorOption : int32_t;
struct DBC_ItemData;

class VtUILayoutDressRoomSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutDressRoomSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDInventoryUniqItem> item = nullptr) : Item(std::move(item)) {}
        bool IsEmpty() const;
        Row<DBC_ItemData> ItemData() const;  // or null
        // Whether the player's body can wear the item.
        bool IsDragDrop() const;

        std::shared_ptr<CDInventoryUniqItem> Item;  // null for a free slot
        bool IsClone = false;                       // true while the player drags a copy of the cell
        eVtIndicatorOption IndicatorOption{};
    };

    ItemSlotData* MySlotData() const { return GetDrawData<ItemSlotData>(); }
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Highlights the cell if its data asks for that; otherwise removes the highlight.
    void UpdateIndicator();

    // Shows the item's name in a tooltip while the cell is pressed.
    void OnPress(bool isPressed) override;
    void OnDrawItemClick();

    bool IsCanDragDrop() override;
    void OnDragDropClone(Node& source) override;
    void OnDragDropEvent(eDragDropEvent evt) override;
    void OnDragDropRelease(Node* surface, bool cloneOnDrag) override;

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_ItemSlotInfo;
    Ref<VtUICustomColorInfo> m_CustomColor;
    Ref<Sprite> m_EmptySprite;
    glm::vec3 m_DragDropCloneLocalScale{1};

private:
    void SetCustomColor(const CDInventoryUniqItem* item);
    void ShowName(Pivot pivot);

    bool isShowIndicator = false, isHeld = false;
};
