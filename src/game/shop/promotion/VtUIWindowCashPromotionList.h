// The window that lists all current promotions, and the class of its rows.
#pragma once

#include "game/shop/promotion/VtCashPromotionData.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUILayoutScrollView;
class VtUIUrlImageLoader;

class VtUIWindowCashPromotionList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCashPromotionList)

public:
    Ref<VtUILayoutScrollView> ShopItemLayout;

    void OnShowAfter() override;
    void OnHideAfter() override;

    void UpdateLayoutScroll();
    // Redraws the visible rows.
    void RefreshLayouts();
    // Closes the list. Next time, it opens at the top.
    void OnButton_Close();

private:
    bool m_bScrollPosSave = false;  // if true, the list opens at its last scroll position
};

// A promotion's banner, or an empty frame.
class VtUILayoutCashPromotion final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutCashPromotion)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(CashPromotionPtr promotion) : m_PromotionData(std::move(promotion)) {}
        CashPromotionPtr m_PromotionData;  // null for an empty row
    };

    Ref<Node> m_Base, m_Empty, m_BuyCount, m_ExpireDate, m_Decoration;
    Ref<VtUIUrlImageLoader> m_Banner;
    Ref<Label> m_NameLabel, m_BuyCountLabel, m_ExpireDateLabel;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void UpdateSlotInfo();

    void OnClick() override;
    void OnSlotItemClick();

private:
    void OnFrame() override;

    CashPromotionPtr promotion;
};
