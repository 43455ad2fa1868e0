/*
 * Keeps a part's enum value and its name in step.
 */
#include "game/dress/VtPartsSkinInfo.h"

#include "core/text/VtEnum.h"

DESCRIBE(VtPartsSkinInfo, void, FIELD(PartsName), FIELD(CurrentSkinName), FIELD(LastSkinName))

SkeletonRenderer_eParts VtPartsSkinInfo::PartsKind() const {
    // None means not parsed yet. A parsed value is kept even if PartsName changes later, so use
    // SetPartsKind to change the part.
    if (partsKind == SkeletonRenderer_eParts::None) partsKind = VtEnum::SkeletonRenderer_eParts_GetValue(PartsName);
    return partsKind;
}

void VtPartsSkinInfo::SetPartsKind(SkeletonRenderer_eParts kind) {
    partsKind = kind;
    PartsName = VtEnum::SkeletonRenderer_eParts_GetName(kind);
}
