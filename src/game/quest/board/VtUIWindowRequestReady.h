// Puts a request on the board: the player picks how many of an item to ask for, and what to pay for each.
#pragma once

#include "data/store/Row.h"
#include "game/player/ObservableWithSetter.h"
#include "game/player/SharedContext.h"
#include "game/shop/market/VtUIWindowOffer.h"

struct DBC_ItemData;

class CDRequestReady final : public CDOffer, public SharedContext<CDRequestReady> {
    CLASS_TYPE(CDRequestReady)

public:
    void UpdatePriceInfo() override;

    Row<DBC_ItemData> ItemData = nullptr;
    OBSERVABLE(int64_t, CommissionValue, 0)
    OBSERVABLE(int64_t, AllPriceValue, 0)
    OBSERVABLE(bool, IsEnableRequestButton, false)  // the player has enough gold
    OBSERVABLE(Text, RecentRequestPriceText, "-")
    OBSERVABLE_WITH_SETTER(int32_t, RecentRequestPrice, 0)  // 0 while unknown
};

class VtUIWindowRequestReady final : public VtUIWindowOffer {
    CLASS_TYPE(VtUIWindowRequestReady)

public:
    // Opens the form. If the player already owns as many of the item as allowed, shows a message instead.
    void ShowRequestReadyWindow(Row<DBC_ItemData> ItemData);
    void RequestRecentRequestSaleSummary();
    // Shows the player's stock of the item, and limits how many units the player can ask for.
    void UpdateUIByItemChange();

    void OnAwakeUI() override;

    void OnButton_SetRecentPrice();
    void OnButton_ShowItemInfo();
    void OnButton_Request_Signup();

protected:
    CDOffer* GetOffer() const override { return CDRequestReady::Get().get(); }
    // Adjusts the price slider's range to the new item count, because the player's gold must be enough for all items.
    void OnCountChanged() override { SetPriceSlider(); }

private:
    void SetPriceSlider();
};
