/*
 * Shows one market sale in a popup and sends the request that buys it.
 * ShowMarketSearchDetailWindow keeps a copy of the sale, and the purchase, the profile button and
 * CloseFor work from that copy. A sale comes in two forms: cdMarketItem, which is bought by user
 * and key, and userMarketSale, which is bought by its sale ID. A purchase has to pass the purchase
 * limit, the captcha and the balance check before a request goes out.
 */
#include "game/shop/market/VtUIWindowMarketSearchDetail.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/shop/market/CDCaptcha.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/MarketSteps.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUICaptcha.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(CDMarketSearchDetail, Context, OBSERVED(TodayRemainPurchaseCount), OBSERVED(IsPossiblePurchase))
DESCRIBE(VtUIWindowMarketSearchDetail, VtUIWindow, FIELD(m_BaseItemInfo), FIELD(m_ItemObjectHandler),
         FIELD(m_NickNameLabel), FIELD(m_CountLabel), FIELD(m_UnitPriceLabel), FIELD(m_PriceLabel), FIELD(m_Face),
         FIELD(m_uiCaptcha))
HANDLERS(VtUIWindowMarketSearchDetail, HANDLER(OnButton_MarketProdectPurchase), HANDLER(OnButton_ShowProfilePopup))

void CDMarketSearchDetail::SetPurchaseInfo() {
    SetTodayRemainPurchaseCount(CDMarket::Get()->TodayRemainPurchaseCount());
    SetIsPossiblePurchase(CDMarket::Get()->IsPossiblePurchase());
}

void VtUIWindowMarketSearchDetail::ShowMarketSearchDetailWindow(const std::string& nickName,
                                                                const std::string& profileUrl, const MarketSale& sale) {
    CurrentSale = sale;
    VtUtil::SetLabelText(m_NickNameLabel.Get(), nickName);
    // Each opening runs the captcha setup, because the purchase depends on the captcha's result.
    CaptchaSetting();
    sale.ShowItem(m_BaseItemInfo.Get(), m_ItemObjectHandler.Get());
    VtUtil::SetLabelText(m_CountLabel.Get(), Format("{0:#,0}", sale.ItemCount));
    VtUtil::SetLabelText(m_UnitPriceLabel.Get(), Format("{0:#,0}", sale.UnitPrice));
    VtUtil::SetLabelText(m_PriceLabel.Get(), sale.GetTotalText());
    // The limits are copied before the context is bound and the window appears, so that the bound
    // widgets start with current values.
    CDMarketSearchDetail::Get()->SetPurchaseInfo();
    SetContext(CDMarketSearchDetail::Get());
    ShowWindow();
    if (m_Face) m_Face->Show({.photo = profileUrl});
    EventExecuteUpdateInfo();
}

void VtUIWindowMarketSearchDetail::CloseFor(const Text& sellerId) {
    // A sale that has only cdMarketItem has no sellerId to compare, so the popup stays open for
    // it.
    if (CurrentSale.userMarketSale && CurrentSale.userMarketSale->sellerId == sellerId) CloseWindow();
}

void VtUIWindowMarketSearchDetail::CaptchaSetting() {
    if (m_uiCaptcha && m_uiCaptcha->TryUseCaptcha()) m_uiCaptcha->SettingCaptcha();
}

void VtUIWindowMarketSearchDetail::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    if (m_uiCaptcha) m_uiCaptcha->OnCloseUI();
}

// If the bag is full, the server sends the items by mail. Clothes can only be bought if the dress room has a free slot.
void VtUIWindowMarketSearchDetail::OnButton_MarketProdectPurchase() {
    if (!IsShowState()) return;  // a second tap while the window closes
    if (!CDMarket::Get()->IsPossiblePurchase()) {
        VtString::MsgBox(Ref_MessageBox::Market_UseLimit);
        return;
    }
    // A captcha that is required but not solved stops the purchase. The popup stays open, so the
    // player can try again.
    if (CDCaptcha::Get()->IsCheckCaptcha() && !CDCaptcha::Get()->IsSuccessCaptcha()) {
        VtString::MsgBox(Ref_MessageBox::Captcha_Failed);
        if (m_uiCaptcha) m_uiCaptcha->Retry();
        return;
    }
    const Row<DBC_ItemData> item = CurrentSale.ItemData();
    // A total that can't be computed counts as INT64_MAX instead of 0, so an unknown price isn't
    // taken for a free item.
    if (!item || !VtUtil::CheckBalance(Ref_PriceType::GOLD, CurrentSale.GetTotal().value_or(INT64_MAX))) return;
    // cdMarketItem wins if both forms are set. The dress room is checked just for userMarketSale,
    // and no request is sent if that check returns false.
    if (const std::optional<CDMarketItem>& local = CurrentSale.cdMarketItem)
        VtTask::Request(VtRequest::_Market_Purchase(local->UserID, local->UniqueKey));
    else if (CurrentSale.userMarketSale && MarketSteps::CheckDressRoom(*item))
        VtTask::Request(VtRequest::_Nimbo_Market_Purchase(CurrentSale.userMarketSale->saleId));
}

void VtUIWindowMarketSearchDetail::OnButton_ShowProfilePopup() {
    if (CurrentSale.userMarketSale)
        VtTask::Request(VtRequest::_GetUserProfile(CurrentSale.userMarketSale->sellerId, ""));
}
