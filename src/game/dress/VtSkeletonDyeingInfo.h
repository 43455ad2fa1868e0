// The colour of one part of a character, such as the hair, and the layer colours that VtCharColorTable makes from it.
#pragma once

#include "game/dress/VtCharColorTable.h"
#include "generated/enums/SkeletonRenderer_eDyeingPartKind.h"

struct VtSkeletonDyeingInfo {
    SkeletonRenderer_eDyeingPartKind DyeingPartType = SkeletonRenderer_eDyeingPartKind::Max;
    Color CompareColor{1};
    Type_ColorKindType ColorKind = Type_ColorKindType::Max;
    int32_t SelectColorIndex = 0;
    List<Color> CalculateLayerColors;
    VtCharColorTable::eApplyKind ApplyKind = VtCharColorTable::eApplyKind::Default;
    int32_t SelectCustomIndex = 0;
    RECORD_TYPE(VtSkeletonDyeingInfo)

    // Resizes CalculateLayerColors to six colours. New colours are black. Returns whether the size has changed.
    bool CheckCalculateLayerColors();
};
