// An effect that appears while a skeleton wears a certain skin.
#pragma once

#include "engine/base/Type.h"

struct VtSkinEffectInfo {
    static inline int64_t LastUniqueKey = 7000;

    Text SkinName;
    Text EffectTemplateName;
    int32_t AttachType = 0;  // flags of the skeleton runtime's eAttachType
    Text AttachTargetName;   // a bone or a slot
    int64_t UniqueKey = LastUniqueKey++;
    RECORD_TYPE(VtSkinEffectInfo)
};
