// Names the one or two colours of a piece of clothing or of a dye.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPopupColorInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupColorInfo)

public:
    void SetPopupColorInfo(const glm::vec3& uiWorldPos, int32_t colorId, int32_t colorId_B);
};
