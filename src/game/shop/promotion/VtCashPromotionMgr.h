// Keeps the current promotions, pops up the pending ones after a login or a new level, and buys their items.
#pragma once

#include "core/state/Singleton.h"
#include "game/shop/promotion/VtCashPromotionData.h"

struct RES_CASHPROMOTION_LOGIN;
struct RES_CASHPROMOTION_LVUP;

class VtCashPromotionMgr final : public VtSingleton<VtCashPromotionMgr> {
    CLASS_TYPE(VtCashPromotionMgr)

public:
    // Replaces all promotions. Each promotion of the type Login may pop up, with its own probability, which the server
    // sets. A promotion that only opens a link doesn't pop up.
    void SetLogin_Nimbo(const List<UserPopupPromotion>& promotions);
    // Adds promotions after a level-up or a tutorial. All of them pop up.
    void SetPromotion_Nimbo(const List<UserPopupPromotion>& promotions) { SetByNimbo(promotions, false); }
    void SetLogin_Client(const RES_CASHPROMOTION_LOGIN& res);
    void SetLvUp_Client(const RES_CASHPROMOTION_LVUP&) {}
    // Drops the promotions that have ended or are sold out.
    void RefreshPromotionList();

    // The callback gets the number of promotions immediately, and again after every change.
    void SetUpdatePromotionCallback(Callback<int32_t> callback);
    int32_t promotionCount() const { return int32_t(m_PromotionList.size()); }
    // Whether any promotion will end, and the date on which the next one ends.
    bool hasExpireDate() const { return nearestToEnd && !nearestToEnd->IsExpired(); }
    Date minExpireDate() const;
    // Whether a promotion has ended since the list was last refreshed.
    bool HasEnded() const { return nearestToEnd && nearestToEnd->IsExpired(); }
    // Returns the promotions for the list window, filled up with nulls to at least three rows.
    std::vector<CashPromotionPtr> GetLayoutScrollList() const;

    // Pops up the pending promotions one by one. Runs as a task of the request queue.
    Routine _ShowCashPromotion();
    void ShowWindowCashPromotion(CashPromotionPtr promotion);
    void ShowWindowCashPromotionList();

    // Buys the promotion's item, or tells the player why not. A price in gems has to be confirmed first.
    void PurchasePromotion(CashPromotionPtr promotion);
    // Shows what was bought, and updates the buy count. onConfirmed runs when the player closes the notice.
    void OnPurhcaseSuccess(Callback<> onConfirmed);
    void SetPurhcaseCashPromotion(int32_t promotionid);

private:
    void SetByNimbo(const List<UserPopupPromotion>& promotions, bool bLogin);
    void Add(const CashPromotionPtr& promotion, bool popsUp);
    void Clear();
    void OnListChanged();
    void CalculateMinExpireDate();
    Routine ShowPending(std::shared_ptr<CashPromotionPtr> order);
    void SendPurchase();

    // All promotions, and the promotions that still have to pop up. Both lists are in display order.
    std::vector<CashPromotionPtr> m_PromotionList, m_ShowList;
    CashPromotionPtr nearestToEnd, m_PurhcaseData;
    Callback<int32_t> m_OnUpdatePromotionCount;
    RoutineHandle showing;  // shows the promotion that the player has chosen
    // While _ShowCashPromotion runs, the request queue waits for it. So SendPurchase puts the promotion here instead of
    // queuing a request, and AttendPopup buys it.
    std::weak_ptr<CashPromotionPtr> orderInQueue;
};
