// The components that the dress room's layout puts on its equip slots and tabs.
#pragma once

#include "engine/ui/DragItem.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/VtDBChar_eEquip.h"

// Whether the player can drag clothes. During a tutorial, this is allowed only in the step DROP_CLOTH.
bool IsClothDragAllowed();

// Lets the player take off an item by dragging it out of its slot. The slot is the parent of this node.
class VtUIEquipSlotDragDropItem final : public DragItem {
    CLASS_TYPE(VtUIEquipSlotDragDropItem)

public:
    void StartDragging() override;
    bool IsCanDragDrop() const { return IsClothDragAllowed(); }
    // Shows the slot's item, or an empty slot if bEquip is false.
    void SetItemEquip(bool bEquip) const;

    VtDBChar_eEquip EquipType = VtDBChar_eEquip::Max;

private:
    void OnClone(Node& source) override;
    void OnDragDropRelease(Node* surface) override;

    Ref<Node> originalItem;  // the item that this clone was made from; null if this isn't a clone
};

// Handles taps on an equip slot.
class VtUIDressRoomSlotHandler final : public Component {
    CLASS_TYPE(VtUIDressRoomSlotHandler)

public:
    void OnClickEquipItemSlot() { Select(false); }
    void OnClickEmptySlot() { Select(true); }
    void OnClickNewEquipItem();  // puts the dress room's current item into this slot

    VtDBChar_eEquip Equip = VtDBChar_eEquip::Max;

private:
    void Select(bool isEmpty);
};

// A tab that filters the clothes by their kind, in the dress room or in the dye window.
class VtUIDressTabHandler final : public Component {
    CLASS_TYPE(VtUIDressTabHandler)

public:
    void SelectSkinType();

    Type_ItemCharSkinType SelectSkin = Type_ItemCharSkinType::ALL;
};
