/*
 * Turns touches on a placed object into clicks, long presses and lifts for editing. A press starts
 * a hold, the frame update follows it and fires the long press, and the release ends it as a
 * click, a lift or nothing. The hold is kept in a few flags that EndHold clears together, so code
 * that still needs one of them has to read it before that call. Entering edit mode also saves the
 * object's parent and parent keys, which a later revert relies on.
 */
#include "core/settings/Constants.h"
#include "data/rules/KnownItems.h"
#include "engine/scene/Node.h"
#include "engine/ui/Touch.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtUIWindowObjectCircleUI.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/balloons/VtUIFieldBalloonInfo.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/TCompleteType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_ItemFloorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/window/VtUIMode.h"

namespace {

// The timer appears only when a press has lasted longer than this, so a quick tap doesn't bring it
// up.
constexpr float HOLD_TIMER_DELAY = 0.4f;  // seconds

// Whether the screen shows the item information window, or a message box that asks about selling an item or undoing an
// edit.
bool IsPlayerBeingAsked() {
    const auto itemInfo = VtUIMode::WindowItemInfo();
    if (itemInfo.IsMade() && itemInfo.GetWindow()->CurUIState() != VtUIWindow::UIState::Hide) return true;
    VtUIGlobalCommon* common = VtUIGlobalCommon::IsInstancing() ? VtUIGlobalCommon::Get() : nullptr;
    return common && (common->IsHaveMsgBox(Ref_MessageBox::Room_EditMode_Revert) ||
                      common->IsHaveMsgBox(Ref_MessageBox::Item_Sell_Ask));
}

// The hand is free if no object is attached and the circle menu is absent or already marked
// isOnHideAfter.
bool IsHandFree(const ObjectManager& objects) {
    if (objects.attachObject()) return false;
    const VtUIWindowObjectCircleUI* menu = VtUIMode::WindowCircleUI();
    return !menu || menu->isOnHideAfter;
}

// Lifts an object, so that the player can move it. If the zone editor is open, also selects the object's zone there.
void Lift(VtPlacementObject& object) {
    // Read before EditModeOn, so that the zone is the one the object had before it was lifted.
    const int32_t zoneKey = object.contextData->Zone_UniqueKey;
    object.EditModeOn();
    if (VtUIWindowZoneEdit* zoneEdit = VtUIMode::WindowZoneEdit().IfShown()) {
        const std::shared_ptr<CDZone> zone = CDUser::Mine()->Home->GetZoneByUniqueKey(zoneKey);
        // -1 tells the zone editor that the object has no zone.
        zoneEdit->OnReleaseObject(zone ? zone->Zone_ID : -1);
    }
}

bool AllowsLongPress(eVtUIMode mode) {
    return mode == eVtUIMode::Room || mode == eVtUIMode::RoomEdit || mode == eVtUIMode::Guild_Joined ||
           mode == eVtUIMode::Tutorial || mode == eVtUIMode::SubRoom_Edit_Menu;
}

// Only the state Show counts. A null window or one in another state gives false.
bool IsFullyShown(const VtUIWindow* window) { return window && window->CurUIState() == VtUIWindow::UIState::Show; }

}  // namespace

bool VtPlacementObject::IsTutorialWaitingFor(TCompleteType type) {
    const VtTutorialManager* tutorial = VtTutorialManager::Running();
    return tutorial && tutorial->CurrentCompleteType == type;
}

// Compares client keys rather than pointers. Without a parking record the answer is false.
bool VtPlacementObject::IsParkingSpot() const {
    const Record& car = CDParkingObject::Get()->ParkingObjectContext;
    return car && car->FieldObject_ClientKey == FieldObject_ClientKey();
}

bool VtPlacementObject::IsGreenHouseSpot() const {
    const Record& greenHouse = CDGreenHouseObject::Get()->GreenHouseObjectContext;
    return greenHouse && greenHouse->FieldObject_ClientKey == FieldObject_ClientKey();
}

// Filters objects by the state of their farm. A growing farm passes for FarmingAmplue until
// IsAmpouleReady is set, and for FarmingHarvest only when its status is Complete. Kinds without a
// case here pass for any object that has contextData.
bool VtPlacementObject::CheckRayCastKind(eVtRayCastKind kind) {
    using Status = CDFarm::eStatus;
    if (!contextData) return false;
    const CDFarm* farm = CurrentFarm();
    switch (kind) {
        case eVtRayCastKind::FarmingSelect:
            return contextData->FarmingKind() == CDFieldObject::eFarmingKind::BaseFarming && farm &&
                   farm->CurrentStatus() == Status::Ready;
        case eVtRayCastKind::FarmingAmplue:
            return farm && farm->IsGrowing() && !farm->IsAmpouleReady;
        case eVtRayCastKind::FarmingHarvest:
            return farm && farm->CurrentStatus() == Status::Complete;
        default:
            return true;
    }
}

bool VtPlacementObject::RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) {
    // The farm state is tested first, so an object that can't react to this kind never reaches the
    // ray test.
    return CheckRayCastKind(kind) && VtFieldObject::RayCast(kind, ray, hit);
}

// Whether the player can touch the object now. In carpet view, only carpets and gathering spots react. In flat view,
// carpets don't react.
bool VtPlacementObject::IsTouchable(bool isPress) const {
    const Row<DBC_ItemData> item = dbcItemData();
    if (!item || !ObjectManager::instance || VtFieldSkinManager::IsEditing()) return false;
    // Comes before the press and view tests, so gathering spots react in each view even if they
    // can't be moved, sold or kept.
    if (item->FarmType == Type_FarmType::COLLECTTYPE) return true;
    // Applies to presses alone. ReleaseObject passes false, so a fixed object isn't turned away
    // here on release.
    if (isPress && !isMove() && !isSell() && !isKeep()) return false;
    const bool isCarpet =
        item->PlaceLocate == Type_ItemPlaceLocateType::FLOORTYPE && item->FloorType == Type_ItemFloorType::CARPET;
    switch (ObjectManager::instance->CurrentViewMode) {
        case ViewModeType::CARPET:
            // In carpet view, a carpet with the ParkingSign id accepts a press but not a release.
            return isCarpet && (isPress || item->ItemId != VtNetConstants::ParkingSign);
        case ViewModeType::FLAT:
            return !isCarpet;
        default:
            return true;
    }
}

bool VtPlacementObject::DownObject() {
    if (!IsTouchable(true) || IsPlayerBeingAsked()) return false;
    isClickThisItem = true;
    SetHoldThisItem(true);
    // IsTouchable has already returned false if there is no instance, so the dereference holds.
    ObjectManager& objects = *ObjectManager::instance;
    if (!objects.isEditMode) return true;

    if (IsHeld()) {
        // The object is already in the player's hand, so this press carries on with it instead of
        // lifting it again.
        objects.OnMouseDown();
    } else if (IsHandFree(objects)) {
        if (isSelectFromFlatTile)
            Lift(*this);
        else if (!Constants::IsStartTutorial)
            SetAlpha(1);
    }
    // Counts for one press in edit mode. Otherwise the next press would lift the object at once,
    // too.
    isSelectFromFlatTile = false;
    return true;
}

bool VtPlacementObject::isHoldThisItem() {
    // Asking also updates the flag: with no finger on the screen the hold is over, even if no
    // release has reached this object.
    if (Touch::Count() == 0) mIsHoldThisItem = false;
    return mIsHoldThisItem;
}

void VtPlacementObject::SetHoldThisItem(bool hold) {
    mIsHoldThisItem = hold;
    // The press is timed from UpdateFrame, so frames have to keep coming while it lasts.
    if (hold) RequestFrames();
}

void VtPlacementObject::OnChanged_UIBalloonInfo(VtUIFieldBalloonInfo* balloonInfo) {
    if (balloonInfo) RequestFrames();
}

// Returns true while something may still change: an animation, a hold, an object in the player's
// hand, or a balloon over an object that may move.
bool VtPlacementObject::UpdateFrame() {
    const bool isAnimated = VtFieldObject::UpdateFrame();
    if (SpawnType() != eVtSpawnType::Field) return isAnimated;
    if (isHoldThisItem()) {
        CheckLongTouch();
    } else if (newTouch) {  // the player has let go too early for a long press
        StartWandering(false);
        // Also clears newTouch, so this branch runs once for each press that was broken off.
        EndHold();
    }
    if (IsHeld() && MyTileMgr()) UpdateHeldFeedback();
    if (VtUIFieldBalloonInfo* balloon = UIBalloonInfo()) balloon->SetSrcWorldPos(BalloonPosition());
    const bool mayMove = IsDynamicObject() || ObjectManager::IsEditing();
    // Reads the flag directly, since isHoldThisItem has refreshed it above and CheckLongTouch may
    // have ended the hold since.
    return isAnimated || mIsHoldThisItem || IsHeld() || (IsHaveBalloon() && mayMove);
}

void VtPlacementObject::UpdateHeldFeedback() {
    // Comes first because the check below works with tiles, and stays ahead of the early return so
    // that the coordinate is updated even without an edit area.
    SetMyCoordByPosition();
    if (!EditAreaCtrl::instance) return;
    const bool isStacked =
        mPutonParent && PutonAreaKind == eVtPutonAreaKind::Child && ObjectKind == eVtFieldObjectKind::Furniture_Floor;
    // A stacked object counts as fitting without asking the field, because its coordinate refers
    // to the parent's tiles.
    const bool fits = isStacked || MyTileMgr()->CheckFieldObjectMove(*this, false);
    EditAreaCtrl::instance->isItemOnImpossible = !fits;
    if (flatTile) fits ? flatTile->SetEditModeColor() : flatTile->SetDisableColor();
    PlaceEditArrows();
}

// Moves the long press on by one frame. Began arms it and Still lets it ripen. Another phase, edit
// mode or a screen that AllowsLongPress refuses ends the hold.
void VtPlacementObject::CheckLongTouch() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (!contextData || !objects || !objects->UseRoomEditMode()) return;
    if (contextData->FarmingKind() == CDFieldObject::eFarmingKind::CollectFarming) return;

    using Phase = VtInputManager::TouchPhase;
    VtInputManager* touch = VtInputManager::instance.Get();
    if (touch && touch->OnTouch && !objects->isEditMode && AllowsLongPress(VtUIMode::Current())) {
        if (touch->phase == Phase::Began) {
            newTouch = true;
            // Leaves here because EndHold below would clear the flag just set.
            return;
        }
        if (touch->phase == Phase::Still) {
            // During the start tutorial only the target item can be long-pressed. Holding another
            // item has no effect, but doesn't end the hold either.
            if (!Constants::IsStartTutorial || contextData->Item_ID() == Constants::TUTO_LongTouch_TargetItemId)
                LongTouchProcess(*touch);
            return;
        }
    }
    EndHold();
}

void VtPlacementObject::LongTouchProcess(VtInputManager& touch) {
    ObjectManager& objects = *ObjectManager::instance;
    if (!newTouch) {
        // A resting finger without newTouch has either fired already, in which case nothing more
        // happens, or its Began phase was not seen, and the hold is armed now.
        if (!longPressDetected) RestartHold();
        return;
    }
    // The first of two limits: at a pressTime of 0.3 nothing shows yet, at 0.5 the timer does.
    // isShowTimer keeps it from being opened again in each frame.
    if (!objects.isShowTimer && touch.pressTime > HOLD_TIMER_DELAY) {
        StopWandering();
        objects.showTimer(this);
    }
    if (touch.pressTime <= Constants::FIELD_OBJECT_LONG_TOUCH_DURATION) return;
    // Both flags change before OnLongPress, so that a finger still resting in the next frame
    // doesn't fire a second time.
    longPressDetected = true;
    newTouch = false;
    objects.closeTimer();
    OnLongPress(touch);
}

// Doesn't reset pressTime, so the time already pressed counts towards the long press.
void VtPlacementObject::RestartHold() {
    StartWandering(false);
    newTouch = true;
    ObjectManager::instance->closeTimer();
}

void VtPlacementObject::EndHold() {
    longPressDetected = newTouch = isClickThisItem = mIsHoldThisItem = false;
    if (ObjectManager::instance) ObjectManager::instance->closeTimer();
}

void VtPlacementObject::OnLongPress(VtInputManager& touch) {
    if (VtTutorialManager* tutorial = VtTutorialManager::Running())
        tutorial->LongTouchedItemId = contextData->Item_ID();
    if (IsOnItsSpot()) {
        touch.ClearLastTouchCount();
        // Reached only for an object on its spot, so one that isn't the parking spot is treated as
        // the greenhouse.
        const eVtUIMode mode = IsParkingSpot() ? eVtUIMode::Garage_Main : eVtUIMode::GreenHouse_Main;
        if (VtUIMode::Current() != mode) VtUIMode::Begin(mode, VtUIMode::useWindowTask);
    } else if (VtUIMode::Current() == eVtUIMode::Guild_Joined && !CDUser::Mine()->HaveEditAuthority()) {
        // Without the right to edit, the lift waits for the request. The callback checks the
        // screen again, as the player may have left the hall by then.
        VtRequest::DecorateHall({this, [this] {
                                     if (VtUIMode::Current() == eVtUIMode::Guild_Joined) EditModeOn();
                                 }});
        // Returns early, so the tutorial's target isn't used up before the object has been lifted.
        return;
    } else {
        EditModeOn();
        // EditModeOn can return without doing anything, so IsHeld is checked before the drag
        // starts.
        if (IsHeld()) ObjectManager::instance->OnMouseDown();  // the finger can go on and drag the object
    }
    // During the start tutorial, this stops further long presses on the same item until a new
    // target is set.
    Constants::TUTO_LongTouch_TargetItemId = 0;
}

void VtPlacementObject::FurnitureDragHandler(glm::vec2 delta) {
    // A drag over furniture that isn't being moved as an object still scrolls the camera.
    if (CameraCtrl::instance) CameraCtrl::instance->OnDragCamera(delta);
}

// Does nothing without contextData, an ObjectManager or room edit mode. Callers that need to know
// the outcome ask IsHeld.
void VtPlacementObject::EditModeOn() {
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!contextData || !objects || !objects->UseRoomEditMode()) return;
    objects->SetAttatchObject(this);
    RequestFrames();
    // Only the depth changes. EditModeOff puts it back to that of the tile manager.
    SetRayPosition({glm::vec2(RayPosition()), Constants::FURNITURE_ONEDIT_Z});
    if (GetNode().GetParent() != &objects->GetNode()) GetNode().SetParent(&objects->GetNode());
    if (flatTile) flatTile->SetEditModeColor();
    SetFlatTileActive(true);

    // RevertPosition restores these values.
    LastPutonParent = mPutonParent;
    // Kept apart from contextData, because SetParentKeys overwrites the keys there when the object
    // gets another parent or none.
    LastParentClientKey = contextData->Parent_ClientKey;
    LastParentUniqueKey = contextData->Parent_UniqueKey;
    objects->SetEditMode(nullptr, Record(contextData), true, VtUIMode::Current() != eVtUIMode::RoomEdit);
}

// Resets colour and depth, then updates the objects standing on this one. It doesn't detach the
// object from the ObjectManager.
void VtPlacementObject::EditModeOff() {
    if (flatTile) flatTile->SetOriginColor();
    SetRayPosition({glm::vec2(RayPosition()), MyTileMgr() ? MyTileMgr()->GetNode().GetPosition().z : 0});
    UpdatePutonChildren();
}

bool VtPlacementObject::OnReleaseObject(bool isCancel) {
    if (!contextData) return false;
    if (!Constants::IsStartTutorial) {
        const eVtUIMode mode = VtUIMode::Current();
        // On these two screens ReleaseObject isn't called at all, and the hold ends later through
        // UpdateFrame, once no finger is left.
        return mode != eVtUIMode::Garage_Main && mode != eVtUIMode::GreenHouse_Main && ReleaseObject(isCancel);
    }
    if (isCancel) return ReleaseObject(true);  // a cancelled touch doesn't count for the tutorial
    const int32_t itemId = contextData->Item_ID();
    const bool waitsForLongTouch = IsTutorialWaitingFor(TCompleteType::LONG_TOUCH);
    if (waitsForLongTouch || IsTutorialWaitingFor(TCompleteType::TOUCH_OBJECT)) {
        if (VtTutorialState::OnCameraMoving) return false;
        // Recorded before the target test below, so the tutorial also learns of touches on other
        // items. Running() can't be null here, since IsTutorialWaitingFor has just returned true.
        VtTutorialManager::Running()->TouchedItemId = itemId;
    }
    if (itemId != Constants::TUTO_TargetItemId && itemId != Constants::TUTO_LongTouch_TargetItemId) return false;
    // An accepted touch uses up the target, except while the tutorial waits for a long touch or a
    // harvest.
    if (!waitsForLongTouch && !IsTutorialWaitingFor(TCompleteType::HARVEST)) Constants::TUTO_TargetItemId = 0;
    return ReleaseObject(isCancel);
}

bool VtPlacementObject::ReleaseObject(bool isCancel) {
    if (!IsTouchable(false)) return false;
    ObjectManager& objects = *ObjectManager::instance;
    // LongTouchProcess may have stopped an animal. If the touch is cancelled, let the animal walk on.
    if (isCancel && newTouch) StartWandering(false);
    // Has to follow the test above, because it clears newTouch.
    EndHold();
    if (!objects.attachObject()) SetAlpha(1);
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->RemoveBalloon(Ref_BalloonIconType::SHORTCUT);
    // A cancelled touch still gets the cleanup above, but never becomes a click.
    if (isCancel) return false;
    // Even an object that can't be moved is lifted if it can be sold or put away.
    const bool canBeLifted = isMove() || isSell() || isKeep();
    if (objects.isEditMode && canBeLifted && !ReleaseInEditMode()) return false;
    return Click();
}

bool VtPlacementObject::ReleaseInEditMode() {
    // False also keeps ReleaseObject from going on to Click, so in edit mode an object on its spot
    // is neither lifted nor clicked.
    if (IsOnItsSpot()) return false;
    ObjectManager& objects = *ObjectManager::instance;
    // If another object is in hand or the circle menu is in use, nothing is lifted, but the
    // release still goes on to Click.
    if (IsHandFree(objects)) Lift(*this);
    if (objects.isEditMode) {
        if (auto* list = VtUIMode::WindowRoomBottomEdit().IfShown(); IsFullyShown(list)) list->showEditUI(false);
        if (auto* zoneEdit = VtUIMode::WindowZoneEdit().IfShown(); IsFullyShown(zoneEdit)) zoneEdit->showEditUI();
    }
    objects.selectedFurniture = false;
    return true;
}
