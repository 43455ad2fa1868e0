#include "game/characters/VtObjectHandler.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtObjectHandler, Component)

VtObjectHandler* VtObjectHandler::GetUniqueRoomChar(eDisplay displayType) { return NotBuilt(nullptr); }

void VtObjectHandler::DespawnProcess() { NotBuilt(); }

void VtObjectHandler::StopAllRoutinesInDic() { NotBuilt(); }

void VtObjectHandler::SetOcclusionByUI(bool occlusion) { NotBuilt(); }

void VtObjectHandler::SpawnObject() { NotBuilt(); }

void VtObjectHandler::DespawnObject(bool IsSaveObjectId) { NotBuilt(); }

void VtObjectHandler::SetIsObjectActive(bool active) { NotBuilt(); }

void VtObjectHandler::SettingStartAnimInfo(Ref_AnimationLists aniState) { NotBuilt(); }

void VtObjectHandler::SetRoomOut(VtFieldActionCtrl::eActionType actionType) { NotBuilt(); }

void VtObjectHandler::ObjectClick() { NotBuilt(); }

void VtObjectHandler::UpdateEffectBuff(const List<int32_t>& itemIDList, const List<int32_t>& effectPetID) {
    NotBuilt();
}
