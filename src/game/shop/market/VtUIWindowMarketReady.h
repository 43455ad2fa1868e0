// Puts an item up for sale: the player picks the count and the unit price, and may look at others' offers first.
#pragma once

#include "game/player/ObservableWithSetter.h"
#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class CDInventoryItem;
class Label;
class Slider;
class Toggle;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;

class CDMarketReady final : public Context, public SharedContext<CDMarketReady> {
    CLASS_TYPE(CDMarketReady)

public:
    void SetCountInfo(int32_t Count, int32_t MaxCount);
    void SetPriceInfo(int32_t CurrentPrice, int32_t MinPrice, int32_t MaxPrice);
    // Recomputes RewardValue, once there is an item.
    void UpdatePriceInfo();

    std::shared_ptr<CDInventoryItem> CurrentInventoryItem;
    int32_t PriceChangeUnit = 1;  // the step of the price buttons
    int32_t PriceMinValue = 0, PriceMaxValue = 0;
    OBSERVABLE(int32_t, CountValue, 0)
    OBSERVABLE(int32_t, CountMaxValue, 0)
    OBSERVABLE(int32_t, PriceValue, 0)
    OBSERVABLE(int64_t, RewardValue, 0)  // before the commission
    OBSERVABLE(bool, IsEnableAddCountButton, false)
    OBSERVABLE(bool, IsEnableMinusCountButton, false)
    OBSERVABLE(bool, IsEnableAddPriceButton, false)
    OBSERVABLE(bool, IsEnableMinusPriceButton, false)
    OBSERVABLE(Text, HaveItemCount, "")
    OBSERVABLE(Text, RecentSalePriceText, "-")
    OBSERVABLE_WITH_SETTER(int32_t, RecentSalePrice, 0)  // 0 while unknown
    OBSERVABLE(bool, IsMarketSearchItem, false)          // false once it is known that nobody else offers it
};

class VtUIWindowMarketReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketReady)

public:
    void ShowMarketReadyWindow(std::shared_ptr<CDInventoryItem> entry);
    void RequestRecentMarketSaleSummary();
    void UpdateUIByItemChange();

    void OnAwakeUI() override;
    void OnHideBefore() override;

    // What the sliders' positions stand for.
    int32_t GetCurrentMarketCount() const;
    int32_t GetCurrentMarketPrice() const;
    void OnChange_CountValue() { SetCount(GetCurrentMarketCount()); }
    void OnChange_PriceValue() { SetPrice(GetCurrentMarketPrice()); }
    void OnButton_AddCountValue();
    void OnButton_MinusCountValue();
    void OnButton_AddPriceValue();
    void OnButton_MinusPriceValue();
    void OnButton_PriceChangeUnit_One() { SetPriceChangeUnit(1, m_1UnitToggledObject); }
    void OnButton_PriceChangeUnit_Ten() { SetPriceChangeUnit(10, m_10UnitToggledObject); }
    void OnButton_PriceChangeUnit_Hundred() { SetPriceChangeUnit(100, m_100UnitToggledObject); }
    void OnButton_PriceChangeUnit_Thousand() { SetPriceChangeUnit(1000, m_1000UnitToggledObject); }
    void OnButton_PriceChangeUnit_TenThousand() { SetPriceChangeUnit(10000, m_10000UnitToggledObject); }
    void OnButton_SetRecentPrice();
    void OnButton_MarketSearch();
    void OnButton_ShowItemInfo();
    void OnButton_Market_Signup();

    bool IsMoveMarketSearch = false;  // the list of offers was opened from here, and returns here

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ItemObjectHandler;
    Ref<Label> m_ItemCountLabel, m_CommisionRateMessageLabel;
    Ref<Slider> m_CountSlider, m_PriceSlider;
    Ref<Toggle> m_1UnitToggledObject, m_10UnitToggledObject, m_100UnitToggledObject, m_1000UnitToggledObject,
        m_10000UnitToggledObject;
    Ref<Node> m_CurrentSalePriceWidget;  // says that the price is the one that the player asked last

private:
    void SetItemInfo(const std::shared_ptr<CDInventoryItem>& entry);
    void SetCountSlider(int32_t owned);
    void SetPriceSlider(int32_t currentSalePrice);
    // Both keep to the range, and move the slider.
    void SetCount(int64_t count);
    void SetPrice(int64_t price);
    void SetPriceChangeUnit(int32_t unit, const Ref<Toggle>& toggle);
    void SetActiveCurrentSalePriceWidget(bool active);
    int32_t CheckSalesCount();

    int32_t CurrentItemId = 0;
};
