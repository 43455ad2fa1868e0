/*
 * Shows the chosen present, takes a message and requests the purchase. SetGiftItem opens the
 * window and stores the present, OnShowAfter opens the message draft, and OnClickPresent checks
 * the balance and the message before sending. The receiver is the player in CDVisitInfo, read when
 * the popup is shown and again on the tap.
 */
#include "game/shop/gift/VtUIWindowPopupGiftWrite.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIInput.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/gift/VtRequestGift.h"
#include "game/shop/VtUtilPrice.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "game/social/visit/CDVisitInfo.h"
#include "generated/data/DBC_PresentShopInfo.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowPopupGiftWrite, VtUIWindow, FIELD(InputContent), FIELD(ItemIcon), FIELD(MsgLength), FIELD(m_Name),
         FIELD(m_Price), FIELD(m_PriceIcon))
HANDLERS(VtUIWindowPopupGiftWrite, HANDLER(OnChange_Input), HANDLER(OnClickPresent))

void VtUIWindowPopupGiftWrite::SetGiftItem(Row<DBC_PresentShopInfo> data) {
    ShowWindow();
    // Stored even if null, so that OnClickPresent can't buy the present of an earlier call.
    m_dbcPresent = data;
    if (!data) return;
    if (ItemIcon) ItemIcon->SetItem(data->PresentItemId, nullptr);
    VtUtil::SetLabelText(m_Name.Get(), data->GetName());
    VtUtil::SetShopPriceInfo(Ref_PriceType(data->BuyPriceType), 0, m_Price.Get(), m_PriceIcon.Get(), nullptr, nullptr,
                             nullptr, data->BuyPriceValue);
}

void VtUIWindowPopupGiftWrite::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    message.Open(InputContent.Get(), {.purpose = CDVisitInfo::Get()->UserID(), .limit = 30});
    // Called by hand because nothing has been typed yet, and the counter must already be right.
    OnChange_Input();
    EventExecuteUpdateInfo();
}

void VtUIWindowPopupGiftWrite::OnChange_Input() {
    // With the limit of 30, a message of 12 characters leaves 18.
    VtUtil::SetLabelText(MsgLength.Get(), std::to_string(message.CountLeft()));
}

void VtUIWindowPopupGiftWrite::OnClickPresent() {
    const CDUser* me = CDUser::Mine();
    if (!m_dbcPresent || !me) return;
    const Ref_PriceType currency = Ref_PriceType(m_dbcPresent->BuyPriceType);
    if (!VtUtil::CheckBalance(currency, m_dbcPresent->BuyPriceValue)) return;
    // A blank message doesn't stop the purchase, and GetReady isn't asked. For other messages
    // GetReady may return no value, and then nothing is sent.
    const std::optional<std::string> words = message.IsBlank() ? "" : message.GetReady();
    if (words)
        VtTask::Request(
            VtRequest::_BuyPresentGoodsReq(m_dbcPresent->PresentShopId, CDVisitInfo::Get()->UserID(), *words));
}
