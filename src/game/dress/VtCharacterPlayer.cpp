/*
 * Runs a scene as a group of parallel routines. Play clears any earlier scene and starts PlayList,
 * which starts one PlayAction for each action. Each waits for its own time, then gets its
 * character from ObjectHandlerDic or spawns it, and moves, animates or lets it speak. Stop undoes
 * the scene's effects on camera, move indicator and characters, both at the scene's end and before
 * a new start.
 */
#include "game/dress/VtCharacterPlayer.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/skeletons/VtSkelAnimControl.h"

ENUM_VALUES(VtCharacterPlayer_eCharActionType, {"Generate", 0}, {"Walk", 1}, {"Animation", 2})
ENUM_VALUES(VtObjectHandler_eDialogKind, {"Normal", 0}, {"Visitor", 1}, {"Idea", 2}, {"Emotion", 3})
DESCRIBE(VtCharacterPlayer_CharAction, void, FIELD(time), FIELD(DisplayType), FIELD(DisplayNpcID), FIELD(DisplayPetID),
         FIELD(DisplayPetEvolutionLv), FIELD(handlerID), FIELD(ActionType), FIELD(worldPos), FIELD(anim),
         FIELD(isDirFront), FIELD(isDirLeft), FIELD(dialogText), FIELD(dialogType), FIELD(dialogDuration),
         FIELD(followCamera), FIELD(cameraOffset), FIELD(cameraZoomFactor))
DESCRIBE(VtCharacterPlayer, Component, FIELD(ActionList), FIELD(endWaitTime))
HANDLERS(VtCharacterPlayer, HANDLER(Play), HANDLER(Stop))

namespace {

using eDisplay = VtObjectHandler::eDisplay;

void ShowMoveIndicator(bool isShown) {
    if (VtIndicatorCharMoveMgr* markers = VtIndicatorCharMoveMgr::Get()) markers->GetNode().SetActive(isShown);
}

// Lets the camera follow a node. If `zoom` is 0, the camera keeps its zoom.
void Follow(Node* target, const glm::vec2& offset, float zoom) {
    CameraCtrl* camera = CameraCtrl::instance.Get();
    if (!camera) return;
    camera->followTarget = target;
    camera->startFollowTarget = true;
    camera->mOffset = {offset, 0};
    camera->followTargetZoomfactorMax = zoom > 0 ? zoom : camera->GetZoomFactor();
}

// Besides dropping the target, this resets the offset and the zoom limit that an action may have
// set.
void LetGoOfCamera() {
    constexpr float usualFollowZoom = 0.77f;
    Follow(nullptr, glm::vec2(0), usualFollowZoom);
}

}  // namespace

// Pet 12 at level 3 gives "PET_12_3", and NPC 7 gives "NPC_007". Two pets of the same kind and
// level therefore need a handlerID each, or they count as one character.
std::string VtCharacterPlayer_CharAction::GetHandlerID() const {
    if (!handlerID.empty()) return handlerID;
    if (DisplayType == eDisplay::Pet) return Format("PET_{0}_{1}", DisplayPetID, DisplayPetEvolutionLv);
    if (DisplayType == eDisplay::Npc) return Format("NPC_{0:D3}", DisplayNpcID);
    return DisplayType == eDisplay::MyChar ? "MyChar" : "NONE";
}

void VtCharacterPlayer::Play() {
    // Stop shows the move indicator again, so it has to run before the indicator is hidden.
    Stop();
    ShowMoveIndicator(false);
    Start(PlayList());
}

void VtCharacterPlayer::Stop() {
    StopAll();
    LetGoOfCamera();
    ShowMoveIndicator(true);
    DespawnCharacters();
}

Routine VtCharacterPlayer::PlayList() {
    for (const CharAction& action : ActionList) Start(PlayAction(action));
    // The routines above run side by side, so this wait counts from the scene's start. Actions at
    // 0, 2 and 5 seconds with an endWaitTime of 3 end the scene after 8 seconds. The last action
    // in the list must also be the latest, as only its time is read.
    co_await Seconds((ActionList.empty() ? 0 : ActionList.back().time) + endWaitTime);
    Stop();
}

// The action is taken by value, so that the routine keeps its own copy while it waits. A reference
// would depend on ActionList staying unchanged.
Routine VtCharacterPlayer::PlayAction(CharAction action) {
    co_await Seconds(action.time);
    // The character is fetched after the wait, so it doesn't appear before its first action is
    // due.
    const Ref<VtObjectHandler> handler = GetObjectHandler(action);
    if (!handler || !handler->DepthChecker()) co_return;
    if (action.followCamera) Follow(&handler->DepthChecker()->GetNode(), action.cameraOffset, action.cameraZoomFactor);
    if (!action.dialogText.empty()) handler->SetDialogText(action.dialogType, action.dialogText, action.dialogDuration);

    if (action.ActionType == eCharActionType::Animation) {
        if (VtSkelAnimControl* control = handler->SkelAnimControl()) {
            control->SetIsDirFront(action.isDirFront);
            control->SetIsDirLeft(action.isDirLeft);
        }
        handler->SettingStartAnimInfo(action.anim);
    } else if (VtFieldTileMgr::Get()) {
        const TileCoord tile = VtFieldTileMgr::Get()->GetTileCoordByWorldPos({action.worldPos, 0}, true);
        // Generate puts the character straight on the tile and is then done. Only Walk goes on to
        // the lines below.
        if (action.ActionType == eCharActionType::Generate)
            co_return handler->DepthChecker()->SetPositionByTileCoord(tile, false);
        handler->SettingStartAnimInfo(Ref_AnimationLists::walk01);
        co_await handler->Start(handler->MoveNPC(tile, false));
    }
}

VtObjectHandler* VtCharacterPlayer::GetObjectHandler(const CharAction& action) {
    const std::string id = action.GetHandlerID();
    // A character may have been destroyed since it was stored. Its reference is then null, and a
    // new character takes over the id.
    if (const Ref<VtObjectHandler>* known = ObjectHandlerDic.Find(id); known && *known) return known->Get();
    VtObjectHandler* handler = SpawnCharacter(action);
    if (handler) ObjectHandlerDic.Set(id, handler);
    return handler;
}

VtObjectHandler* VtCharacterPlayer::SpawnCharacter(const CharAction& action) {
    // The avatar is already on the field, so it is borrowed and not spawned. It may be null.
    if (action.DisplayType == eDisplay::MyChar) return VtObjectHandler::UniqueRoomCharHandler.Get();
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    if (!pool || (action.DisplayType != eDisplay::Pet && action.DisplayType != eDisplay::Npc)) return nullptr;
    VtObjectHandler* handler =
        action.DisplayType == eDisplay::Pet ? pool->SpawnPetHandler(&GetNode()) : pool->SpawnNPCHandler(&GetNode());
    if (!handler) return nullptr;
    handler->SetDisplayType(action.DisplayType);
    handler->DisplayNpcID = action.DisplayNpcID;
    handler->DisplayPetID = action.DisplayPetID;
    handler->DisplayPetEvolutionLv = action.DisplayPetEvolutionLv;
    // Comes last, after the handler knows which character to show.
    handler->SpawnObject();
    return handler;
}

void VtCharacterPlayer::DespawnCharacters() {
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    // Empties the map first, so the next scene starts without old ids. The avatar is in the map
    // too, but is neither Pet nor Npc and so stays on the field.
    for (const auto& [id, handler] : std::exchange(ObjectHandlerDic, {})) {
        if (!pool || !handler) continue;
        if (handler->DisplayType == eDisplay::Pet) pool->DespawnPet(handler.Get());
        if (handler->DisplayType == eDisplay::Npc) pool->DespawnNPC(handler.Get());
    }
}
