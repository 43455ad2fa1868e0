// A page of the guide book: a villager, or a collection.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuideBookDetail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuideBookDetail)

public:
    // The reward of one of the page's achievements has been claimed.
    void RefreshRewardView(int32_t achieveId);
};
