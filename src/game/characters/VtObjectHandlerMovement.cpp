// VtObjectHandler's functions that move its character or place it at an object. VtFieldDepthTrigger does the walking.
#include "core/settings/Constants.h"
#include "engine/physics/Physics.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/scenery/VtFieldSharedActionCtrl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/SendActionType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_FriendScriptType.h"

using eStatus = VtFieldDepthTrigger::eStatus;

namespace {

// Upper limit for the tile searches in FindTileUnder and FoodAction.
constexpr int32_t MostRingsToStandOn = 5;

void Play(VtObjectChar& character, Ref_AnimationLists state, Ref_AnimationLists prevState = Ref_AnimationLists::Max) {
    if (VtSkelAnimControl* control = character.SkelAnimControl())
        control->SetAniState(state, ePlayType::AutoSetting, true, true, prevState);
}

// Compares only the start of the state name, so "sit01" counts as "sit". Without a skeleton
// control the answer is false.
bool IsSeatedOrLying(VtObjectChar& character) {
    const VtSkelAnimControl* control = character.SkelAnimControl();
    return control && std::ranges::any_of(std::array{"liebed", "sit", "bath"}, [control](const char* pose) {
               return control->CurrentAniStateName().starts_with(pose);
           });
}

// Ends a walk, and puts the character on a tile.
void JumpTo(VtObjectChar& character, TileCoord coord, bool sortAtOnce) {
    // The walk has to end first, or its routine would carry the character off the new tile.
    character.StopMoveRoutine();
    character.SetPositionByTileCoord(coord, true);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, "VtObjectHandler.Move", sortAtOnce);
}

// Finds a walkable tile at or near the character's position. If there is none, returns the tile under the character.
TileCoord FindTileUnder(VtFieldTileMgr& tiles, VtObjectChar& character) {
    const TileCoord under = tiles.GetTileCoordByWorldPos(character.GetPosition() + tiles.TileCenterDir(), true);
    return tiles.GetNearWalkableTileCoord(character.MyWalkableKind(), under, character.MyCoord(), 0, MostRingsToStandOn)
        .value_or(under);
}

// Ends a walk, turns the character to the front, and plays an animation with a tool in the character's hand.
void Pose(VtObjectChar& character, bool isLeft, const std::string& aniStateName, const std::string& attachedSkin,
          ePlayType playType, bool forceAni) {
    character.StopMoveRoutine();
    VtSkelAnimControl* control = character.SkelAnimControl();
    if (!control) return;
    // The direction is set before the check for an empty name, so a character without an animation
    // still turns.
    control->SetIsDirLeft(isLeft);
    control->SetIsDirFront(true);
    if (aniStateName.empty()) return;
    // The skin is tied to the state's name, so it is set before that state starts.
    control->SetAttachedSkinAtAniState(aniStateName, attachedSkin);
    control->SetAniState(aniStateName, playType, true, forceAni);
}

// An empty name keeps the former start animation and its skin, so the two stay a matching pair.
void SetStartAniState(VtObjectChar& character, const std::string& aniStateName, const std::string& attachedSkin) {
    if (aniStateName.empty()) return;
    character.StartAniState = aniStateName;
    character.StartAttachedSkin = attachedSkin;
}

// Sends the character's path and the pet's path in one message. The pet is set moving here too,
// and without a pet its path is empty.
void SendMove(TileCoord target, const VtWaypointMap& path) {
    VtPetAICtrl* pet = VtPetManager::MyPetAICtrl.Get();
    const VtWaypointMap petPath = pet ? pet->MoveOnSquare(target) : VtWaypointMap();
    if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->_SendActionMove(target, path, petPath);
}

void SendCheckOut(int32_t index) {
    if (VtChannelMgr* channel = VtChannelMgr::Current())
        channel->_SendActionCheck(TileCoord::zero, index, SendActionType::CheckOut);
}

}  // namespace

bool VtObjectHandler::IsInSharedField() { return VtChannelMgr::Current() != nullptr; }

bool VtObjectHandler::CanStandOn(TileCoord coord) const {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    return tiles && mCharObject && tiles->PathFinder().IsWalkable(mCharObject->MyWalkableKind(), coord);
}

// An empty result means either that there is no character or that no free tile was found.
std::optional<TileCoord> VtObjectHandler::FindTileBeside(VtPlacementObject& object) const {
    if (!mCharObject) return std::nullopt;
    return object.FindNearSurroundCoord(mCharObject->MyWalkableKind(), mCharObject->MyCoord());
}

// Entry point for walking. A positive wait only schedules the call and returns WaitForDelay. When
// the time is up, Move runs again from the top, so the field, the node and the character are
// checked in the state they have by then.
VtObjectHandler::eMoveResult VtObjectHandler::Move(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl,
                                                   float waitSeconds) {
    if (!VtFieldTileMgr::Get() || !GetNode().IsActiveInScene()) return NoMove;
    if (waitSeconds <= 0) return Invoke_Move_Param(targetCoord, actionCtrl);
    // Drops calls that still wait, so an earlier delayed move cannot run after this one.
    CancelCalls();
    CallLater(waitSeconds,
              [this, targetCoord, action = Ref<VtFieldActionCtrl>(actionCtrl)] { Move(targetCoord, action.Get()); });
    return WaitForDelay;
}

VtObjectHandler::eMoveResult VtObjectHandler::MoveAndComplete(TileCoord targetCoord, Callback<> action,
                                                              VtFieldActionCtrl* actionCtrl, float waitSeconds) {
    // Stored before Move, because Move can reach its end within this very call, for example by a
    // jump. It also replaces the callback of an earlier move.
    m_onActionArrivedTargetCoord = std::move(action);
    return Move(targetCoord, actionCtrl, waitSeconds);
}

// Tries the cheapest outcome first. On the target tile already, it only runs the action. Otherwise
// it looks for a path, and if there is none, it leaves the rest to MoveWithoutPath. With a path,
// the action is handed to the walk and is not run here.
VtObjectHandler::eMoveResult VtObjectHandler::Invoke_Move_Param(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl) {
    if (!mCharObject || !mIsObjectActive) return NoMove;
    if (mCharObject->MyCoord() == targetCoord) {
        if (!actionCtrl) return NoMove;
        actionCtrl->DoAction(this);
        return DoAction;
    }
    const bool isWalkable = CanStandOn(targetCoord);
    // Tested before LeaveAttachTarget, so a click on a blocked tile does not make a seated
    // character get up.
    if (!isWalkable && IsSeatedOrLying(*mCharObject)) {
        if (IsMyRoomChar()) VtIndicatorCharMoveMgr::Get()->Show(targetCoord, false);
        return MoveFailed;
    }
    // The order matters: LeaveAttachTarget changes the character's tile, and StartPathMove
    // searches from that tile. If no tile beside the seat is free, no path is searched at all.
    if (LeaveAttachTarget() && StartPathMove(targetCoord, actionCtrl)) return MoveByPath;
    const eMoveResult result = MoveWithoutPath(targetCoord, isWalkable, actionCtrl);
    if (!actionCtrl) return result;
    actionCtrl->DoAction(this);
    // Adds the DoAction bit to the outcome, so a jump followed by an action gives MoveImmediate |
    // DoAction. The action also runs when the target is blocked and MoveWithoutPath returned
    // NoMove.
    return eMoveResult(result | DoAction);
}

// Moves a seated or lying character to a tile beside its seat or bed. Returns false if there is no free tile.
bool VtObjectHandler::LeaveAttachTarget() {
    const VtFieldActionCtrl* spot = DoAttachTargetCtrl();
    if (!spot) return true;
    const auto* shared = dynamic_cast<const VtFieldSharedActionCtrl*>(spot);
    if (shared && IsMyRoomChar() && IsInSharedField()) SendCheckOut(shared->Index);
    VtPlacementObject* object = spot->ParentPlacementObject();
    // Without a parent object there is nothing to step away from, so the walk starts from the
    // present tile.
    if (!object) return true;
    const std::optional<TileCoord> beside = FindTileBeside(*object);
    if (!beside) return false;
    mCharObject->SetPositionByTileCoord(*beside, false);
    // Update the depth at once. Otherwise, the bed's blanket would cover the character for a frame.
    Physics::Step();  // finds the objects that the character now overlaps
    VtFieldDepthChecker::AddToSettingDepthDic(mCharObject.Get());
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, "VtObjectHandler.LeaveAttachTarget", true);
    return true;
}

// Returns false before anything is changed when no path exists, so the caller can still choose
// another way and LastMovePlay keeps the previous move.
bool VtObjectHandler::StartPathMove(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl) {
    const TileCoord start = mCharObject->MyCoord();
    VtWaypointMap path;
    if (!VtFieldTileMgr::Get()->PathFinder().FindPath(mCharObject->MyWalkableKind(), start, targetCoord, path))
        return false;
    // Start and target are kept as a pair, from which LastMovePlay repeats the walk.
    LastMoveStartCoord = start;
    SetLastMoveTargetCoord(targetCoord);
    mCharObject->MoveByPath(path, actionCtrl, 0);
    // Sends the path just found, so there is no second search as in ShowWalkToOthers.
    if (IsMyRoomChar() && IsInSharedField()) SendMove(targetCoord, path);
    return true;
}

// Handles a target that has no path. A walkable tile is reached by a jump. At a blocked tile the
// character stays, and either the action's object or the tile is marked for the player.
VtObjectHandler::eMoveResult VtObjectHandler::MoveWithoutPath(TileCoord targetCoord, bool isWalkable,
                                                              VtFieldActionCtrl* actionCtrl) {
    if (isWalkable) {
        // Has to come before the jump: the path for the others is searched from the character's
        // present tile, which after JumpTo would already be the target.
        ShowWalkToOthers(targetCoord);
        JumpTo(*mCharObject, targetCoord, true);
        // Skipped when there is an action, because Invoke_Move_Param runs that action right
        // afterwards.
        if (!actionCtrl && !DisplayIsPet()) Play(*mCharObject, Ref_AnimationLists::hi01, Ref_AnimationLists::stand01);
        OnMoveDirectly(targetCoord);
        return MoveImmediate;
    }
    if (actionCtrl) {
        // Marks the object and not the tile. Invoke_Move_Param still runs the action after this
        // result.
        if (IsMyRoomChar()) VtIndicatorCharMoveMgr::Get()->Show(actionCtrl, false);
        return NoMove;
    }
    StopMove();  // or the character would glide on during the animation
    // A character that is still attached to a seat or bed keeps its pose.
    if (!DoAttachTargetCtrl()) Play(*mCharObject, Constants::DONT_MOVE_ANIMATION);
    if (IsMyRoomChar()) VtIndicatorCharMoveMgr::Get()->Show(targetCoord, false);
    return MoveFailed;
}

void VtObjectHandler::SetLastMoveTargetCoord(TileCoord coord) {
    mLastMoveTargetCoord = coord;
    OnLastMoveTargetCoordChanged(coord);
}

// Puts the character back on the start tile and moves it again. If a path is found, StartPathMove
// records the same two tiles, so the replay can be repeated.
void VtObjectHandler::LastMovePlay() {
    if (!mCharObject) return;
    mCharObject->SetPositionByTileCoord(LastMoveStartCoord, false);
    Move(mLastMoveTargetCoord);
}

void VtObjectHandler::MoveToFieldObject(VtPlacementObject* placementObject, bool instant) {
    if (!mCharObject || !placementObject) return;
    const std::optional<TileCoord> beside = FindTileBeside(*placementObject);
    // The instant way jumps without sorting at once, and the other walks through Move, whose
    // result is dropped.
    if (beside) return instant ? JumpTo(*mCharObject, *beside, false) : void(Move(*beside));
    StopMove();
    Play(*mCharObject, Constants::DONT_MOVE_ANIMATION);
}

// Finishes only when the walk is over, so a caller can wait for it. With isDirectMove the
// character jumps, and the tile is not checked. Otherwise it walks, or jumps if the tile is
// walkable but has no path. On a blocked tile it stays where it is.
Routine VtObjectHandler::MoveNPC(TileCoord targetCoord, bool isDirectMove) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles || !mCharObject || mCharObject->MyCoord() == targetCoord) co_return;
    VtWaypointMap path;
    if (!isDirectMove &&
        tiles->PathFinder().FindPath(mCharObject->MyWalkableKind(), mCharObject->MyCoord(), targetCoord, path)) {
        mCharObject->StopMoveRoutine();
        co_await mCharObject->Start(
            mCharObject->_MoveByPath(tiles, std::move(path), nullptr, true, false, 0, false, 0));
    } else if (isDirectMove || CanStandOn(targetCoord)) {
        JumpTo(*mCharObject, targetCoord, false);
    }
    co_await EndOfFrame();
}

void VtObjectHandler::StopMoveNPC() {
    // The routine and the character are stopped separately, because MoveNPC waits for a walk that
    // runs on the character itself.
    StopAll("MoveNPC");
    if (mCharObject) mCharObject->StopAndStand();
}

// Acts only during a walk, so a seated or farming character keeps its status and pose.
void VtObjectHandler::StopMove() {
    if (!mCharObject || mCharObject->CurrentStatus() != eStatus::Move) return;
    // The present tile is sent as the new target, so that the walk shown to the others ends here
    // too.
    ShowWalkToOthers(mCharObject->MyCoord());
    mCharObject->StopAndStand();
}

// Does nothing unless this is the player's own character in a shared field. The search starts at
// the character's present tile, so call it before changing the position.
void VtObjectHandler::ShowWalkToOthers(TileCoord target) const {
    VtFieldTileMgr* tiles = IsMyRoomChar() && IsInSharedField() ? VtFieldTileMgr::Get() : nullptr;
    if (!tiles || !mCharObject) return;
    VtWaypointMap path;  // stays empty if no path leads to `target`
    tiles->PathFinder().FindPath(mCharObject->MyWalkableKind(), mCharObject->MyCoord(), target, path);
    SendMove(target, path);
}

// Places the character at an exact point, which need not be the centre of a tile. Its tile is set
// separately to a walkable one nearby, if there is one, so that a later path search has a usable
// start.
bool VtObjectHandler::MoveToActionPos(const Node& NpcObject, const std::string& aniStateName,
                                      std::optional<glm::vec3> actionPos, const std::string& sortinglayerName,
                                      int32_t sortingorder, bool forceAni, const std::string& attachedSkin) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles || !mCharObject) return false;
    const glm::vec3 objectPos = NpcObject.GetPosition();
    GetNode().SetPosition(actionPos.value_or(objectPos));
    mCharObject->SetCurrentStatus(eStatus::Stand);
    // Has to follow SetPosition, because FindTileUnder works from the character's position.
    mCharObject->SetMyCoord(FindTileUnder(*tiles, *mCharObject));
    SettingSortingOrder(sortinglayerName, sortingorder);
    SetStartAniState(*mCharObject, aniStateName, attachedSkin);
    // A character to the right of the object looks left: with actionPos.x 5 and the object at 3,
    // isLeft is true. Without an actionPos it looks left as well.
    Pose(*mCharObject, !actionPos || actionPos->x > objectPos.x, aniStateName, attachedSkin, ePlayType::CompleteNext,
         forceAni);
    return true;
}

// The caller must have checked that the tile manager and mCharObject exist, since both are used
// here without a test. The position comes first, because the tile is derived from it.
void VtObjectHandler::StartFarming(VtPlacementObject& object, glm::vec3 position) {
    GetNode().SetPosition(position);
    mCharObject->SetCurrentStatus(eStatus::FarmingAction);
    mCharObject->SetFarmingTargetPlacementObject(&object);
    mCharObject->SetMyCoord(FindTileUnder(*VtFieldTileMgr::Get(), *mCharObject));
}

// Puts the player at the object to work and, if a mirror handler with a character is given, a
// second character too. StartFarming sets place and status, and the local function then sets pose
// and depth, in the same way for both.
bool VtObjectHandler::FarmingAction(VtPlacementObject& placementObject, const std::string& aniStateName,
                                    bool useActionPos, glm::vec3 actionPos, bool forceAni,
                                    const std::string& attachedSkin, VtObjectHandler* mirrorActionHandler) {
    if (!VtFieldTileMgr::Get() || !mCharObject) return false;
    const auto work = [&](VtObjectHandler& farmer, bool isLeft) {
        VtObjectChar& character = *farmer.mCharObject;
        SetStartAniState(character, aniStateName, attachedSkin);
        Pose(character, isLeft, aniStateName, attachedSkin, ePlayType::AutoSetting, forceAni);
        // StartFarming moves the node directly, without any depth update, so that follows here.
        VtFieldDepthChecker::AddToSettingDepthDic(&character);
        VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, "FarmingAction");
        farmer.OnMoveDirectly(character.MyCoord());
    };
    const glm::vec3 object = placementObject.GetNode().GetPosition();
    const bool isLeft = !useActionPos || actionPos.x > object.x;
    StartFarming(placementObject, useActionPos ? actionPos : object);
    const Row<DBC_ItemData> item = placementObject.dbcItemData();
    // Items of this type are worked from the tile itself, so the exact position is given up. This
    // needs the tile set by StartFarming, and it has to come before the friend's place is worked
    // out from the player's position.
    if (item && item->FarmType == Type_FarmType::RESERVEUSEITEMTYPE) JumpTo(*mCharObject, mCharObject->MyCoord(), true);
    work(*this, isLeft);
    if (!mirrorActionHandler || !mirrorActionHandler->mCharObject) return true;

    // The visited friend does the same work, beside the player or on the other side of the object.
    glm::vec3 place = GetNode().GetPosition();
    // Suppose the object is at x 5 and the player at x 8, so offset.x is 3. With
    // IsFarmingActionRowStand the friend gets x 6, two units from the player towards the object's
    // side. Otherwise the friend gets x 2, as far from the object as the player but on the other
    // side.
    const glm::vec3 offset = place - object;
    if (placementObject.IsFarmingActionRowStand())
        place = {place.x + (offset.x > 0 ? -2.f : 2.f), place.y, offset.z};
    else
        place.x = object.x - offset.x;
    mirrorActionHandler->StartFarming(placementObject, place);
    // The friend gets the opposite direction to the player.
    work(*mirrorActionHandler, !isLeft);
    mirrorActionHandler->ShowFriendScript(Type_FriendScriptType::FSGETHEART);
    return true;
}

// Moves the character next to the food and plays the eating animation. If no free tile turns up,
// it eats where it stands. A mirror character is placed near the player and plays the same
// animation in the opposite direction.
bool VtObjectHandler::FoodAction(VtPlacementObject& placementObject, const std::string& aniStateName, bool forceAni,
                                 const std::string& attachedSkin, VtObjectHandler* mirrorActionHandler) {
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles || !mCharObject) return false;
    const eVtWalkableKind kind = mCharObject->MyWalkableKind();
    std::optional<TileCoord> seat = FindTileBeside(placementObject);
    // Second try when no tile directly around the object is free: a wider search that starts at 1
    // and so leaves out the object's own tile.
    if (!seat)
        seat = tiles->GetNearWalkableTileCoord(kind, placementObject.MyCoord(), mCharObject->MyCoord(), 1,
                                               MostRingsToStandOn);
    if (seat) mCharObject->SetPositionByTileCoord(*seat, false);
    // Read after the character has been moved, so the direction fits the new place.
    const bool isLeft = GetNode().GetPosition().x > placementObject.GetNode().GetPosition().x;
    Pose(*mCharObject, isLeft, aniStateName, attachedSkin, ePlayType::CompleteNext, forceAni);

    if (VtObjectChar* mirror = mirrorActionHandler ? mirrorActionHandler->mCharObject.Get() : nullptr) {
        const TileCoord own = mCharObject->MyCoord();
        // The search is centred on the player's tile and starts at 3, which keeps the friend at
        // some distance. If it finds nothing, the friend eats at its present place, and
        // OnMoveDirectly is called for neither.
        if (const std::optional<TileCoord> place =
                tiles->GetNearWalkableTileCoord(kind, own, mirror->MyCoord(), 3, 20)) {
            mirror->SetPositionByTileCoord(*place, false);
            OnMoveDirectly(own);
            mirrorActionHandler->OnMoveDirectly(*place);
        }
        Pose(*mirror, !isLeft, aniStateName, attachedSkin, ePlayType::CompleteNext, forceAni);
        mirrorActionHandler->ShowFriendScript(Type_FriendScriptType::FSEATFOOD);
    }
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, "FoodAction");
    return true;
}

// Keeps both ends of the link in step: the handler knows its seat or other spot, and the spot
// knows its handler. Null ends the link.
void VtObjectHandler::SetDoAttachTargetCtrl(VtFieldActionCtrl* actionCtrl) {
    if (mWeakActionCtrl == actionCtrl) return;
    // The new value is stored before SetAttachedHandler runs. Should that call lead back here with
    // the same control, it ends at the check above.
    const Ref<VtFieldActionCtrl> before = std::exchange(mWeakActionCtrl, actionCtrl);
    if (actionCtrl) {
        if (UniqueRoomFriendHandler == this) ShowFriendScript(Type_FriendScriptType::FSSITCHAIR);
        actionCtrl->SetAttachedHandler(this);
    }
    // The old spot is released only if it still belongs to this handler. Another character may
    // have taken it in the meantime, and its link must stay.
    if (before && before->AttachedHandler() == this) before->SetAttachedHandler(nullptr);
}

void VtObjectHandler::OnFieldDepthTriggerStatusChanged(eStatus prevStatus, eStatus newStatus) {
    // Forget the seat's animation. Otherwise the character would sit down again when it is next shown.
    if (prevStatus == eStatus::FurnitureAction) {
        StartAniState = templateAniState;
        StartAttachedSkin.clear();
        if (VtSkelAnimControl* control = mCharObject ? SkelAnimControl() : nullptr)
            control->SetAniState(Ref_AnimationLists::stand01, ePlayType::AutoSetting, true, false);
    }
    // The farming target is valid only during FarmingAction, so a change to another status clears
    // it.
    if (mCharObject && newStatus != eStatus::FarmingAction) mCharObject->SetFarmingTargetPlacementObject(nullptr);
    // LeaveAttachTarget moves the character but keeps the link to the seat. The link ends here,
    // once the status is no longer FurnitureAction.
    if (newStatus != eStatus::FurnitureAction) SetDoAttachTargetCtrl(nullptr);
}

// Resets the character to standing first, so that the attach does not start from the animation of
// whatever it did before.
void VtObjectHandler::Attach(VtFieldActionCtrl* actionCtrl) {
    if (!mCharObject || !actionCtrl) return;
    if (VtSkelAnimControl* control = SkelAnimControl())
        control->SetAniState(Ref_AnimationLists::stand01, ePlayType::Normal, true, true, Ref_AnimationLists::Max);
    actionCtrl->DoAttach(this, ePlayType::AutoSetting);
}

void VtObjectHandler::GetUp() {
    if (!mCharObject || !DoAttachTargetCtrl()) return;
    // The result is ignored: without a free tile beside the seat, the character stands up on the
    // spot. This has to come before the status change, because LeaveAttachTarget still needs the
    // link that leaving FurnitureAction clears.
    LeaveAttachTarget();
    mCharObject->SetCurrentStatus(eStatus::Stand);
    Play(*mCharObject, Ref_AnimationLists::stand01);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, "VtObjectHandler.GetUp");
}

// Attaches the character to the exit that belongs to the given type. Another type, or an exit that
// is not set, leaves the character as it is.
void VtObjectHandler::SetRoomOut(VtFieldActionCtrl::eActionType actionType) {
    using enum VtFieldActionCtrl::eActionType;
    VtFieldActionCtrl* door = actionType == RoomOut_Host    ? VtFieldActionCtrl::msRoomOut_Host.Get()
                              : actionType == RoomOut_Guest ? VtFieldActionCtrl::msRoomOut_Guest.Get()
                              : actionType == RoomOut_Npc   ? VtFieldActionCtrl::msRoomOut_Npc.Get()
                                                            : nullptr;
    if (door) door->DoAttach(this, ePlayType::AutoSetting);
}
