// The guild's storage.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class Type_InvenTapType : int32_t;

class VtUIWindowGuildInventory final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildInventory)

public:
    void UpdateInventoryTabByType(Type_InvenTapType TabType);
    // The guild's stock has been loaded.
    void ResponseRefreshItemList();
};
