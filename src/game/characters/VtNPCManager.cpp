#include "game/characters/VtNPCManager.h"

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
