// Plays the interface's sounds by name: clicks, windows and results.
#pragma once

#include "core/Singleton.h"

class VtUISoundManager final : public VtSingleton<VtUISoundManager> {
    CLASS_TYPE(VtUISoundManager)

public:
    void PlaySound(const std::string& soundTypeName);
};
