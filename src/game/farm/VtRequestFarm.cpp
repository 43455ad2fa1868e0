/*
 * Sends the paid farming requests: finishing a crop at once, finishing a reserved one, and opening
 * another farm slot. Do_Farming_Complete checks the crop and the balance, records an order in
 * `orders` and queues _Farming_Complete, which sends the request in one of two forms, depending on
 * IsLive. The handlers of the answers update the user's data first and then what is on the screen.
 * Recorded orders let later calls recognise a crop that is already being finished and count money
 * that is already promised. The other two requests use no orders but hold a lock while they wait.
 */
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/farm/FarmBatches.h"
#include "game/farm/mine/VtUIWindowMineMultiSlot.h"
#include "game/farm/VtLocalFarming.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

using namespace VtRequest;

namespace {

// An order to finish a crop at once. Several orders may be under way together.
struct FinishOrder {
    // An object key of 0 stands for no order.
    bool IsEmpty() const { return objectKey == 0; }

    int32_t fieldId = 0;
    int64_t objectKey = 0;
    Ref_PriceType priceType{};
    int32_t price = 0;
};
using Order = std::shared_ptr<FinishOrder>;

FarmBatches<FinishOrder> orders;
const VtGameReset reset(VtGameReset::Player, [] { orders = {}; });

void OnRes_FarmingComplete_Nimbo(CDUser& me, const CompleteFarmingObjectRes& res) {
    // The profile has to be asked before UpdateByFarmingComplete applies the answer, while it
    // still holds the state from before the purchase.
    const UserMoney adjustMoney = me.Profile->GetAdjustValue(res.money);
    me.UpdateByFarmingComplete(res);
    // An answer without an object still updates the user, but there is nothing to report or
    // redraw.
    if (!res.userFieldObject) return;
    TallyPlayManager::Instance().TPStashFruit_FarmCashComplete(*res.userFieldObject, adjustMoney);
    ShowChangedObjects(me, {{res.userFieldObject->id, *res.userFieldObject}});
}

void OnRes_FarmingComplete_Client(CDUser& me, const RES_FARMING_COMPLETE& res) {
    me.UpdateByFarmingComplete(res);
    ShowChangedObjects(me, res.FieldModifiedInfo.Get());
}

// The routine holds a share of the order, so the order stays valid while the request is under way.
Routine _Farming_Complete(Order order) {
    {
        // Lives until the end of the inner block, so it covers the whole wait for the answer and
        // is gone before the routine waits for the last frame.
        const FarmBatches<FinishOrder>::Sending sending(orders, order);
        if (IsLive()) {
            // This form names only the field and the object. The other form also carries the price
            // type and the price that were recorded with the order.
            CompleteFarmingObjectReq req;
            req.fieldSeq = FieldSeqOf(order->fieldId);
            req.farmingObjectId = order->objectKey;
            co_await VtNetwork::RequestNimbo(req, UnlessRipe(OnSuccess(OnRes_FarmingComplete_Nimbo)));
        } else {
            REQ_FARMING_COMPLETE req;
            req.Field_ID = order->fieldId;
            req.FieldObject_UniqueKey = order->objectKey;
            req.PassPriceType = order->priceType;
            req.PassPriceValue = order->price;
            co_await VtNetwork::Request(req, OnSuccess(OnRes_FarmingComplete_Client));
        }
    }
    co_await NextFrame();
}

void OnRes_ImmedateReserveFarming_Nimbo(CDUser& me, const CompleteReservedFarmingObjectRes& res) {
    SetWallets(me, res.money);
    SetReservedFarms(me, res.userFieldObjectId, res.reservedFarmData);
    // The slots are refreshed last, so that they show the wallets and reservations set above.
    RefreshMineSlots();
}

void OnResExpandFarmSlotSize_Nimbo(CDUser& me, const ExpandFarmSlotSizeRes& res) {
    SetWallets(me, res.money);
    if (res.userFarmSlotData) {
        me.Home->SetUserFarmSlotData(res.userFarmSlotData.Get());
        if (VtUIWindowMineMultiSlot* slots = VtUIMode::WindowMineMultiSlot().IfShown()) {
            // The slots are updated before the effect plays, so that the new slot is there to play
            // it on.
            slots->UpdateMineSlot(false);
            // Slots count from 0, so the newest one has the index slotSize - 1: with 3 slots,
            // index 2.
            slots->OnPlayNewSlotOpenEffect(res.userFarmSlotData->slotSize - 1);
            slots->OfferSeeds();
        }
    }
    // The message and the closing of the popup don't depend on slot data in the answer.
    VtString::MsgBox(Ref_MessageBox::Farm_Slot_Open);
    VtUIWindow::CloseWindow(VtUIMode::WindowPopupExtend().IfShown());
}

}  // namespace

// Returns true if the crop is already being finished or a new request has been queued, which
// doesn't yet mean that the server has agreed. In the tutorial, VtLocalFarming takes over and
// nothing is sent.
bool VtRequest::Do_Farming_Complete(VtPlacementObject& placementObject) {
    if (Constants::IsStartTutorial) return VtLocalFarming::Do_Farming_Complete(placementObject);
    CDUser* me = CDUser::Mine();
    CDFarm* farm = placementObject.CurrentFarm();
    const Row<DBC_FarmData> crop = farm ? farm->FarmData() : nullptr;
    if (!me || !me->Home->CurrentField() || !crop || farm->CurrentStatus() == CDFarm::eStatus::Complete) return false;
    // A second tap on the same crop counts as a success but adds no order, so the crop isn't paid
    // for twice.
    if (IsBeingFinished(placementObject)) return true;
    // The prices of unanswered orders count as spent.
    const int32_t price = farm->CurrentPassValue();
    // If this crop costs 10 and open orders in the same currency cost 20 and 15, the balance must
    // cover 45. Orders in another currency don't count. The sum has 64 bits, so many 32-bit prices
    // can't overflow it.
    int64_t total = price;
    for (const Order& order : orders.All())
        if (order->priceType == crop->PassPriceType) total += order->price;
    if (!VtUtil::CheckBalance(crop->PassPriceType, total)) return false;

    orders.Begin();
    *orders.Open() = {me->Home->CurrentFieldID(), placementObject.FieldObject_UniqueKey(), crop->PassPriceType, price};
    // Close may return no order; then nothing is queued and the result is false.
    const Order order = orders.Close();
    // The name contains the key, since the queue drops a second request with the same name.
    return order && VtTask::Request(_Farming_Complete(order), false, std::to_string(order->objectKey));
}

// Goes by the object's unique key, so it also works if the order was made through another
// VtPlacementObject with the same key.
bool VtRequest::IsBeingFinished(const VtPlacementObject& placementObject) {
    return std::ranges::count(orders.All(), placementObject.FieldObject_UniqueKey(), &FinishOrder::objectKey) > 0;
}

Routine VtRequest::_ImmediateReserveFarming(int64_t userFieldObjectId, int64_t reservedFarmRegTime) {
    // Held until the routine ends, so the lock covers the whole wait for the answer.
    const PacketWait wait(eVtLock::_ImmediateFarming);
    CompleteReservedFarmingObjectReq req;
    req.userFieldObjectId = userFieldObjectId;
    req.reservedFarmRegTime = reservedFarmRegTime;
    // Unless IsLive holds, nothing is sent and the routine ends after one frame without changing
    // anything.
    if (IsLive())
        co_await VtNetwork::RequestNimbo(req, UnlessRipe(OnSuccess(OnRes_ImmedateReserveFarming_Nimbo)));
    else
        co_await NextFrame();
}

Routine VtRequest::_ExpandFarmSlotSize(int64_t userFieldObjectId, int32_t farmSlotIndex, int32_t priceType) {
    // As above, the lock lasts as long as the routine. The handler of the answer shows the new
    // slot, so a call that sends nothing leaves the slots as they are.
    const PacketWait wait(eVtLock::_MineSlotExtend);
    ExpandFarmSlotSizeReq req;
    req.userFieldObjectId = userFieldObjectId;
    req.farmSlotIndex = farmSlotIndex;
    req.priceType = priceType;
    if (RequireServer())
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResExpandFarmSlotSize_Nimbo));
    else
        co_await NextFrame();
}
