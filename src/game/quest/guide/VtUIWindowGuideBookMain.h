// The guide book.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuideBookMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuideBookMain)

public:
    void init();
    // The player's collected items have been loaded.
    void OnResGetUserCollectionBookItems();
    bool OpenByButton = false;  // whoever opens the window has called init
};
