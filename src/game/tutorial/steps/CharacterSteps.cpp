/*
 * Each of these steps looks up a character, makes it act and then waits for waitDelay; a skipped
 * step only waits for the end of the frame. The NPCs are shared through TutorialNPCList in
 * VtTutorialManager: a spawn step enters an NPC under its id, and the other steps find it there.
 * So the spawn step has to come first, as steps for an unknown id just let their delay pass.
 */
#include "game/tutorial/steps/CharacterSteps.h"

#include "core/tasks/VtTaskGroupManager.h"
#include "engine/base/Random.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/tutorial/VtTutorialManager.h"

DESCRIBE(VtTask_TutorialStep_AvartarAnim, VtTask_TutorialStep, FIELD(TargetType), FIELD(NPC_Id), FIELD(AnimName),
         FIELD(waitDelay))
DESCRIBE(VtTask_TutorialStep_MoveChar, VtTask_TutorialStep, FIELD(IsTeleport), FIELD(moveTargetType), FIELD(moveType),
         FIELD(NPC_Id), FIELD(OriginCoord_X), FIELD(OriginCoord_Y), FIELD(MoveToCoord_X), FIELD(MoveToCoord_Y),
         FIELD(targetItemId), FIELD(waitDelay))
DESCRIBE(VtTask_TutorialStep_NPCSpawn, VtTask_TutorialStep, FIELD(spawnType), FIELD(NPC_Id), FIELD(SpawnCoord_X),
         FIELD(SpawnCoord_Y), FIELD(waitDelay))
VT_TASK_TITLE(VtTask_TutorialStep_AvartarAnim, "아바타 애니메이션")
VT_TASK_TITLE(VtTask_TutorialStep_MoveChar, "캐릭터 이동")
VT_TASK_TITLE(VtTask_TutorialStep_NPCSpawn, "NPC 생성, 삭제")

VtObjectHandler* FindTutorialActor(TTargetType type, int32_t npcId) {
    // For the avatar, npcId is ignored. Every other type is looked up as an NPC.
    if (type == TTargetType::MY_CHAR) return VtObjectHandler::GetUniqueRoomChar(VtObjectHandler::eDisplay::MyChar);
    const VtTutorialManager* manager = VtTutorialManager::GET();
    const Ref<VtNPCAICtrl>* npc = manager ? manager->TutorialNPCList.Find(npcId) : nullptr;
    // An id can still be in the list when its reference is empty, so test both.
    return npc && *npc ? &(*npc)->objHandler() : nullptr;
}

Routine VtTask_TutorialStep_AvartarAnim::_DoTask(VtProgress) {
    if (IsSkipped()) {
        co_await EndOfFrame();
        co_return;
    }
    VtObjectHandler* actor = FindTutorialActor(TargetType, NPC_Id);
    if (actor && !AnimName.empty()) actor->SettingStartAnimInfo(AnimName);
    // The step doesn't wait for the animation to end. Only waitDelay decides when the next step
    // starts, even if no character was found.
    co_await Seconds(waitDelay);
}

Routine VtTask_TutorialStep_MoveChar::_DoTask(VtProgress) {
    if (IsSkipped()) {
        co_await EndOfFrame();
        co_return;
    }
    if (VtObjectHandler* actor = FindTutorialActor(moveTargetType, NPC_Id)) {
        if (moveType == TMoveType::TO_COORD)
            co_await actor->Start(actor->MoveNPC({MoveToCoord_X, MoveToCoord_Y}, IsTeleport));
        else
            co_await MoveToObject(actor);
    }
    // The delay begins after the character has finished moving, as the movement above is awaited.
    co_await Seconds(waitDelay);
}

// Holds the actor by Ref and tests it before each move, because the character can disappear while
// the routine waits.
Routine VtTask_TutorialStep_MoveChar::MoveToObject(Ref<VtObjectHandler> actor) const {
    const ObjectManager* objects = ObjectManager::instance.Get();
    const auto targets =
        objects && targetItemId != 0 ? objects->GetFurnituresByItemId(targetItemId) : std::vector<VtPlacementObject*>();
    // An item id of 0, or an item that isn't placed, means no movement.
    if (targets.empty()) co_return;
    const TileCoord at = targets[size_t(Random::Range(0, int32_t(targets.size()) - 1))]->MyCoord();
    for (const TileCoord beside : {TileCoord{at.x + 1, at.y}, TileCoord{at.x, at.y + 1}, TileCoord{at.x - 1, at.y - 1}})
        if (actor && actor->CanStandOn(beside)) co_await actor->Start(actor->MoveNPC(beside, IsTeleport));
}

Routine VtTask_TutorialStep_NPCSpawn::_DoTask(VtProgress) {
    if (IsSkipped()) {
        co_await EndOfFrame();
        co_return;
    }
    spawnType == TSpawnType::SPAWN ? Spawn() : Despawn();
    co_await Seconds(waitDelay);
}

void VtTask_TutorialStep_NPCSpawn::Spawn() const {
    VtTutorialManager* manager = VtTutorialManager::GET();
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    // An NPC that is already there stays where it is; a second spawn with the same id does
    // nothing.
    if (!manager || !tiles || !pool || FindTutorialActor(TTargetType::NPC, NPC_Id)) return;
    VtObjectHandler* handler = pool->SpawnNPCHandler();
    if (!handler) return;
    handler->DisplayNpcID = NPC_Id;
    handler->SpawnObject();
    VtNPCAICtrl* npc = handler->Get<VtNPCAICtrl>();
    // Gives the handler back to the pool if it can't serve as an NPC. Nothing has been entered in
    // the list yet, so there is nothing else to undo.
    if (!npc || !handler->mCharObject) return pool->DespawnNPC(handler);
    handler->mCharObject->SetPositionByTileCoord({SpawnCoord_X, SpawnCoord_Y}, false);
    // Entered last, so that other steps find the NPC only when it is complete and on its tile.
    manager->TutorialNPCList.Set(NPC_Id, npc);
}

void VtTask_TutorialStep_NPCSpawn::Despawn() const {
    VtTutorialManager* manager = VtTutorialManager::GET();
    const Ref<VtNPCAICtrl>* found = manager ? manager->TutorialNPCList.Find(NPC_Id) : nullptr;
    if (!found) return;
    // Copies the reference first, because found points into the list and must not be used after
    // Remove. The entry goes even if its reference is empty, which frees the id for a new spawn.
    const Ref<VtNPCAICtrl> npc = *found;
    manager->TutorialNPCList.Remove(NPC_Id);
    if (npc) npc->DeSpwanSelf_Tutorial();
}
