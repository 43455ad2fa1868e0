/*
 * Presents requests from players, villagers and the developer mode through one set of getters.
 * Each constructor fills just one of UserRequest, NpcRequest and LocalRequest, and the getters
 * fall through these sources until one applies. The constructors also start the countdown through
 * Rest if the request is waiting, and its end makes CDRequest reload the board. A villager's count
 * and rewards are worked out at each call with the event that CDRequest holds, whereas the waiting
 * time is fixed at construction.
 */
#include "game/quest/board/CDRequestItem.h"

#include "data/rules/RequestTerms.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/quest/board/CDRequest.h"
#include "game/server/IsLive.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/net/dbplayer.h"
#include "net/RequestRewards.h"

DESCRIBE_EMPTY(CDRequestItem, CDTimer)

CDRequestItem::CDRequestItem(const UserPlayerRequest& request, eRequestType type,
                             std::shared_ptr<NimboFriendInfo> requester, eRequestPlaceType placeType)
    : RequestType(type), RequestPlaceType(placeType), UserRequest(request), nimboFriendInfo(std::move(requester)) {
    SetServerState(request);
}

CDRequestItem::CDRequestItem(const UserNpcRequest& request) : NpcRequest(request) {
    // Without a table row, the item keeps its default type and state, and no countdown starts.
    if (!NpcRequestData()) return;
    // Must precede SetServerState, which applies the event's waiting factor only to the type Npc.
    RequestType = eRequestType::Npc;
    SetServerState(request);
}

CDRequestItem::CDRequestItem(const VtDBRequestItem& request, eRequestType type, std::shared_ptr<VtFriendInfo> requester)
    : RequestType(type), RequestState(request.RequestState), LocalRequest(request), friendInfo(std::move(requester)) {
    if (RequestState == eOtherRequestState::Wait) Rest(request.WaitEndTime, RequestTerms::GetWaitSeconds(1));
}

void CDRequestItem::SetServerState(const CommonUserRequest& request) {
    // A state that matches none of the three constants leaves RequestState as it was.
    if (request.state == CommonUserRequest::STATE_REGISTER) RequestState = eOtherRequestState::Normal;
    if (request.state == CommonUserRequest::STATE_TERMINATE) RequestState = eOtherRequestState::AlreadyDone;
    if (request.state != CommonUserRequest::STATE_WAIT) return;
    RequestState = eOtherRequestState::Wait;
    // If an event begins or ends during the countdown, the countdown isn't adjusted.
    const float rate = RequestType == eRequestType::Npc ? CDRequest::Get()->CoolTimeBuffRate() : 1;
    const int32_t seconds = RequestTerms::GetWaitSeconds(rate);
    // The wait counts from the request's last change, not from now, so loading the board again
    // doesn't restart it. With 1800 seconds in total and a change 300 seconds ago, 1500 remain.
    Rest(Date::FromUnixMilliseconds(request.modTime) + std::chrono::seconds(seconds), seconds);
}

void CDRequestItem::Rest(Date end, int32_t seconds) {
    WaitGapValue = float(seconds);
    InitTimer(VtNetworkState::CalculateServerUtcNow(), end);
    // Set after InitTimer on purpose: if the end has already passed and the timer completes right
    // there, OnCompleteTimer still passes false. ReloadSoon then lets its pause grow instead of
    // asking every second.
    isCounting = true;
}

void CDRequestItem::OnCompleteTimer() { CDRequest::Get()->ReloadSoon(isCounting); }

Row<DBC_RequestData> CDRequestItem::NpcRequestData() const {
    const int32_t id = NpcRequest ? NpcRequest->requestDataId : LocalRequest ? LocalRequest->RequestDataId : 0;
    // The id is 0 for a player's request, which has no table row.
    return id == 0 ? nullptr : DBC_RequestData::GetData(id, false);
}

int32_t CDRequestItem::ItemId() const {
    if (UserRequest) return UserRequest->itemId;
    if (const Row<DBC_RequestData> row = NpcRequestData()) return row->RequestItemId;
    return LocalRequest ? LocalRequest->ItemId : 0;
}

int32_t CDRequestItem::ItemCount() const {
    if (UserRequest) return UserRequest->itemCount;
    // The event's factor is 1 outside the event, so the count can change between two calls when
    // the event begins or ends.
    if (const Row<DBC_RequestData> row = NpcRequestData())
        return RequestTerms::GetAskedCount(row->RequestItemValue, CDRequest::Get()->RequestCountBuffRate());
    return LocalRequest ? LocalRequest->ItemCount : 0;
}

List<Reward> CDRequestItem::GetRewards() const {
    const Row<DBC_RequestData> row = NpcRequestData();
    const CDUser* me = CDUser::Mine();
    // The buffs come from the player's data, so both the row and the player are needed. Otherwise
    // the reward is plain gold from RewardValue.
    if (row && me)
        return GetRequestRewards(
            *row, [me](Ref_BuffDesc buff) { return me->GetBuffValue(buff); }, CDRequest::Get()->GetRunningEvent());
    Reward gold;
    gold.rewardType = Reward::REWARD_TYPE_GOLD;
    gold.statusValue = SaturateToInt32(RewardValue());
    return {gold};
}

int64_t CDRequestItem::RewardValue() const {
    if (!UserRequest) return LocalRequest ? LocalRequest->RewardValue : 0;
    int64_t reward;
    // The total is count times unit price, for example 3 * 250 = 750. A product too large for 64
    // bits becomes INT64_MAX instead of wrapping around to a wrong, possibly negative amount.
    return __builtin_mul_overflow(int64_t(UserRequest->itemCount), UserRequest->unitPrice, &reward) ? INT64_MAX
                                                                                                    : reward;
}

int64_t CDRequestItem::CommissionValue() const {
    return UserRequest ? UserRequest->fee : LocalRequest ? LocalRequest->CommissionValue : 0;
}

Text CDRequestItem::NickName() const {
    // Empty if the item has no requester, as with the player's own requests and those of
    // villagers.
    return nimboFriendInfo ? nimboFriendInfo->nickname() : friendInfo ? friendInfo->NickName : Text("");
}

// Whether the player has the requested items. Dyed clothes count only in the developer mode.
bool CDRequestItem::IsReady() const {
    const CDUser* me = CDUser::Mine();
    return me && me->IsEnoughItem(ItemId(), ItemCount(), IsLive());
}

float CDRequestItem::WaitEndTimeProgressValue() const {
    // Rises from 0 to 1: with 450 of 1800 seconds left, it is 0.75. A length of zero counts as
    // finished, which also avoids a division by zero.
    return WaitGapValue > 0 ? 1 - float(RealRemainSeconds()) / WaitGapValue : 1;
}
