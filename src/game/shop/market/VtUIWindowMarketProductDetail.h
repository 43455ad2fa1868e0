// The popup about one of the player's own sales. It has buttons to take the sale off the market and to share it.
#pragma once

#include "game/player/SharedContext.h"
#include "game/shop/market/MarketSale.h"
#include "ui/window/VtUIWindow.h"

class Label;

// The window's context, which has no values of its own.
class CDMarketProductDetail final : public Context, public SharedContext<CDMarketProductDetail> {
    CLASS_TYPE(CDMarketProductDetail)
};

class VtUIWindowMarketProductDetail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketProductDetail)

public:
    void ShowMarketProductDetailWindow(const MarketSale& sale);
    // Closes the popup if it shows this sale. Called when somebody has bought the goods.
    void CloseFor(const Text& saleId);

    void OnAwakeUI() override;

    void OnButton_MarketProdectCancel();
    void OnClickShare();

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ItemObjectHandler;
    Ref<Label> m_CountLabel, m_PriceLabel, m_CommisionRateMessageLabel;

private:
    MarketSale CurrentSale;
};
