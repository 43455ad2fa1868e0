/*
 * Keeps a count and a unit price within their limits while the player changes them. The sliders
 * and the plus and minus buttons end in SetCount or SetPrice, which clamp the value, store it in
 * the CDOffer, let that recompute its dependent values and then move the slider. A subclass must
 * override GetOffer, because the base class returns null and the methods here dereference the
 * result. It must also set the limits before the player can choose.
 */
#include "game/shop/market/VtUIWindowOffer.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/shop/VtUtilPrice.h"
#include "ui/widgets/SliderCount.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(CDOffer, Context, OBSERVED(CountValue), OBSERVED(CountMaxValue), OBSERVED(PriceValue), OBSERVED(RewardValue),
         OBSERVED(IsEnableAddCountButton), OBSERVED(IsEnableMinusCountButton), OBSERVED(IsEnableAddPriceButton),
         OBSERVED(IsEnableMinusPriceButton), OBSERVED(HaveItemCount))
DESCRIBE(VtUIWindowOffer, VtUIWindow, FIELD(m_BaseItemInfo), FIELD(m_ItemObjectHandler), FIELD(m_ItemCountLabel),
         FIELD(m_CountSlider), FIELD(m_PriceSlider), FIELD(m_1UnitToggledObject), FIELD(m_10UnitToggledObject),
         FIELD(m_100UnitToggledObject), FIELD(m_1000UnitToggledObject), FIELD(m_10000UnitToggledObject))
HANDLERS(VtUIWindowOffer, HANDLER(OnChange_CountValue), HANDLER(OnChange_PriceValue), HANDLER(OnButton_AddCountValue),
         HANDLER(OnButton_MinusCountValue), HANDLER(OnButton_AddPriceValue), HANDLER(OnButton_MinusPriceValue),
         HANDLER(OnButton_PriceChangeUnit_One), HANDLER(OnButton_PriceChangeUnit_Ten),
         HANDLER(OnButton_PriceChangeUnit_Hundred), HANDLER(OnButton_PriceChangeUnit_Thousand),
         HANDLER(OnButton_PriceChangeUnit_TenThousand))

void CDOffer::SetCountInfo(int32_t Count, int32_t MaxCount) {
    SetCountValue(Count);
    SetCountMaxValue(MaxCount);
    SetIsEnableAddCountButton(Count < MaxCount);
    SetIsEnableMinusCountButton(Count > 1);
}

void CDOffer::SetPriceInfo(int32_t CurrentPrice, int32_t MinPrice, int32_t MaxPrice) {
    PriceMinValue = MinPrice;
    PriceMaxValue = MaxPrice;
    SetPriceValue(CurrentPrice);
    SetIsEnableAddPriceButton(CurrentPrice < MaxPrice);
    SetIsEnableMinusPriceButton(CurrentPrice > MinPrice);
}

void VtUIWindowOffer::SetCount(int64_t count) {
    CDOffer& offer = *GetOffer();
    // A maximum of 0 counts as 1. Otherwise, std::clamp would get a lower limit above the upper
    // one, which is undefined behavior.
    const int32_t most = std::max(offer.CountMaxValue(), 1);
    offer.SetCountInfo(int32_t(std::clamp<int64_t>(count, 1, most)), most);
    offer.UpdatePriceInfo();
    MoveSlider(m_CountSlider.Get(), offer.CountValue(), 1, most);
    OnCountChanged();
}

void VtUIWindowOffer::SetPrice(int64_t price) {
    CDOffer& offer = *GetOffer();
    const int32_t least = offer.PriceMinValue, most = offer.PriceMaxValue, before = offer.PriceValue();
    // PriceMinValue mustn't exceed PriceMaxValue, as std::clamp requires. With limits of 100 and
    // 150, a price of 105 minus a step of 10 gives 95 and ends at 100.
    offer.SetPriceInfo(int32_t(std::clamp<int64_t>(price, least, most)), least, most);
    offer.UpdatePriceInfo();
    if (m_PriceSlider) {
        // One step for each whole price, both ends included: 100 to 150 gives 51.
        m_PriceSlider->numberOfSteps = most - least + 1;
        // If both limits are equal, there is no range in which to place the price, so the slider
        // goes to 1.
        m_PriceSlider->Set(least == most ? 1 : VtUtil::GetPriceSliderValueByPrice(offer.PriceValue(), least, most),
                           false);
    }
    FitUnits();
    // OnPriceChanged runs only if the clamped price differs from the old one, while SetCount calls
    // OnCountChanged each time.
    if (offer.PriceValue() != before) OnPriceChanged();
}

VtUIWindowOffer::Units VtUIWindowOffer::GetUnits() const {
    return {{{m_1UnitToggledObject.Get(), 1},
             {m_10UnitToggledObject.Get(), 10},
             {m_100UnitToggledObject.Get(), 100},
             {m_1000UnitToggledObject.Get(), 1000},
             {m_10000UnitToggledObject.Get(), 10000}}};
}

// Switches one toggle on and the others off. While the window is hidden, the others wouldn't go off by themselves.
void VtUIWindowOffer::SetPriceChangeUnit(int32_t unit) {
    GetOffer()->PriceChangeUnit = unit;
    for (const auto& [toggle, value] : GetUnits()) VtUtil::SetToggle(toggle, value == unit);
}

void VtUIWindowOffer::FitUnits() {
    const CDOffer& offer = *GetOffer();
    // With prices from 100 to 150, the range is 50, so the steps 1 and 10 stay enabled and the
    // larger ones are disabled. The minimum of 1 keeps the smallest step enabled if both limits
    // are equal.
    const int32_t largest = std::max(offer.PriceMaxValue - offer.PriceMinValue, 1);
    for (const auto& [toggle, unit] : GetUnits()) {
        if (!toggle) continue;
        VtUtil::SetEnable(toggle->Get<Button>(), unit <= largest);
        if (Collider* touchArea = toggle->Get<Collider>()) touchArea->SetEnabled(unit <= largest);
    }
    // New limits can make the chosen step too large. A step of 1 stays enabled for any range.
    if (offer.PriceChangeUnit > largest) SetPriceChangeUnit(1);
}

void VtUIWindowOffer::OnChange_CountValue() { SetCount(ReadSlider(m_CountSlider.Get())); }

void VtUIWindowOffer::OnChange_PriceValue() { SetPrice(ReadSlider(m_PriceSlider.Get(), GetOffer()->PriceMinValue)); }

// The sum is computed in 64 bits, so it can't overflow before SetCount clamps it.
void VtUIWindowOffer::OnButton_AddCountValue() { SetCount(int64_t(GetOffer()->CountValue()) + 1); }

void VtUIWindowOffer::OnButton_MinusCountValue() { SetCount(int64_t(GetOffer()->CountValue()) - 1); }

void VtUIWindowOffer::OnButton_AddPriceValue() {
    SetPrice(int64_t(GetOffer()->PriceValue()) + GetOffer()->PriceChangeUnit);
}

void VtUIWindowOffer::OnButton_MinusPriceValue() {
    SetPrice(int64_t(GetOffer()->PriceValue()) - GetOffer()->PriceChangeUnit);
}
