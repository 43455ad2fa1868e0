// The popup in which the player buys an item that another player has put on the market. It opens from the list of
// offers and from a friend's stand.
#pragma once

#include "game/player/SharedContext.h"
#include "game/shop/market/MarketSale.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUICaptcha;
class VtUIFace;

class CDMarketSearchDetail final : public Context, public SharedContext<CDMarketSearchDetail> {
    CLASS_TYPE(CDMarketSearchDetail)

public:
    // Copies the values below from CDMarket.
    void SetPurchaseInfo();

    OBSERVABLE(int32_t, TodayRemainPurchaseCount, 0)
    OBSERVABLE(bool, IsPossiblePurchase, false)
};

class VtUIWindowMarketSearchDetail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketSearchDetail)

public:
    void ShowMarketSearchDetailWindow(const std::string& nickName, const std::string& profileUrl,
                                      const MarketSale& sale);
    // Closes the popup if it shows a sale of this seller.
    void CloseFor(const Text& sellerId);

    void OnHideBefore() override;

    void OnButton_MarketProdectPurchase();
    void OnButton_ShowProfilePopup();

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ItemObjectHandler;
    Ref<Label> m_NickNameLabel, m_CountLabel, m_UnitPriceLabel, m_PriceLabel;
    Ref<VtUIFace> m_Face;
    Ref<VtUICaptcha> m_uiCaptcha;

private:
    void CaptchaSetting();

    MarketSale CurrentSale;
};
