/*
 * Passes clicks, tab choices and drags from the dress room's widgets on to the window that acts on
 * them, which is looked up anew at each event. A drag runs from StartDragging through OnClone,
 * which makes the slot look empty, to OnDragDropRelease, which takes the item off or shows it
 * again.
 */
#include "game/dress/room/DressRoomHandlers.h"

#include "engine/asset/Fields.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/room/EquipSlots.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/tutorial/VtTutorialManager.h"
#include "ui/widgets/WidgetBindings.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIEquipSlotDragDropItem, DragItem, FIELD(EquipType))
DESCRIBE(VtUIDressRoomSlotHandler, Component, FIELD(Equip))
HANDLERS(VtUIDressRoomSlotHandler, HANDLER(OnClickEquipItemSlot), HANDLER(OnClickEmptySlot),
         HANDLER(OnClickNewEquipItem))
DESCRIBE(VtUIDressTabHandler, Component, FIELD(SelectSkin))
HANDLERS(VtUIDressTabHandler, HANDLER(SelectSkinType))

bool IsClothDragAllowed() {
    const VtTutorialManager* tutorial = VtTutorialManager::Running();
    return !tutorial || tutorial->CurrentCompleteType == TCompleteType::DROP_CLOTH;
}

void VtUIEquipSlotDragDropItem::StartDragging() {
    if (IsCanDragDrop()) DragItem::StartDragging();
}

void VtUIEquipSlotDragDropItem::SetItemEquip(bool bEquip) const { EquipSlots::ShowWorn(EquipType, bEquip); }

// Makes the slot look empty while a clone of its item is dragged.
void VtUIEquipSlotDragDropItem::OnClone(Node& source) {
    DragItem::OnClone(source);
    // Has to come before SetItemEquip(false), which would otherwise hide this clone through the
    // same binding as the original.
    if (VisibilityBinding* binding = Get<VisibilityBinding>()) binding->SetEnabled(false);  // the clone stays visible
    originalItem = source;
    SetItemEquip(false);
}

void VtUIEquipSlotDragDropItem::OnDragDropRelease(Node* surface) {
    DragItem::OnDragDropRelease(surface);
    // A drop on no surface or on the item's own slot counts as putting it back.
    const bool isBack = !surface || (originalItem && surface == originalItem->GetParent());
    VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown();
    // EquipItemClear is called only for a drop somewhere else. If it returns false, the item is
    // shown again, which undoes what OnClone did to the slot.
    if (room && (isBack || !room->EquipItemClear(EquipType))) SetItemEquip(true);
}

void VtUIDressRoomSlotHandler::Select(bool isEmpty) {
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom()) room->SelectEquipSlot(Equip, isEmpty);
    VtUIWindowDressRoom::EditLook().IndicatorClose();
}

void VtUIDressRoomSlotHandler::OnClickNewEquipItem() {
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom()) room->SelectNewEquipSlot(Equip);
    VtUIWindowDressRoom::EditLook().IndicatorClose();
}

void VtUIDressTabHandler::SelectSkinType() {
    // If both windows are shown, only the dress room gets the new kind.
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown())
        room->SelectSkinType(SelectSkin);
    else if (VtUIWindowDyeMain* dye = VtUIMode::WindowDyeMain().IfShown())
        dye->SelectSkinType(SelectSkin);
}
