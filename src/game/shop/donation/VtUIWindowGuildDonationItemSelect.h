// The window in which the player chooses an item to give to the guild.
#pragma once

#include "game/shop/exchange/VtUILayoutOwnedItemSlot.h"
#include "ui/window/VtUIWindowItemSelect.h"

class VtUIWindowGuildDonationItemSelect final : public VtUIWindowItemSelect<std::shared_ptr<VtDonationData>> {
    CLASS_TYPE(VtUIWindowGuildDonationItemSelect)

public:
    using Candidates = std::vector<std::shared_ptr<VtDonationData>>;

    void OnShowAfter() override;
    void UpdateLayoutScroll(bool isSaveScrollPos) override;
    void UpdateLayoutScrollDataList(const Candidates& list, bool isSaveScrollPos) override;
    // Furniture and clothes have tabs of their own; any other type selects the tab for everything.
    void UpdateSelectTabByType(Ref_ItemType tabItemType) override;
    // Puts the tapped item into the donation machine.
    void OnSelectItem() override;

    std::shared_ptr<VtDonationData> selected;
};

// The cell of an item that the player can give to the guild.
class VtUILayoutDonationItemSelectSlot final : public VtUILayoutOwnedItemSlot {
    CLASS_TYPE(VtUILayoutDonationItemSelectSlot)

public:
    void OnButton_SelectExchangeItem();
};
