/*
 * Shows one sale, and sends the request to cancel it or opens the editor to share it.
 * ShowMarketProductDetailWindow keeps the sale in CurrentSale, and the buttons and CloseFor work
 * on that until the next sale is shown. The record of a sale is in userMarketSale or in
 * cdMarketItem, and the one that is set decides which request or feed is used.
 */
#include "game/shop/market/VtUIWindowMarketProductDetail.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/rules/MarketPrices.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/shop/market/MarketSteps.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/VtUtilPrice.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDMarketProductDetail, Context)
DESCRIBE(VtUIWindowMarketProductDetail, VtUIWindow, FIELD(m_BaseItemInfo), FIELD(m_ItemObjectHandler),
         FIELD(m_CountLabel), FIELD(m_PriceLabel), FIELD(m_CommisionRateMessageLabel))
HANDLERS(VtUIWindowMarketProductDetail, HANDLER(OnButton_MarketProdectCancel), HANDLER(OnClickShare))

void VtUIWindowMarketProductDetail::ShowMarketProductDetailWindow(const MarketSale& sale) {
    CurrentSale = sale;
    SetContext(CDMarketProductDetail::Get());
    sale.ShowItem(m_BaseItemInfo.Get(), m_ItemObjectHandler.Get());
    VtUtil::SetLabelText(m_CountLabel.Get(), Format("{0:#,0}", sale.ItemCount));
    VtUtil::SetLabelText(m_PriceLabel.Get(), sale.GetTotalText());
    ShowWindow();
}

// Compares IDs only if the sale has a userMarketSale. With a cdMarketItem alone, the popup stays
// open.
void VtUIWindowMarketProductDetail::CloseFor(const Text& saleId) {
    if (CurrentSale.userMarketSale && CurrentSale.userMarketSale->saleId == saleId) CloseWindow();
}

void VtUIWindowMarketProductDetail::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The rate is a fraction: 0.05 becomes 5 for the text.
    const float percent = VtServerConstants::Get().MARKET_CANCEL_RATE() * 100;
    VtUtil::SetLabelText(m_CommisionRateMessageLabel.Get(),
                         VtString::Get(Ref_GameString::Market_Sell_Item_Cancel, percent));
}

void VtUIWindowMarketProductDetail::OnButton_MarketProdectCancel() {
    const Row<DBC_ItemData> item = CurrentSale.ItemData();
    const std::optional<int64_t> total = CurrentSale.GetTotal();
    // The total is optional and the fee below is worked out from it, so nothing is sent without it
    // or without the item's data.
    if (!IsShowState() || !item || !total) return;
    // The gold is checked only for a userMarketSale. A cdMarketItem goes on without this test.
    if (CurrentSale.userMarketSale && !VtUtil::CheckBalance(Ref_PriceType::GOLD, MarketPrices::GetCancelFee(*total)))
        return;
    if (!MarketSteps::CheckDressRoom(*item)) return;
    if (CurrentSale.userMarketSale)
        VtTask::Request(VtRequest::_Nimbo_Market_Cancel(CurrentSale.userMarketSale->saleId));
    else if (CurrentSale.cdMarketItem)
        VtTask::Request(VtRequest::_Market_Cancel(CurrentSale.cdMarketItem->UniqueKey));
}

void VtUIWindowMarketProductDetail::OnClickShare() {
    // An empty sale leaves the writer null and ends here. The last branch relies on this: a sale
    // that isn't empty and has no userMarketSale must have a cdMarketItem, which is dereferenced
    // there.
    VtUIWindowTimelineWrite* writer = CurrentSale.IsEmpty() ? nullptr : VtUIMode::WindowTimelineWrite().Get();
    if (!writer) return;
    if (CurrentSale.userMarketSale)
        writer->SetGameFeedWrite_Market_Nimbo(Ref_GameFeed::MARKET, *CurrentSale.userMarketSale);
    else
        writer->SetGameFeedWrite_Market(Ref_GameFeed::MARKET, *CurrentSale.cdMarketItem);
}
