/*
 * Turns the pointers of each frame into gestures on the field: a press, then a drag or a rest,
 * then a release or a cancellation. OnFrame chooses by the number of held pointers, ReadPointer
 * follows a single pointer, and EventControll carries out each phase. The press stores the object
 * and the tile it hit, and the drag and the release work with these stored values. EndGesture does
 * nothing while `phase` is Ended, so OnFrame can call it in idle frames, too.
 */
#include "game/field/camera/VtInputManager.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/scenery/VtFieldSharedObject.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "ui/window/VtUIGlobalDialogMgr.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/VtUIWindow.h"

DESCRIBE(VtInputManager, Component, FIELD(isMobile), FIELD(moveCheckRange))

namespace {

using eLayerKind = VtFieldDepthChecker::eLayerKind;

constexpr eLayerKind carpetShotRayCastKinds[] = {eLayerKind::EditMode_AttachObject, eLayerKind::Furniture_Carpets};
// Must equal the tag of the flat tiles' nodes. Otherwise, IsOverUI would take the tiles for UI,
// and ShotRayCast would never select their furniture.
constexpr std::string_view FlatTileTag = "FLAT_TILE";

// Without a pet of the player's own, or without a handler on the tapped pet, the pet counts as
// somebody else's.
bool IsSomebodyElsesPet(const VtFieldDepthChecker* hit) {
    const auto* figure = dynamic_cast<const VtObjectChar*>(hit);
    if (!figure || !figure->IsPet()) return false;
    const VtPetAICtrl* mine = VtPetManager::MyPetAICtrl.Get();
    return !mine || !figure->OwnerHandler || &figure->OwnerHandler->GetNode() != &mine->GetNode();
}

// Returns the tapped object, or null for the ground. If `first` is a pet, the result may be an object behind the pet.
VtFieldDepthChecker* PassPet(VtFieldDepthChecker* first, glm::vec2 pos) {
    const auto* pet = dynamic_cast<VtObjectChar*>(first);
    if (!pet || !pet->IsPet()) return first;
    VtFieldDepthChecker* meant = nullptr;
    // A shared object or a PRODUCETYPE item wins even if it lies behind other hits. Otherwise, the
    // first hit that isn't somebody else's pet is taken. For example, a foreign pet, a chair and a
    // PRODUCETYPE item give the item, a foreign pet and a chair give the chair, and a foreign pet
    // alone gives null.
    for (VtFieldDepthChecker* hit : VtFieldDepthChecker::ShotRayCastToDepthChekerList(pos, eVtRayCastKind::Normal)) {
        if (dynamic_cast<VtFieldSharedObject*>(hit)) return hit;
        const auto* object = dynamic_cast<VtPlacementObject*>(hit);
        const Row<DBC_ItemData> item = object ? object->dbcItemData() : nullptr;
        if (item && item->PlaceType == Type_ItemPlaceType::PRODUCETYPE) return hit;
        if (!meant && !IsSomebodyElsesPet(hit)) meant = hit;
    }
    return meant;
}

// Whether a finger or the left mouse button is down. Other mouse buttons do nothing on the field.
bool IsHeld(const TouchPoint& touch) {
    return touch.id >= InputEvent::LeftButton && touch.phase < TouchPoint::Phase::Ended;
}

bool IsInViewMode(ViewModeType mode) {
    return ObjectManager::instance && ObjectManager::instance->CurrentViewMode == mode;
}

bool CanWalk() { return ObjectManager::instance && !ObjectManager::instance->isEditMode; }

// Lets the visited friend join the player a little later, at some distance.
void LetFriendFollow(TileCoord goal) {
    VtObjectHandler* host = VtObjectHandler::UniqueRoomFriendHandler.Get();
    if (!host || !host->mCharObject) return;
    // Uses the tile manager without a test, because Release has checked it before calling
    // TapGround.
    const std::optional<TileCoord> tile = VtFieldTileMgr::Get()->GetNearWalkableTileCoord(
        eVtWalkableKind::CharObject, goal, host->mCharObject->MyCoord(), 3, 30);
    if (tile) host->Move(*tile, nullptr, 1);
}

}  // namespace

// A null node counts as UI, so Press ignores a touch that has no node.
bool VtInputManager::IsOverUI(const Node* pressed) {
    return !pressed || (pressed->tag != "MainCamera" && pressed->tag != FlatTileTag);
}

// Callers use this to exempt dialogs and balloons from IsOverUI: Drag still works over them, and
// Press accepts them in the photo mode.
bool VtInputManager::IsOverDialog(const Node* pressed) {
    return pressed && (pressed->GetAbove<VtUIGlobalDialogMgr>() || pressed->GetAbove<VtUIPanelFieldBalloon>());
}

bool VtInputManager::IsCheckInputProcess() {
    return !VtUIWindow::mUseShowHideBatchProcessing && !VtUIWindow::mUseShowHideBatchCoroutine;
}

// Uses the same test as the count in OnFrame. So the result can't be null there once the count is
// above 0.
const TouchPoint* VtInputManager::PrimaryPointer() {
    for (const auto& touch : Touch::GetAll())
        if (IsHeld(*touch)) return touch.get();
    return nullptr;
}

void VtInputManager::OnFrame() {
    if (!VtGlobalGameStatusMgr::CurrentStatusIsPlaying()) return;
    int32_t count = 0;
    bool wasLifted = false;  // if no finger was lifted, the system has cancelled the touch
    for (const auto& touch : Touch::GetAll()) {
        count += IsHeld(*touch);
        wasLifted |= touch->phase == TouchPhase::Ended;
    }
    if (count == 0) {
        lastTouchCount = 0;
        EndGesture(wasLifted ? TouchPhase::Ended : TouchPhase::Cancelled);
    } else if (isMobile && count > 1) {
        // Blocks the last branch until all fingers are up. With one, two and then one finger, this
        // value goes 1, 2, 2, so the remaining finger doesn't start to drag the field after a
        // pinch.
        lastTouchCount = 2;
        EndGesture(TouchPhase::Cancelled);
    } else if (lastTouchCount <= 1) {
        lastTouchCount = 1;
        ReadPointer(TouchPoint(*PrimaryPointer()));  // a copy, since listeners may end the touch
    }
}

void VtInputManager::ReadPointer(const TouchPoint& pointer) {
    if (pointer.phase == TouchPhase::Began) {
        EndGesture(TouchPhase::Ended);  // ends the gesture of a finger that was lifted in this same frame
        // Both returns below leave OnTouch false, so the rest of this touch is ignored, not just
        // its first frame.
        if (!IsCheckInputProcess()) return;
        // Ignores the second tap of a double tap while the camera moves: the tap could hit another object.
        if (pointer.isSecond && CameraCtrl::instance && CameraCtrl::instance->IsMoving()) return;
        phase = TouchPhase::Began;
        OnTouch = true;
        lastPos = pointer.frameStart;
        // If EndLook returns true, the gesture runs without a press. No object or tile is stored,
        // and the cancel flag keeps Release from reacting to the ground.
        if (VtNPCAICtrl::EndLook(!IsOverUI() || IsOverDialog())) {
            selectDepthCheckerCanceled = true;
            Touch::Current().click = TouchPoint::Click::None;  // so that the tap doesn't press a balloon
        } else {
            EventControll(phase, glm::vec2(0));
        }
    }
    if (!OnTouch) return;
    // lastPos also advances while the touch isn't a drag yet, so the camera doesn't jump when the
    // drag begins. If a finger moves by 3, 4 and 5 units and only the last step passes the
    // thresholds, the first delta is 5, not 12.
    const glm::vec2 delta = pointer.position - std::exchange(lastPos, pointer.position);
    // A touch becomes a drag when it has moved farther than both UICamera's drag threshold and moveCheckRange.
    const bool isDrag = isDragged || (pointer.dragging && glm::length(pointer.totalDelta) > moveCheckRange);
    if (isDrag && delta != glm::vec2(0)) {
        phase = TouchPhase::Moved;
        pressTime = 0;
        EventControll(phase, delta);
    } else {
        phase = TouchPhase::Still;
        pressTime += Clock::FrameTime();
    }
}

void VtInputManager::EndGesture(TouchPhase how) {
    // The phase changes before the event goes out, so a nested or repeated call returns here and a
    // press can't end twice.
    if (std::exchange(phase, TouchPhase::Ended) == TouchPhase::Ended) return;
    EventControll(how, glm::vec2(0));
    OnTouch = false;
}

// Makes ReadPointer ignore the rest of the current touch. `phase` stays as it is, so that
// EndGesture still runs the release later. The cancel flag then stops that release from reaching
// the ground.
void VtInputManager::ClearLastTouchCount() {
    OnTouch = false;
    lastTouchCount = Touch::Count();
    if (phase != TouchPhase::Ended) selectDepthCheckerCanceled = true;
}

void VtInputManager::EventControll(TouchPhase mPhase, glm::vec2 delta) {
    if (mPhase == TouchPhase::Began) return Press();
    if (mPhase == TouchPhase::Moved) return Drag(delta);
    if (mPhase == TouchPhase::Still) return;

    pressTime = 0;
    IsMovelastselectTileCoord = false;
    Touch::Guard([&] {
        mPhase == TouchPhase::Ended ? Release() : CancelPress();
        // In the flat view, a touch can press two objects. Release the second one, too.
        if (lastSelectObject && lastSelectObject->isClickThisItem && !IsOverUI())
            lastSelectObject->OnReleaseObject(true);
    });
    // These values are cleared last, because Release reads them.
    selectDepthChecker = nullptr;
    hasSelectTile = isDragged = selectDepthCheckerCanceled = false;
}

void VtInputManager::Press() {
    selectDepthChecker = nullptr;
    // In the photo mode a tap only sends the avatar to the tapped tile, and nothing else reacts.
    const bool isForPhoto = VtUIMode::Current() == eVtUIMode::Screenshot;
    if (IsOverUI() && !(isForPhoto && IsOverDialog())) return;
    if (!isForPhoto) ShotRayCast(lastPos);
    if (const Ref<VtFieldDepthChecker> pressed = isForPhoto ? nullptr : FindPressed()) {
        // A listener may remove the object, so `pressed` is tested again before the object is told
        // about the press.
        Raise(eVtInputEvent::OnDown_FieldDepthChecker, pressed.Get());
        selectDepthChecker = pressed;
        if (pressed) pressed->OnDownObject();
    } else {
        // Drops the object that ShotRayCast may have stored. EventControll still releases it
        // through lastSelectObject.
        selectDepthChecker = nullptr;
        Raise(eVtInputEvent::OnDown_Ground);
    }
    // The tile is stored even if an object was pressed, since Release uses it when the object
    // doesn't take the tap.
    if (VtFieldTileMgr* field = VtFieldTileMgr::Get())
        hasSelectTile = field->GetTileInfoByScreenPos(lastPos, selectTileCoord, selectFloorCoord, false);
}

VtFieldDepthChecker* VtInputManager::FindPressed() {
    // In the carpet view, the ray tests only the listed kinds, and pets get no special treatment.
    if (IsInViewMode(ViewModeType::CARPET))
        return VtFieldDepthChecker::ShotRayCastToDepthCheker(lastPos, eVtRayCastKind::Normal, carpetShotRayCastKinds);
    const FieldType field = ObjectManager::GetCurFieldType();
    if (field != FieldType::Square && field != FieldType::Association)
        return PassPet(VtFieldDepthChecker::ShotRayCastToDepthCheker(lastPos, eVtRayCastKind::Normal), lastPos);

    const auto hits = VtFieldDepthChecker::ShotRayCastToDepthChekerList(lastPos, eVtRayCastKind::Normal);
    SquareObjectDepthChecker = nullptr;
    // With several hits on the square, this keeps the first one that isn't a character. If a
    // character stands in front of a bench, the character is returned and the bench is stored
    // here. With a single hit, the field stays null.
    if (field == FieldType::Square && hits.size() > 1) {
        const auto thing = std::ranges::find_if(hits, [](auto* hit) { return !hit->GetType().Is(VtObjectChar::type); });
        if (thing != hits.end()) SquareObjectDepthChecker = *thing;
    }
    return hits.empty() ? nullptr : PassPet(hits.front(), lastPos);
}

void VtInputManager::ShotRayCast(glm::vec2 pos) {
    const Camera* camera = Camera::GetMain();
    // IsInViewMode also checks that ObjectManager::instance exists, which the code below relies
    // on.
    if (!camera || !IsInViewMode(ViewModeType::FLAT)) return;
    const std::vector<Physics::Hit> hits = Physics::CastAllFlat(camera->ScreenRay(pos), 1e8f, camera->layerMask);
    if (hits.empty()) return;
    const Node& selectObject = hits.front().collider->GetNode();
    const bool isFlatTile = selectObject.tag == FlatTileTag;
    // While an object is held, a touch on a flat tile leaves the selection alone.
    if (isFlatTile && ObjectManager::instance->attachObject()) return;

    // The old selection must become flat again before lastSelectObject is overwritten. A hit on
    // anything but a flat tile then leaves nothing selected.
    if (lastSelectObject) lastSelectObject->SetFlatMode();
    const FlatTileCtrl* tile = isFlatTile ? selectObject.GetAbove<FlatTileCtrl>() : nullptr;
    lastSelectObject = tile ? tile->furniture.Get() : nullptr;
    // In the edit mode, the parked car and the greenhouse can't be lifted, so a touch doesn't select them.
    if (lastSelectObject && lastSelectObject->IsOnItsSpot() && ObjectManager::instance->isEditMode)
        lastSelectObject = nullptr;
    selectDepthChecker = lastSelectObject.Get();
    if (!lastSelectObject) return;
    lastSelectObject->SetNormalMode();
    lastSelectObject->isSelectFromFlatTile = true;
    lastSelectObject->OnDownObject();
}

void VtInputManager::Drag(glm::vec2 delta) {
    if (IsOverUI() && !IsOverDialog()) return;
    // From now on, ReadPointer skips the thresholds, so even small movements drag. Release won't
    // make the avatar walk.
    isDragged = true;
    // A drag of the field cancels the press. A drag of an object doesn't, because the release must drop the object.
    if (!ObjectManager::instance || !ObjectManager::instance->IsDragging()) {
        if (!Constants::IsStartTutorial) CancelPress();
        selectDepthChecker = nullptr;
    }
    if (CameraCtrl::instance) CameraCtrl::instance->OnDragCamera(delta);
    Raise(eVtInputEvent::OnDragMove);
    if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->OnDrag();
}

void VtInputManager::CancelPress() {
    // The selection is cleared before the object is called, so a second call can't release it
    // again. The cancel flag is set only if there was an object, so a drag that began on bare
    // ground can still raise OnDownUp_Ground.
    const Ref<VtFieldDepthChecker> pressed = std::exchange(selectDepthChecker, nullptr);
    if (!pressed) return;
    selectDepthCheckerCanceled = true;
    pressed->OnReleaseObject(true);
}

void VtInputManager::Release() {
    const Ref<VtFieldDepthChecker> pressed = selectDepthChecker;
    const bool wasOnObject = bool(pressed);
    if (wasOnObject) {
        lastselectTileCoord = selectTileCoord;
        const VtFieldTileInfo* tile = GetSelectTileInfo();
        IsMovelastselectTileCoord = tile && tile->IsWalkable(eVtWalkableKind::CharObject);
        Raise(eVtInputEvent::OnDownUp_FieldDepthChecker, pressed.Get());
        // If OnReleaseObject returns true, the tap is used up. If it returns false, the tap goes
        // on to the ground under the object. A listener may also have removed the object, which
        // ends the release, too.
        if (!pressed || pressed->OnReleaseObject(false)) return;
    }
    if (selectDepthCheckerCanceled) return;
    if (hasSelectTile) Raise(eVtInputEvent::OnDownUp_Ground);
    // TapGround can't tell a drag from a tap, because the field moves with the finger.
    if (isDragged || !CanWalk() || !VtFieldTileMgr::Get()) return;
    // Without a tile under the press, the failure marker appears only if the tap hit neither an
    // object nor the UI.
    if (hasSelectTile)
        TapGround();
    else if (!wasOnObject && !IsOverUI())
        ShowMoveFailed();
}

void VtInputManager::TapGround() const {
    TileCoord tile, floor;
    const VtFieldTileInfo* released = VtFieldTileMgr::Get()->GetTileInfoByScreenPos(lastPos, tile, floor, false);
    // The finger must lift on the tile it pressed. A press on tile (4, 7) that ends on (4, 8)
    // moves nobody.
    if (!released || tile != selectTileCoord || floor != selectFloorCoord) return;
    VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    // Move comes last in this condition, so it isn't called while the tutorial blocks touches.
    // Companions follow only if its result contains MoveByPath.
    if (!me || StopTouch_ByTutorial || !(me->Move(floor) & VtObjectHandler::MoveByPath)) return;

    if (ObjectManager::instance->isFriendHome())
        LetFriendFollow(floor);
    else if (VtNPCManager::IsInstancing() && !VtNPCManager::Get()->SpawnedSummonNPCList.empty())
        VtNPCManager::Get()->SetFollowSummonNPC(floor);
}

void VtInputManager::ShowMoveFailed() const {
    VtIndicatorCharMoveMgr* indicator = VtIndicatorCharMoveMgr::Get();
    if (!indicator) return;
    VtFieldTileMgr& field = *VtFieldTileMgr::Get();
    indicator->Hide();
    indicator->Show(field.GetWorldPosByTileCoord(field.GetTileCoordByScreenPos(lastPos), eVtFieldZValue::Object),
                    false);
}

// Null if the press hit no tile or the tile manager is gone.
VtFieldTileInfo* VtInputManager::GetSelectTileInfo() const {
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    return hasSelectTile && field ? field->GetTileInfo(selectTileCoord) : nullptr;
}

// The tutorial flag silences only the listeners. Press and Release still call the objects
// themselves, and Drag still moves the camera.
void VtInputManager::Raise(eVtInputEvent event, VtFieldDepthChecker* object) const {
    if (!StopTouch_ByTutorial) OnInputEvent(event, object);
}
