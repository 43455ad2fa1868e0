// Handles the object that the player holds in edit mode: lifts it, drags it and puts it down.
#include "core/scene/VtCamera.h"
#include "core/scene/VtSortingLayer.h"
#include "core/settings/Constants.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "engine/ui/Touch.h"
#include "game/characters/VtNPCManager.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/EditModeWidgets.h"
#include "game/edit/VtUIWindowObjectCircleUI.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/OutlineCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/grid/VtRoomGridMaker.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/VtUIWindowViewmode.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDRequest.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "ui/common/VtUIWindowTimerHold.h"
#include "ui/window/VtUIMode.h"

namespace {

using Depth = VtFieldDepthChecker;

// Guides one object at a time, mAttachObject, from being lifted to being put down. SetEditMode
// opens the mode and shows the marks, and SetAttatchObject swaps the held object. OnMouseDown
// stores a start point on the screen, to which OnDrag adds each movement before it looks up the
// tile below. SaveEditPosition, ItemKeep and EditCancel are the ways to end a hold, and they let
// go through ClearAttatchObject. AllEditComplete lets go as well and then closes the mode. Shop
// placing follows the same path but does without the bottom window and the circle menu.
bool IsShopEdit() {
    const VtUIWindowShopEditCircle* circle = VtUIMode::WindowShopEditCircle();
    return circle && circle->IsShopEdit;
}

void HideCircleMenu() {
    if (VtUIWindowObjectCircleUI* menu = VtUIMode::WindowCircleUI()) menu->HideCircleUI();
}

// True while the player buys goods by placing them on the field. The grids and outlines then stay visible between two
// purchases, so that they don't flicker.
bool KeepsGuides() { return VtUIMode::WindowShopEditCircle().IsShown(); }

void ShowGrids(bool floor, bool wall) {
    VtRoomGridMaker* grids = VtRoomGridMaker::Get();
    // During shop placing, only a request to hide both grids is ignored. A change from the floor
    // grid to the wall grid still goes through.
    if (!grids || (!floor && !wall && KeepsGuides())) return;
    grids->SetGrid_Floor(floor);
    grids->SetGrid_Wall(wall);
}

// Where a drag of the object begins: in the middle of its tile, so that all neighbouring tiles are equally far away.
glm::vec3 ScreenPointOf(const VtPlacementObject& held) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const glm::vec3 middle(tiles ? glm::vec2(tiles->TileCenterDir()) : glm::vec2(0), 0);
    return VtCamera::FieldCamera->WorldToScreen(held.GetNode().GetPosition() + middle);
}

void TurnArrows(const VtPlacementObject& held) {
    if (EditAreaCtrl::instance) EditAreaCtrl::instance->SetArrowAngle(held.placeLocate, held.IsRealFlip());
}

// Whether two objects can stand on the same kind of ground or wall.
bool CheckShowline(eVtPlaceOption a, eVtPlaceOption b) {
    using enum eVtPlaceOption;
    // Only surface bits count. An object for floor and beach and one for beach alone share IsBeach
    // and match; two objects that share nothing but IsCanMove don't.
    return HasAny(a & b, IsFloor | IsWall | IsBeach | IsFishery | IsGround);
}

// Puts a part of the interface over a point of the field.
void PlaceOver(Node& part, const glm::vec3& fieldPoint) {
    part.SetPosition(VtCamera::FieldPos_To_UIPos(fieldPoint, true));
}

}  // namespace

void ObjectManager::SetEditMode(const std::shared_ptr<CDInventoryStackItem>& item, const Record& record,
                                bool isEditModeOn, bool callFocusEdit) {
    if (isEditModeOn) {
        EditModeStart();
        VtUIWindowRoomBottomEdit* window = IsShopEdit() ? nullptr : VtUIMode::WindowRoomBottomEdit().Get();
        // Shop placing has no bottom window and is accepted at once. Otherwise the window must
        // exist and accept the item. If it doesn't, or no object is held afterwards, control falls
        // through to AllEditComplete, which undoes the start.
        const bool isAccepted = window ? window->SetEditModeValue(item, record, callFocusEdit) : IsShopEdit();
        if (isAccepted && mAttachObject) return ShowEditMarks(*mAttachObject);
    }
    AllEditComplete();
}

void ObjectManager::EditModeStart() {
    isEditMode = true;
    if (VtIndicatorCharMoveMgr::IsInstancing()) VtIndicatorCharMoveMgr::Get()->Hide();
    // EditModeComplete releases this lock, so each start has to end there, or the objects stay
    // locked.
    SetWanderingLock(eVtWanderingLock::EditMode, true);
    if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->DespawnEveryNPC();
    if (EditModeCommonCtrl::instance) EditModeCommonCtrl::instance->ShowUI();
}

void ObjectManager::ShowEditMarks(VtPlacementObject& held) {
    // Edit mode can't be completed while an object is held. FinishHolding allows it again.
    CDEditMode::Get()->SetIsCanEditComplete(false);
    if (EditArea) EditArea->SetActive(true);
    if (EditAreaCtrl::instance) EditAreaCtrl::instance->SetArrrowsPosition(held.GetPositionForArrow());
    TurnArrows(held);
    Depth::SettingDepth(held.PutonParent() ? Depth::Field : Depth::CalculateLayerKind);
    if (!IsShopEdit())
        if (VtUIWindowObjectCircleUI* menu = VtUIMode::WindowCircleUI()) menu->ShowCircleUI();
    const bool isOnWall = held.ObjectKind == eVtFieldObjectKind::Furniture_Wall;
    ShowGrids(!isOnWall, isOnWall);
    VtTask::AddTaskAtLast(AsTask(SetOutlines(this)));
}

void ObjectManager::HideEditMarks() {
    if (!IsShopEdit()) HideCircleMenu();
    ShowGrids(false, false);
    if (EditArea) EditArea->SetActive(false);
}

// Outlines the objects that could be in the held object's way.
Routine ObjectManager::SetOutlines(Ref<ObjectManager> manager) {
    // The manager and its held object are looked up when the routine runs, not when it was queued,
    // so an object released in the meantime leads to no outlines.
    if (VtPlacementObject* held = manager ? manager->attachObject() : nullptr) {
        const eVtPlaceOption option = held->PlaceOption();
        for (VtPlacementObject* object : manager->furnitures()) {
            // Objects that rest on a parent get no outline of their own, nor do hidden ones or
            // those on another kind of surface.
            const bool isInTheWay = object != held && !object->PutonParent() && object->IsSpriteActive() &&
                                    CheckShowline(option, object->PlaceOption());
            // Outlines are also switched off explicitly, because the object held before may have
            // needed a different set, for example on the wall instead of the floor.
            isInTheWay ? object->initOutLine() : object->SetOutLineActive(false);
        }
        OutlineCtrl::ShowAll(true);
    }
    co_await EndOfFrame();
}

void ObjectManager::HideGuides() {
    if (KeepsGuides()) return;
    ShowGrids(false, false);
    for (VtPlacementObject* object : furnitures()) object->SetOutLineActive(false);
}

// Makes `object` the held object. If `object` is null, the caller must update the drawing order of the object that was
// put down.
void ObjectManager::ChangeAttachObject(VtPlacementObject* object) {
    // Choosing the object that is already held changes nothing, so its tiles and the drawing order
    // are not calculated again.
    if (mAttachObject == object) return;
    const Ref<VtPlacementObject> previous = std::exchange(mAttachObject, object);
    if (object) object->RequestFrames();
    // Both objects matter: one is put down and the other lifted, and each has the tiles of its own
    // area recalculated. Either of them can be null.
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get())
        for (const VtPlacementObject* changed : {previous.Get(), object})
            if (changed) tiles->CalculateStatusByFieldObject(changed->AreaInfo, true);
    // If the player held another object before, Depth::Field is needed to put that object back into the field's drawing
    // order.
    if (object) Depth::SettingDepth(previous ? Depth::Field | Depth::CalculateLayerKind : Depth::CalculateLayerKind);
}

void ObjectManager::SetAttatchObject(VtPlacementObject* object) {
    const Ref<VtPlacementObject> previous = mAttachObject;
    if (previous) previous->EditModeOff();
    ChangeAttachObject(object);
    if (object) {
        object->ResetRoomLayerKind();
        // ChangeAttachObject has just recalculated the drawing order, so the drag depth must be
        // set after it to remain in effect.
        int32_t order = Constants::FURNITURE_ONDRAG_DEPTH;
        object->SetSpriteDepth(VtSortingLayer::Field, order);
        attachedObjectName = object->GetNode().name;
    }
    // The former object gets its layer back only now, when it is no longer the held one. The local
    // reference is needed because mAttachObject already points to the new object.
    if (previous) previous->ResetRoomLayerKind();
    if (object) object->initViewMode();
}

void ObjectManager::OnMouseDown(glm::vec2 ahead) {
    if (!mAttachObject || !VtCamera::FieldCamera) return;
    // The point starts at the tile's middle rather than under the finger. `ahead` is a shift in
    // screen units that is applied from the outset.
    mouseDownScreenPoint = ScreenPointOf(*mAttachObject) + glm::vec3(ahead, 0);
    selectedFurniture = true;
    // Finds the shared pointer behind the current touch, so that dragFinger can follow this finger
    // without keeping it alive.
    for (const std::shared_ptr<TouchPoint>& touch : Touch::GetAll())
        if (touch.get() == &Touch::Current()) dragFinger = touch;
}

void ObjectManager::OnDrag(glm::vec2 delta) {
    if (!mAttachObject) return;
    // While two fingers zoom the view, the held object stays in place. Afterwards, the drag goes on from there.
    if (Touch::Count() > 1 && CameraCtrl::instance && CameraCtrl::instance->nowZooming) {
        mouseDownScreenPoint = ScreenPointOf(*mAttachObject);
        return;
    }
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit().IfShown()) window->hideEditUI();
    if (VtUIWindowZoneEdit* window = VtUIMode::WindowZoneEdit().IfShown()) window->hideEditUI();
    VtPlacementObject& held = *mAttachObject;
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    // The tutorial is asked before anything moves, but the edit windows above are already hidden
    // by then.
    if (IsDragStoppedByTutorial(held) || !tiles || !VtCamera::FieldCamera) return;
    if (!HasAny(held.PlaceOption(), eVtPlaceOption::IsCanMove)) return;

    // Movement adds up in this unsnapped point, not in the object's position. If a tile were 100
    // pixels wide, five movements of 12 pixels would make 60, past the border at 50, and the
    // object would jump one tile. Added to the snapped position, each small step would be lost.
    mouseDownScreenPoint += glm::vec3(delta, 0);
    glm::vec3 point = VtCamera::FieldCamera->ScreenToWorld(mouseDownScreenPoint);
    point.z = Constants::FURNITURE_ONEDIT_Z;
    // Where there is no tile, the object waits on its last one while the point moves on.
    if (const VtFieldTileInfo* tile = tiles->GetTileInfoByWorldPos(point)) held.GetNode().SetPosition(tile->position());
    if (held.ObjectKind == eVtFieldObjectKind::Furniture_Wall && selectedFurniture) AutoSetting_Wall_FrontSide(held);
    // CheckPutOnParent changes the object's record. Call it only in edit mode, when the record is a copy.
    if (held.PutonAreaKind == eVtPutonAreaKind::Child && CDEditMode::Get()->IsEditMode()) held.CheckPutOnParent();
}

bool ObjectManager::IsDragging() const {
    const std::shared_ptr<TouchPoint> finger = dragFinger.lock();
    // A finger that no longer exists means no drag. The comparison relies on the order of the
    // phases: Ended and those after it count as finished.
    return finger && finger->dragging && finger->phase < TouchPoint::Phase::Ended && mAttachObject;
}

void ObjectManager::MoveDelta(glm::vec2 delta) {
    constexpr float stepBack = 30;
    if (!mAttachObject) return;
    Node& held = mAttachObject->GetNode();
    // Moves freely, without snapping to tiles. Each call also adds 30 to the local z, so two calls
    // add 60, even if `delta` is zero.
    held.SetLocalPosition(held.GetLocalPosition() + glm::vec3(delta * CameraCtrl::UI_PIXELSIZE, stepBack));
}

void ObjectManager::RePosition() const {
    if (mAttachObject && CameraCtrl::instance) CameraCtrl::instance->ConvertWorldToUI(mAttachObject->GetNode());
}

// Whether the tutorial prevents a drag of the object, for example once the object stands on the required tile.
bool ObjectManager::IsDragStoppedByTutorial(const VtPlacementObject& held) {
    const VtTutorialManager* tutorial = VtTutorialManager::Running();
    if (!tutorial) return false;
    // This lock stops the drag of every object, whereas the test below stops only the target item,
    // and only on its target tile.
    if (tutorial->LockItemDrag) return true;
    const bool isTarget = held.dbcItemData() && held.dbcItemData()->ItemId == tutorial->TargetItemId;
    if (!isTarget || held.MyCoord() != tutorial->TargetTileCoord) return false;
    // Stays false until the next OnMouseDown, which also keeps wall objects from being flipped
    // automatically.
    selectedFurniture = false;
    return true;
}

// Flips a dragged wall object when its middle reaches the other wall.
void ObjectManager::AutoSetting_Wall_FrontSide(VtPlacementObject& held) {
    // The camera and the tile manager are used without a test here, because OnDrag has already
    // checked both.
    const Camera& camera = *VtCamera::FieldCamera;
    const glm::vec3 centre = held.GetColliderCenter();
    TileCoord touchCoord, touchFloorCoord;
    const VtFieldTileInfo* tile =
        VtFieldTileMgr::Get()->GetTileInfoByScreenPos(camera.WorldToScreen(centre), touchCoord, touchFloorCoord, false);
    // A flipped object looks for the left wall and an unflipped one for the right wall, so a flip
    // happens only on the opposite side and is not repeated with each movement.
    if (tile && tile->IsStatusByArea(held.IsFlip() ? eVtTileStatus::RoomWallLeft : eVtTileStatus::RoomWallRight)) {
        held.SetIsFlip(!held.IsFlip());
        glm::vec3 position = held.GetNode().GetPosition();
        // Mirrors the position around the old middle, so that the object stays where the player
        // sees it. With the middle at 10 and the position at 7, the new position is 2 * 10 - 7 =
        // 13.
        position.x = 2 * centre.x - position.x;
        held.GetNode().SetPosition(position);
        // The drag must go on from the new position. The old point belongs to the place before the
        // flip, and the next movement would start from there.
        mouseDownScreenPoint = ScreenPointOf(held);
    }
    TurnArrows(held);
}

void ObjectManager::FlipAttatchObject() {
    if (!mAttachObject) return;
    mAttachObject->ObjectFlip(true);
    // The parent is checked after the flip, so that the result holds for the new orientation.
    mAttachObject->CheckPutOnParent();
}

void ObjectManager::ChangeAlphaOfAttatchObject(float alpha) {
    if (mAttachObject) mAttachObject->SetAlpha(alpha);
}

void ObjectManager::MoveCircleUI(Node& menu) const {
    if (mAttachObject) PlaceOver(menu, mAttachObject->GetColliderCenter());
}

// Returns false without the edit frame or if the place is blocked; the object then stays held and
// its marks stay visible. With nothing held, the frame's flag keeps its last value and decides
// alone.
bool ObjectManager::SaveEditPosition(bool attachObjectClear) {
    EditAreaCtrl* frame = EditAreaCtrl::instance.Get();
    if (!frame) return false;
    const Ref<VtPlacementObject> held = mAttachObject;
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get(); held && held->contextData && tiles) {
        CDFieldObject& record = *held->contextData;
        const bool canStack =
            held->ObjectKind == eVtFieldObjectKind::Furniture_Floor && held->PutonAreaKind == eVtPutonAreaKind::Child;
        const bool isStacked = canStack && held->PutonParent();
        // An object stacked on a parent skips the tile test. Only floor furniture of the Child
        // kind can qualify.
        frame->isItemOnImpossible = !isStacked && !tiles->CheckFieldObjectMove(*held, false);
        // Without a parent both keys are cleared, so that the record doesn't go on naming a former
        // one.
        if (!held->PutonParent()) record.Parent_ClientKey = record.Parent_UniqueKey = 0;
        // A wrong position is only noted in the record and doesn't prevent saving. The flag is
        // written even if the save is then refused.
        record.SetIsWrongPosition(!tiles->CheckFieldObjectPosition(*held, false));
    }
    if (frame->isItemOnImpossible) return false;
    HideEditMarks();
    if (!held) return true;
    // The coordinate has to follow the new position before GetSaveData runs.
    held->SetMyCoordByPosition();
    held->SetAlpha(1);
    held->SetViewMode();
    held->GetSaveData();
    if (attachObjectClear) ClearAttatchObject();
    return true;
}

bool ObjectManager::ItemKeep() {
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    // The object focused in the window takes precedence, and the held one is used only if that key
    // is 0.
    int64_t key = window ? window->FocusedFieldObjectClientKey : 0;
    if (key == 0 && mAttachObject) key = mAttachObject->FieldObject_ClientKey();
    if (key == 0 || !window) {
        LogWarning("ItemKeep : TargetKey is 0 .");
        return false;
    }
    HideEditMarks();
    // If the inventory doesn't take the object, it returns to its earlier position. The hold ends
    // in both cases, and the result is still true.
    if (!window->OnEdit_FieldObjectToInven(key, key == tempObjectClientKey) && mAttachObject)
        mAttachObject->RevertPosition();
    if (VtUIWindowZoneEdit* zones = VtUIMode::WindowZoneEdit().IfShown())
        zones->ResetBallonOnHideCircleUI(true);
    else
        window->SetSubState(eVtUISubState::Window_Show);
    ClearAttatchObject();
    return true;
}

bool ObjectManager::EditCancel() {
    HideEditMarks();
    const Ref<VtPlacementObject> held = mAttachObject;
    if (!held) return true;
    held->RevertPosition();
    held->SetAlpha(1);
    CDRequest::Get()->CheckChangeAnimObject(held.Get());
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    // An object with the temporary key goes back to the inventory on cancel instead of staying on
    // the field. Shop placing is excluded.
    if (window && held->FieldObject_ClientKey() == tempObjectClientKey && !IsShopEdit())
        window->OnEdit_FieldObjectToInven(tempObjectClientKey, true);
    // Tested again, because the return to the inventory may have removed the object.
    if (held) held->SetViewMode();
    ClearAttatchObject();
    if (window) window->EndItemDrag();
    return true;
}

void ObjectManager::ClearAttatchObject() {
    const Ref<VtPlacementObject> held = mAttachObject;
    // With nothing held, only the current view mode is applied again.
    if (!held) return ApplyViewModeAgain();
    held->LastPutonParent = nullptr;
    held->LastParentClientKey = held->LastParentUniqueKey = 0;
    held->SetAlpha(1);
    held->EditModeOff();
    // With null, the drawing order is left to the caller. FinishHolding takes care of it below.
    ChangeAttachObject(nullptr);
    held->initViewMode();
    FinishHolding(held.Get());
}

// Called when an object is no longer held. `held` is null if the object has left the field.
void ObjectManager::FinishHolding(VtPlacementObject* held) {
    CDEditMode::Get()->SetIsCanEditComplete(true);
    // An object still on the field needs only its own depth updated. Without one, the whole field
    // is sorted.
    held ? Depth::SettingDepthOf(*held) : Depth::SettingDepth(Depth::Field, {}, true);
    OutlineCtrl::ShowAll(KeepsGuides());
}

void ObjectManager::EditModeComplete() {
    isEditMode = false;
    SetWanderingLock(eVtWanderingLock::EditMode, false);
    HideGuides();
    ApplyViewModeAgain();
}

// Lets go of the held object, if there is one, and ends the edit mode.
void ObjectManager::AllEditComplete() {
    HideEditMarks();
    // Must come before EditModeComplete, which applies the view mode again: SetViewMode treats a
    // held object differently, and this one should look like the others.
    ClearAttatchObject();
    EditModeComplete();
}

void ObjectManager::SetEditSkinMode() {
    isSkinEditMode = true;
    if (CameraCtrl::instance) CameraCtrl::instance->SetCameraZoomMax(ZoomMaxType::EDIT_SKIN);
    for (VtPlacementObject* object : furnitures()) {
        const Row<DBC_ItemData> item = object->dbcItemData();
        // Skins and items other than PLACEITEM keep their alpha, so the skins stand out against
        // the half transparent objects.
        if (item && item->ItemType == Ref_ItemType::PLACEITEM && item->PlaceType != Type_ItemPlaceType::SKINTYPE)
            object->SetAlpha(0.5f);
    }
}

// Resets only the flag and the zoom. The alpha set by SetEditSkinMode is not touched here.
void ObjectManager::EndEditSkinMode() {
    isSkinEditMode = false;
    if (CameraCtrl::instance) CameraCtrl::instance->RollBackZoom();
}

int32_t ObjectManager::GetUsingSkinItemCount(int32_t itemId) const {
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const CDUser* me = CDUser::Mine();
    if (!tiles || !me) return 0;
    // Counts zones, not surfaces. If one open zone has the skin on floor and wall and another on
    // the wall only, the result is 2, not 3.
    return int32_t(std::ranges::count_if(tiles->GetOpenZoneIdList(), [&](int32_t zoneId) {
        const std::shared_ptr<CDZone> zone = me->Home->GetZone(zoneId);
        return zone && (zone->Skin_Floor->Item_ID == itemId || zone->Skin_Wall->Item_ID == itemId);
    }));
}

void ObjectManager::showTimer(VtPlacementObject* object) {
    isShowTimer = true;
    VtUIWindowTimerHold* timer = VtUIMode::WindowTimerHold();
    if (!timer) return;
    // Without an object, the timer starts wherever it was last placed.
    if (object) PlaceOver(timer->GetNode(), object->GetColliderCenter());
    timer->StartTimer();
}

void ObjectManager::showTimer(int layer, const glm::vec3& centre, float ShowTime, float CoolTime) {
    isShowTimer = true;
    VtUIWindowTimerHold* timer = VtUIMode::WindowTimerHold();
    if (!timer) return;
    // `layer` tells whether `centre` is a position in the interface or in the field.
    if (layer == timer->GetNode().GetLayer())
        timer->GetNode().SetPosition({centre.x, centre.y, 0});
    else
        PlaceOver(timer->GetNode(), centre);
    timer->StartTimer(ShowTime, CoolTime);
}

void ObjectManager::closeTimer() {
    // Clears the flag while reading it, so a second call does nothing. The flag is set even if the
    // timer window was missing, hence the separate test below.
    if (!std::exchange(isShowTimer, false)) return;
    if (VtUIWindowTimerHold* timer = VtUIMode::WindowTimerHold()) timer->StopTimer();
}
