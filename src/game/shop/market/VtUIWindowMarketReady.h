// Puts an item up for sale: the player picks the count and the unit price, and may look at others' offers first.
#pragma once

#include "game/player/ObservableWithSetter.h"
#include "game/player/SharedContext.h"
#include "game/shop/market/VtUIWindowOffer.h"

class CDInventoryItem;

class CDMarketReady final : public CDOffer, public SharedContext<CDMarketReady> {
    CLASS_TYPE(CDMarketReady)

public:
    void UpdatePriceInfo() override;

    std::shared_ptr<CDInventoryItem> CurrentInventoryItem;
    OBSERVABLE(Text, RecentSalePriceText, "-")
    OBSERVABLE_WITH_SETTER(int32_t, RecentSalePrice, 0)  // 0 while unknown
    OBSERVABLE(bool, IsMarketSearchItem, false)          // false if a search found no offers of other players
};

class VtUIWindowMarketReady final : public VtUIWindowOffer {
    CLASS_TYPE(VtUIWindowMarketReady)

public:
    void ShowMarketReadyWindow(std::shared_ptr<CDInventoryItem> entry);
    void Choose(int32_t count, int32_t price);
    void RequestRecentMarketSaleSummary();
    // Shows the item's usual price. Also enters this price into the form, unless the player has already chosen a price
    // here or for an earlier sale of the item.
    void ShowRecentSalePrice(int32_t price);
    void UpdateUIByItemChange();

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideBefore() override;

    void OnButton_SetRecentPrice();
    void OnButton_MarketSearch();
    void OnButton_ShowItemInfo();
    void OnButton_Market_Signup();

    bool IsMoveMarketSearch = false;  // VtUIWindowMarketSearch was opened from here

    // Set by the layout.
    Ref<Label> m_CommisionRateMessageLabel;
    Ref<Node> m_CurrentSalePriceWidget;  // says that the player chose this price last time

protected:
    CDOffer* GetOffer() const override { return CDMarketReady::Get().get(); }
    void OnPriceChanged() override;

private:
    void SetItemInfo(const std::shared_ptr<CDInventoryItem>& entry);
    void SetCountSlider(int32_t owned);
    void SetPriceSlider(int32_t currentSalePrice);
    void SetActiveCurrentSalePriceWidget(bool active);
    int32_t CheckSalesCount();

    int32_t CurrentItemId = 0;
    bool isPriceOpen = false;  // the player has never chosen a price for this item, so ShowRecentSalePrice sets one
};
