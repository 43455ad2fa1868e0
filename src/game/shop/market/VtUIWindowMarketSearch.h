// Lists other players' offers of one item. This window and VtUIWindowMarketReady can open each other. When the player
// closes one of these windows, the previous one appears again.
#pragma once

#include "game/player/SharedContext.h"
#include "game/shop/market/VtUILayoutMarketSlots.h"
#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;
struct RES_MARKET_PRODUCT_DETAIL;

class CDMarketSearch final : public Context, public SharedContext<CDMarketSearch> {
    CLASS_TYPE(CDMarketSearch)

public:
    CDMarketSearch();
    void InitMinSearchCount(int32_t minSearchCount) { CurrentMinSearchCount = ModifiedMinSearchCount = minSearchCount; }
    void ApplyMinSearchCount() { CurrentMinSearchCount = ModifiedMinSearchCount; }

    OBSERVABLE(bool, IsShowSearchMessageWidget, false)
    OBSERVABLE(Text, SearchMessage, "")
    OBSERVABLE(Text, HaveItemCount, "")
    OBSERVABLE(bool, IsRegistrationItem, false)
    // The search leaves out offers of fewer than CurrentMinSearchCount items. If the player chooses another minimum,
    // ModifiedMinSearchCount holds it until the next refresh.
    int32_t CurrentMinSearchCount = 1, ModifiedMinSearchCount = 1;
};

// A component on each of the toggles that choose the minimum count. Offers of fewer items aren't listed.
class VtUIMarketSearchCountHandler final : public Component {
    CLASS_TYPE(VtUIMarketSearchCountHandler)

public:
    void OnChange_Toggle();

    int32_t minSearchCount = 1;
};

class VtUIWindowMarketSearch final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketSearch)

public:
    using Offers = std::vector<std::shared_ptr<VtUILayoutMarketSearchSlot::MarketSlotData>>;
    using Profiles = Dict<Text, UserBriefProfile>;

    // Leaves out offers that the player can't buy, such as the player's own offers and those of blocked players.
    static Offers GetOffers(const List<UserMarketSale>& sales, const Profiles& profiles);
    // Opens the window if the item has any offers. If isRefresh is true, updates the open window instead.
    void ShowSearchProductWindow(int32_t itemId, const List<UserMarketSale>& sales, const Profiles& profiles,
                                 bool isRefresh);
    void ShowSearchProductWindow(const RES_MARKET_PRODUCT_DETAIL& res);
    void AddPage(const ListPage& page, const List<UserMarketSale>& sales, const Profiles& profiles);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    void SetMinSearchCount(int32_t count);
    void OnButton_RefreshSearch();
    void OnButton_ShowItemInfo();
    void OnButton_Registration();
    bool Return_MarketReadyWindow();

    // These two remove an offer that has been bought.
    void UpdateByNimboPurchase(const std::string& saleId) { RemoveOffer(saleId); }
    void UpdateByPurchase(int64_t uniqueKey) { RemoveOffer(std::to_string(uniqueKey)); }
    void UpdateUIByItemChange();
    // Removes the offers of somebody whom the player has blocked.
    void RemoveSeller(const Text& playerId);

    bool IsMoveMarketReady = false;  // VtUIWindowMarketReady was opened from here
    int32_t CurrentSearchCount = 0;  // the number of offers that the search result showed

    // Set by the layout.
    Ref<VtUILayoutScrollView> MarketSearchLayoutScrollView;
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ObjectHandler;

private:
    // `received` is the number of sales that the server has sent, including those that aren't listed.
    void SetMarketSearchList(int32_t itemId, const Offers& found, size_t received);
    void ShowOffers();
    void RemoveOffer(const std::string& id);
    void SetMinSearchCountToggle();
    void CheckSalesCount();
    // Opens the window for selling the item. Returns false if the player can't sell the item. If the player was in that
    // window before, set isSellItem to keep the last tab and the chosen piece of clothing.
    bool MoveMarketReadyWindow(bool isSellItem);

    int32_t ItemId = 0;
    PagedList offers;
    bool isFiltered = false;
};
