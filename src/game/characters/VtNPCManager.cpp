#include "game/characters/VtNPCManager.h"

#include "engine/asset/Assets.h"
#include "engine/asset/Template.h"
#include "engine/scene/Engine.h"
#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtNPCManager, Component)

Routine VtNPCManager::Init() {
    NotBuilt();
    co_return;
}

void VtNPCManager::DespawnEveryNPC() { NotBuilt(); }

void VtNPCManager::DespawnEveryQuestNPC() { NotBuilt(); }

bool VtNPCManager::SetSummonNPCActive(bool flag, bool needUpdateBallon) { return NotBuilt(false); }

void VtNPCManager::StartAutoSpwan() { NotBuilt(); }

void VtNPCManager::AddGFExp(int32_t npcId, int32_t exp) { NotBuilt(); }

VtNPCManager* VtNPCManager::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (m_instance) return m_instance.Get();
    if (const Ref<Template> source = Assets::Load<Template>("Prefabs/NPC/NPCManager")) source->Copy(nullptr);
    return m_instance.Get();
}

VtNPCAIDataGroup* VtNPCManager::GetAIDataGroup(int32_t groupId) const {
    NotBuilt();
    return {};
}

VtNPCAICtrl* VtNPCManager::SpawnNPC(int32_t npcID, VtNPCAIDataGroup* group, int32_t questId) {
    NotBuilt();
    return {};
}

VtObjectHandler* VtNPCManager::SpawnNPC(int32_t npcID, const std::string& animName, const std::string& dialogScript,
                                        VtPlacementObject& placementObject, Callback<> onInviteNPCDespawn) {
    NotBuilt();
    return {};
}

void VtNPCManager::SpwanQuestNPC(int32_t npcId, int32_t questId) { NotBuilt(); }

void VtNPCManager::SpawnTempNpc() { NotBuilt(); }

void VtNPCManager::OutQuestNPC(int32_t questId) { NotBuilt(); }

void VtNPCManager::PlayNextQuestNPCAI() { NotBuilt(); }

bool VtNPCManager::CheckNPCSpawned(const List<int32_t>& npcIds) const {
    NotBuilt();
    return {};
}

VtObjectHandler* VtNPCManager::GetSpawnedNPCByNpcID(int32_t npcId) const {
    NotBuilt();
    return {};
}

Node* VtNPCManager::GetCurrentNPC() const {
    NotBuilt();
    return {};
}

void VtNPCManager::StartNPCWandering(VtNPCAICtrl& npc) { NotBuilt(); }

void VtNPCManager::StopCameraFocus() { NotBuilt(); }

bool VtNPCManager::Forget(const VtNPCAICtrl& npc) {
    NotBuilt();
    return {};
}

void VtNPCManager::SpawnSummonNPC(int32_t npcId, TileCoord spawnCoord, int64_t objectKey, bool isOwnFriend) {
    NotBuilt();
}

void VtNPCManager::DespawnSummonNPC(int32_t npcId, bool immediately) { NotBuilt(); }

void VtNPCManager::DespawnSummonNPC(const List<int32_t>& npcIds) { NotBuilt(); }

void VtNPCManager::DespawnSummonNPC_All() { NotBuilt(); }

void VtNPCManager::DespawnSummonNPC_Friend_All() { NotBuilt(); }

bool VtNPCManager::CheckSummonNPCSpawned(const List<int32_t>& npcIds) const {
    NotBuilt();
    return {};
}

bool VtNPCManager::HasSummonNPCOf(int64_t objectKey) const {
    NotBuilt();
    return {};
}

void VtNPCManager::SetRandomSummonNPCAction(Type_SummonNpcActionType actionType, float delay) { NotBuilt(); }

void VtNPCManager::SetSummonNPCActionWithActionCtrl(Type_SummonNpcActionType actionType, VtPlacementObject& object,
                                                    const std::vector<VtFieldActionCtrl*>& actionCtrls) {
    NotBuilt();
}

void VtNPCManager::SetFollowSummonNPC(TileCoord coord) { NotBuilt(); }

CDGFInfo* VtNPCManager::GetGFInfo() {
    NotBuilt();
    return {};
}

void VtNPCManager::SetGFExp(int32_t npcId, int32_t exp) { NotBuilt(); }

void VtNPCManager::SetNPCAIDataGroup(int32_t groupId) { NotBuilt(); }

int32_t VtNPCManager::GetNewAIGroupId() const {
    NotBuilt();
    return {};
}

int32_t VtNPCManager::GetNewAIID(int32_t groupId) const {
    NotBuilt();
    return {};
}

Routine VtNPCManager::LoadDBCNPCAIData() {
    NotBuilt();
    co_return;
}

void VtNPCManager::ClearAllData() { NotBuilt(); }

void VtNPCManager::LoadDBC_NPCAIData() { NotBuilt(); }

void VtNPCManager::CheckSpawnTiming() {}

Routine VtNPCManager::AutoSpwanNPC() {
    NotBuilt();
    co_return;
}

VtNPCAICtrl* VtNPCManager::SpawnNPCHandler(int32_t npcId) {
    NotBuilt();
    return {};
}

void VtNPCManager::DespawnPresentNPC(int32_t npcId) { NotBuilt(); }

Routine VtNPCManager::DespawnSummonNPC_Routine(int32_t npcId) {
    NotBuilt();
    co_return;
}

void VtNPCManager::DespawnSummonNPCNow(NPCsById& npcs, int32_t npcId) { NotBuilt(); }

std::vector<Ref<VtNPCAICtrl>> VtNPCManager::GetAvailableSummonNPCs() const {
    NotBuilt();
    return {};
}

void VtNPCManager::SendSummaryLog(eSummaryLog kind, int32_t npcId) { NotBuilt(); }
