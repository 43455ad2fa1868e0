// Lists the presents that the player can send to the host during a visit.
#pragma once

#include "ui/window/VtUIWindow.h"

class UIRect;
class VtUILayoutScrollView;

class VtUIWindowGiftShop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGiftShop)

public:
    static inline int32_t SaleGroup = 0;  // the group of presents that is on sale; every login sets it

    Ref<VtUILayoutScrollView> m_SlotLayout;
    Ref<UIRect> ClippingRect;

    void OnShowAfter() override;
    void OnHideAfter() override;

    void UpdateLayoutScroll();
    void OnButton_ShowTermsWebPage();
};
