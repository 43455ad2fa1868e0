/*
 * Shows an inventory item in a list cell and turns presses, taps and drags into actions of the
 * dress room window. A press shows the item's name, and a tap opens its information. A drag starts
 * with IsCanDragDrop, goes on with OnDragDropClone for the dragged copy and ends in
 * OnDragDropRelease, which equips the item or explains why it can't be worn. IsClone in the slot
 * data marks the time in between, so that releasing the press doesn't close the tooltip of the
 * copy.
 */
#include "game/dress/room/VtUILayoutDressRoomSlot.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/room/DressRoomHandlers.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/layout/RowIndicator.h"
#include "ui/layout/VtUILayout.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutDressRoomSlot, VtUILayoutDrawItem, FIELD(m_ItemSlotInfo), FIELD(m_CustomColor), FIELD(m_EmptySprite),
         FIELD(m_DragDropCloneLocalScale))
HANDLERS(VtUILayoutDressRoomSlot, HANDLER(OnDrawItemClick))

namespace {

using eEquip = VtDBChar_eEquip;

void CloseTooltip() { VtUIWindow::CloseWindow(VtUIMode::WindowTooltipString().IfShown()); }

void ShowWrongBody(const DBC_ItemData& item) {
    std::vector<std::string> bodies;
    // Bodies without a row are left out of the message.
    for (const Ref_CharData body : item.ReqBodyTypeArray)
        if (const Row<DBC_CharPartData> part = DBC_CharPartData::GetData(body, true)) bodies.push_back(part->GetName());
    VtString::MsgBox(Ref_MessageBox::SkinItem_Change_Failed_BodyType_NG, {}, item.GetName(),
                     VtUtil::MergeStrings(", ", bodies));
}

// Whether an item was dropped on the list: on a cell, or between the cells.
bool IsInList(const Node& surface) {
    return surface.name.find("Dress_inven_LayoutItem") != std::string::npos || surface.GetAbove<VtUILayout>();
}

// Chooses one of the two accessory slots on the side where the item was dropped. Prefers a free slot. If both slots are
// taken, chooses the nearer one.
eEquip GetAccessorySlotAt(const glm::vec3& position) {
    // An x of exactly 0 counts as the right-hand pair, Accessory2 and Accessory4.
    const auto [lower, upper] = position.x < 0 ? std::pair(eEquip::Accessory1, eEquip::Accessory3)
                                               : std::pair(eEquip::Accessory2, eEquip::Accessory4);
    const CDChar::Equips& worn = VtUIWindowDressRoom::EditLook().EquipItems();
    if (!worn.Contains(lower)) return lower;
    // The height matters only if both slots are taken. With Accessory1 and Accessory3 worn, a drop
    // at x = -0.2, y = -0.1 replaces Accessory1, and one at y = 0.1 replaces Accessory3. If only
    // Accessory1 is worn, both drops go to Accessory3.
    return !worn.Contains(upper) || position.y >= 0 ? upper : lower;
}

}  // namespace

// A slot can be empty in two ways: it has no item object, or its object is marked as empty. Code
// that needs a real item must therefore test this, not just the pointer.
bool VtUILayoutDressRoomSlot::ItemSlotData::IsEmpty() const { return !Item || Item->IsEmpty; }
Row<DBC_ItemData> VtUILayoutDressRoomSlot::ItemSlotData::ItemData() const { return Item ? Item->ItemData() : nullptr; }
bool VtUILayoutDressRoomSlot::ItemSlotData::IsDragDrop() const { return VtUtil::IsCanWearItem(ItemData()); }

eVtLayoutSpawnResult VtUILayoutDressRoomSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = MySlotData();
    if (!data) return eVtLayoutSpawnResult::None;
    VtUtil::SetActive(m_EmptySprite.Get(), data->IsEmpty());
    if (m_ItemSlotInfo && data->IsEmpty()) {
        m_ItemSlotInfo->EmptySlot();
    } else if (m_ItemSlotInfo) {
        m_ItemSlotInfo->SpawnIndicator(data->IndicatorOption);
        isShowIndicator = true;
        m_ItemSlotInfo->SetItemSlot(*data->Item, nullptr, data->Item->isNewItemMark);
    }
    // Called for free slots too, so that a null item clears the colours.
    SetCustomColor(data->Item.get());
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutDressRoomSlot::SetCustomColor(const CDInventoryUniqItem* item) {
    if (!m_CustomColor) return;
    if (item)
        m_CustomColor->SetItemColors(item->ItemData(), item->SkinColorIdA(), item->SkinColorIdB());
    else
        m_CustomColor->SetCustomColor(nullptr, false);
}

void VtUILayoutDressRoomSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    isShowIndicator = false;
    if (m_ItemSlotInfo) m_ItemSlotInfo->DespawnIndicator();
    // The tooltip window is shared by the cells, so a cell closes it only if it was itself being
    // held. Otherwise, scrolling one cell away could close the name shown for another.
    if (std::exchange(isHeld, false)) CloseTooltip();  // the cell was scrolled out of view while the player held it
}

void VtUILayoutDressRoomSlot::UpdateIndicator() {
    if (!m_ItemSlotInfo) return;
    const eVtIndicatorOption option = TakeIndicator(MySlotData());
    // Keeps the flag in step with the visible highlight, because OnDrawItemClick reads it during a
    // tutorial.
    isShowIndicator = option != eVtIndicatorOption::None;
    isShowIndicator ? m_ItemSlotInfo->SpawnIndicator(option) : m_ItemSlotInfo->DespawnIndicator();
}

void VtUILayoutDressRoomSlot::ShowName(Pivot pivot) {
    const Row<DBC_ItemData> item = MySlotData() ? MySlotData()->ItemData() : nullptr;
    // Without an item, the tooltip window isn't even requested.
    if (VtUIWindowTooltipString* tooltip = item ? VtUIMode::WindowTooltipString().Get() : nullptr)
        tooltip->ShowTooltip(item->GetName(), GetNode(), pivot, true, false);
}

void VtUILayoutDressRoomSlot::OnPress(bool isPressed) {
    VtUILayoutDrawItem::OnPress(isPressed);
    // Remembered for OnDespawnedDrawItem, which has to close the tooltip if the cell disappears
    // before the release.
    isHeld = isPressed;
    if (isPressed)
        ShowName(Pivot::Top);
    else if (!MySlotData() || !MySlotData()->IsClone)
        CloseTooltip();
}

void VtUILayoutDressRoomSlot::OnDrawItemClick() {
    const VtTutorialManager* tutorial = VtTutorialManager::Running();
    // A running tutorial lets the player tap only a highlighted cell, and none at all while
    // Lock_UI_Open is set.
    if (tutorial && (tutorial->Lock_UI_Open || !isShowIndicator)) return;
    const ItemSlotData* data = MySlotData();
    if (!data || data->IsEmpty()) return;
    data->Item->ItemState = eItemState::None;
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom()) room->ShowItemInfo(data->Item);
    // The press before this tap opened the tooltip, which would otherwise stay over the item
    // information.
    CloseTooltip();
}

bool VtUILayoutDressRoomSlot::IsCanDragDrop() {
    ItemSlotData* data = MySlotData();
    if (!data || data->IsEmpty() || !IsClothDragAllowed()) return false;
    // Each drag starts unmarked; OnDragDropClone sets the mark once the copy exists.
    data->IsClone = false;
    return true;
}

void VtUILayoutDressRoomSlot::OnDragDropClone(Node& source) {
    VtUILayoutDrawItem::OnDragDropClone(source);
    GetNode().SetLocalScale(m_DragDropCloneLocalScale);
    ItemSlotData* data = MySlotData();
    if (!data) return;
    data->IsClone = true;
    ShowName(Pivot::Top);
    // The highlight set here lasts until OnDragDropRelease calls IndicatorClose.
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom(); room && data->Item) room->SetIndicator(*data->Item);
}

void VtUILayoutDressRoomSlot::OnDragDropEvent(eDragDropEvent evt) {
    if (evt != eDragDropEvent::ClipRectOut) return;
    if (m_ItemSlotInfo) m_ItemSlotInfo->OnlyIconShow();
    // Stops dragging an item that the player can't wear. OnDragDropRelease then tells the player why.
    if (DragItem* drag = Get<DragItem>(); drag && MySlotData() && !MySlotData()->IsDragDrop()) drag->StopDragging();
}

void VtUILayoutDressRoomSlot::OnDragDropRelease(Node* surface, bool cloneOnDrag) {
    VtUILayoutDrawItem::OnDragDropRelease(surface, cloneOnDrag);
    // The tooltip and the highlight are removed before the early returns below, so they disappear
    // however the drag ends.
    CloseTooltip();
    VtUIWindowDressRoom::EditLook().IndicatorClose();
    ItemSlotData* data = MySlotData();
    const Row<DBC_ItemData> item = data ? data->ItemData() : nullptr;
    // A non-null item implies non-null data, so data needs no further test below.
    if (!item) return;
    data->IsClone = false;
    if (!data->IsDragDrop()) return ShowWrongBody(*item);

    VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown();
    // Dropping the item back on the list, or on nothing, cancels the drag without a message.
    if (!room || !surface || IsInList(*surface)) return;
    // The slot is worked out from the drop position for every item, whether or not it is an
    // accessory.
    room->ItemEquip(data->Item, GetAccessorySlotAt(GetNode().GetPosition()), true);
    if (VtTutorialManager* tutorial = VtTutorialManager::Running()) tutorial->Drop_TargetId = item->ItemId;
}
