// The skin of one part of a SkeletonRenderer.
#pragma once

#include "generated/enums/SkeletonRenderer_eParts.h"

struct VtPartsSkinInfo {
    Text PartsName = "";
    Text CurrentSkinName;
    Text LastSkinName;  // as of the last time the skins were built
    RECORD_TYPE(VtPartsSkinInfo)

    // Parsed from PartsName on first use.
    SkeletonRenderer_eParts PartsKind() const;
    // Sets the part, and PartsName with it.
    void SetPartsKind(SkeletonRenderer_eParts kind);

private:
    mutable SkeletonRenderer_eParts partsKind = SkeletonRenderer_eParts::None;
};
