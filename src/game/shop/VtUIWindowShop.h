// The main shop. It lists the goods of the selected tab from CDShop. The player taps a cell of the list to buy goods.
#pragma once

#include "game/shop/goods/GoodsPages.h"
#include "generated/enums/Type_SetItemType.h"
#include "ui/window/VtUIWindow.h"

class UIWidget;
class Toggle;
class WidgetGrid;

class VtUIWindowShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShop)

public:
    // To highlight these goods, call this just before the window shows them.
    void FocusSlotByShopGoodsId(int32_t goodsId, eVtIndicatorOption option) { goods.Focus(goodsId, option); }
    // Remembers the current tab. The window will show this tab when it opens next time.
    void SaveCurrentTabType() { OpenTabType = m_CurrentTabId; }

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    // Shows the tab OpenTabType. Then resets OpenTabType to the first tab.
    void WindowOpenProcess();
    // Shows the sets that the server has sent since the window was opened.
    void ShowNewSets();
    void OnItemShopTabSlotClick(Type_ShopTapType tab);
    void OnToggle_SeasonOff_All() { SetSeasonOffFilter(Type_SetItemType::NONE); }
    void OnToggle_SeasonOff_Avatar() { SetSeasonOffFilter(Type_SetItemType::AVATAR); }
    void OnToggle_SeasonOff_Furniture() { SetSeasonOffFilter(Type_SetItemType::FUNITURE); }
    // Fills the list of the current tab.
    void UpdateLayout(const TIndicatorOption* indicator, bool keepScroll);
    // Each of the next three functions fills the list of one tab, even while another tab is shown.
    void CraftingTab_UpdateLayoutScroll(const TIndicatorOption* indicator) {
        FillTab(Type_ShopTapType::CRAFT, indicator, true);
    }
    void DyeTab_UpdateLayoutScroll(const TIndicatorOption* indicator, bool keepScroll) {
        FillTab(Type_ShopTapType::DYE, indicator, keepScroll);
    }
    void AmpouleTab_UpdateLayoutScroll(const TIndicatorOption* indicator, bool keepScroll) {
        FillTab(Type_ShopTapType::POTION, indicator, keepScroll);
    }
    void OnHideBefore() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    bool IsActiveTab(Type_ShopTapType tab) const;
    // The list that shows a tab; null if the layout has none.
    VtUILayoutScrollView* GetList(Type_ShopTapType tab) const;
    // For the tutorial. Returns the id of an item's row in the table ShopGoods, or 0 if there is none.
    static int32_t GetShopIdByItemId(int32_t itemId);
    // For the tutorial. Lets the player tap the cell of a tree or an animal. Returns the cell's frame, or null if the
    // cell is out of view.
    UIWidget* GetFocusWiget(int32_t goodsId);

    Type_ShopTapType OpenTabType = Type_ShopTapType::TREE;  // the tab on which the shop opens
    // Whether the shop opens on the tab OpenTabType next time. If false, the shop returns to its last tab and scroll
    // position.
    bool IsUpdateTab = true;

    // Set by the layout "Windows/Shop_Main". Each list has its own parent node. UpdateLayout shows the parent of the
    // current tab's list, and hides the others.
    Ref<Node> m_ShopTabListView, PerfumeTab, EmptyNote;
    Ref<WidgetGrid> TabGrid;
    Ref<VtUILayoutScrollView> ShopItemLayout, ShopCraftingItemLayout, ShopSetItemLayout, ShopDyeItemLayout,
        ShopAmpleItemLayout, ShopSeasonOffLayout;
    Ref<Node> SeasonOffSubState;  // the filter bar
    Ref<VtUIChildWidgetAlign> SeasonOffAlign;
    List<Ref<Toggle>> m_SeasonOffFilterToggles;  // the first one shows all sets

private:
    std::vector<VtUILayoutScrollView*> GetLists() const;
    void FillTab(Type_ShopTapType tab, const TIndicatorOption* indicator, bool keepScroll);
    void FillSets(VtUILayoutScrollView& list, bool keepScroll);
    void FillSeasonOff(VtUILayoutScrollView& list, bool keepScroll);
    void SetSeasonOffFilter(Type_SetItemType kind);

    GoodsPages goods;
    Type_ShopTapType m_CurrentTabId{};  // 0 while the lists are empty
    Type_SetItemType m_CurrentSetItemType = Type_SetItemType::NONE;
    int32_t SeasonOffOverlaySpaveValue = 0;
};
