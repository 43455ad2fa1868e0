#include "game/items/VtUIWindowItemInfo.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowItemInfo, VtUIWindow)

void VtUIWindowItemInfo::ShowItemInfo(int32_t itemId, Ref_UIString buttonText) { NotBuilt(); }

void VtUIWindowItemInfo::RefreshFoodEaterInfo(const std::string& blockPlayerID) { NotBuilt(); }
