// The visual of a character, on the root of its template. VtGlobalUserMgr spawns it for a VtObjectHandler.
#pragma once

#include "engine/scene/Callback.h"
#include "game/field/grid/VtFieldDepthTrigger.h"

class VtObjectChar : public VtFieldDepthTrigger {
    CLASS_TYPE(VtObjectChar)

public:
    enum class eCreateType : int32_t { Instantiate = 0, UsePool = 1 };
    eCreateType CreateType = eCreateType::Instantiate;
    bool m_AllowStartAniState = true;
    Callback<> OnClickPlayer;

    // Sent by the pool, or by whoever makes or destroys a copy.
    void OnSpawned();
    void OnDespawned();
};
