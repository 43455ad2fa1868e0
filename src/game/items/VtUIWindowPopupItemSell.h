// Asks the player how many pieces of an item to sell, and shows the total price. The sell button calls a callback,
// which reads the count from CDPopupItemSell. Without a callback, the button calls VtUIWindowItemInfo::SellSubject.
#pragma once

#include "data/store/Row.h"
#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class Label;
class RewardFlight;
class Slider;
class Sprite;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
struct DBC_ItemData;
struct DBC_ReformItemData;

// The things that can be sold in edit mode. SELL_TEMP is an object that is still being placed.
enum class SELL_TYPE : int32_t { SELL_INVEN = 0, SELL_ROOM = 1, SELL_TEMP = 2, SELL_SKIN = 3 };

class CDPopupItemSell final : public Context, public SharedContext<CDPopupItemSell> {
    CLASS_TYPE(CDPopupItemSell)

public:
    void SetItemSellWindow(int32_t maxCount, int32_t unitPrice);
    void UpdatePrice(int32_t count);

    OBSERVABLE(int32_t, ItemCount, 1)
    OBSERVABLE(int32_t, ItemMaxCount, 1)
    OBSERVABLE(int64_t, PriceValue, 0)
    OBSERVABLE(bool, IsEnableAddCountButton, false)
    OBSERVABLE(bool, IsEnableMinusCountButton, false)
    int32_t ItemPrice = 0;
};

class VtUIWindowPopupItemSell final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupItemSell)

public:
    using _OnButtonSell = Callback<>;
    using _OnButtonSellByKey = Callback<int64_t>;
    using _OnButtonSellByType = Callback<SELL_TYPE>;

    // Open the popup, but not for an unknown item or currency. The callback `onSell` must close the popup.
    void ShowItemSellWindow(int32_t itemId, int32_t count) { ShowItemSellWindow(_OnButtonSell(), itemId, count); }
    void ShowItemSellWindow(_OnButtonSell onSell, int32_t itemId, int32_t count);
    void ShowItemSellWindow(_OnButtonSellByKey onSell, int64_t itemKey, int32_t itemId, int32_t count);
    void ShowItemSellWindow(_OnButtonSellByType onSell, SELL_TYPE sellType, int32_t itemId, int32_t count);
    // Lets the proceeds of a sale fly from the price to the HUD.
    void DisplayResultObj(RewardFlight proceeds) const;

    void OnShowAfter() override;
    void OnHideBefore() override;

    void OnCharge_ItemCount();
    void OnButton_AddCountValue() { StepCount(1); }
    void OnButton_MinusCountValue() { StepCount(-1); }
    void OnButton_ItemSell();
    int32_t GetCurrentSellCount() const;

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ItemObjectHandler;
    Ref<Slider> m_CountSlider;
    Ref<Node> m_SliderWidget;
    Ref<Label> m_QuestionLabel;  // replaces the slider if there is only one unit to sell
    Ref<Sprite> m_PriceTypeIconSprite;

private:
    void SetItemInfo(Row<DBC_ReformItemData> reformData);
    void StepCount(int32_t step);

    Row<DBC_ItemData> m_dbcItemData = nullptr;
    _OnButtonSell onButtonSell;  // if null, VtUIWindowItemInfo sells the item
};
