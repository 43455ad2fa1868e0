// Something on the grid that can walk and animate: the base of characters and field objects.
#pragma once

#include "game/field/grid/TileCoord.h"
#include "game/field/grid/VtFieldDepthChecker.h"

class VtFieldDepthTrigger : public VtFieldDepthChecker {
    CLASS_TYPE(VtFieldDepthTrigger)

public:
    // Lets figures of one kind share their meshes.
    void SetMeshCashingInfo(bool useCashing, bool isCashingClearAtReset, int32_t kind, int32_t instID);

    void SetPositionByTileCoord(TileCoord coord, bool withDirLook);
};
