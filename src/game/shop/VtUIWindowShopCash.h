// The currency shop, which sells bundles of one currency for another. Callers select a tab, then open the window.
#pragma once

#include "generated/enums/Type_ShopTapType.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;
enum class eVtIndicatorOption : int32_t;

class VtUIWindowShopCash final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopCash)

public:
    // Selects a tab, and removes its "new" tag. If the window is open, it shows the tab's goods.
    void SetCashShopTab(Type_ShopTapType tab);
    Type_ShopTapType CurrentTabType() const { return m_CurrentTabType; }
    // Whenever this window fills its list, it highlights the goods that contain this item. The highlight ends when the
    // window is hidden.
    void FocusIndicatorByItemID(int32_t itemId, eVtIndicatorOption option);

    void OnShowBefore() override;
    void OnShowAfter() override;
    void UpdateLayoutScroll();
    void OnItemShopTabSlotClick(Type_ShopTapType tab);
    void OnButton_ShowTermsWebPage();
    void OnHideBefore() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    Ref<VtUILayoutScrollView> ShopItemLayout;

private:
    Type_ShopTapType m_CurrentTabType = Type_ShopTapType::GOLD;
    std::optional<int32_t> FocusItemId;
    eVtIndicatorOption FocusIndicatorOption{};
    bool isOverPlacing = false;
};
