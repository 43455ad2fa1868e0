#include "game/dress/dye/VtUIWindowPopupColorInfo.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPopupColorInfo, VtUIWindow)

void VtUIWindowPopupColorInfo::SetPopupColorInfo(const glm::vec3& uiWorldPos, int32_t colorId, int32_t colorId_B) {
    NotBuilt();
}
