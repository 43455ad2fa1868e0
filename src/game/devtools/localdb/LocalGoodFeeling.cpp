/*
 * Reads and raises the points that villagers hold for a local player, stored by villager id in
 * GF_Dic. A villager without an entry counts as having the starting value of the user preset, or 1
 * if there is no preset.
 */
#include "game/devtools/localdb/LocalGoodFeeling.h"

#include "data/indexes/VtNetGameData.h"
#include "game/player/CDGFInfo.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/net/dbplayer.h"

namespace LocalDB {

static bool HasGoodFeeling(int32_t npcId) {
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(npcId, false);
    return npc && npc->IsGFTable;
}

static int32_t GetStoredExp(const VtDBGFInfo& feelings, int32_t npcId) {
    if (const int32_t* exp = feelings.GF_Dic.Find(npcId)) return *exp;
    const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset();
    return preset ? preset->GFExp : 1;
}

// Storing the current value creates the entry at the first meeting and leaves the points of a
// villager already met as they are.
void Meet(VtDBGFInfo& feelings, int32_t npcId) {
    if (HasGoodFeeling(npcId)) feelings.GF_Dic.Set(npcId, GetStoredExp(feelings, npcId));
}

int32_t GetGFExp(const VtDBGFInfo& feelings, int32_t npcId) {
    return HasGoodFeeling(npcId) ? GetStoredExp(feelings, npcId) : 0;
}

int32_t AddGFExp(VtDBGFInfo& feelings, int32_t npcId, int32_t amount) {
    // The sum starts from the starting value if there is no entry: with a starting value of 1,
    // adding 5 stores 6.
    return feelings.GF_Dic.Set(npcId, SaturatingAdd(GetStoredExp(feelings, npcId), amount));
}

int32_t GetGFLevelByNPCId(const VtDBGFInfo& feelings, int32_t npcId) {
    return HasGoodFeeling(npcId) ? CDGFInfo::GetGFLevel(GetGFExp(feelings, npcId)) : 0;
}

}  // namespace LocalDB
