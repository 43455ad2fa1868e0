// The list of lucky boxes.
#pragma once

#include "ui/window/VtUIWindow.h"

// Declared with its underlying type, so the enum can be passed by value without its list of
// values.
enum class eVtIndicatorOption : int32_t;

class VtUIWindowLuckyBox final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBox)

public:
    void UpdateLayoutScroll();

    void FocusIndicatorByLuckyBoxID(int32_t boxId, eVtIndicatorOption option);
};
