#include "game/devtools/localdb/LocalGoodFeeling.h"

#include "game/NotBuilt.h"

int32_t LocalDB::AddGFExp(VtDBGFInfo& feelings, int32_t npcId, int32_t amount) { return NotBuilt(0); }
int32_t LocalDB::GetGFLevelByNPCId(VtDBGFInfo& feelings, int32_t npcId) { return NotBuilt(0); }
