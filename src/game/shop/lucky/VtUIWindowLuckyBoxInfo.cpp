/*
 * Runs the window of a single lucky box, with its prizes, its terms and its buy buttons, and the
 * popups for chances and tickets. The windows share the context CDLuckyBoxInfo, which UpdateTerms
 * fills from the box, so the popups show what this window last wrote there. Each window keeps its
 * own pointer to the box. The buy buttons do no checks of their own on price or stock but hand the
 * box to VtLuckyBoxMgr::BuyLuckyBox.
 */
#include "game/shop/lucky/VtUIWindowLuckyBoxInfo.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/shop/lucky/CDLuckyBoxInfo.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtRequestLuckyBox.h"
#include "game/shop/lucky/VtUILayoutLuckyBoxItemSlot.h"
#include "game/shop/lucky/VtUIWindowLuckyBox.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxMPointInfo.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowLuckyBoxInfo, VtUIWindow, FIELD(ShopItemLayout))
HANDLERS(VtUIWindowLuckyBoxInfo, HANDLER(OnButton_Buy_1), HANDLER(OnButton_Buy_10), HANDLER(OnButton_Buy_Free),
         HANDLER(OnButton_Buy_Ticket), HANDLER(OnButton_LBRateInfo), HANDLER(OnButton_UseMPoint))
DESCRIBE(VtUIWindowLuckyBoxRate, VtUIWindow, FIELD(ShopItemLayout))
DESCRIBE_EMPTY(VtUIWindowLuckyBoxTicket, VtUIWindow)
HANDLERS(VtUIWindowLuckyBoxTicket, HANDLER(OnButton_Buy_1), HANDLER(OnButton_Buy_10))

void VtUIWindowLuckyBoxInfo::ShowLuckyBoxIfno(LuckyBoxPtr box) {
    m_lbData = std::move(box);
    if (!m_lbData) return;
    // Registers the icons before the window opens. OnHideAfter is the counterpart that releases
    // them.
    VtLuckyBoxMgr::Get()->RegisterUsingIconAtlas(*m_lbData);
    ShowWindow();
}

void VtUIWindowLuckyBoxInfo::OnShowBefore() {
    SetContext(CDLuckyBoxInfo::Get());
    UpdateTerms();
}

void VtUIWindowLuckyBoxInfo::OnShowAfter() {
    ShopItemLayout->ClearLayout();
    // The list stays empty until this request has run, since the request fills it through
    // UpdateLayoutScroll.
    if (m_lbData) VtTask::Request(VtRequest::_Daily_LuckyBoxRewardCount(m_lbData->LBId()), VtTask::ALLOW_SAME_NAME);
    if (VtUIWindowLuckyBox* list = VtUIMode::WindowLuckyBoxMain().IfShown()) list->UpdateLayoutTagInfo();
}

void VtUIWindowLuckyBoxInfo::OnUpdateUI() {
    // Runs often, but touches the context only when the number of seconds has changed.
    if (countdown && m_lbData && m_lbData->CountdownSeconds() != countdown) SetRemainTime();
}

// Unloads the icons of the prizes. After a prize draw, they stay loaded, because this window reopens after the result.
void VtUIWindowLuckyBoxInfo::OnHideAfter() {
    if (VtLuckyBoxMgr::IsInstancing() && !VtLuckyBoxMgr::IsShowLBResult)
        VtLuckyBoxMgr::Get()->UnRegisterUsingIconAtlas();
    ShopItemLayout->ClearLayout();
}

void VtUIWindowLuckyBoxInfo::UpdateTerms() {
    if (!m_lbData) return;
    CDLuckyBoxInfo::Get()->UpdateLuckyBoxInfo(*m_lbData);
    // The countdown changes by itself while the window is open, so it has its own function, which
    // OnUpdateUI can call without reloading the other terms.
    SetRemainTime();
}

void VtUIWindowLuckyBoxInfo::SetRemainTime() {
    CDLuckyBoxInfo& info = *CDLuckyBoxInfo::Get();
    // Stores the new seconds and remembers whether a countdown was shown before. Needs a box in
    // m_lbData, which both callers check.
    const bool wasCounting = std::exchange(countdown, m_lbData->CountdownSeconds()).has_value();
    if (countdown) info.SetFreeLBRemainTime(m_lbData->freeRemainDateString());
    info.SetFreeLBAvailable(m_lbData->IsAvailableFree());
    info.SetShowFreeLBRemainTime(countdown.has_value());
    // Sends the update event only if the countdown has started or ended. Going from 5 to 4 seconds
    // just changes the text, while going from 1 second to none sends it.
    if (wasCounting != countdown.has_value()) EventExecuteUpdateInfo();
}

void VtUIWindowLuckyBoxInfo::UpdateLayoutScroll() {
    VtUILayoutLuckyBoxItemSlot::ShowGoods(ShopItemLayout.Get(), m_lbData);
}

// The second argument asks for ten draws, and the third for paying with tickets.
void VtUIWindowLuckyBoxInfo::OnButton_Buy_1() { VtLuckyBoxMgr::Get()->BuyLuckyBox(m_lbData, false, false); }

void VtUIWindowLuckyBoxInfo::OnButton_Buy_10() { VtLuckyBoxMgr::Get()->BuyLuckyBox(m_lbData, true, false); }

void VtUIWindowLuckyBoxInfo::OnButton_Buy_Ticket() {
    // Refreshes the context first, because the decision below reads the ticket figures from it and
    // not from the box.
    UpdateTerms();
    const CDLuckyBoxInfo& info = *CDLuckyBoxInfo::Get();
    // The popup asks how many draws to buy, which is pointless if tickets allow one at most. In
    // that case this works like the button for a single draw.
    if (!info.HasTicket() || info.TicketLBMaxCount() <= 1) return OnButton_Buy_1();
    if (VtUIWindowLuckyBoxTicket* popup = VtUIMode::WindowLuckyboxTicket()) popup->ShowLuckyBoxTicket(m_lbData);
}

void VtUIWindowLuckyBoxInfo::OnButton_LBRateInfo() {
    if (auto* popup = VtUIWindowOf<VtUIWindowLuckyBoxRate>(eVtWindowType::LuckyBox_Popup_Rate).Get())
        popup->ShowLuckyBoxRate(m_lbData);
}

void VtUIWindowLuckyBoxInfo::OnButton_UseMPoint() {
    if (VtUIWindowLuckyBoxMPointInfo* window = VtUIMode::WindowLuckyBoxMPointInfo()) window->ShowMPointInfo(m_lbData);
}

void VtUIWindowLuckyBoxRate::ShowLuckyBoxRate(LuckyBoxPtr box) {
    m_lbData = std::move(box);
    // Reuses the context as VtUIWindowLuckyBoxInfo has filled it. This popup doesn't update it.
    SetContext(CDLuckyBoxInfo::Get());
    if (m_lbData) ShowWindow();
}

void VtUIWindowLuckyBoxRate::UpdateLayoutScroll() {
    VtUILayoutLuckyBoxItemSlot::ShowGoods(ShopItemLayout.Get(), m_lbData);
}

void VtUIWindowLuckyBoxRate::OnHideAfter() { ShopItemLayout->ClearLayout(); }

void VtUIWindowLuckyBoxTicket::ShowLuckyBoxTicket(LuckyBoxPtr box) {
    m_lbData = std::move(box);
    SetContext(CDLuckyBoxInfo::Get());
    ShowWindow();
}

// Unlike the buttons of the same names in VtUIWindowLuckyBoxInfo, these ask for payment with
// tickets.
void VtUIWindowLuckyBoxTicket::OnButton_Buy_1() { VtLuckyBoxMgr::Get()->BuyLuckyBox(m_lbData, false, true); }

void VtUIWindowLuckyBoxTicket::OnButton_Buy_10() { VtLuckyBoxMgr::Get()->BuyLuckyBox(m_lbData, true, true); }
