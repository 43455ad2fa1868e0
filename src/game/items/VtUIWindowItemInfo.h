// Tells about an item, and offers what can be done with it. Shows CDItemInfo.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class Ref_UIString : int32_t;

class VtUIWindowItemInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemInfo)

public:
    void ShowItemInfo(int32_t itemId, Ref_UIString buttonText);
    // Shows the food again if this player has eaten from it.
    void RefreshFoodEaterInfo(const std::string& blockPlayerID);
};
