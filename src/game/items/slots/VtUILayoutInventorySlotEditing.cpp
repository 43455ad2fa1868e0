/*
 * Carries an item from an inventory cell onto the field or into a skin slot.
 * MakeDraggingCloneObject and OnDragDropClone prepare the copy that is dragged, and
 * OnDragDropStart keeps the data in dragged. When the copy leaves the list, OnDragDropEvent puts
 * down what the player holds, and then either starts a skin edit or calls StartPlacing, after
 * which OnDragDropMove moves the field object. OnDragDropRelease settles skins and clears the
 * state of the drag. ShowInZone serves taps and takes no part in dragging.
 */
#include "core/scene/VtCamera.h"
#include "data/text/VtString.h"
#include "engine/ui/Touch.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/skins/VtUIRoomSkinSlot.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/VtUIWindow.h"

namespace {

// The player can drop a skin on these objects of a VtUIRoomSkinSlot.
constexpr std::string_view skinSlotNames[] = {"Sprite_item_floor", "Sprite_item_wall", "btn_add_skin_floor",
                                              "btn_add_skin_wall"};

bool IsSkin(Row<DBC_ItemData> item) { return item && item->PlaceType == Type_ItemPlaceType::SKINTYPE; }

// Puts down the object that the player holds, before the next item is placed. Returns false if this isn't possible.
bool PutDownHeldObject(ObjectManager& objects, VtUIWindowRoomBottomEdit& window) {
    if (!objects.attachObject()) return true;
    if (EditAreaCtrl::instance && EditAreaCtrl::instance->isItemOnImpossible) {
        VtString::MsgBox(Ref_MessageBox::Room_Edit_Failed);
        return false;
    }
    // The record is taken while the object is still attached, because it is needed after the save
    // to tell the window about the move.
    const std::shared_ptr<CDFieldObject> record = objects.attachObject()->contextData;
    if (!objects.SaveEditPosition(false)) return false;
    if (record) window.OnEdit_FieldObjectMove(record->FieldObject_ClientKey, record);
    objects.ClearAttatchObject();
    return !objects.attachObject();
}

}  // namespace

void VtUILayoutInventorySlot::ShowInZone(const ItemSlotData& data) {
    const Ref<VtUIWindowZoneEdit> window = VtUIMode::WindowZoneEdit().IfShown();
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (!window || !objects) return;
    // An object is lifted only if none is held, so a held one is not replaced. The window is
    // switched below in either case.
    if (data.FieldObject() && !objects->attachObject())
        if (VtPlacementObject* object = objects->GetFurnitureByClientKey(data.FieldObject()->FieldObject_ClientKey)) {
            object->ReleaseObject(false);  // lifts the object, and moves the camera to its zone
            if (CameraCtrl::instance) CameraCtrl::instance->FocusTarget(object->GetNode(), 0);
        }
    if (!window || !window->isExpandInven) return;
    window->SetNormalMode();
    window->OnClick_ExpandInven_Close();
    window->SetFocusEditMode();
}

bool VtUILayoutInventorySlot::IsCanDragDrop() {
    ItemSlotData* data = MyItemSlotData();
    if (!data || data->IsEmpty() || data->invenType != InvenType::Edit_Inven) return false;
    const VtTutorialManager* tutorial = VtTutorialManager::Running();
    if (tutorial && tutorial->CurrentCompleteType != TCompleteType::DROP_ITEM) return false;
    // The flag may still be true from an earlier drag, because OnDragDropClone sets it and the
    // release does not clear it.
    data->IsClone = false;
    return true;
}

// Empties the slot before it is copied, because an object from a pool must not be copied. OnDragDropClone then refills
// the slot and its copy.
Node* VtUILayoutInventorySlot::MakeDraggingCloneObject(Node* parent, Node& source) {
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject(true);
    return VtUILayoutDrawItem::MakeDraggingCloneObject(parent, source);
}

void VtUILayoutInventorySlot::OnDragDropClone(Node& source) {
    if (const auto* original = source.Get<VtUILayoutInventorySlot>(); original && original->m_ObjectHandler)
        original->m_ObjectHandler->SpawnObject();
    VtUILayoutDrawItem::OnDragDropClone(source);
    GetNode().SetLocalScale(m_DragDropCloneLocalScale);
    if (ItemSlotData* data = MyItemSlotData()) {
        data->IsClone = true;
        // The list's rectangle is left out here, unlike in OnSpawnedDrawItem, because the copy
        // travels outside the list.
        if (m_ItemSlotInfo) m_ItemSlotInfo->ShowObject(m_ObjectHandler.Get(), data->ItemData(), nullptr);
    }
    for (const Ref<Node>& part : DragDropInvisibleList) VtUtil::SetActive(part.Get(), false);
}

void VtUILayoutInventorySlot::OnDragDropStart() {
    isDroped = false;
    msDragSlot = this;
    // If the owner's data are of another type, the cast gives null, so the later handlers test
    // dragged before they use it.
    dragged = OwnerItem() ? std::dynamic_pointer_cast<ItemSlotData>(OwnerItem()->mDrawData()) : nullptr;
    VtUILayoutDrawItem::OnDragDropStart();
}

void VtUILayoutInventorySlot::OnDragDropMove(glm::vec2 delta) {
    // The first move outside the list only puts the object on the field. Later moves drag the object.
    const bool wasPlacing = dropedObject != nullptr;
    VtUILayoutDrawItem::OnDragDropMove(delta);
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit().IfShown()) {
        window->OnItemDrag = true;
        if (window->ItemLayoutScrollView) window->ItemLayoutScrollView->SetStopDrag = true;
    }
    if (dragged) dragged->OnItemSlotDragging(*this, *dragged);
    ObjectManager* objects = ObjectManager::instance.Get();
    const VtPlacementObject* held = objects ? objects->attachObject() : nullptr;
    // The held object must still be the one that this drag made. If another one is held by now,
    // the movement is not passed on.
    if (wasPlacing && held && dropedObject == &held->GetNode()) objects->OnDrag(Touch::Current().delta);
}

void VtUILayoutInventorySlot::OnDragDropEvent(eDragDropEvent evt) {
    ObjectManager* objects = ObjectManager::instance.Get();
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit().IfShown();
    if (evt != eDragDropEvent::ClipRectOut || isDroped || !dragged || !dragged->Item()) return;
    if (!window || !objects || !objects->UseRoomEditMode()) return;
    if (!CDEditMode::Get()->IsEditMode()) return;  // the edit begins only after the edit window has slid in
    // This is set before the attempt, so a failure is not repeated, with its message, at each
    // later ClipRectOut of the same drag. The returns above leave it false, so a later event can
    // still start the placing.
    isDroped = true;
    if (!PutDownHeldObject(*objects, *window)) return;
    if (!IsSkin(dragged->ItemData()))
        StartPlacing(*window, *dragged);
    else if (VtFieldSkinManager::instance)
        VtFieldSkinManager::instance->OnEdit_InvenToSkinSlot(dragged->Item()->Item_ClientKey);
}

// Puts the dragged item on the field as an object. From then on the finger moves this object instead of the slot.
void VtUILayoutInventorySlot::StartPlacing(VtUIWindowRoomBottomEdit& window, const ItemSlotData& data) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return;
    const glm::vec2 finger = Touch::LastPosition();
    const TileCoord tile = tiles->GetTileCoordByScreenPos(finger);
    if (!window.OnEdit_InvenToFieldObjectStart(data.Item()->Item_ClientKey, tile)) return;
    ObjectManager& objects = *ObjectManager::instance;
    // PutDownHeldObject has left nothing attached, so the object held now is the new one.
    const VtPlacementObject* held = objects.attachObject();
    if (!held) return;
    dropedObject = &held->GetNode();
    // The object might not be under the finger yet. The first movement of the finger brings it there.
    const glm::vec2 place(VtCamera::FieldCamera->WorldToScreen(held->GetColliderCenter()));
    // With the finger at (300, 200) and the object's centre at (340, 180) on the screen, the
    // offset passed is (-40, 20).
    objects.OnMouseDown(finger - place);
    if (VtTutorialManager* tutorial = VtTutorialManager::Running()) tutorial->Drop_TargetId = data.ItemId();
    // Only the children are hidden. The cell's own node stays active while the drag continues.
    for (Node* child : GetNode().GetChildren()) child->SetActive(false);
}

void VtUILayoutInventorySlot::OnDragDropRelease(Node* surface, bool cloneOnDrag) {
    VtUILayoutDrawItem::OnDragDropRelease(surface, cloneOnDrag);
    VtUIWindow::CloseWindow(VtUIMode::WindowTooltipString().IfShown());
    const bool isOnSkinSlot = surface && std::ranges::count(skinSlotNames, surface->name) > 0;
    // A matching name alone is not enough: the node must also lie in a VtUIRoomSkinSlot. Otherwise
    // ClearTempInvenItem runs, also when the item was released over the field or over nothing.
    if (VtUIRoomSkinSlot* skinSlot = isOnSkinSlot && dragged ? surface->GetAbove<VtUIRoomSkinSlot>() : nullptr)
        skinSlot->SetSkinByDrag(*dragged);
    else if (VtFieldSkinManager::instance)
        VtFieldSkinManager::instance->ClearTempInvenItem();
    // Another cell may have started a drag meanwhile, so only this cell's own entry is cleared.
    if (msDragSlot == this) msDragSlot = nullptr;
    dragged.reset();
    dropedObject = nullptr;
    isDroped = false;
}

void VtUILayoutInventorySlot::OnDragDropEnd() {
    VtUILayoutDrawItem::OnDragDropEnd();
    // This reaches the window even if it has been hidden during the drag, unlike the handlers
    // above that use IfShown.
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->EndItemDrag();
}
