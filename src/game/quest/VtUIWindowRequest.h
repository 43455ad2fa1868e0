// The request board.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowRequest final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequest)

public:
    void SetByUpdateList(bool IsSaveScroll);
    // Marks a request as done.
    void UpdateByRequestPush(const Text& requestId);
};
