// Requests for the hearts in other players' homes. Also contains functions that the food requests use.
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/farm/CDFarm.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementAnimInfo.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventory.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/VtDisplayResultInfo.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_GoogleAchieveSteptype.h"
#include "generated/net/farming.h"
#include "generated/net/localaccount.h"
#include "ui/window/VtUIMode.h"

using Ref_BalloonIconType::FRIENDHEART;

namespace {

// Objects whose heart or dish has been asked for. A key stays here after the reply, so the same
// object can't be asked for twice until the list is cleared by a new visit or by RenewHearts.
std::vector<int64_t> RequestHeartNFoodUniqueKeyList;
// Rewards that wait to be shown, by the object's key. The reply handlers put them in,
// PlayDisplayResultIno plays them, and RewardAtObject takes them out.
std::map<int64_t, std::shared_ptr<VtDisplayResultInfo>> DisplayResultInfoDic;

// These variables live as long as the program, so this handler empties them when the player is
// reset. Otherwise the old player's keys and locks would affect the next one.
const VtGameReset reset(VtGameReset::Player, [] {
    VtRequest::InitValue();
    VtRequest::ClearRequestUniqueKey(0);
    VtRequest::ClearDisplayResultInfo();
});

// While this object lives, no other heart can be taken.
struct HarvestLock {
    HarvestLock() { VtRequest::Harvest_Heart_Lock = true; }
    ~HarvestLock() { VtRequest::Harvest_Heart_Lock = false; }
    // A copy would release the lock when it is destroyed, while the original still needs it.
    HarvestLock(const HarvestLock&) = delete;
};

// Deletes a heart's stored rewards at the end of the scope. If they were kept, the HUD's numbers would stay frozen.
struct RewardAtObject {
    // Erasing a key that isn't there has no effect, so this also works if the server refused and
    // no reward was stored.
    ~RewardAtObject() { DisplayResultInfoDic.erase(uniqueKey); }
    const int64_t uniqueKey;
};

void CloseHearts() {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get()) balloons->CloseBalloonAll(FRIENDHEART);
}

// Applies a successful reply to the player's data: the rewards are stored for later, then the
// counts, money, items and the HUD are brought up to date.
void TakeHeart(CDUser& me, const HarvestHeartRes& reply) {
    const Box<UserHarvestFriendHeart>& heart = reply.harvestHeartInfo;
    const int64_t objectKey = heart ? heart->friendFieldObjectId : 0;
    const auto shown = std::make_shared<VtDisplayResultInfo>();
    shown->SetReward(reply);
    // Stored instead of played at once: _HeartAcquire_One plays it after the picking gesture and
    // finds it by the object's key.
    VtRequest::AddDisplayResultInfo(objectKey, shown);

    if (heart) me.Profile->SetTodayHeartCount(reply.heartCountOnToday);
    // This is the limit for all homes together. The limit for one home is checked in AskForHeart,
    // after the new key has been added to the list.
    if (reply.heartCountOnToday >= VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_TOTAL()) CloseHearts();
    me.Profile->SetByDB(reply.money);
    me.Inventory->SetByModifiedInfo(reply.stackItemInventory.Get());
    // IsAcquireObject and GetAcquireObjectCount read this list, so the new key uses up one of the
    // home's hearts and keeps this object from giving another.
    CDVisitInfo::Get()->AcquireObjectUniqueKeyList.push_back(objectKey);

    VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop();
    // The player may have left the home before the reply came. The data above is updated in any
    // case, the visit's HUD just during a visit.
    if (ObjectManager::GetCurFieldType() == FieldType::FriendHome) {
        if (hud && heart) hud->UpdateTodayHeartCount(*heart, reply.heartCountOnToday);
        if (me.Profile->IsHeartMax()) CDVisitInfo::Get()->SetIsShowHeartCount(false);
    }
    VtRequest::AddGoogleAchievement(Type_GoogleAchieveSteptype::HEART, 1);
    if (heart) TallyPlayManager::Instance().TPStashFriend_DoVisitingHeart(*heart);
}

// Handles the results that have a meaning for hearts and returns PassThrough for them and for
// connection failures. Any other result is returned as NextExecute.
eCommonResponse Res_Friend_HeartAcquire_Nimbo(Ref_CmdResult cmdResult, HarvestHeartRes& reply) {
    switch (cmdResult) {
        case Ref_CmdResult::SUCCESS:
            if (CDUser* me = CDUser::Mine()) TakeHeart(*me, reply);
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::LEAVED_PLAYER:
            // If the player has already left the home, there is nothing to leave and no message is
            // shown.
            if (ObjectManager::GetCurFieldType() == FieldType::FriendHome)
                VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox::Blocked_User_Visit_Failed);
            return eCommonResponse::PassThrough;
        // Whichever limit was hit, the remaining hearts can't be taken, so their balloons are
        // closed before the message appears.
        case Ref_CmdResult::MAX_COUNT_OVER:
        case Ref_CmdResult::FRIEND_NO_MORE_HEART:
            CloseHearts();
            VtString::MsgBox(Ref_MessageBox::No_More_Get_Heart);
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::INVALID_FIELD_OBJECT:  // the host has put the object away during the visit
            VtString::Notice(VtString::Get(Ref_CmdResult::NOT_REMAINED_COUNT));
            return eCommonResponse::PassThrough;
        default:
            return VtRequest::IsConnectionFailure(cmdResult) ? eCommonResponse::PassThrough
                                                             : eCommonResponse::NextExecute;
    }
}

// The developer mode's counterpart of TakeHeart. It stores the reward in the same way, so that
// _HeartAcquire_One needs no distinction between the modes.
void Res_Friend_HeartAcquire_Client(CDUser& me, const RES_VISIT_HEART_ACQUIRE& reply) {
    const auto shown = std::make_shared<VtDisplayResultInfo>();
    shown->SetReward(reply);
    VtRequest::AddDisplayResultInfo(reply.FieldObject_UniqueKey, shown);
    me.Profile->SetByDB(reply.Profile);
    me.Inventory->SetByModifiedInfo(reply.InventoryModifiedInfo.Get(), me.PostBox.get());
    // This reply carries the complete list, so it replaces the stored one instead of adding a key.
    if (reply.bAcquireSuccess) CDVisitInfo::Get()->AcquireObjectUniqueKeyList = reply.AcquireObjectUniqueKeyList;
}

// Sends the request and waits for it. The lock and the wait live in this routine, not in
// _HeartAcquire_One, so they end before the picking gesture, and the player can take the next
// heart while the avatar is still moving. The shared pointer keeps the crop's data alive during
// the wait.
Routine AskForHeart(std::shared_ptr<CDFarm> farm, int64_t uniqueKey) {
    const HarvestLock lock;
    const PacketWait wait(eVtLock::_HeartAcquire_One);
    // The crop keeps this status after the reply. ShowRenewedHearts looks for it later to find the
    // crops that must be made ready again.
    if (farm) farm->SetCurrentStatus(CDFarm::eStatus::HarvestByClientStart);
    if (IsLive()) {
        HarvestHeartReq req;
        req.ownerId = CDVisitInfo::Get()->UserID();
        req.fieldObjectId = uniqueKey;
        co_await VtNetwork::RequestNimbo(req, Res_Friend_HeartAcquire_Nimbo);
    } else {
        REQ_VISIT_HEART_ACQUIRE req;
        req.FriendID = CDVisitInfo::Get()->UserID();
        req.FieldObject_UniqueKey = uniqueKey;
        co_await VtNetwork::Request(req, VtRequest::OnSuccess(Res_Friend_HeartAcquire_Client));
    }
    // Hides the remaining hearts if the player can take no more hearts in this home today.
    if (CDVisitInfo::Get()->GetAcquireObjectCount() >= VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND())
        CloseHearts();
}

// Updates the heart icons in the friend lists and, during a visit, the hearts over the host's objects.
void ShowRenewedHearts() {
    if (VtUIWindowFriend* list = VtUIMode::WindowFriend().IfShown()) list->UpdateMarks();
    // Outside a visit there are no host's objects to update; the friend list is enough.
    if (ObjectManager::GetCurFieldType() != FieldType::FriendHome) return;
    // A crop that gave a heart still has the status HarvestByClientStart. UpdateStatus does nothing until the status
    // changes to HarvestByClientEnd.
    for (VtPlacementObject* object : ObjectManager::instance->furnitures())
        if (CDFarm* farm = object->CurrentFarm();
            farm && farm->CurrentStatus() == CDFarm::eStatus::HarvestByClientStart) {
            farm->SetCurrentStatus(CDFarm::eStatus::HarvestByClientEnd);
            farm->UpdateStatus();
        }
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->SettingFieldObjectBalloon(VtGlobalUserMgr::Get()->FriendData()->Home->CurrentField(), true, false);
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop().IfShown()) hud->UpdateList();
}

// Call this before the request, because the reply may close the remaining hearts. Balloons are
// identified by the client key, whereas requests and rewards use the unique key.
bool OffersAnotherHeart(const VtPlacementObject& taken) {
    const VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    return balloons && std::ranges::any_of(balloons->GetKeys(FRIENDHEART),
                                           [&](int64_t key) { return key != taken.FieldObject_ClientKey(); });
}

// Whether the player has taken this heart and has reached a daily limit.
bool WasLastHeart(int64_t uniqueKey) {
    const VtServerConstants& limits = VtServerConstants::Get();
    const CDVisitInfo& visit = *CDVisitInfo::Get();
    const CDUser* me = CDUser::Mine();
    // Either limit is enough. For example, if a home gives 5 hearts, the fifth makes this true
    // even if the total for the day is far from its limit.
    const bool isOver = visit.GetAcquireObjectCount() >= limits.DAILY_HEART_BALLOON_MAX_PER_FRIEND() ||
                        (me && me->Profile->TodayHeartCount() >= limits.DAILY_HEART_BALLOON_MAX_TOTAL());
    // A heart that was refused isn't in the list. The handler of the refusal has shown its own
    // message, so this check keeps the same message from appearing twice.
    return isOver && visit.AcquireObjectUniqueKeyList.Contains(uniqueKey);
}

// Takes an object's heart. The avatar makes the picking gesture even if the server refuses, but then the player gets no
// reward.
Routine _HeartAcquire_One(Ref<VtPlacementObject> object) {
    constexpr float PickingSeconds = 0.8f;
    // The reference is tested again after each wait below, because the object may disappear while
    // the routine is suspended.
    if (!object || !object->contextData) co_return;
    const VtRequest::HeartOrFoodCount count;  // makes the next visit wait until this routine ends
    // Copied now, so that the key is still known if the object is gone after the waits.
    const int64_t uniqueKey = object->FieldObject_UniqueKey();
    const bool hadOthers = OffersAnotherHeart(*object);
    // Declared after count and therefore destroyed before it: the stored reward is gone by the
    // time a waiting visit may go on.
    const RewardAtObject reward{uniqueKey};
    co_await AskForHeart(object->contextData->CurrentFarm(), uniqueKey);
    if (object) object->SetAniState(eVtPlacementAnimState::Char_Farming_Select, true, ePlayType::AutoSetting);
    co_await Seconds(PickingSeconds);
    if (object) {
        // Finds nothing and plays nothing if the server refused, since no reward was stored under
        // this key.
        VtRequest::PlayDisplayResultIno(uniqueKey, true, object->GridCenterPosition());
        // All other hearts have just vanished, because the day's limit is reached. The message explains this.
        if (hadOthers && WasLastHeart(uniqueKey)) VtString::MsgBox(Ref_MessageBox::No_More_Get_Heart);
    }
    // The stored reward and the count stay in place for one more frame after the reward has
    // started to play.
    co_await NextFrame();
}

}  // namespace

// Besides the count, both locks are released, so that hearts can be taken again after a reset.
void VtRequest::InitValue() {
    Heart_Or_Food_Req_Count = 0;
    User_Visit_Lock = Harvest_Heart_Lock = false;
}

// Puts the day's hearts and food back to the start: the lists for the current home, the counts in
// the friend lists and the player's own totals. The display is updated last, because it has to
// reflect the cleared values.
void VtRequest::RenewHearts() {
    CDVisitInfo::Get()->AcquireObjectUniqueKeyList.clear();
    CDVisitInfo::Get()->EatFoodUniqueKeyList.clear();
    // Without this, Do_Visiting_Heart would still refuse the objects that were asked for earlier.
    ClearRequestUniqueKey(0);
    CDFriend& friends = *CDFriend::Get();
    friends.todayEatenFoods.clear();
    for (const auto* hosts : {&friends.NimboNpcFriends, &friends.NimboFriends})
        for (const CDFriend::Friend& host : *hosts)
            if (host->socialInfo && host->socialInfo->contents) host->socialInfo->contents->todayHeartCount = 0;
    if (CDUser* me = CDUser::Mine()) {
        me->Profile->SetTodayHeartCount(0);
        me->Profile->SetTodayFoodCount(0);
    }
    ShowRenewedHearts();
}

bool VtRequest::IsHaveRequestUniqueKey(int64_t uniqueKey) {
    return std::find(RequestHeartNFoodUniqueKeyList.begin(), RequestHeartNFoodUniqueKeyList.end(), uniqueKey) !=
           RequestHeartNFoodUniqueKeyList.end();
}

// Returns false if the key is already recorded, which tells the caller that this object has been
// asked for.
bool VtRequest::AddRequestUniqueKey(int64_t uniqueKey) {
    if (IsHaveRequestUniqueKey(uniqueKey)) return false;
    RequestHeartNFoodUniqueKeyList.push_back(uniqueKey);
    return true;
}

// Key 0 stands for the whole list: 0 empties it, while 42 removes just the entry 42.
void VtRequest::ClearRequestUniqueKey(int64_t uniqueKey) {
    if (uniqueKey == 0)
        RequestHeartNFoodUniqueKeyList.clear();
    else
        std::erase(RequestHeartNFoodUniqueKeyList, uniqueKey);
}

// A reward already stored under the same key is replaced.
void VtRequest::AddDisplayResultInfo(int64_t uniqueKey, std::shared_ptr<VtDisplayResultInfo> info) {
    DisplayResultInfoDic[uniqueKey] = std::move(info);
}

// Returns whether an entry exists for the key. The entry stays in the map after playing; removing
// it is left to RewardAtObject or ClearDisplayResultInfo.
bool VtRequest::PlayDisplayResultIno(int64_t uniqueKey, bool isFieldWorldPos, const glm::vec3& worldPos) {
    auto found = DisplayResultInfoDic.find(uniqueKey);
    if (found == DisplayResultInfoDic.end()) return false;
    if (found->second) found->second->Play(isFieldWorldPos, worldPos);
    return true;
}

void VtRequest::ClearDisplayResultInfo() { DisplayResultInfoDic.clear(); }

// Starts taking the heart of a tapped object and returns whether it was started. The result of the
// request itself comes later, through the routine.
bool VtRequest::Do_Visiting_Heart(VtPlacementObject& placementObject) {
    // No heart can be taken while a visit is being requested or while another heart's request is
    // running.
    if (User_Visit_Lock || Harvest_Heart_Lock || !placementObject.contextData) return false;
    const int64_t uniqueKey = placementObject.FieldObject_UniqueKey();
    if (!CDVisitInfo::Get()->IsAcquireObject(uniqueKey) || IsHaveRequestUniqueKey(uniqueKey)) return false;
    // If the panel exists, the object's heart balloon must be closed successfully, or the tap is
    // refused. Without a panel this check is skipped.
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        if (!balloons->CloseBalloon(FRIENDHEART, placementObject.FieldObject_ClientKey())) return false;
    // Recorded after the checks, so that a refused tap leaves no key behind and can be tried
    // again.
    AddRequestUniqueKey(uniqueKey);
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::visitAction_getHeart);
    VtTask::StartRoutine(_HeartAcquire_One(&placementObject));
    return true;
}
