// The popup that sells more space in the bag, the dress room, the market stall, the pet house or a mine. It checks
// whether the player can pay, and queues the request. The handler of the reply closes the popup.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class Ref_MessageBox : int32_t;
enum class Ref_PriceType : int32_t;

class VtUIWindowPopupExtend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupExtend)

public:
    // Makes the request that buys the expansion.
    using _OnButtonExtend = std::function<Routine()>;

    // Open the popup, or return false if no further expansion exists. Without a notice, a default text is shown.
    bool ShowInventoryExtendWindow(const Text& notice = {});
    bool ShowDressRoomExtendWindow(const Text& notice = {});
    bool ShowMarketExtendWindow(const Text& notice = {});
    bool ShowPetHouseExtendWindow(const Text& notice = {});
    // When `request` is called, CDPopupExtend::CurrPriceType is the currency that the player has chosen.
    bool ShowMineSlotExtendWindow(_OnButtonExtend request, const Text& notice = {});

    // Called when an item doesn't fit into the bag. Offers a larger bag, or shows `ifLargest` if the bag can't grow.
    static void OfferLargerBag(Ref_MessageBox ifLargest);

    void OnShowBefore() override;
    void OnHideBefore() override;

    // OnButton_Extend is for an expansion with a single price. Otherwise, there is a button for each currency.
    void OnButton_Extend();
    void OnButton_ExtendGold();
    void OnButton_ExtendCash();
    void OnButton_ExtendHeart();
    // Asks once more before cash is spent.
    void Extend(Ref_PriceType priceType, int32_t price);

private:
    bool Offer(bool hasNextStep, _OnButtonExtend request);
    void _OnButtonExtendPacketProcess();

    _OnButtonExtend onButtonExtendPacketProcess;  // empty while the popup is hidden
    _OnButtonExtend lastRequest;                  // used again if the popup reopens after a visit to the shop
};
