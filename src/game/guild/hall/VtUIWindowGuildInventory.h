// The guild's storage: the things that its members furnish the hall with.
#pragma once

#include "game/items/VtUIWindowInventoryBase.h"

class VtUIWindowGuildInventory final : public VtUIWindowInventoryBase {
    CLASS_TYPE(VtUIWindowGuildInventory)

public:
    VtUIWindowGuildInventory();

    // Opens the window and shows the furniture tab.
    void OpenInventory() { OpenOnFirstTab(); }
    // Reloads the stock. Without that, the window doesn't show what other members have taken or returned.
    void OnButton_Refresh();
    // Called when the stock has arrived.
    void ResponseRefreshItemList() { ShowFirstTab(); }

private:
    CDInventory* GetInventory() const override;
    // Leaves out greenhouses, which are built on a site of their own in the hall.
    Stacks GetTabStacks() const override;
};
