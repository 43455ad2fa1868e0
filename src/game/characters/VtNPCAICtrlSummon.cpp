// The functions of VtNPCAICtrl for summoned NPCs. Such an NPC wanders, and stops now and then for a short action.
#include "data/indexes/GameDataProgress.h"
#include "data/text/VtString.h"
#include "engine/base/Random.h"
#include "game/characters/FadeAway.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "generated/data/DBC_SummonNpcScript.h"
#include "generated/enums/Ref_AnimationLists.h"

using enum Type_SummonNpcActionType;

namespace {

// The smallest and the largest distance, in tiles, at which an NPC stops near the avatar.
constexpr int32_t NearestRing = 3, FarthestRing = 30;

// Besides BYE, the test takes every action from GATHERING to LIE1 by its numeric value, so the
// enum's order decides which actions bring the NPC to the avatar first.
bool IsPlayedNearAvatar(Type_SummonNpcActionType action) {
    return action == BYE || (action >= GATHERING && action <= LIE1);
}

// Collects the rows that match both the NPC and the action, then draws one at random. Without a
// match it returns null before the draw, and SetSummonNPCAction then ends the action at once.
Row<DBC_SummonNpcScript> PickScript(int32_t npcId, Type_SummonNpcActionType action) {
    std::vector<Row<DBC_SummonNpcScript>> rows;
    for (const Row<DBC_SummonNpcScript> row : DBC_SummonNpcScript::GetAll())
        if (row->NpcId == npcId && row->ActionType == action) rows.push_back(row);
    return rows.empty() ? nullptr : rows[Random::Index(rows.size())];
}

void Say(VtObjectHandler& handler, const DBC_SummonNpcScript& script) {
    handler.SetDialogText(VtObjectHandler::eDialogKind::Normal, VtString::GetWithFormat(script.GetDesc()),
                          float(script.RemoveTime));
}

}  // namespace

// StopSummonNPCAI must run before currentActionType changes, because ReleaseCamera looks there to
// see whether a VISIT is being broken off. A dismissed NPC returns an empty handle and carries on
// with its goodbye.
RoutineHandle VtNPCAICtrl::StartSummonNPCAction(Type_SummonNpcActionType actionType, float delay) {
    if (IsDismissed()) return {};
    StopSummonNPCAI();
    // SIT2 is played on a seat, so it is the one action that doesn't make the NPC get up first.
    if (actionType != SIT2) objHandler().GetUp();
    currentActionType = actionType;
    if (VtObjectChar* character = actionType == BYE ? objHandler().mCharObject.Get() : nullptr)
        character->OnClickNPC = nullptr;
    // OnAniStateChanged lets the NPC speak when it sits down. The NPC may sit down at once, so add the listener now.
    if (VtSkelAnimControl* control = actionType == SIT2 ? objHandler().SkelAnimControl() : nullptr)
        control->OnAniStateChanged.AddOnce({this, &VtNPCAICtrl::OnAniStateChanged});
    return Start(SetSummonNPCAction(actionType, delay));
}

// This routine only gets the action going. The end comes later through OnAniComplete, which leads
// to OnAnimationComplete by way of _FinishAction.
Routine VtNPCAICtrl::SetSummonNPCAction(Type_SummonNpcActionType actionType, float delay) {
    co_await Seconds(delay);
    if (IsPlayedNearAvatar(actionType)) {
        const VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
        // Without an avatar, the search for a place starts at tile zero.
        const TileCoord avatar = me && me->mCharObject ? me->mCharObject->MyCoord() : TileCoord::zero;
        // If no walkable tile is found, the NPC plays the action where it stands.
        if (const std::optional<TileCoord> near = FindWalkableTile(avatar, NearestRing, FarthestRing))
            co_await objHandler().Start(objHandler().MoveNPC(*near, true));
    }
    co_await NextFrame();

    const Row<DBC_SummonNpcScript> script = PickScript(objHandler().DisplayNpcID, actionType);
    VtSkelAnimControl* control = objHandler().SkelAnimControl();
    // With nothing to play, no animation would ever report its end, so the action is finished
    // here. For BYE this means despawning without the fade.
    if (!script || !control) co_return OnAnimationComplete();
    if (actionType == SIT2) co_return;  // the seat plays the animation, and OnAniStateChanged says the line
    objHandler().StopMoveNPC();
    Say(objHandler(), *script);
    control->SetIsDirFront(true);
    control->SetAniState(script->AnimName, ePlayType::AutoSetting, true, true);
    control->OnAniComplete.AddOnce({this, &VtNPCAICtrl::OnAniComplete});
    co_await NextFrame();
}

void VtNPCAICtrl::OnAniStateChanged(const std::string&, const std::string& newStateName) {
    if (newStateName != "sitchairstart01") return;
    if (const Row<DBC_SummonNpcScript> script = GameDataProgress::GetSummonNPCScript(objHandler().DisplayNpcID, SIT2))
        Say(objHandler(), *script);
}

// The skeleton is still being updated here, so _FinishAction waits for the next frame.
void VtNPCAICtrl::OnAniComplete() {
    StopListening();
    Start(_FinishAction());
}

// For a goodbye, the fade must be over before OnAnimationComplete despawns the NPC.
Routine VtNPCAICtrl::_FinishAction() {
    co_await NextFrame();
    if (IsDismissed()) co_await FadeAway(Ref(&objHandler()));
    OnAnimationComplete();
}

// BYE is left in place, so that the NPC stays dismissed while it despawns. For other actions, the
// camera is released before the type is reset to Max, since ReleaseCamera acts only during VISIT.
void VtNPCAICtrl::OnAnimationComplete() {
    StopListening();
    if (IsDismissed()) return DeSpwanSelf(false);
    ReleaseCamera();
    currentActionType = Max;
    StartNPCWandering();
    StartRandomAction();
}

// Stops the camera from following this NPC. The camera follows a summoned NPC during the greeting.
void VtNPCAICtrl::ReleaseCamera() {
    CameraCtrl* camera = CameraCtrl::instance.Get();
    // The camera may have moved on to another target by now, and that one must be left alone.
    if (currentActionType != VISIT || !camera || camera->followTarget != &GetNode()) return;
    camera->followTarget = nullptr;
    camera->startFollowTarget = false;
}

void VtNPCAICtrl::StartRandomAction() {
    chatter.Stop();
    chatter = Start(PlayRandomAction());
}

// The action started here ends in OnAnimationComplete, which calls StartRandomAction again. That
// keeps the NPC chatting at intervals.
Routine VtNPCAICtrl::PlayRandomAction() {
    co_await Seconds(Random::Range(10, 20));
    StartSummonNPCAction(isOwnFriend ? FRIENDIDLE : IDLE, 0);
}

// The tile is looked up before anything is stopped, so a failed search leaves the current action
// running.
void VtNPCAICtrl::Follow(TileCoord coord) {
    const std::optional<TileCoord> near = FindWalkableTile(coord, NearestRing, FarthestRing);
    if (!near || IsDismissed()) return;
    StopSummonNPCAI();
    currentActionType = Max;
    Start(_Follow(*near));
}

// Moves the NPC to a tile, and lets it wander on from there.
Routine VtNPCAICtrl::_Follow(TileCoord coord) {
    co_await Seconds(0.2);
    objHandler().Move(coord);
    while (objHandler().mCharObject && objHandler().mCharObject->IsMoveRoutine) co_await NextFrame();
    // The NPC starts to wander only after the walk has ended, so the two movements don't compete.
    StartNPCWandering();
    StartRandomAction();
}

void VtNPCAICtrl::SetSummonNPCActive(bool active) {
    if (active) {
        GetNode().SetActive(true);
        // When a running action finishes, it starts the wandering and the chatter itself.
        if (currentActionType != Max) return;  // the NPC was shown already, and is busy
        StartNPCWandering();
        return StartRandomAction();
    }
    StopSummonNPCAI();
    // Max marks the NPC as idle. Without it, the next call with active set would return early and
    // the NPC would stand still.
    currentActionType = Max;
    objHandler().SetHideBallonDialog(false);
    objHandler().HideOuterBallon();
    GetNode().SetActive(false);
}

// Leaves currentActionType as it was. The callers in this file set the new value afterwards.
void VtNPCAICtrl::StopSummonNPCAI() {
    StopListening();
    ReleaseCamera();
    StopNPCWandering();
    objHandler().StopMoveNPC();
    StopAll();
}

// Keeps a listener of an earlier action from ending or voicing the next one. It is also called
// when nothing is registered.
void VtNPCAICtrl::StopListening() {
    VtSkelAnimControl* control = objHandler().SkelAnimControl();
    if (!control) return;
    control->OnAniComplete.Remove({this, &VtNPCAICtrl::OnAniComplete});
    control->OnAniStateChanged.Remove({this, &VtNPCAICtrl::OnAniStateChanged});
}

void VtNPCAICtrl::StartNPCWandering() {
    VtObjectHandler& handler = objHandler();
    if (!handler.mCharObject) return;
    // An NPC that is still seated has to stand up before it can walk about.
    handler.GetUp();
    WanderInfo = handler.mCharObject->GetNode().GetOrAdd<VtSkelAnimWanderInfo>();
    WanderInfo->MoveSpeed = handler.mCharObject->MoveSpeed;
    WanderInfo->StartWandering(true);
    handler.SettingStartAnimInfo(Ref_AnimationLists::stand01);
}

void VtNPCAICtrl::StopNPCWandering() {
    // WanderInfo is still null if the NPC is stopped before its first walk.
    if (WanderInfo) WanderInfo->StopWandering();
}
