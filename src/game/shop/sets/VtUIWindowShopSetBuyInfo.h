// The pieces of a set, which are bought one by one or all together at the set's price.
#pragma once

#include "generated/net/shop.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUIButton;
class VtUIItemIcon;
class VtUILayoutScrollView;
class VtUIShopSetPriceInfo;
class VtUIShopSlotInfo;
class VtUIUrlImageLoader;
struct ShopSetItemSlotData;

class VtUIWindowShopSetBuyInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopSetBuyInfo)

public:
    // Opens the window for a set. Does nothing if the set is not on offer.
    void OpenSetBuyInfo(int32_t shopSetId);
    // Lists the pieces, with the bonuses first. If a piece has reached its limit, hides the button for the whole set.
    void SetBuyItem_UpdateLayoutScroll();
    void ShowBuyAllButton(bool isShown);
    // Whether any piece has a limit on how many the player can own. If so, the list is updated after a purchase.
    bool IsSUpdateLayoutScroll() const;
    // Shows a message if any piece of the set has reached its limit. The item id is ignored.
    void ShowLimitedPopup(int32_t itemId);

    // Whether the set can still be bought. If not, the player is told, and the sets are loaded again.
    bool IsAvailableSetGoods();
    void OnButton_SetItemBuy();
    void BuyPiece(const UserShopSetItem& piece);
    void OnButton_ShowPreviewWindow();
    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtUILayoutScrollView> ShopSetItemLayout;
    Ref<VtUIUrlImageLoader> m_UrlLoader;
    Ref<VtUIShopSetPriceInfo> m_PriceInfo;
    Ref<Node> m_BuyAllButton;

private:
    const List<UserShopSetItem>& GetPieces() const;
    bool IsWithinLimits() const;
    void Res_ItemBuying();

    std::optional<UserShopSetInfo> ShopSetInfo;
};

// The cell of one piece of the set.
class VtUILayoutShopSetBuySlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutShopSetBuySlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Shows the item. If the player can't buy the item, shows the reason instead.
    void OnDrawItemClick();
    void OnButton_ItemBuying();

    Ref<VtUIShopSlotInfo> m_ShopSlotInfo;
    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<VtUIButton> m_BuyButton;
    Ref<Label> m_AmountLabel;  // hidden for a single item

private:
    const ShopSetItemSlotData* GetPiece() const;
};

// The cell of a bonus item, which comes free with the whole set.
class VtUILayoutShopSetBonusSlot final : public VtUILayoutShopSetBuySlot {
    CLASS_TYPE(VtUILayoutShopSetBonusSlot)
};
