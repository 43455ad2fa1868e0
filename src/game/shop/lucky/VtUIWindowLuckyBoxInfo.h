// VtUIWindowLuckyBoxInfo shows the prizes of a lucky box and the buttons for buying draws. It opens two popups:
// VtUIWindowLuckyBoxRate shows the chances, and VtUIWindowLuckyBoxTicket asks how many draws to buy with tickets.
#pragma once

#include "game/shop/lucky/VtLuckyBoxData.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowLuckyBoxInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxInfo)

public:
    static auto Window() { return VtUIWindowOf<VtUIWindowLuckyBoxInfo>(eVtWindowType::LuckyBox_Popup_Info); }

    void ShowLuckyBoxIfno(LuckyBoxPtr box);
    // Shows the box's prices and free draws as they are now.
    void UpdateTerms();
    void UpdateLayoutScroll();

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    void OnButton_Buy_1();
    void OnButton_Buy_10();
    void OnButton_Buy_Free() { OnButton_Buy_1(); }
    void OnButton_Buy_Ticket();
    void OnButton_LBRateInfo();
    void OnButton_UseMPoint();

    Ref<VtUILayoutScrollView> ShopItemLayout;

private:
    void SetRemainTime();

    LuckyBoxPtr m_lbData;
    std::optional<int64_t> countdown;  // the seconds that are shown
};

class VtUIWindowLuckyBoxRate final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxRate)

public:
    void ShowLuckyBoxRate(LuckyBoxPtr box);
    void UpdateLayoutScroll();

    void OnShowAfter() override { UpdateLayoutScroll(); }
    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> ShopItemLayout;

private:
    LuckyBoxPtr m_lbData;
};

class VtUIWindowLuckyBoxTicket final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxTicket)

public:
    void ShowLuckyBoxTicket(LuckyBoxPtr box);

    void OnButton_Buy_1();
    void OnButton_Buy_10();

private:
    LuckyBoxPtr m_lbData;
};
