// Loads the materials of the field's sprites when they are needed, and unloads those that nobody uses.
#pragma once

#include <cstdint>

class VtKit2dMaterialMgr {
public:
    enum class eLoadType : int32_t { Normal = 0, Async = 1 };

    static inline eLoadType LoadType = eLoadType::Normal;
    static inline int32_t RawAsyncLoadingCount = 3;  // the most loads at a time
    static inline float UnLoadWaitSeconds = 1;       // below 0 nothing is ever unloaded
    static inline bool AllowMaterialForceUnLoad = false;
    static inline bool AllowDestroyAssetMaterial = true;
    static inline bool IsAllowUnRegister = true;
};
