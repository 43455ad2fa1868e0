/*
 * Drives two HUD buttons that open promotion windows. The button for cash promotions gets its
 * count through a callback from VtCashPromotionMgr, which shows or hides it, and while it is
 * active it refreshes the remaining time each frame. The welcome button just opens its window.
 */
#include "game/shop/promotion/PromotionButtons.h"

#include "core/time/VtUtilTime.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/shop/promotion/VtUIWindowWelcomeEventPromotion.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtCashPromotionBtnCtrl, Component, FIELD(m_Button), FIELD(m_CountBadge), FIELD(m_Caption), FIELD(m_CountLabel),
         FIELD(m_RemainTime))
HANDLERS(VtCashPromotionBtnCtrl, HANDLER(OnClick_FirstBuyPromotion))
DESCRIBE_EMPTY(VtWelcomeEventPromotionBtnCtrl, Component)
HANDLERS(VtWelcomeEventPromotionBtnCtrl, HANDLER(OnClick_WelcomePromotion))

// Registers the callback each time, because a new login creates a new VtCashPromotionMgr.
void VtCashPromotionBtnCtrl::OnEnabled() {
    // The flag and the node are reset together before the callback is registered. Registering
    // reports the current count at once, so with at least one promotion the button appears
    // straight away, through the tween.
    m_isActivated = false;
    VtUtil::SetActive(m_Button.Get(), false);
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get())
        promotions->SetUpdatePromotionCallback({this, &VtCashPromotionBtnCtrl::SetPromotionCount});
}

void VtCashPromotionBtnCtrl::SetPromotionCount(int32_t count) {
    VtUtil::SetLabelText(m_CountLabel.Get(), std::to_string(count));
    // A single promotion needs no number, so the badge appears from two on.
    VtUtil::SetActive(m_CountBadge.Get(), count > 1);
    SetActiveButton(count > 0);
}

void VtCashPromotionBtnCtrl::SetActiveButton(bool isActivated) {
    // The tween plays only when the state changes. A new count, say from 3 to 2, must not replay
    // it.
    if (std::exchange(m_isActivated, isActivated) != isActivated)
        VtUtil::SetActiveWithTweenPlayer(m_Button.Get(), isActivated);
}

void VtCashPromotionBtnCtrl::OnFrame() {
    if (!m_isActivated || !VtCashPromotionMgr::IsInstancing()) return;
    VtCashPromotionMgr& promotions = *VtCashPromotionMgr::Get();
    // Comes before the texts are set, because it drops promotions that are over and picks a new
    // nearest end date. It also calls SetPromotionCount, which can hide the button.
    if (promotions.HasEnded()) promotions.RefreshPromotionList();
    VtUtil::SetLabelText(m_RemainTime.Get(),
                         promotions.hasExpireDate() ? VtUtil::GetRemainTime(promotions.minExpireDate()) : "");
    VtUtil::SetActive(m_Caption.Get(), !promotions.hasExpireDate());
}

void VtCashPromotionBtnCtrl::OnClick_FirstBuyPromotion() {
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get()) promotions->ShowWindowCashPromotionList();
}

void VtWelcomeEventPromotionBtnCtrl::OnClick_WelcomePromotion() {
    VtUIWindowWelcomeEventPromotion::OpenWelcomePromotion();
}
