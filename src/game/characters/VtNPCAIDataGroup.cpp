/*
 * Keeps one AI group's settings and its steps, which are editable copies of table rows. Steps and
 * positions sit in two dictionaries under the same step ids: NpcAIDataDic holds the data and
 * nodeDic the world positions. LoadAIData fills both from the table, picking rows by AIGroupId, so
 * that id must be set before. Edited positions reach the steps only through UpdateNpcAIDataNodes.
 */
#include "game/characters/VtNPCAIDataGroup.h"

#include "engine/scene/Node.h"
#include "game/characters/VtNPCAIData.h"
#include "game/characters/VtNPCManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/player/CDGFInfo.h"
#include "generated/data/DBC_NPCAIDataGroup.h"

DESCRIBE_EMPTY(VtNpcBase, Component)
DESCRIBE_EMPTY(VtNPCAIDataGroup, VtNpcBase)

void VtNPCAIDataGroup::SetByDB(const DBC_NPCAIDataGroup& row) {
    AIGroupId = row.AIGroupId;
    AITargetType = Type_AITargetType(row.AITargetType);
    OwnerNPCId = row.NPCId;
    NpcGFMinLv = row.NpcGFMinLv;
    NpcGFMaxLv = row.NpcGFMaxLv;
    AICondition_ZoneOpenList = row.AICondition_ZoneOpenListArray;
    NPCAIDataId_List = row.NPCAIDataId_ListArray;
}

void VtNPCAIDataGroup::LoadAIData() {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    for (const Row<DBC_NPCAIData> row : DBC_NPCAIData::GetAll()) {
        if (row->AIGroupID != AIGroupId) continue;
        if (!NpcAIDataDic.Contains(row->AIID)) NpcAIDataDic.Add(row->AIID, std::make_shared<VtNPCAIData>(*row));
        // Step and position are checked separately. If the tile manager was missing during an
        // earlier call, a later call still adds the positions.
        if (!tiles || nodeDic.Contains(row->AIID)) continue;
        // Reads the tile from the loaded copy, not from the row, so an edited tile is kept.
        const TileCoord tile = GetNPCAIData(row->AIID)->Move_Point_TileCoord();
        nodeDic.Add(row->AIID, glm::vec2(tiles->GetWorldPosByTileCoord(tile, eVtFieldZValue::Zero)));
    }
}

VtNPCAIDataGroup::Step VtNPCAIDataGroup::GetNPCAIData(int32_t aiId) const {
    const Step* step = NpcAIDataDic.Find(aiId);
    return step ? *step : nullptr;
}

VtNPCAIDataGroup::Step VtNPCAIDataGroup::GetStartAIData() const {
    for (const auto& [id, step] : NpcAIDataDic)
        if (step->IsStartType) return step;
    return nullptr;
}

VtNPCAIDataGroup::Step VtNPCAIDataGroup::GetLastAIData() const {
    for (const auto& [id, step] : NpcAIDataDic)
        if (step->Move_NextAIID == 0) return step;
    return nullptr;
}

bool VtNPCAIDataGroup::IsInGFRange() const {
    const CDGFInfo* feelings = VtNPCManager::GetGFInfo();
    // Without a player the level counts as 0, which is outside the default range of 1 to 10. Both
    // ends belong to the range: 2 to 5 accepts 5 but not 6.
    const int32_t level = feelings ? feelings->GetGFLevelByNPCId(OwnerNPCId) : 0;
    return NpcGFMinLv <= level && level <= NpcGFMaxLv;
}

bool VtNPCAIDataGroup::IsAvailableAI() {
    // The range 0 to 0 means no condition here. It needs its own test, because a player at level 3
    // would fail IsInGFRange.
    if (IsInGFRange() || (NpcGFMinLv == 0 && NpcGFMaxLv == 0)) _IsAvailableAI = true;
    return _IsAvailableAI;
}

DBC_NPCAIDataGroup VtNPCAIDataGroup::ConvertToDBCData() const {
    DBC_NPCAIDataGroup row;
    row.AIGroupId = AIGroupId;
    row.AITargetType = int32_t(AITargetType);
    row.NPCId = OwnerNPCId;
    row.NpcGFMinLv = NpcGFMinLv;
    row.NpcGFMaxLv = NpcGFMaxLv;
    row.AICondition_ZoneOpenListArray = AICondition_ZoneOpenList;
    // The ids come from the loaded steps, not from NPCAIDataId_List, so added and removed steps
    // are taken into account. Before LoadAIData the list is empty.
    for (const auto& [id, step] : NpcAIDataDic) row.NPCAIDataId_ListArray.push_back(id);
    return row;
}

VtNPCAIDataGroup::Step VtNPCAIDataGroup::AddNewAI() {
    const VtNPCManager* npcs = VtNPCManager::Get();
    if (!npcs) return nullptr;
    const Step step = std::make_shared<VtNPCAIData>();
    step->AIGroupID = AIGroupId;
    step->AIID = npcs->GetNewAIID(AIGroupId);
    NpcAIDataDic.Add(step->AIID, step);
    nodeDic.Add(step->AIID, glm::vec2(0));
    return step;
}

void VtNPCAIDataGroup::RemoveAIData(int32_t aiId) {
    NpcAIDataDic.Remove(aiId);
    nodeDic.Remove(aiId);
}

void VtNPCAIDataGroup::ResetAIGroup() {
    NpcAIDataDic.clear();
    nodeDic.clear();
}

// Writes the group's id, not the NPC's, into the loaded steps. This brings them back in line after
// AIGroupId has changed.
void VtNPCAIDataGroup::SetNPCIdToAIData() {
    for (const auto& [id, step] : NpcAIDataDic) step->AIGroupID = AIGroupId;
}

void VtNPCAIDataGroup::RemoveSelf() {
    // IsInstancing comes first because Get would create a manager merely to remove a group from
    // it.
    if (VtNPCManager::IsInstancing()) VtNPCManager::Get()->RemoveAIDataGroup(AIGroupId);
    GetNode().DestroyNow();
}

List<int32_t> VtNPCAIDataGroup::nodes() const {
    List<int32_t> ids;
    for (const auto& [id, node] : nodeDic) ids.push_back(id);
    return ids;
}

void VtNPCAIDataGroup::UpdateNpcAIDataNodes() {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return;
    for (const auto& [id, node] : nodeDic)
        if (const Step step = GetNPCAIData(id))
            step->SetMove_Point_TileCoord(tiles->GetTileCoordByWorldPos(glm::vec3(node, 0), true));
}
