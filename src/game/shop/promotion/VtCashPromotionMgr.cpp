/*
 * Keeps the player's popup promotions, shows them one after another and handles their purchase.
 * m_PromotionList holds the offers for the list window and the HUD button, and m_ShowList holds
 * those still waiting to pop up; both share the same objects. A login fills them anew, and
 * OnListChanged then updates the nearest end date and reports the count. ShowPending empties
 * m_ShowList popup by popup. A purchase runs from PurchasePromotion through the payment dialog to
 * SendPurchase, which either hands it to the waiting routine or requests it directly.
 */
#include "game/shop/promotion/VtCashPromotionMgr.h"

#include "core/state/VtGameReset.h"
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/Random.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/promotion/VtUIWindowCashPromotion.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localitems.h"
#include "generated/net/shop.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtCashPromotionMgr, Component)

namespace {

constexpr size_t LeastRows = 3;

// Destroys the manager together with its lists when the player's data is reset, so that nothing
// carries over to the next login.
const VtGameReset reset(VtGameReset::Player, [] {
    if (VtCashPromotionMgr::IsInstancing()) VtCashPromotionMgr::Get()->GetNode().DestroyNow();
});

bool DrawsLoginPopup(const VtCashPromotionData& promotion, int32_t percent) {
    // The type is checked first, so other kinds of promotion don't pop up at login, whatever their
    // rate. A rate of 0 never pops up.
    return promotion.m_type == eCashPromotionShowType::Login && Random::Range(0, 100) < percent;
}

// With onlyIfShown, returns null for a hidden window.
template <class Window = VtUIWindow>
Window* FindWindow(eVtWindowType type, bool onlyIfShown = false) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    return windows && (!onlyIfShown || windows->IsShowWindow(type)) ? windows->GetWindow<Window>(type) : nullptr;
}

bool IsOnScreen(const VtUIWindow* window) {
    // A window that is still playing its hide animation counts as on screen. Otherwise the next
    // popup would open in the middle of it.
    return window && (window->IsShowState() || window->CurUIState() == VtUIWindow::UIState::HideAction);
}

Routine Buy(const VtCashPromotionData& promotion) {
    return VtRequest::_Item_Buying({.place = Goods_BuyPlaceType::CashPromotion,
                                    .itemId = promotion.m_Itemid,
                                    .itemValue = 1,
                                    .promotionId = promotion.m_PromotionId});
}

// Waits until the player closes the popup. In the meantime, sends the purchases that the player orders.
Routine AttendPopup(Ref<VtUIWindowCashPromotion> popup, std::shared_ptr<CashPromotionPtr> order) {
    // The reference is read again each frame, so the wait also ends if the window is destroyed.
    while (IsOnScreen(popup.Get())) {
        co_await NextFrame();
        // `order` is null if the popup was opened outside the request queue. A filled slot is
        // emptied once the purchase is done, or the next frame would buy again.
        if (!order || !*order) continue;
        co_await Buy(**order);
        *order = nullptr;
    }
}

}  // namespace

void VtCashPromotionMgr::SetLogin_Nimbo(const List<UserPopupPromotion>& promotions) {
    Clear();
    SetByNimbo(promotions, true);
}

void VtCashPromotionMgr::SetByNimbo(const List<UserPopupPromotion>& promotions, bool bLogin) {
    for (const UserPopupPromotion& record : promotions) {
        const auto promotion = std::make_shared<VtCashPromotionData>(record);
        if (promotion->IsOver()) continue;
        // Outside of login, each promotion that isn't over pops up. At login, links don't, and the
        // others depend on the draw.
        Add(promotion, !bLogin || (!promotion->IsLink() && DrawsLoginPopup(*promotion, record.criteriaRate)));
    }
    OnListChanged();
}

void VtCashPromotionMgr::SetLogin_Client(const RES_CASHPROMOTION_LOGIN& res) {
    Clear();
    for (const VtDBCashPromotionInfo& record : res.m_PromotionList) {
        const auto promotion = std::make_shared<VtCashPromotionData>(record);
        Add(promotion, DrawsLoginPopup(*promotion, record.ShowRate));
    }
    OnListChanged();
}

// A promotion that is sent again replaces the earlier one.
void VtCashPromotionMgr::Add(const CashPromotionPtr& promotion, bool popsUp) {
    const auto insertInto = [&](std::vector<CashPromotionPtr>& list) {
        std::erase_if(list, [&](const auto& other) { return other->m_PromotionId == promotion->m_PromotionId; });
        // Keeps the list sorted by m_SortNum. A promotion goes behind those with an equal number:
        // a new 2 added to 1, 2, 5 lands between 2 and 5.
        list.insert(std::ranges::upper_bound(list, promotion->m_SortNum, {}, &VtCashPromotionData::m_SortNum),
                    promotion);
    };
    insertInto(m_PromotionList);
    if (popsUp) insertInto(m_ShowList);
}

// Also stops the routine `showing`, which may still be running after a reconnect.
void VtCashPromotionMgr::Clear() {
    // Leaves the nearest end date and the reported count as they were, so callers must finish with
    // OnListChanged once they have refilled the lists.
    showing.Stop();
    m_PromotionList.clear();
    m_ShowList.clear();
}

void VtCashPromotionMgr::RefreshPromotionList() {
    std::erase_if(m_PromotionList, [](const CashPromotionPtr& promotion) { return promotion->IsOver(); });
    OnListChanged();
}

void VtCashPromotionMgr::OnListChanged() {
    // Comes before the callback, so a listener that asks for the end date gets the one for the new
    // list.
    CalculateMinExpireDate();
    m_OnUpdatePromotionCount(promotionCount());
}

void VtCashPromotionMgr::CalculateMinExpireDate() {
    // Stays null if no promotion has an end date.
    nearestToEnd = nullptr;
    for (const CashPromotionPtr& promotion : m_PromotionList)
        if (promotion->m_UseExpireDate && (!nearestToEnd || promotion->m_ExpireDate < nearestToEnd->m_ExpireDate))
            nearestToEnd = promotion;
}

void VtCashPromotionMgr::SetUpdatePromotionCallback(Callback<int32_t> callback) {
    m_OnUpdatePromotionCount = std::move(callback);
    // Reports the current count at once, because the lists may have been filled before the
    // listener registered. There is one callback; a new one replaces the old.
    m_OnUpdatePromotionCount(promotionCount());
}

Date VtCashPromotionMgr::minExpireDate() const {
    // Without an end date this is the current time, which is no real deadline. Check hasExpireDate
    // first.
    return nearestToEnd ? nearestToEnd->m_ExpireDate : VtNetworkState::CalculateServerUtcNow();
}

std::vector<CashPromotionPtr> VtCashPromotionMgr::GetLayoutScrollList() const {
    std::vector<CashPromotionPtr> rows = m_PromotionList;
    // Pads a copy with null entries: one promotion gives three rows, the last two null. Callers
    // must expect nulls.
    rows.resize(std::max(rows.size(), LeastRows));
    return rows;
}

Routine VtCashPromotionMgr::_ShowCashPromotion() {
    const auto order = std::make_shared<CashPromotionPtr>();
    // SendPurchase reaches the slot through this weak reference. Once the routine has ended and
    // released the slot, lock returns null and purchases go out as ordinary requests.
    orderInQueue = order;
    // The manager can be destroyed while the routine is suspended, so `self` is tested after each
    // wait before a member is touched.
    const Ref<VtCashPromotionMgr> self = this;
    // The popups wait until the player has closed the result of a lucky box.
    while (self && !m_ShowList.empty() && VtUIMode::Current() == eVtUIMode::LuckyBox_Result) co_await NextFrame();
    if (self) co_await ShowPending(order);
}

Routine VtCashPromotionMgr::ShowPending(std::shared_ptr<CashPromotionPtr> order) {
    const Ref<VtCashPromotionMgr> self = this;
    // Remembered so that the list window comes back only if the player is still in the same mode
    // after the popups.
    const eVtUIMode mode = VtUIMode::Current();
    const Ref<VtUIWindow> list = FindWindow(eVtWindowType::Shop_EventSale_Main, true);
    VtUIWindow::CloseWindow(list.Get());
    while (list && list->CurUIState() == VtUIWindow::UIState::HideAction) co_await NextFrame();

    Ref<VtUIWindowCashPromotion> popup;
    if (self && !m_ShowList.empty()) popup = FindWindow<VtUIWindowCashPromotion>(eVtWindowType::Popup_Event_sale);
    // A popup may still be open from an earlier call. It is served until it closes, and only then
    // does the next one use the window.
    if (IsOnScreen(popup.Get())) co_await AttendPopup(popup, order);
    while (self && popup && !m_ShowList.empty()) {
        const CashPromotionPtr next = m_ShowList.front();
        // Taken out before the waits below, during which other code may change the list. It also
        // keeps a stopped routine from showing the same promotion again.
        m_ShowList.erase(m_ShowList.begin());
        popup->ComesUnasked = order != nullptr;
        co_await popup->ShowCashPromotion(next);
        co_await AttendPopup(popup, order);
    }

    // Waits until the player has left the gem shop, unless `order` is set. With an `order`, this routine runs in the
    // request queue, where waiting would block the shop's requests.
    while (list && !order && VtUIMode::Current() == eVtUIMode::Shop_Cash) co_await NextFrame();
    if (list && VtUIMode::Current() == mode) list->ShowWindow();
    // The tooltip follows only when the popups didn't interrupt the list window.
    if (list) co_return;
    if (VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu()) menu->ShowFriendEventTooltip();
    co_await EndOfFrame();
}

void VtCashPromotionMgr::ShowWindowCashPromotion(CashPromotionPtr promotion) {
    if (!promotion) return;
    // Replaces whatever was still waiting, so just the chosen promotion is shown.
    m_ShowList = {std::move(promotion)};
    // Runs outside the request queue, hence without an `order`; purchases from this popup are
    // requested directly. The handle is kept so that Clear can stop the routine.
    showing = Start(ShowPending(nullptr));
}

void VtCashPromotionMgr::ShowWindowCashPromotionList() {
    VtUIWindow::ShowWindow(FindWindow(eVtWindowType::Shop_EventSale_Main));
}

void VtCashPromotionMgr::PurchasePromotion(CashPromotionPtr promotion) {
    // Stored before any check, because SendPurchase and OnPurhcaseSuccess work on this member.
    // Passing null forgets the last purchase.
    m_PurhcaseData = promotion;
    if (!promotion) return;
    if (promotion->IsOver()) {
        VtString::MsgBox(promotion->IsExpired() ? Ref_MessageBox::CashPromotion_Finished
                                                : Ref_MessageBox::CashPromotion_Finished_Count);
        return;
    }
    const Row<DBC_ItemData> item = promotion->GetItem();
    if (const std::optional<int32_t> price =
            item ? VtRequest::GetTotalPriceByItemBuy(0, item->ItemId, 1) : std::nullopt)
        VtUtil::ConfirmPayment(item->BuyPriceType, *price, {this, &VtCashPromotionMgr::SendPurchase});
}

void VtCashPromotionMgr::SendPurchase() {
    if (!m_PurhcaseData) return;
    // Time passes while the payment dialog is open, so the promotion may have ended since the
    // first check.
    if (m_PurhcaseData->IsOver()) return PurchasePromotion(m_PurhcaseData);  // only says that the promotion is over
    // The routine that is showing the popup occupies the request queue until the popup closes. A
    // request queued behind it would have to wait that long, so the routine sends the purchase
    // itself.
    if (const std::shared_ptr<CashPromotionPtr> order = orderInQueue.lock())
        *order = m_PurhcaseData;
    else
        VtTask::Request(Buy(*m_PurhcaseData));
}

void VtCashPromotionMgr::OnPurhcaseSuccess(Callback<> onConfirmed) {
    if (!m_PurhcaseData) return;
    if (const Row<DBC_ItemData> item = m_PurhcaseData->GetItem())
        VtString::MsgBox(
            Ref_MessageBox::CashPromotion_Buy_Success,
            [onConfirmed](VtUIMessageBox*, Type_MessageBoxResult) { onConfirmed(); }, item->GetName());
    if (m_PurhcaseData->m_UseBuyCount) {
        // The object is shared with m_PromotionList, so the refresh below sees the new count. With
        // a maximum of 1, the count goes from 0 to 1 and the promotion leaves the list.
        ++m_PurhcaseData->m_BuyCount;
        if (auto* popup = FindWindow<VtUIWindowCashPromotion>(eVtWindowType::Popup_Event_sale, true))
            popup->RefreshBuyCount();
    }
    RefreshPromotionList();
}

void VtCashPromotionMgr::SetPurhcaseCashPromotion(int32_t promotionid) {
    const auto found = std::ranges::find(m_PromotionList, promotionid, &VtCashPromotionData::m_PromotionId);
    // Only raises the count; the list and the HUD button stay as they are until the next refresh.
    // An unknown id is ignored.
    if (found != m_PromotionList.end()) ++(*found)->m_BuyCount;
}
