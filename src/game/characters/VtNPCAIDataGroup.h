// A group of steps that an NPC follows during a visit. For uninvited visits, the group also says how much the NPC must
// like the player. VtNPCManager owns the groups.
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
    // Loads the group's steps from the table NPCAIData. Doesn't change steps that are already loaded.
    void LoadAIData();
    // Return null if the group has no such step.
    Step GetNPCAIData(int32_t aiId) const;
    Step GetStartAIData() const;
    Step GetLastAIData() const;  // the step that has no next step

    // Whether the NPC's liking for the player has a level from NpcGFMinLv to NpcGFMaxLv.
    bool IsInGFRange() const;
    // Like IsInGFRange, but also true if NpcGFMinLv and NpcGFMaxLv are 0, or if an earlier call returned true.
    bool IsAvailableAI();

    // These are for editing the group.
    DBC_NPCAIDataGroup ConvertToDBCData() const;
    Step AddNewAI();
    void RemoveAIData(int32_t aiId);
    void ResetAIGroup();
    void SetNPCIdToAIData();
    void RemoveSelf();
    // The ids of all steps in nodeDic.
    List<int32_t> nodes() const;
    // Copies the positions from nodeDic into the steps, as tile coordinates.
    void UpdateNpcAIDataNodes();

    int32_t AIGroupId = 0;
    Type_AITargetType AITargetType = Type_AITargetType::NPCVISIT;
    int32_t OwnerNPCId = 0;
    int32_t NpcGFMinLv = 1, NpcGFMaxLv = 10;
    List<int32_t> AICondition_ZoneOpenList, NPCAIDataId_List;  // from the table; not used in play

    // The group's steps, and the world positions of the steps' tiles. The keys of both are the ids of the steps.
    Dict<int32_t, Step> NpcAIDataDic;
    Dict<int32_t, glm::vec2> nodeDic;

private:
    bool _IsAvailableAI = false;
};
