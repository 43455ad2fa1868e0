// A cell of an inventory's grid: a stack, a piece of clothing, a placed object or a free slot. The bag, the edit mode's
// lists, the guild's storage and the dye screen all use this class. It handles taps on the cell. In edit mode, the
// player can also drag the item from the cell onto the field.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDFieldObject;
class CDInventoryStackItem;
class CDInventoryUniqItem;
class Toggle;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUICustomColorInfo;
class VtUIToggledObjects;
class VtUIWindowDyeMain;
class VtUIWindowRoomBottomEdit;
enum class eVtIndicatorOption : int32_t;
struct DBC_ItemData;

// The list that a slot belongs to.
enum class InvenType : int32_t { Main_Inven = 0, Edit_Inven = 1, Edit_Inven_Zone = 2 };

class VtUILayoutInventorySlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutInventorySlot)

public:
    class ItemSlotData : public VtUILayoutItem::DrawData {
    public:
        // If isDefaultClickProcess is true, a tap on a stack shows its information.
        ItemSlotData(std::shared_ptr<CDInventoryStackItem> item, InvenType type, bool isDefaultClickProcess = true,
                     eVtIndicatorOption option = {}, bool isForceHideFree = false);
        ItemSlotData(std::shared_ptr<CDInventoryUniqItem> item, InvenType type, bool isDefaultClickProcess = true,
                     eVtIndicatorOption option = {});
        ItemSlotData(std::shared_ptr<CDFieldObject> object, InvenType type, bool isDefaultClickProcess = true,
                     eVtIndicatorOption option = {});
        // A free slot.
        explicit ItemSlotData(InvenType type, bool isDefaultClickProcess = true, eVtIndicatorOption option = {});

        // At most one of Item, UniqItem and FieldObject is set.
        const std::shared_ptr<CDInventoryStackItem>& Item() const { return m_Item; }
        const std::shared_ptr<CDInventoryUniqItem>& UniqItem() const { return m_UniqItem; }
        const std::shared_ptr<CDFieldObject>& FieldObject() const { return m_FieldObject; }
        const Row<DBC_ItemData>& ItemData() const { return m_ItemData; }
        int32_t ItemId() const { return m_ItemId; }  // 0 for a free slot; a reformed item's id includes its level
        int32_t ItemCount() const { return m_ItemCount; }
        bool IsEmpty() const { return !m_ItemData; }
        bool IsDefaultClickProcess() const { return m_IsDefaultClickProcess; }

        eVtIndicatorOption IndicatorOption;
        InvenType invenType;
        Callback<VtUILayoutDrawItem&, ItemSlotData&> OnItemSlotDragging;
        bool IsForceHideFree = false;
        bool ShowSize = false;  // shows the item's size, such as 2X3
        bool IsDragDrop;
        bool IsClone = false;  // the item is being dragged

    private:
        void SetItem(int32_t itemId, int32_t count);

        std::shared_ptr<CDInventoryStackItem> m_Item;
        std::shared_ptr<CDInventoryUniqItem> m_UniqItem;
        std::shared_ptr<CDFieldObject> m_FieldObject;
        Row<DBC_ItemData> m_ItemData = nullptr;
        int32_t m_ItemId = 0, m_ItemCount = 0;
        bool m_IsDefaultClickProcess;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    ItemSlotData* MyItemSlotData() const { return GetDrawData<ItemSlotData>(); }

    // Highlights the slot if its data say so, and otherwise removes the highlight.
    void UpdateIndicator();
    // Marks the slot if its item is selected in the dye screen. Locks it if the item doesn't go with the selection.
    void UpdateDyeInfo(const VtUIWindowDyeMain& dyeScreen);
    // Whether a dye or an item is selected in the dye screen. Returns false while the dye screen is hidden.
    static bool ItemCheckSelect(const CDInventoryStackItem& dye);
    static bool ItemCheckSelect(const CDInventoryUniqItem& item);
    // Whether the slot marks the item as worn by the player. Slots do this only while the dye screen is shown.
    static bool ItemCheckEquip(const CDInventoryUniqItem& item);

    void OnClick() override;
    void OnDrawItemClick();

    // Dragging (VtUILayoutInventorySlotEditing.cpp).
    bool IsCanDragDrop() override;
    Node* MakeDraggingCloneObject(Node* parent, Node& source) override;
    void OnDragDropClone(Node& source) override;
    void OnDragDropStart() override;
    void OnDragDropMove(glm::vec2 delta) override;
    void OnDragDropEvent(eDragDropEvent evt) override;
    void OnDragDropRelease(Node* surface, bool cloneOnDrag) override;
    void OnDragDropEnd() override;
    static inline Ref<VtUILayoutInventorySlot> msDragSlot;  // the slot that is being dragged, or null

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_ItemSlotInfo;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Toggle> m_Toggle;
    Ref<VtUIToggledObjects> m_ToggledObjects;
    List<Ref<Node>> DragDropInvisibleList;  // hidden on the dragged clone
    Ref<VtUICustomColorInfo> m_CustomColor;
    glm::vec3 m_DragDropCloneLocalScale{1};

    bool isShowIndicator = false;  // if false, tutorials ignore taps on this slot

private:
    void ShowItem(const ItemSlotData& data);
    void SetSelected(bool isSelected);
    void ChooseDye(VtUIWindowDyeMain& dyeScreen, const ItemSlotData& data);
    static void ShowInZone(const ItemSlotData& data);
    void StartPlacing(VtUIWindowRoomBottomEdit& window, const ItemSlotData& data);

    bool isDroped = false;                  // the dragged item has left the list
    std::shared_ptr<ItemSlotData> dragged;  // keeps the data alive if the list is rebuilt during the drag
    Ref<Node> dropedObject;                 // the object that the field made for the item
};
