// The shop in the guild's hall: sets, which members buy for the guild's stock, and the main shop's goods, which go into
// the player's own bag there.
#pragma once

#include "generated/enums/Type_ShopTapType.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;
struct DBC_GuildShopSetInfo;
struct TIndicatorOption;
template <class SetRow>
struct SetOffer;

class VtUIWindowGuildShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildShop)

public:
    void OnItemShopTabSlotClick(Type_ShopTapType tab);
    // Fills the list of the present tab.
    void UpdateLayout(const TIndicatorOption* IndiOption, bool SaveScroll);
    // Greenhouses are only for guilds of the highest level.
    static bool isLocked(const SetOffer<DBC_GuildShopSetInfo>& set);

    // It always opens on the sets.
    void OnShowBefore() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    // Set by the layout. Each list is the child of a page of its own.
    Ref<Node> m_ShopTabListView;
    Ref<VtUILayoutScrollView> ShopItemLayout, ShopCraftingItemLayout, ShopGuildSetLayout;

private:
    VtUILayoutScrollView* GetList() const;

    Type_ShopTapType m_CurrentTabId = Type_ShopTapType::SEASONOFF;  // which is that of the guild's sets here
};
