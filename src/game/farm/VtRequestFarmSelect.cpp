/*
 * Plants the seeds of a drag, or queues products in a mine, and sends each batch as one request.
 * Both kinds of drag are opened by Start_Farming_Select and take their seeds through TakeSeed,
 * which checks the stock or charges the edit mode's wallet. A plot is changed at once, after its
 * earlier state has been kept, while a product is only recorded and animated. After the reply, the
 * routines restore what wasn't accepted, and rebuild the wallet from the player's real money.
 */
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/edit/CDEditMode.h"
#include "game/farm/FarmBatches.h"
#include "game/farm/FarmDisplay.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/lists/VtUIWindowItemFarmingBottomList.h"
#include "game/farm/VtLocalFarming.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/VtUtilPrice.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

using namespace VtRequest;

namespace {

// One drag. For plots, ReqFarmingSelectInfo and kept are filled beside seeds; for a mine, only
// m_reservedFieldObject is. IsEmpty looks at seeds because TakeSeed fills it in both cases.
struct SelectBatch {
    bool IsEmpty() const { return seeds.empty(); }

    REQ_FARMING_SELECT ReqFarmingSelectInfo;
    std::vector<Row<DBC_FarmData>> seeds;  // in the order in which the player chose them
    int64_t m_reservedFieldObject = 0;     // the object, such as a mine, that gets production orders; 0 for plots
    std::vector<KeptFarm> kept;
    // Only the success handlers set this, so it stays false if the server refuses or doesn't
    // answer.
    bool isAccepted = false;
};
using Batch = std::shared_ptr<SelectBatch>;

FarmBatches<SelectBatch> batches;
const VtGameReset reset(VtGameReset::Player, [] { batches = {}; });

// A seed of these types costs one item. No type is in both this function and HasPrice, so a seed
// costs either an item or money, and TakeSeed takes a seed of another type without payment.
bool UsesItem(const DBC_FarmData& seed) {
    return seed.FarmType == Type_FarmType::USEITEMTYPE || seed.FarmType == Type_FarmType::RESERVEUSEITEMTYPE;
}

bool HasPrice(const DBC_FarmData& seed) {
    return seed.FarmType == Type_FarmType::ONETOMULTITYPE || seed.FarmType == Type_FarmType::RESERVETYPE;
}

// Sets the edit mode's wallet to the player's money, minus the prices of the seeds in unanswered batches.
void ResetScratchWallet() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    CDEditModeProfile& wallet = *CDEditMode::Get()->EditProfile;
    // Starting again from the real profile returns the money of refused batches, which are no
    // longer in the list. With 500 coins and 3 unanswered seeds at 50 each, the wallet ends at
    // 350.
    wallet.Init(*me->Profile);
    for (const Batch& batch : batches.All())
        for (const Row<DBC_FarmData> seed : batch->seeds)
            if (HasPrice(*seed)) wallet.PaymentPrice(seed->BuyPriceType, seed->BuyPriceValue, false);
}

// How many of an item the player still has, not counting those in unanswered batches.
int32_t CountLeft(int32_t itemId) {
    int32_t left = CDUser::Mine()->GetItemCurrentCount(itemId, true, true);
    // The condition counts as 1 for a seed that uses this item and as 0 for others. With 4 items
    // and 3 such seeds in the batches, 1 is left.
    for (const Batch& batch : batches.All())
        for (const Row<DBC_FarmData> seed : batch->seeds) left -= UsesItem(*seed) && seed->UseItemId == itemId;
    return left;
}

// Adds a seed to the open batch, if the player can pay for it.
bool TakeSeed(Row<DBC_FarmData> seed) {
    if (!seed || (UsesItem(*seed) && CountLeft(seed->UseItemId) < 1)) return false;
    // PaymentPrice takes the money as it checks it, so this must be the last test. A refusal after
    // it would leave the player charged for a seed that isn't in the batch.
    if (HasPrice(*seed) &&
        !CDEditMode::Get()->EditProfile->PaymentPrice(seed->BuyPriceType, seed->BuyPriceValue, false)) {
        VtUtil::ShowNotEnoughValueMsgBox(seed->BuyPriceType);
        return false;
    }
    batches.Open()->seeds.push_back(seed);
    return true;
}

void PlayPlanting(VtPlacementObject& object) {
    if (VtPlacementObject* shown = FarmDisplay::MatchTemplate(object))
        shown->SetAniState(eVtPlacementAnimState::Char_Farming_Start, true);
}

// The name is narrower than the test: Do_Reserve_Farming_Select_One uses it for mines as well, so
// it can't tell the two apart.
bool IsPlot(const VtPlacementObject& object) {
    return object.contextData && object.contextData->FarmingKind() == CDFieldObject::eFarmingKind::BaseFarming;
}

SelectFarmObjectReq MakeRequest(const REQ_FARMING_SELECT& batch) {
    SelectFarmObjectReq req;
    req.fieldSeq = FieldSeqOf(batch.Field_ID);
    // The offsets are in the same order as the entries, and the number of objects already in the
    // request is the index of the next one.
    const std::vector<int32_t> offsets = OffsetsBeforeLast(batch.SelectEntityDic, batch.ClientStartTime);
    for (const auto& [key, entry] : batch.SelectEntityDic) {
        req.selectedFarmObjects.push_back({key, entry.Select_FarmID, offsets[req.selectedFarmObjects.size()]});
        // Building the request also reports each seed to a running tutorial, so a second call for
        // the same batch would report the seeds twice.
        if (VtTutorialManager* tutorial = VtTutorialManager::Running())
            tutorial->CheckTutorialItemFarming(entry.Select_FarmID);
    }
    return req;
}

void OnRes_FarmingSelect_Nimbo(CDUser& me, const SelectFarmObjectRes& res, Batch batch) {
    batch->isAccepted = true;
    // Worked out before the reply is applied, because it compares the new money with what the
    // profile still holds.
    const UserMoney adjustMoney = me.Profile->GetAdjustValue(res.money);
    me.UpdateByFarmingSelect(res);
    TallyPlayManager::Instance().TPStashFruit_FarmStart(res.updatedUserFieldObjects, adjustMoney);
    ShowChangedObjects(me, res.updatedUserFieldObjects);
    LetSummonNPCWatchFarming();
}

void OnRes_FarmingSelect_Client(CDUser& me, const RES_FARMING_SELECT& res, Batch batch) {
    batch->isAccepted = true;
    me.UpdateByFarmingSelect(res);
    ShowChangedObjects(me, res.FieldModifiedInfo.Get());
}

void OnRes_ReservedFarming_Select_Nimbo(CDUser& me, const SelectFarmObjectWithReservationRes& res, Batch batch) {
    batch->isAccepted = true;
    me.Profile->SetByDB(res.money);
    me.Inventory->SetByModifiedInfo(res.modifiedStackItems.Get());
    SetReservedFarms(me, res.userFieldObjectId, res.reservedFarmData);
}

// Updates the item counts in the open lists.
void RecountSlots() {
    if (auto* list = VtUIMode::WindowFarmingBottomList().IfShown()) list->RecountSlots();
    if (auto* list = VtUIMode::WindowItemFarmingBottomList().IfShown()) list->RecountSlots();
}

Routine _Farming_Select(Batch batch, float waitSeconds) {
    {
        const FarmBatches<SelectBatch>::Sending sending(batches, batch);
        const PacketWait wait(eVtLock::CheckOnce);
        if (waitSeconds > 0) co_await Seconds(waitSeconds);
        const REQ_FARMING_SELECT& entries = batch->ReqFarmingSelectInfo;
        if (IsLive())
            co_await VtNetwork::RequestNimbo(MakeRequest(entries), OnSuccess(OnRes_FarmingSelect_Nimbo, batch));
        else
            co_await VtNetwork::Request(entries, OnSuccess(OnRes_FarmingSelect_Client, batch));
        // Undoes the plots while the batch still counts as being sent, so they are back in their
        // earlier state before the wait is over.
        if (!batch->isAccepted) KeptFarm::Restore(batch->kept);
    }
    // Must stay behind the inner block. The reply has already taken the price of an accepted batch
    // from the profile, and the wallet would be charged a second time if the batch were still in
    // the list.
    ResetScratchWallet();
    RecountSlots();
    co_await NextFrame();
}

// Makes an object ready again after its first production order has failed.
void ClearStartMark(int64_t objectKey) {
    const CDUser* me = CDUser::Mine();
    // Finds the object again by its key, because only the key was kept, and the home may no longer
    // have the object. Nothing happens if it or its farm is missing.
    const auto object = me ? me->Home->GetFieldObjectByFieldObjectUniqueKey(objectKey) : nullptr;
    const std::shared_ptr<CDFarm> farm = object ? object->CurrentFarm() : nullptr;
    // Only the provisional status is changed, so an order that is really running stays as it is.
    if (farm && farm->CurrentStatus() == CDFarm::eStatus::StartByClient) farm->SetCurrentStatus(CDFarm::eStatus::Ready);
}

Routine _ReservedFarming_Select(Batch batch, float waitSeconds) {
    {
        const FarmBatches<SelectBatch>::Sending sending(batches, batch);
        const PacketWait wait(eVtLock::CheckOnce);
        if (waitSeconds > 0) co_await Seconds(waitSeconds);
        SelectFarmObjectWithReservationReq req;
        req.userFieldObjectId = batch->m_reservedFieldObject;
        // The products are sent in the order in which they were chosen, and the same farm id may
        // occur several times.
        for (const Row<DBC_FarmData> seed : batch->seeds) req.reservedFarmIds.push_back(seed->FarmId);
        // If RequireServer returns false, nothing is sent, and the batch is handled like a refused
        // one.
        if (RequireServer())
            co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ReservedFarming_Select_Nimbo, batch));
        if (!batch->isAccepted) ClearStartMark(batch->m_reservedFieldObject);
    }
    ResetScratchWallet();
    RecountSlots();
    RefreshMineSlots();
}

}  // namespace

eBatchState VtRequest::FarmingSelectState() { return batches.State(); }

bool VtRequest::Start_Farming_Select() {
    const CDUser* me = CDUser::Mine();
    if (!me || !batches.Begin()) return false;
    batches.Open()->ReqFarmingSelectInfo.Field_ID = me->Home->CurrentFieldID();
    ResetScratchWallet();
    return true;
}

bool VtRequest::Do_Farming_Select_One(VtPlacementObject& placementObject, int32_t farmID, int32_t TargetItemID) {
    if (Constants::IsStartTutorial) return VtLocalFarming::Do_Farming_Select(placementObject, farmID, TargetItemID);
    const Batch batch = batches.Open();
    if (!batch || !IsPlot(placementObject)) return false;
    const VtPlacementObject::Record record = placementObject.contextData;
    CDFarm& farm = *record->CurrentFarm();
    if (farm.Farm_ID() > 0 || farm.CurrentStatus() != CDFarm::eStatus::Ready) return false;
    // A plot with another item is passed over, and true lets the drag go on to the next object.
    if (record->Item_ID() != TargetItemID) return true;
    auto& entries = batch->ReqFarmingSelectInfo.SelectEntityDic;
    const int64_t key = record->FieldObject_UniqueKey();
    const Row<DBC_FarmData> seed = DBC_FarmData::GetData(farmID, true);
    // TakeSeed comes last in this test because it charges the player and adds the seed. Nothing
    // may refuse the plot after that, or seeds and SelectEntityDic would no longer match.
    if (entries.Contains(key) || !TakeSeed(seed)) return false;

    VtRequestFarmingSelectEntity& entry = entries[key];
    entry.FieldObject_UniqueKey = key;
    entry.Select_FarmID = farmID;
    // Must precede the changes of status and farm id, so that Restore brings back the empty plot.
    batch->kept.emplace_back(record);
    farm.SetCurrentStatus(CDFarm::eStatus::StartByClient);
    farm.SetFarm_ID(farmID);
    PlayPlanting(placementObject);
    if (!UsesItem(*seed)) return true;

    // The batch already contains this seed. If it used the last item, left is 0 and the function
    // returns false, although the seed has been planted. For seeds with a price, a lack of money
    // shows only at the next TakeSeed.
    const int32_t left = CountLeft(seed->UseItemId);
    if (auto* list = VtUIMode::WindowItemFarmingBottomList().IfShown()) list->SetSlotCount(seed->UseItemId, left);
    return left > 0;
}

bool VtRequest::End_Farming_Select(float waitSeconds) {
    // Tells a missing batch from an empty one, since Close returns null for both. An empty batch
    // is dropped without a request, and the result is still true.
    if (!batches.Open()) return false;
    if (const Batch batch = batches.Close()) {
        batch->ReqFarmingSelectInfo.ClientEndTime = VtTimeSystem::UtcNow();
        VtTask::Request(_Farming_Select(batch, waitSeconds), VtTask::ALLOW_SAME_NAME);
    }
    return true;
}

bool VtRequest::Do_Reserve_Farming_Select_One(VtPlacementObject& placementObject, int32_t farmID,
                                              int32_t targetItemID) {
    const Batch batch = batches.Open();
    if (Constants::IsStartTutorial || !batch || !IsPlot(placementObject)) return false;
    if (placementObject.contextData->Item_ID() != targetItemID) return false;
    // Stored before a seed is taken, so that End_ReservedFarming_Select knows which object to make
    // ready again if the batch stays empty.
    const int64_t key = batch->m_reservedFieldObject = placementObject.FieldObject_UniqueKey();
    const auto slots = CDUser::Mine()->Home->GetUserFarmSlotDataById(key);
    // Missing slot data counts as 0 slots, so nothing is queued. With 3 slots, a fourth product of
    // this batch is passed over before TakeSeed, and costs nothing.
    if (int32_t(batch->seeds.size()) >= (slots ? slots->slotSize : 0)) return true;
    const Row<DBC_FarmData> seed = DBC_FarmData::GetData(farmID, true);
    if (!TakeSeed(seed)) return false;
    PlayPlanting(placementObject);
    if (auto* list = UsesItem(*seed) ? VtUIMode::WindowFarmingBottomList().IfShown() : nullptr)
        list->SetSlotCount(seed->UseItemId, CountLeft(seed->UseItemId));
    return true;
}

bool VtRequest::End_ReservedFarming_Select(float waitSeconds) {
    // Held before Close, which returns null for an empty batch. The key of its object is still
    // needed below.
    const Batch open = batches.Open();
    if (const Batch batch = batches.Close())
        return VtTask::Request(_ReservedFarming_Select(batch, waitSeconds), VtTask::ALLOW_SAME_NAME);
    if (open) ClearStartMark(open->m_reservedFieldObject);
    // While an earlier batch of products is unanswered, the state isn't None, and that batch's
    // routine refreshes the slots when it ends.
    if (batches.State() == eBatchState::None) RefreshMineSlots();
    return false;
}
