/*
 * Sells one expansion step at a time. Each Show method has CDPopupExtend prepare an offer, then
 * passes the outcome and the matching request to Offer, which shows or closes the popup. The
 * request is kept as a function and runs only after a price button has led through Extend and
 * ConfirmPayment to _OnButtonExtendPacketProcess. The chosen currency and the prices live in the
 * shared CDPopupExtend, so a new offer replaces the previous one.
 */
#include "game/items/VtUIWindowPopupExtend.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Messages.h"
#include "game/items/CDInventory.h"
#include "game/items/CDPopupExtend.h"
#include "game/items/VtRequestInventory.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/player/CDUser.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/widgets/ClickSound.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE_EMPTY(VtUIWindowPopupExtend, VtUIWindow)
HANDLERS(VtUIWindowPopupExtend, HANDLER(OnButton_Extend), HANDLER(OnButton_ExtendGold), HANDLER(OnButton_ExtendCash),
         HANDLER(OnButton_ExtendHeart))

bool VtUIWindowPopupExtend::ShowInventoryExtendWindow(const Text& notice) {
    const CDUser* player = CDUser::Mine();
    // Without a player, the context isn't touched and Offer receives false, just as if no further
    // step existed.
    return Offer(
        player && CDPopupExtend::Get()->SetInventoryExtendContext(player->Inventory->InventorySlotExpandID(), notice),
        VtRequest::_Inven_Extend);
}

bool VtUIWindowPopupExtend::ShowDressRoomExtendWindow(const Text& notice) {
    return Offer(CDPopupExtend::Get()->SetDressRoomExtendContext(notice), VtRequest::_DressRoom_Inven_Extend);
}

bool VtUIWindowPopupExtend::ShowMarketExtendWindow(const Text& notice) {
    return Offer(CDPopupExtend::Get()->SetMarketExtendContext(notice), VtRequest::_Market_Open_Slot);
}

bool VtUIWindowPopupExtend::ShowPetHouseExtendWindow(const Text& notice) {
    return Offer(CDPopupExtend::Get()->SetPetHouseExtendContext(notice), VtRequest::_ExpendPetHouse);
}

bool VtUIWindowPopupExtend::ShowMineSlotExtendWindow(_OnButtonExtend request, const Text& notice) {
    return Offer(CDPopupExtend::Get()->SetMineSlotExtendContext(notice), std::move(request));
}

void VtUIWindowPopupExtend::OfferLargerBag(Ref_MessageBox ifLargest) {
    // The message box also appears if the popup itself isn't available, so the player gets an
    // answer in either case.
    VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend();
    if (!popup || !popup->ShowInventoryExtendWindow(VtString::Get(Ref_GameString::Store_Failed_Add_Space)))
        VtString::MsgBox(ifLargest);
}

bool VtUIWindowPopupExtend::Offer(bool hasNextStep, _OnButtonExtend request) {
    if (!hasNextStep) {
        // The popup may still be open from an earlier offer, which no longer applies.
        CloseWindow();
        return false;
    }
    ClickSound::SayNothingDone();  // plays a plain click, because nothing has been bought yet
    SetContext(CDPopupExtend::Get());
    ShowWindow();
    // Assigned after ShowWindow, because OnShowBefore may put lastRequest into this field. In this
    // order, the new request wins.
    onButtonExtendPacketProcess = std::move(request);
    EventExecuteUpdateInfo();
    return true;
}

// When the player returns from buying the currency, the popup offers the same expansion again.
void VtUIWindowPopupExtend::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (WindowReturn::IsNow()) onButtonExtendPacketProcess = lastRequest;
}

void VtUIWindowPopupExtend::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Moves the request out, so that a confirmation that arrives after hiding finds the field
    // empty.
    lastRequest = std::exchange(onButtonExtendPacketProcess, nullptr);
}

void VtUIWindowPopupExtend::OnButton_Extend() {
    // The single-price button pays in the currency that the context already holds, so Extend
    // writes the same value back.
    Extend(CDPopupExtend::Get()->CurrPriceType, CDPopupExtend::Get()->ExtendPrice());
}
void VtUIWindowPopupExtend::OnButton_ExtendGold() { Extend(Ref_PriceType::GOLD, CDPopupExtend::Get()->GoldPrice()); }
void VtUIWindowPopupExtend::OnButton_ExtendCash() { Extend(Ref_PriceType::CASH, CDPopupExtend::Get()->CashPrice()); }
void VtUIWindowPopupExtend::OnButton_ExtendHeart() { Extend(Ref_PriceType::HEART, CDPopupExtend::Get()->HeartPrice()); }

void VtUIWindowPopupExtend::Extend(Ref_PriceType priceType, int32_t price) {
    // Stored before the confirmation, so that the request finds the chosen currency when it is
    // called.
    CDPopupExtend::Get()->CurrPriceType = priceType;
    VtUtil::ConfirmPayment(priceType, price, {this, &VtUIWindowPopupExtend::_OnButtonExtendPacketProcess});
}

// Ignores taps while the popup closes after a purchase. They would buy the next expansion at an unseen price.
void VtUIWindowPopupExtend::_OnButtonExtendPacketProcess() {
    // Calling an empty std::function throws, so the field is tested as well as the window state.
    if (onButtonExtendPacketProcess && IsShowState()) VtTask::Request(onButtonExtendPacketProcess());
}
