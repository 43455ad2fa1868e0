// The shop in the guild's hall. Here, members buy items for the guild. The items are grouped into sets. Members can
// also buy goods from the main shop for themselves.
#pragma once

#include "game/shop/goods/GoodsPages.h"
#include "ui/window/VtUIWindow.h"

struct DBC_GuildShopSetInfo;
template <class SetRow>
struct SetOffer;

class VtUIWindowGuildShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildShop)

public:
    void OnItemShopTabSlotClick(Type_ShopTapType tab);
    // Fills the list of the current tab.
    void UpdateLayout(const TIndicatorOption* IndiOption, bool SaveScroll);
    // Fills the list of the furniture tab.
    void CraftingTab_UpdateLayoutScroll(const TIndicatorOption* IndiOption, bool SaveScroll);
    // Highlights these goods the next time a list of single goods (not sets) is filled. If that list doesn't contain
    // them, the highlight is lost.
    void FocusSlotByShopGoodsId(int32_t ShopID, eVtIndicatorOption option) { goods.Focus(ShopID, option); }
    // The window will show the current tab when it opens next time.
    void SaveCurrentTabType() { OpenTabType = m_CurrentTabId; }
    bool IsActiveTab(Type_ShopTapType TabId) const;
    // The greenhouse is locked until the guild has reached the highest level. Other sets are never locked.
    static bool isLocked(const SetOffer<DBC_GuildShopSetInfo>& set);

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    // Set by the layout. Each of the three lists has its own parent node, which is active only while the list is shown.
    Ref<Node> m_ShopTabListView;
    Ref<VtUILayoutScrollView> ShopItemLayout, ShopCraftingItemLayout, ShopGuildSetLayout;
    Ref<Node> GuildSetSubState;  // a filter bar, shown while there are sets of several kinds
    Ref<VtUIChildWidgetAlign> GuildSetAlign;

private:
    VtUILayoutScrollView* GetList() const;

    void FillSets(VtUILayoutScrollView& list, bool keepScroll);

    // In this window, the SEASONOFF tab lists the item sets for the guild.
    Type_ShopTapType m_CurrentTabId = Type_ShopTapType::SEASONOFF, OpenTabType = Type_ShopTapType::SEASONOFF;
    GoodsPages goods;
    int32_t GuildSetOverlaySpaveValue = 0;
};
