/*
 * Pours growth potions on the crops of a drag, or on the production orders of a mine, and sends
 * each drag as one request. A Do function checks the potion and its target, records the target in
 * the open batch and calls Pour, which marks the farm and updates the counts at once. The End
 * function gives the closed batch to a routine. Whatever the reply, that routine finishes with
 * ShowOutcome, which takes the provisional marks off again. Crops and mine orders share one set of
 * batches, so both are subtracted when CountLeft works out the remaining potions.
 */
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/farm/FarmBatches.h"
#include "game/farm/lists/VtUIWindowAmpouleBottomList.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/mine/VtUIWindowReserveFarmingProgress.h"
#include "game/farm/VtUIWindowFarmingInfo.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/farming.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "ui/window/VtUIMode.h"

using namespace VtRequest;

namespace {

constexpr float TreatedAlpha = 0.3f;

// One drag with a single kind of potion. A drag over crops fills ReqUseAmpouleInfo.AddEntityDic,
// and a drag over a mine's orders fills the two m_ampouleReserved fields. Both fill farms, which
// is why IsEmpty and CountLeft look there.
struct AmpouleBatch {
    bool IsEmpty() const { return farms.empty(); }

    REQ_USE_AMPOULE ReqUseAmpouleInfo;
    // One entry for each potion poured, so its size is also the number of potions that the batch
    // uses.
    std::vector<Ref<CDFarm>> farms;
    // Set only if the potions are for a mine's production orders.
    int64_t m_ampouleReservedFieldObject = 0;   // the key of the mine
    List<int64_t> m_ampouleReservedFarmingIds;  // the regTimes of the orders that get a potion
};
using Batch = std::shared_ptr<AmpouleBatch>;

FarmBatches<AmpouleBatch> batches;
// A player reset drops the open batch and the unanswered ones, so that their potions aren't
// subtracted from the new player data.
const VtGameReset reset(VtGameReset::Player, [] { batches = {}; });

// The number of the player's potions of this kind, minus those in unanswered batches.
int32_t CountLeft(int32_t potionId) {
    // With 5 potions in the inventory, 2 in a batch that is being sent and 1 in the open batch,
    // the result is 2. Mine() needs no test, because CanPour and Pour get here only with an open
    // batch, and Start_Use_Ampoule opens one only if there is a player.
    int32_t left = CDUser::Mine()->GetItemCurrentCount(potionId, true, true);
    for (const Batch& batch : batches.All())
        if (batch->ReqUseAmpouleInfo.AmpouleItemId == potionId) left -= int32_t(batch->farms.size());
    return left;
}

// The order of the tests matters: Open() must be known to exist before its potion id is read. A
// potion of another kind than the one given to the Start function is refused, because the request
// has a single AmpouleItemId for the whole batch.
bool CanPour(int32_t potionId) {
    return !Constants::IsStartTutorial && batches.Open() &&
           batches.Open()->ReqUseAmpouleInfo.AmpouleItemId == potionId && CountLeft(potionId) > 0;
}

// Adds a farm to the next potion request. If this takes the last potion, tells the player and returns false.
bool Pour(VtPlacementObject& object, CDFarm& farm, int32_t potionId, VtUIWindowFarmingDragList* list) {
    // Must come before CountLeft below, which counts the farms in the batch. If 1 potion was left,
    // left is now 0 and Pour returns false, although this potion has been poured.
    batches.Open()->farms.emplace_back(&farm);
    farm.IsAmpouleReady = true;
    object.SetAniState(eVtPlacementAnimState::Char_Farming_Start, true);
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->AddAmpouleBalloon(object, true, true);
    object.SetAlpha(TreatedAlpha);
    const int32_t left = CountLeft(potionId);
    if (VtUIWindowAmpouleInfo* info = VtUIMode::WindowAmpouleInfo().IfShown()) info->SetCount(left);
    if (list) list->SetSlotCount(potionId, left);
    if (left < 1) VtString::MsgBox(Ref_MessageBox::Farming_Ample_Use_Failed);
    return left > 0;
}

// Shows the real state of the farms and how many potions are left, whether or not the server has accepted the batch.
void ShowOutcome(const AmpouleBatch& batch) {
    // The marks go first, ahead of the early return. A farm that kept IsAmpouleReady would be
    // refused by Do_Use_Ampoule_ReservedFarming from then on.
    for (const Ref<CDFarm>& farm : batch.farms)
        if (farm) farm->IsAmpouleReady = false;
    const CDUser* me = CDUser::Mine();
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!me || !objects) return;
    objects->ApplyViewModeAgain();
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->SettingAmpouleBalloon(me->Home->CurrentField(), objects->isEditMode || objects->isFriendHome());
    if (auto* list = VtUIMode::WindowAmpouleBottomList().IfShown()) list->UpdateAllSlot();
    if (auto* list = VtUIMode::WindowFarmingBottomList().IfShown()) list->RecountSlots();
    if (VtUIWindowAmpouleInfo* info = VtUIMode::WindowAmpouleInfo().IfShown()) info->UpdateInfo();
}

UseAmpouleFarmObjectReq MakeRequest(const REQ_USE_AMPOULE& batch) {
    UseAmpouleFarmObjectReq req;
    req.fieldSeq = FieldSeqOf(batch.Field_ID);
    // The offsets are in the same order as the entries of AddEntityDic. The number of objects
    // already in the request serves as the index: 0 for the first entry, 1 for the second.
    const std::vector<int32_t> offsets = OffsetsBeforeLast(batch.AddEntityDic, batch.ClientStartTime);
    for (const auto& [key, entry] : batch.AddEntityDic)
        req.usedAmpouleFarmObjects.push_back({key, batch.AmpouleItemId, offsets[req.usedAmpouleFarmObjects.size()]});
    return req;
}

void OnRes_UseAmpoule_Nimbo(CDUser& me, const UseAmpouleFarmObjectRes& res) {
    me.UpdateUseAmpoule(res);
    ShowChangedObjects(me, res.updatedUserFieldObjects);
    LetSummonNPCWatchFarming();
}

void OnRes_UseAmpoule_Client(CDUser& me, const RES_USE_AMPOULE& res) {
    me.UpdateUseAmpoule(res);
    ShowChangedObjects(me, res.FieldModifiedInfo.Get());
}

// Runs through OnSuccess, so not for a refused request. It therefore leaves the batch's marks
// alone; _UseAmpouleReserveFarm clears them in both cases.
void OnRes_UseAmpouleReserveFarm(CDUser& me, const UseAmpouleFarmObjectWithReservationRes& res) {
    TallyPlayManager::Instance().TPStashWarehouse_UseAmple(res);
    me.Inventory->SetByModifiedInfo(res.stackItemInfo.Get());
    SetReservedFarms(me, res.userFieldObjectId, res.reservedFarmData);
    VtUIWindow::CloseWindow(VtUIMode::WindowReserveFarmingProgress().IfShown());
}

// Takes the batch by value, so that the routine keeps it alive while it waits. The inner block
// ends the lives of sending and wait before ShowOutcome runs, so the lists are refreshed when this
// batch no longer counts as being sent.
Routine _Use_Ampoule(Batch batch, float waitSeconds) {
    {
        const FarmBatches<AmpouleBatch>::Sending sending(batches, batch);
        const PacketWait wait(eVtLock::CheckOnce);
        if (waitSeconds > 0) co_await Seconds(waitSeconds);
        if (IsLive())
            co_await VtNetwork::RequestNimbo(MakeRequest(batch->ReqUseAmpouleInfo),
                                             UnlessRipe(OnSuccess(OnRes_UseAmpoule_Nimbo)));
        else
            co_await VtNetwork::Request(batch->ReqUseAmpouleInfo, OnSuccess(OnRes_UseAmpoule_Client));
    }
    ShowOutcome(*batch);
    co_await NextFrame();
}

Routine _UseAmpouleReserveFarm(Batch batch) {
    {
        const FarmBatches<AmpouleBatch>::Sending sending(batches, batch);
        const PacketWait wait(eVtLock::_UseAmpouleFarming);
        UseAmpouleFarmObjectWithReservationReq req;
        req.userFieldObjectId = batch->m_ampouleReservedFieldObject;
        req.usedAmpouleItemId = batch->ReqUseAmpouleInfo.AmpouleItemId;
        req.targetFarmDataRegTimes = batch->m_ampouleReservedFarmingIds;
        // The orders are sent by ascending regTime, whatever the order in which they were treated:
        // 30, 10, 20 becomes 10, 20, 30.
        std::ranges::sort(req.targetFarmDataRegTimes);
        // Without the live server nothing is sent for a mine. The routine then just waits a frame,
        // and ShowOutcome takes the marks off.
        if (IsLive())
            co_await VtNetwork::RequestNimbo(req, UnlessRipe(OnSuccess(OnRes_UseAmpouleReserveFarm)));
        else
            co_await NextFrame();
    }
    ShowOutcome(*batch);
    RefreshMineSlots();
}

}  // namespace

eBatchState VtRequest::UseAmpouleState() { return batches.State(); }

bool VtRequest::Start_Use_Ampoule(int32_t ampouleId) {
    const CDUser* me = CDUser::Mine();
    // The player is tested before Begin, so that no batch is opened without one. CountLeft relies
    // on this.
    if (!me || !batches.Begin()) return false;
    REQ_USE_AMPOULE& batch = batches.Open()->ReqUseAmpouleInfo;
    batch.Field_ID = me->Home->CurrentFieldID();
    batch.AmpouleItemId = ampouleId;
    return true;
}

bool VtRequest::Do_Use_Ampoule(VtPlacementObject& placementObject, const VtPlacementObject* selected,
                               int32_t ampouleItemId) {
    // CanPour has to be the first test, because the code below uses Open() without checking it.
    if (!CanPour(ampouleItemId) || !placementObject.IsPossibleUseAmpoule(ampouleItemId) ||
        !placementObject.IsEqualFarm(selected))
        return false;
    auto& entries = batches.Open()->ReqUseAmpouleInfo.AddEntityDic;
    const int64_t key = placementObject.FieldObject_UniqueKey();
    // Asked before entries[key], which adds the key. An object that is already in the batch
    // doesn't cost a second potion.
    if (entries.Contains(key)) return false;
    entries[key].FieldObject_UniqueKey = key;
    return Pour(placementObject, *placementObject.CurrentFarm(), ampouleItemId,
                VtUIMode::WindowAmpouleBottomList().IfShown());
}

bool VtRequest::End_Use_Ampoule(float waitSeconds) {
    // Close returns null both for no batch and for an empty one. This test tells them apart:
    // without a batch the result is false, while an empty batch is dropped and the result is true.
    if (!batches.Open()) return false;
    if (const Batch batch = batches.Close()) {
        batch->ReqUseAmpouleInfo.ClientEndTime = VtTimeSystem::UtcNow();
        VtTask::Request(_Use_Ampoule(batch, waitSeconds), VtTask::ALLOW_SAME_NAME);
    }
    return true;
}

// Uses the same batches as the crops, so a drag over crops and one over a mine's orders can't be
// open at the same time.
bool VtRequest::Start_Use_Ampoule_ReservedFarming(int32_t ampouleId) { return Start_Use_Ampoule(ampouleId); }

bool VtRequest::Do_Use_Ampoule_ReservedFarming(VtPlacementObject& placementObject, int32_t ampouleId, CDFarm& farm) {
    // The orders of a mine share its key, so the key can't show whether an order has had its
    // potion. IsAmpouleReady, which Pour sets on the order's own farm, does that here.
    if (!CanPour(ampouleId) || farm.IsAmpouleReady || !placementObject.IsPossibleUseAmpouleByCDFarm(ampouleId, &farm))
        return false;
    // The request names one mine, and this key is overwritten on each call, so the orders of a
    // batch must all belong to the same mine. The regTimes tell them apart.
    batches.Open()->m_ampouleReservedFieldObject = placementObject.FieldObject_UniqueKey();
    batches.Open()->m_ampouleReservedFarmingIds.push_back(farm.RegTime());
    return Pour(placementObject, farm, ampouleId, VtUIMode::WindowFarmingBottomList().IfShown());
}

bool VtRequest::End_Use_Ampoule_ReservedFarming() {
    const Batch batch = batches.Close();
    // Unlike End_Use_Ampoule, this reports whether a request was started, so an empty batch gives
    // false.
    return batch && VtTask::Request(_UseAmpouleReserveFarm(batch), VtTask::ALLOW_SAME_NAME);
}
