#include "game/field/grid/VtFieldDepthTrigger.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldDepthTrigger, VtFieldDepthChecker)

void VtFieldDepthTrigger::SetMeshCashingInfo(bool useCashing, bool isCashingClearAtReset, int32_t kind,
                                             int32_t instID) {
    NotBuilt();
}

void VtFieldDepthTrigger::SetPositionByTileCoord(TileCoord coord, bool withDirLook) { NotBuilt(); }
