/*
 * Registers the fields of a dyeing record, and keeps its layer colours at the length that
 * VtCharColorTable works with.
 */
#include "game/dress/VtSkeletonDyeingInfo.h"

DESCRIBE(VtSkeletonDyeingInfo, void, FIELD(DyeingPartType), FIELD(CompareColor), FIELD(ColorKind),
         FIELD(SelectColorIndex), FIELD(CalculateLayerColors), FIELD(ApplyKind), FIELD(SelectCustomIndex))

bool VtSkeletonDyeingInfo::CheckCalculateLayerColors() {
    if (CalculateLayerColors.size() == VtCharColorTable::LayerCount) return false;
    // Colours that are already there stay: a list of 4 keeps them and gains 2 black ones.
    CalculateLayerColors.resize(VtCharColorTable::LayerCount, Color(0, 0, 0, 1));
    return true;
}
