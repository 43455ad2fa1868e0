// The functions of VtNPCManager for NPCs that are summoned through placed objects.
#include "engine/base/Random.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/platform/VtPlatformMgr.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/eSummaryLog.h"

using enum Type_SummonNpcActionType;

namespace {

bool UseSummonNpc() { return ObjectManager::instance && ObjectManager::instance->UseSummonNpc(); }

// Copies the ids, because the callers remove NPCs from `npcs` while they loop.
List<int32_t> IdsOf(const VtNPCManager::NPCsById& npcs) {
    List<int32_t> ids;
    for (const auto& [id, npc] : npcs) ids.push_back(id);
    return ids;
}

}  // namespace

void VtNPCManager::SpawnSummonNPC(int32_t npcId, TileCoord spawnCoord, int64_t objectKey, bool isOwnFriend) {
    NPCsById& npcs = isOwnFriend ? SpawnedSummonNPCList_Friend : SpawnedSummonNPCList;
    // A second summons of a listed NPC does nothing. Only the chosen list is checked, so the
    // player and the friend can each have the same NPC on the field.
    VtNPCAICtrl* npc = npcs.Contains(npcId) ? nullptr : SpawnNPCHandler(npcId);
    if (!npc) return;
    npc->isSpwanBySummon = true;
    npc->SummonBaseObjectKey = objectKey;
    npc->isOwnFriend = isOwnFriend;
    VtObjectHandler& handler = npc->objHandler();
    VtPlacementObject* object = ObjectManager::instance->GetFurnitureByClientKey(objectKey);
    // A blocked tile is replaced by a free one beside the object, or by the object's own tile if
    // there is none. If the object isn't found, the given tile is used unchanged.
    if (object && !handler.CanStandOn(spawnCoord))
        spawnCoord = handler.FindTileBeside(*object).value_or(object->MyCoord());
    handler.mCharObject->SetPositionByTileCoord(spawnCoord, false);
    npcs.Add(npcId, npc);
    // StartNPCWandering moves the friend's NPC near the field's centre, so the tile chosen above
    // matters mainly for the player's own NPC. Only the player's NPC draws the camera to it.
    if (isOwnFriend) {
        StartNPCWandering(*npc);
        npc->StartRandomAction();
    } else {
        if (CameraCtrl* camera = CameraCtrl::instance.Get()) {
            camera->followTarget = npc->GetNode();
            camera->followTargetZoomfactorMax = camera->GetZoomFactor();
            camera->startFollowTarget = true;
        }
        npc->StartSummonNPCAction(VISIT, 0);
    }
    SendSummaryLog(eSummaryLog::NPC_INVITE, npcId);
}

void VtNPCManager::DespawnSummonNPC(int32_t npcId, bool immediately) {
    if (immediately)
        DespawnSummonNPCNow(SpawnedSummonNPCList, npcId);
    else
        Start(DespawnSummonNPC_Routine(npcId));
}

// Lets an NPC say goodbye. The NPC despawns itself afterwards.
Routine VtNPCManager::DespawnSummonNPC_Routine(int32_t npcId) {
    const Ref<VtNPCAICtrl>* listed = SpawnedSummonNPCList.Find(npcId);
    // Copies the reference, because the dictionary entry can be removed while the goodbye is
    // running.
    const Ref<VtNPCAICtrl> npc = listed ? *listed : nullptr;
    // A goodbye is already under way, so a second call must not start or log another one.
    if (npc && npc->IsDismissed()) co_return;
    // An NPC that isn't running can't act out a goodbye, so it is removed at once. The call also
    // clears an entry whose NPC is gone.
    if (!npc || !npc->IsRunning()) co_return DespawnSummonNPCNow(SpawnedSummonNPCList, npcId);
    co_await npc->StartSummonNPCAction(BYE, 0);
    SendSummaryLog(eSummaryLog::NPC_EXIT, npcId);
    // Forget removes the entry only if it still holds this NPC, not one summoned again under the
    // same id during the goodbye.
    if (npc) Forget(*npc);
}

void VtNPCManager::DespawnSummonNPCNow(NPCsById& npcs, int32_t npcId) {
    const Ref<VtNPCAICtrl>* listed = npcs.Find(npcId);
    if (!listed) return;
    // `listed` points into the dictionary and must not be used after Remove, so the reference is
    // copied first.
    const Ref<VtNPCAICtrl> npc = *listed;
    npcs.Remove(npcId);
    if (!npc) return;
    // For an NPC that is saying goodbye, DespawnSummonNPC_Routine writes the log entry. Writing it
    // here too would count one departure twice.
    if (!npc->IsDismissed()) SendSummaryLog(eSummaryLog::NPC_EXIT, npcId);
    npc->Despawn();
}

void VtNPCManager::DespawnSummonNPC(const List<int32_t>& npcIds) {
    for (const int32_t npcId : npcIds) DespawnSummonNPCNow(SpawnedSummonNPCList, npcId);
}

void VtNPCManager::DespawnSummonNPC_All() { DespawnSummonNPC(IdsOf(SpawnedSummonNPCList)); }

void VtNPCManager::DespawnSummonNPC_Friend_All() {
    for (const int32_t npcId : IdsOf(SpawnedSummonNPCList_Friend))
        DespawnSummonNPCNow(SpawnedSummonNPCList_Friend, npcId);
}

bool VtNPCManager::SetSummonNPCActive(bool flag, bool needUpdateBallon) {
    // Only showing depends on the field. Hiding goes on, so NPCs can still be put away where
    // summoned NPCs aren't allowed.
    if (flag && !UseSummonNpc()) return false;
    for (const int32_t npcId : IdsOf(SpawnedSummonNPCList)) {
        // The entry must exist, because each pass removes at most the NPC of its own id.
        const Ref<VtNPCAICtrl> npc = *SpawnedSummonNPCList.Find(npcId);
        VtPlacementObject* object =
            npc && flag ? ObjectManager::instance->GetFurnitureByClientKey(npc->SummonBaseObjectKey) : nullptr;
        if (object) object->ClearLockSummonNPC();
        // An NPC whose object is gone can't be shown. An NPC that says goodbye can't be hidden. Despawn such NPCs.
        if (npc && (flag ? object != nullptr : !npc->IsDismissed()))
            npc->SetSummonNPCActive(flag);
        else
            DespawnSummonNPCNow(SpawnedSummonNPCList, npcId);
    }
    if (needUpdateBallon && UseSummonNpc() && VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->UpdateSummonNPCBalloon();
    return true;
}

bool VtNPCManager::CheckSummonNPCSpawned(const List<int32_t>& npcIds) const {
    return std::ranges::any_of(npcIds, [this](int32_t npcId) { return SpawnedSummonNPCList.Contains(npcId); });
}

bool VtNPCManager::HasSummonNPCOf(int64_t objectKey) const {
    for (const auto& [id, npc] : SpawnedSummonNPCList)
        if (npc && npc->SummonBaseObjectKey == objectKey) return true;
    return false;
}

std::vector<Ref<VtNPCAICtrl>> VtNPCManager::GetAvailableSummonNPCs() const {
    std::vector<Ref<VtNPCAICtrl>> npcs;
    // On a field without summoned NPCs the list is empty, so the functions that hand out actions
    // do nothing there.
    if (!UseSummonNpc()) return npcs;
    // The character is tested too, so callers can rely on it when they get the list. They must
    // still handle an empty list, since Random::Index needs something to choose from.
    for (const auto& [id, npc] : SpawnedSummonNPCList)
        if (npc && npc->IsRunning() && !npc->IsDismissed() && npc->objHandler().mCharObject) npcs.push_back(npc);
    return npcs;
}

void VtNPCManager::SetRandomSummonNPCAction(Type_SummonNpcActionType actionType, float delay) {
    const std::vector<Ref<VtNPCAICtrl>> npcs = GetAvailableSummonNPCs();
    if (!npcs.empty()) npcs[Random::Index(npcs.size())]->StartSummonNPCAction(actionType, delay);
}

void VtNPCManager::SetSummonNPCActionWithActionCtrl(Type_SummonNpcActionType actionType, VtPlacementObject& object,
                                                    const std::vector<VtFieldActionCtrl*>& actionCtrls) {
    std::vector<Ref<VtNPCAICtrl>> npcs = GetAvailableSummonNPCs();
    // Shuffling decides who gets a seat when there are too few. With three NPCs and two seats, the
    // first two after the shuffle are sent and the third carries on.
    std::ranges::shuffle(npcs, Random::Generator());
    for (size_t i = 0; i < std::min(npcs.size(), actionCtrls.size()); ++i) {
        VtObjectHandler& handler = npcs[i]->objHandler();
        npcs[i]->StartSummonNPCAction(actionType, 0);
        const std::optional<TileCoord> beside = handler.FindTileBeside(object);
        // If no tile beside the object is free, tile zero is passed with false, so that it can be
        // told from a tile that was really found.
        actionCtrls[i]->DoActionStart(&handler, beside.value_or(TileCoord::zero), beside.has_value());
    }
}

void VtNPCManager::SetFollowSummonNPC(TileCoord coord) {
    const std::vector<Ref<VtNPCAICtrl>> npcs = GetAvailableSummonNPCs();
    // Ends the sitting of every seated NPC before one is picked, so the NPC that is told to follow
    // has already been released from its seat.
    for (const Ref<VtNPCAICtrl>& npc : npcs)
        if (npc->currentActionType == SIT2) npc->OnAnimationComplete();
    if (!npcs.empty()) npcs[Random::Index(npcs.size())]->Follow(coord);
}

void VtNPCManager::SendSummaryLog(eSummaryLog kind, int32_t npcId) {
    // The log takes the NPC's name, not its id, so nothing is written for an id without a table
    // row.
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(npcId, false);
    if (npc) VtPlatformMgr::Write_SummaryLog(kind, npc->GetNpcName());
}
