// The posts that have a tag.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowTimelineHashTagResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineHashTagResult)

public:
    // The player has another main photo.
    void UpdateMyProfileUrl(const Text& Url);
};
