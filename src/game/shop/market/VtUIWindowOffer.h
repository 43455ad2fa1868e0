// The base class of two windows: in one, the player sells an item at the market, and in the other, the player requests
// an item from other players. In both windows, the player chooses a count and a unit price.
#pragma once

#include "engine/bind/Context.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Slider;
class Toggle;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;

class CDOffer : public Context {
    CLASS_TYPE(CDOffer)

public:
    void SetCountInfo(int32_t Count, int32_t MaxCount);
    void SetPriceInfo(int32_t CurrentPrice, int32_t MinPrice, int32_t MaxPrice);
    // Recomputes the values that depend on the count and the price, such as RewardValue.
    virtual void UpdatePriceInfo() {}

    int32_t PriceChangeUnit = 1;  // the step of the price buttons
    int32_t PriceMinValue = 0, PriceMaxValue = 0;
    OBSERVABLE(int32_t, CountValue, 0)
    OBSERVABLE(int32_t, CountMaxValue, 0)
    OBSERVABLE(int32_t, PriceValue, 0)
    OBSERVABLE(int64_t, RewardValue, 0)  // the count times the price
    OBSERVABLE(bool, IsEnableAddCountButton, false)
    OBSERVABLE(bool, IsEnableMinusCountButton, false)
    OBSERVABLE(bool, IsEnableAddPriceButton, false)
    OBSERVABLE(bool, IsEnableMinusPriceButton, false)
    OBSERVABLE(Text, HaveItemCount, "")
};

class VtUIWindowOffer : public VtUIWindow {
    CLASS_TYPE(VtUIWindowOffer)

public:
    void OnChange_CountValue();
    void OnChange_PriceValue();
    void OnButton_AddCountValue();
    void OnButton_MinusCountValue();
    void OnButton_AddPriceValue();
    void OnButton_MinusPriceValue();
    void OnButton_PriceChangeUnit_One() { SetPriceChangeUnit(1); }
    void OnButton_PriceChangeUnit_Ten() { SetPriceChangeUnit(10); }
    void OnButton_PriceChangeUnit_Hundred() { SetPriceChangeUnit(100); }
    void OnButton_PriceChangeUnit_Thousand() { SetPriceChangeUnit(1000); }
    void OnButton_PriceChangeUnit_TenThousand() { SetPriceChangeUnit(10000); }

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ItemObjectHandler;
    Ref<Label> m_ItemCountLabel;
    Ref<Slider> m_CountSlider, m_PriceSlider;
    Ref<Toggle> m_1UnitToggledObject, m_10UnitToggledObject, m_100UnitToggledObject, m_1000UnitToggledObject,
        m_10000UnitToggledObject;

protected:
    // These functions clamp the value to the allowed range, and also move the slider.
    void SetCount(int64_t count);
    void SetPrice(int64_t price);

    virtual CDOffer* GetOffer() const { return nullptr; }
    virtual void OnCountChanged() {}
    virtual void OnPriceChanged() {}

private:
    using Units = std::array<std::pair<Toggle*, int32_t>, 5>;
    Units GetUnits() const;
    void SetPriceChangeUnit(int32_t unit);
    // Disables the price steps that are larger than the whole price range.
    void FitUnits();
};
