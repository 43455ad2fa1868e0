// The script of an NPC's visit: the chain of its steps, and how fond of the player the NPC must be before it comes. The
// groups are children of VtNPCManager; each loads its steps when an NPC first runs them.
#pragma once

#include "engine/base/Geometry.h"
#include "game/characters/VtNpcBase.h"
#include "generated/enums/Type_AITargetType.h"

struct DBC_NPCAIDataGroup;
struct VtNPCAIData;

class VtNPCAIDataGroup final : public VtNpcBase {
    CLASS_TYPE(VtNPCAIDataGroup)

public:
    using Step = std::shared_ptr<VtNPCAIData>;

    void SetByDB(const DBC_NPCAIDataGroup& row);
    // Adds the group's steps from the table, unless they are loaded already. Of two rows with the same id the first
    // counts.
    void LoadAIData();
    // The step with an id, the first step that can start the chain, and the first that ends it. Null if there is none.
    Step GetNPCAIData(int32_t aiId) const;
    Step GetStartAIData() const;
    Step GetLastAIData() const;

    // Whether the level of the NPC's liking for the player is from NpcGFMinLv to NpcGFMaxLv.
    bool IsInGFRange() const;
    // Whether the NPC's liking for the player permits its visit. Once true, this stays true.
    bool IsAvailableAI();

    // These are for editing the group.
    DBC_NPCAIDataGroup ConvertToDBCData() const;
    Step AddNewAI();
    void RemoveAIData(int32_t aiId);
    void ResetAIGroup();
    void SetNPCIdToAIData();
    void RemoveSelf();
    // The ids of the steps that have a node, which is the world position of the step's tile.
    List<int32_t> nodes() const;
    // Sets the tile of each AI step to the one under the step's node.
    void UpdateNpcAIDataNodes();

    int32_t AIGroupId = 0;
    Type_AITargetType AITargetType = Type_AITargetType::NPCVISIT;
    int32_t OwnerNPCId = 0;
    int32_t NpcGFMinLv = 1, NpcGFMaxLv = 10;
    List<int32_t> AICondition_ZoneOpenList, NPCAIDataId_List;  // from the table; not used in play

    // Both are keyed by the id of the step.
    Dict<int32_t, Step> NpcAIDataDic;
    Dict<int32_t, glm::vec2> nodeDic;

private:
    bool _IsAvailableAI = false;
};
