// Owns the attribution service, and forwards events to it.
#pragma once

#include "core/Singleton.h"

class VtAttributionManager final : public VtSingleton<VtAttributionManager> {
    CLASS_TYPE(VtAttributionManager)

public:
    void InitializeAttributionSDK();
};
