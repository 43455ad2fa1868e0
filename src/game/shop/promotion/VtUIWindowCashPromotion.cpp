/*
 * Fetches a promotion's picture first and opens the popup once the picture has arrived, so the
 * player doesn't see an empty frame. m_data is the promotion on show, and a download that resumes
 * compares it to notice that a later call has replaced its promotion. m_ImageUrl names the picture
 * that still has to be given back to the image loader, which RemoveLoadedTexture does before a new
 * promotion, after hiding and on destruction. Goods are bought through VtCashPromotionMgr, while
 * links are opened from here.
 */
#include "game/shop/promotion/VtUIWindowCashPromotion.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "game/pictures/VtUrlImageLoadManager.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "net/PacketWait.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowCashPromotion, VtUIWindow, FIELD(m_ExpireDateRoot), FIELD(m_BtnBuy), FIELD(m_BtnConfirm),
         FIELD(m_BuyCount), FIELD(m_Texture), FIELD(m_TextureMakePixelPerfect), FIELD(m_LabelName), FIELD(m_LabelPrice),
         FIELD(m_SpritePrice), FIELD(m_ExpireDateLabel), FIELD(m_BuyCountLabel))
HANDLERS(VtUIWindowCashPromotion, HANDLER(OnClick_Buy), HANDLER(OnClick_Close))

using namespace VtUtil;

namespace {

constexpr double LongestDownload = 15;

// Loads a picture. Blocks the screen until the picture is loaded or LongestDownload seconds have passed.
Routine Download(std::string url) {
    // Lives until the coroutine ends, so a timeout lifts the block as well.
    PacketWait wait(eVtLock::_CashPromotionTextureDownload);
    // Shared with the callback, which may still run after a timeout, when this coroutine's own
    // variables are gone.
    const auto isLoading = std::make_shared<bool>(true);
    VtUrlImageLoadManager::Get()->LoadImage(url, [isLoading](const VtImageUrlLoadInfo*) { *isLoading = false; });
    for (const double until = Clock::RealTime() + LongestDownload; *isLoading && Clock::RealTime() < until;)
        co_await NextFrame();
}

}  // namespace

Routine VtUIWindowCashPromotion::ShowCashPromotion(CashPromotionPtr promotion) {
    RemoveLoadedTexture();
    // Set before the checks, so even a promotion that is skipped makes an older, still running
    // download give up.
    m_data = promotion;
    if (!promotion || (promotion->IsLink() && promotion->m_type != eCashPromotionShowType::LvUp)) co_return;
    if ((promotion->IsGoods() && !promotion->GetItem()) || !VtUrlImageLoadManager::Get()) co_return;

    // The window can be destroyed during the download. self is then null, and has to be tested
    // before m_data is read.
    const Ref<VtUIWindowCashPromotion> self = this;
    m_ImageUrl = GetProfileImageUrl(promotion->m_ImageUrl, true);
    co_await Download(m_ImageUrl);
    if (!self || m_data != promotion) co_return;
    // Download doesn't report a timeout. It shows here as a missing picture, and the popup stays
    // closed.
    if (const Ref<Texture> picture = VtUrlImageLoadManager::Get()->GetLoadedImage(m_ImageUrl)) {
        SetTexture(m_Texture.Get(), picture);
        if (m_Texture && m_TextureMakePixelPerfect) m_Texture->MakePixelPerfect();
        ShowTerms();
        ShowWindow();
    } else {
        RemoveLoadedTexture();
    }
    co_await EndOfFrame();
}

void VtUIWindowCashPromotion::ShowTerms() {
    if (!m_data) return;
    // The item decides between the two buttons: with one the player can buy, without one just
    // confirm.
    const Row<DBC_ItemData> item = m_data->GetItem();
    SetActive(m_BtnBuy.Get(), item != nullptr);
    SetActive(m_LabelName.Get(), item != nullptr);
    SetActive(m_BtnConfirm.Get(), !item);
    SetActive(m_BuyCount.Get(), item && m_data->m_UseBuyCount);
    SetActive(m_ExpireDateRoot.Get(), m_data->m_UseExpireDate);
    SetLabelText(m_ExpireDateLabel.Get(), m_data->GetRemainTimeText());
    RefreshBuyCount();
    if (!item) return;
    SetLabelText(m_LabelName.Get(), item->GetName());
    // The price is for one piece, and 0 if none is found. The other 0 is the sale rate, so no
    // widgets for a discount are passed.
    SetShopPriceInfo(item->BuyPriceType, 0, m_LabelPrice.Get(), m_SpritePrice.Get(), nullptr, nullptr, nullptr,
                     VtRequest::GetTotalPriceByItemBuy(0, item->ItemId, 1).value_or(0));
}

void VtUIWindowCashPromotion::RefreshBuyCount() {
    if (m_data) SetLabelText(m_BuyCountLabel.Get(), m_data->GetBuyCountText());
}

void VtUIWindowCashPromotion::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (m_data && m_data->m_UseExpireDate) SetLabelText(m_ExpireDateLabel.Get(), m_data->GetRemainTimeText());
}

void VtUIWindowCashPromotion::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    RemoveLoadedTexture();
}

void VtUIWindowCashPromotion::OnDestroyUI() {
    VtUIWindow::OnDestroyUI();
    RemoveLoadedTexture();
}

void VtUIWindowCashPromotion::RemoveLoadedTexture() {
    SetTexture(m_Texture.Get(), nullptr);
    // Emptying m_ImageUrl makes a second call harmless. Hiding and then destroying the window
    // releases the picture once.
    const std::string url = std::exchange(m_ImageUrl, {});
    if (!url.empty() && VtUrlImageLoadManager::IsInstancing()) VtUrlImageLoadManager::Get()->ReleaseImage(url);
}

void VtUIWindowCashPromotion::OnClick_Buy() {
    // For goods the popup stays open while the manager handles the purchase.
    if (m_data && m_data->IsGoods()) {
        if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get()) promotions->PurchasePromotion(m_data);
        return;
    }
    CloseWindow();
    // Hiding clears the picture and its URL but not m_data, so the link can still be read after
    // closing.
    if (m_data && m_data->IsLink()) m_data->OpenLink();
}
