/*
 * Harvests the ripe objects of a drag, and plays each harvest before the server has answered.
 * Do_Farming_Harvest_One first makes sure that the yield fits beside those of unanswered harvests,
 * then records the object and its earlier state in the open batch and starts the animation.
 * _Harvest_Reqeust sends the closed batch, and restores the kept farms if it wasn't accepted.
 * HarvestShows is shared by the batch, its animations and the request, and keeps the HUD's numbers
 * frozen meanwhile. The orders of a mine don't use the batches: they are sent one at a time,
 * guarded by reservedHarvest.
 */
#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/characters/VtNPCManager.h"
#include "game/farm/FarmBatches.h"
#include "game/farm/FarmDisplay.h"
#include "game/farm/HarvestShow.h"
#include "game/farm/VtLocalFarming.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/CDShop.h"
#include "game/shop/placing/CDShopEditBottom.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_ShopTapType.h"
#include "generated/enums/Type_SummonNpcActionType.h"
#include "generated/net/farming.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "ui/window/VtUIMode.h"

using namespace VtRequest;

namespace {

using Status = CDFarm::eStatus;

// One harvested object, with the data for both kinds of request. ClientHarvestTime is taken when
// the entity is created, so MakeEntity must be called at the moment of the harvest.
struct VtHarvestEntity {
    int64_t FieldObject_UniqueKey_Nimbo = 0;
    VtPacketHarvestInfo local;  // for the developer mode's request
    Date ClientHarvestTime = VtTimeSystem::UtcNow();
};

struct HarvestBatch {
    bool IsEmpty() const { return HarvestEntityList.empty(); }

    int32_t fieldId = 0;
    std::vector<VtHarvestEntity> HarvestEntityList;
    // The state of each farm before its harvest, for the case that the batch isn't accepted.
    std::vector<KeptFarm> kept;
    // The yield of the whole batch, which the player gets when the reply is applied.
    CDFarm::Yield items;
    // The sum of RewardUserExp over the harvested farms. Together with items, it is what FindSpace
    // adds for this batch.
    int64_t exp = 0;
    // Shared with the animations, because they can outlast the batch: after an accepted harvest
    // without a level-up, the routine doesn't wait for them.
    std::shared_ptr<HarvestShows> shows = std::make_shared<HarvestShows>();
    // The keys of ripe objects whose yield doesn't fit into the bag. The player is told only once about each object.
    std::set<int64_t> leftStanding;
    // Set only by the reply handlers, so after the request false means that the server refused or
    // didn't answer.
    bool isAccepted = false;
    Dict<int32_t, List<int64_t>> removed;  // for each item id, the keys of objects that disappear after this harvest
};
using Batch = std::shared_ptr<HarvestBatch>;

FarmBatches<HarvestBatch> batches;
// Set while a mine's harvest waits for the server's reply. Meanwhile, nothing else can be harvested from mines, because
// the reply may change the regTime of the next order.
std::weak_ptr<RewardFlight> reservedHarvest;
// The mark of a mine's harvest is dropped too. Otherwise a request that is still waiting would
// block the mines after the reset.
const VtGameReset reset(VtGameReset::Player, [] {
    batches = {};
    reservedHarvest.reset();
});

// Accepts null, so that the result of CurrentFarm() can be passed without a test.
bool IsRipe(const CDFarm* farm) { return farm && farm->FarmData() && farm->CurrentStatus() == Status::Complete; }

void Add(CDFarm::Yield& sum, const CDFarm::Yield& items) {
    for (const auto& [itemId, count] : items) sum[itemId] += count;
}

// Adds up items that occur in more than one of the three lists: 3 of an item in BaseItemDic and 1
// in RareItemDic count as 4.
void AddYield(CDFarm::Yield& sum, const CDFarm& farm) {
    for (const CDFarm::Yield* items : {&farm.BaseItemDic, &farm.RareItemDic, &farm.QuestItemDic}) Add(sum, *items);
}

// shortage is a set of flags, and both kinds of shortage can be present, in which case the player
// is told of both. IsCanDressroomExpand only decides between an offer to extend and a plain
// message.
void TellOfShortSpace(int32_t shortage) {
    if (shortage & CDUser::StackItemOver)
        VtUIWindowPopupExtend::OfferLargerBag(Ref_MessageBox::Farming_Failed_No_Space);
    if (shortage & CDUser::UniqueItemOver) {
        VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend();
        if (popup && (shortage & CDUser::IsCanDressroomExpand))
            popup->ShowDressRoomExtendWindow(VtString::Get(Ref_GameString::Store_Failed_Add_Dressroom));
        else
            VtString::MsgBox(Ref_MessageBox::Farming_Failed_No_Dressroom);
    }
}

// The player's totals after this harvest and all harvests that are under way. If the items don't fit into the bag,
// tells the player and returns none.
std::optional<HarvestTotals> FindSpace(const CDUser& me, const CDFarm& farm) {
    CDFarm::Yield sum;
    // The experience starts with the player's own and this farm's. With 100 points, 5 for this
    // farm and 20 in an unanswered batch, totals.exp ends at 125.
    HarvestTotals totals{me.LevelInfo->UserExp() + farm.RewardUserExp(), me.Inventory->CurrentInventorySlotCount()};
    AddYield(sum, farm);
    for (const Batch& batch : batches.All()) {
        // An accepted batch can still be in the list while its routine finishes. Its yield is
        // already in the player's data by then, and would be counted twice.
        if (batch->isAccepted) continue;
        Add(sum, batch->items);
        totals.exp += batch->exp;
    }
    // Parallel lists: the count at an index belongs to the item id at the same index. The yields
    // are summed first, so each item id occurs once.
    auto itemIds = List<int32_t>::Empty(), counts = List<int32_t>::Empty();
    for (const auto& [itemId, count] : sum) {
        itemIds.push_back(itemId);
        counts.push_back(count);
    }
    int32_t stacks = 0, clothes = 0;
    // Any result but 0 holds the flags of what is short. The call also fills stacks, the number of
    // further slots needed: 40 used slots and 2 stacks give usedSlots 42.
    if (const int32_t shortage = me.IsEnoughItemSlotCount(itemIds, counts, stacks, clothes)) {
        TellOfShortSpace(shortage);
        return {};
    }
    totals.usedSlots += stacks;
    return totals;
}

// Freezes the HUD's numbers for experience and items until the harvest is over.
void HoldTotals(RewardFlight& held) {
    held.Hold(Ref_RewardType::EXP);
    held.Hold(Ref_RewardType::ITEM);
}

VtHarvestEntity MakeEntity(const VtPlacementObject& object) {
    const CDFieldObject& record = *object.contextData;
    VtHarvestEntity entity;
    // The developer mode's request has separate fields for the keys of wild and of other objects,
    // and only the matching one is filled. The live server's request uses one key field for both.
    const bool isWild = record.FarmingKind() == CDFieldObject::eFarmingKind::CollectFarming;
    entity.FieldObject_UniqueKey_Nimbo = record.FieldObject_UniqueKey();
    (isWild ? entity.local.CollectFarm_UniqueKey : entity.local.FieldObject_UniqueKey) = record.FieldObject_UniqueKey();
    entity.local.isFlip = object.IsFlip();
    entity.local.baseTileCoord_X = object.MyCoord().x;
    entity.local.baseTileCoord_Y = object.MyCoord().y;
    return entity;
}

HarvestFarmedObjectReq MakeRequest(const HarvestBatch& batch) {
    HarvestFarmedObjectReq req;
    req.fieldSeq = FieldSeqOf(batch.fieldId);
    for (const VtHarvestEntity& entity : batch.HarvestEntityList) {
        // Milliseconds since the first harvest of the batch, rounded up: the first object gets 0,
        // and one harvested 250.2 ms later gets 251. The lower limit of 0 below covers a clock
        // that was set back during the drag.
        const auto offset = std::chrono::ceil<std::chrono::milliseconds>(
            entity.ClientHarvestTime - batch.HarvestEntityList.front().ClientHarvestTime);
        req.harvestFarmObjects.push_back({entity.FieldObject_UniqueKey_Nimbo, std::max(0, int32_t(offset.count()))});
    }
    return req;
}

REQ_FARMING_HARVEST MakeLocalRequest(const HarvestBatch& batch) {
    REQ_FARMING_HARVEST req;
    req.Field_ID = batch.fieldId;
    for (const VtHarvestEntity& entity : batch.HarvestEntityList) req.HarvestList.push_back(entity.local);
    return req;
}

// The handlers call this before they apply the reply, while the home can still find the object and
// its item id. Keys that the home doesn't know are skipped.
void NoteRemoved(const CDUser& me, int64_t key, HarvestBatch& batch) {
    if (const auto object = me.Home->GetFieldObjectByFieldObjectUniqueKey(key))
        batch.removed[object->Item_ID()].push_back(key);
}

// Handles the server's reply to a harvest. If the player has reached a new level, ReplyChanges shows it.
void OnRes_Harvest_Nimbo(CDUser& me, const HarvestFarmedObjectRes& res, Batch batch) {
    batch->isAccepted = true;
    if (res.fieldObjects) {
        TallyPlayManager::Instance().TPStashFruit_FarmHarvest(*res.fieldObjects);
        for (const int64_t key : res.fieldObjects->removed) NoteRemoved(me, key, *batch);
    }
    me.UpdateByFarmingHarvest(res);
}

void OnRes_Harvest_Client(CDUser& me, const RES_FARMING_HARVEST& res, Batch batch) {
    batch->isAccepted = true;
    if (res.FieldModifiedInfo)
        for (const int64_t key : res.FieldModifiedInfo->RemoveFieldObjectList) NoteRemoved(me, key, *batch);
    me.UpdateByFarmingHarvest(res);
}

void OfferNewTrees(const HarvestBatch& batch) {
    // Only the reply handlers fill removed, so a refused batch ends here.
    if (batch.removed.empty()) return;
    CDShop::Get()->CheckShopItemInfo();
    if (const auto* trees = CDShop::Get()->GetShopItemDictByTab(int32_t(Type_ShopTapType::TREE)))
        VtTask::StartRoutine(ReplaceTreeObjectByShopEdit(*trees, batch.removed));
}

// On destruction, marks the request as answered, which lets the HUD's numbers change again.
struct HudUntilAnswered {
    ~HudUntilAnswered() {
        shows->isAnswered = true;
        shows->LetGoWhenOver();
    }
    const std::shared_ptr<HarvestShows> shows;
};

Routine _Harvest_Reqeust(Batch batch, float waitSeconds) {
    // Read before the request, so that a higher level afterwards, such as 8 after 7, shows that
    // this harvest or something else during the wait has raised it.
    const int32_t level = MyLevel();
    {
        const FarmBatches<HarvestBatch>::Sending sending(batches, batch);
        // Destruction at the end of the block runs in reverse: the wait ends first, then the HUD
        // is let go, and the batch stops counting as being sent last. All of this comes after the
        // reply has been applied or the farms have been restored.
        const HudUntilAnswered hud{batch->shows};
        const PacketWait wait(eVtLock::_Harvest_Reqeust);
        if (waitSeconds > 0) co_await Seconds(waitSeconds);
        if (IsLive()) {
            // The handle is kept and awaited further down, so that the NPCs can start to act
            // before the reply arrives.
            const RoutineHandle request =
                VtNetwork::RequestNimbo(MakeRequest(*batch), OnSuccess(OnRes_Harvest_Nimbo, batch));
            if (VtNPCManager* npcs = VtNPCManager::Get())
                npcs->SetRandomSummonNPCAction(Type_SummonNpcActionType::GATHERING, 0);
            co_await request;
        } else {
            co_await VtNetwork::Request(MakeLocalRequest(*batch), OnSuccess(OnRes_Harvest_Client, batch));
        }
        // A refusal and a missing answer are treated alike. isRefused tells the animations, and
        // Restore waits until the last of them has ended, so that none changes an object after its
        // earlier state is back.
        if (!batch->isAccepted) {
            batch->shows->isRefused = true;
            while (batch->shows->HarvestDirectionCount > 0) co_await NextFrame();
            KeptFarm::Restore(batch->kept);
        }
    }
    VtUtil::UpdateUIByChange();
    OfferNewTrees(*batch);
    // After a level-up, waits for the end of the harvest animations, because the level-up window would cover them.
    while (MyLevel() > level && batch->shows->HarvestDirectionCount > 0) co_await NextFrame();
    co_await NextFrame();
}

// Removes a harvested production order, as the server does. If the current order is removed, the next order becomes
// current and inherits the regTime.
void RemoveOrder(CDFieldObject& record, int64_t regTime) {
    CDFarm& current = *record.CurrentFarm();
    if (!current.ServerRecord()) return;
    // Suppose the current order has regTime 100, and 200 and 300 are queued. Removing 200 only
    // shortens the queue. Removing 100 makes the order of 200 current under regTime 100, and
    // leaves 300 queued. If nothing is queued, the current farm is reset.
    if (current.RegTime() != regTime) return record.RemoveReservedFarmByRegTime(regTime);
    if (record.ReservedFarmDataList.empty()) return current.ResetFarmData();
    // next holds a share of the farm, and order is a copy of its data, so both outlive the removal
    // from the queue below.
    const std::shared_ptr<CDFarm> next = record.ReservedFarmDataList.front();
    UserFarmData order = *next->ServerRecord();
    order.regTime = regTime;
    record.RemoveReservedFarmData(next.get());
    current.SetByDB(order);
}

void OnRes_HarvestReserveFarming_Nimbo(CDUser& me, const HarvestFarmedObjectWithReservationRes& res,
                                       const VtPlacementObject::Record& record) {
    // A reply with 0 experience leaves the level as it is. In the same way, a removedFarmRegTime
    // of 0 means that no order is removed.
    if (res.userExp > 0) me.SetLevelByReply(res.userLevel, res.userExp);
    me.Profile->SetByDB(res.money);
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    if (res.removedFarmRegTime > 0) RemoveOrder(*record, res.removedFarmRegTime);
    me.LateUpdateInfo();
    RefreshMineSlots();
}

// Sends the harvest of one mine order, then updates the mine's look. The object may have left the
// field during the wait, so it is tested before each use, while the data is reached through
// record.
Routine _HarvestReserveFarming(Ref<VtPlacementObject> object, VtPlacementObject::Record record, int64_t regTime,
                               std::shared_ptr<RewardFlight> underWay) {
    VtRequestHandle request;
    {
        const PacketWait wait(eVtLock::_Harvest_Reqeust);
        HarvestFarmedObjectWithReservationReq req;
        req.harvestFarmObjectId = record->FieldObject_UniqueKey();
        req.reservedFarmRegTime = regTime;
        request = VtNetwork::RequestNimbo(req, OnSuccess(OnRes_HarvestReserveFarming_Nimbo, record));
        co_await request;
    }
    // Ends the mark in reservedHarvest as soon as the reply is handled. If it were kept until the
    // routine ends, the mines would stay blocked during the animation below.
    underWay.reset();
    const std::shared_ptr<CDFarm> farm = record->CurrentFarm();
    // The reply may have made the next order current. If that one is ripe too, the balloon stays.
    // If it is still growing, Farm_ID() is above 0, and only the balloon is removed. The closing
    // animation is left for a mine without orders.
    if (!request.IsSuccess() || IsRipe(farm.get())) co_return;
    if (object && VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->RemoveFarmingBalloon(*object);
    if (farm->Farm_ID() > 0) co_return;

    if (object) {
        object->SetAniState(eVtPlacementAnimState::Produce_Select_Complete, true);
        if (const float seconds = object->GetAniDuration(eVtPlacementAnimState::Produce_Select_Complete); seconds > 0)
            co_await Seconds(seconds);
    }
    // The player may have started a new order during the animation.
    if (farm->CurrentStatus() == Status::Complete) farm->SetCurrentStatus(Status::Ready);
}

}  // namespace

eBatchState VtRequest::FarmingHarvestState() { return batches.State(); }

size_t VtRequest::CountHarvestEntities() { return batches.Open() ? batches.Open()->HarvestEntityList.size() : 0; }

bool VtRequest::Start_Farming_Harvest() {
    const CDUser* me = CDUser::Mine();
    if (!me || !batches.Begin()) return false;
    batches.Open()->fieldId = me->Home->CurrentFieldID();
    HoldTotals(batches.Open()->shows->held);
    return true;
}

bool VtRequest::Do_Farming_Harvest_One(VtPlacementObject& placementObject) {
    if (Constants::IsStartTutorial) return VtLocalFarming::Do_Farming_Harvest(placementObject);
    const Batch batch = batches.Open();
    const CDUser* me = CDUser::Mine();
    const CDFarm* farm = placementObject.CurrentFarm();
    if (!batch || !me || !me->Home->CurrentField() || !IsRipe(farm)) return false;
    const int64_t key = placementObject.FieldObject_UniqueKey();
    // A second entry with the same key would be requested twice and would count its yield twice in
    // items and exp.
    if (std::ranges::count(batch->HarvestEntityList, key, &VtHarvestEntity::FieldObject_UniqueKey_Nimbo)) {
        VtUtil::Crash_Exception("VtRequest._Harvest_Direction",
                                Format("FieldObjectUniqueKey is Duplication !! [ {0} ]", farm->FarmName()), 2);
        return true;
    }
    if (batch->leftStanding.contains(key)) return true;
    // Must run before AddYield below. FindSpace adds this farm's yield to that of the open batch,
    // so the farm would otherwise be counted twice.
    const std::optional<HarvestTotals> totals = FindSpace(*me, *farm);
    if (!totals) {
        batch->leftStanding.insert(key);
        return true;
    }

    batch->HarvestEntityList.push_back(MakeEntity(placementObject));
    // Taken before _Harvest_Direction starts, so that it holds the state from before the harvest.
    batch->kept.emplace_back(placementObject.contextData);
    AddYield(batch->items, *farm);
    batch->exp += farm->RewardUserExp();
    CDShopEditBottom::Get()->AddHarvestList(placementObject, *farm, batch->fieldId);
    VtTask::StartRoutine(_Harvest_Direction(&placementObject, *totals, batch->shows));
    return true;
}

bool VtRequest::End_Farming_Harvest(float waitSeconds) {
    if (!batches.Open()) return false;
    if (const Batch batch = batches.Close())
        VtTask::Request(_Harvest_Reqeust(batch, waitSeconds), VtTask::ALLOW_SAME_NAME);
    return true;
}

bool VtRequest::Do_ReservedFarming_Harvest_One(VtPlacementObject& placementObject, CDFarm& farm,
                                               const glm::vec3& worldPos) {
    const CDUser* me = CDUser::Mine();
    if (Constants::IsStartTutorial || !me || !placementObject.contextData || !IsRipe(&farm)) return false;
    // While another order's harvest is under way, this gives the same empty result as a full bag,
    // but without a message to the player.
    const std::optional<HarvestTotals> totals = reservedHarvest.expired() ? FindSpace(*me, farm) : std::nullopt;
    if (!totals) return false;
    const auto underWay = std::make_shared<RewardFlight>();
    // Only a weak reference is stored here, and the routine holds the lasting share. The mark
    // therefore expires by itself when the routine lets go of it, however the routine ends.
    reservedHarvest = underWay;
    HoldTotals(*underWay);
    FarmDisplay::FlyYield(farm, *totals, {worldPos.x, worldPos.y, 0}, placementObject.GridCenterPosition());
    return VtTask::Request(
        _HarvestReserveFarming(&placementObject, placementObject.contextData, farm.RegTime(), underWay),
        VtTask::ALLOW_SAME_NAME);
}
