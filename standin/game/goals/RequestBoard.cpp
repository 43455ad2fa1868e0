/*
 * Keeps the request boards up to date at the moment when a player looks at them. LookAtBoard
 * renews the villagers' requests, which are drawn from a table, and then compares the followed
 * players' requests with the lists of their owners. A board holds its own copies of those
 * requests, matched by id, so a request that leaves its owner's list is only marked on other
 * boards at their next update. In all requests modTime is the start of a wait, and the daily event
 * shortens the waits of villagers only.
 */
#include "standin/game/goals/RequestBoard.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtServerConstants.h"
#include "data/rules/LevelLimits.h"
#include "data/rules/RequestTerms.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/onlinepush.h"
#include "generated/net/player.h"
#include "generated/net/requestboard.h"
#include "standin/game/Checks.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/SecondVillage.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

// Lets KeepShortWaits notice that an event has ended since the player's last look.
struct BoardRecord {
    int64_t eventEnd = 0;  // the end of the event that ran when the player last looked at the board, or 0
    RECORD_TYPE(BoardRecord)
};
DESCRIBE(BoardRecord, void, FIELD(eventEnd))

namespace {

using Common = CommonUserRequest;

// The request board's event takes place every day at these hours, in Korean time.
constexpr struct {
    // Each period includes its first hour and ends when `until` begins. GetHotTime needs the
    // periods in ascending order.
    int from, until;
} eventHours[] = {{12, 13}, {19, 21}};

// modTime is in milliseconds, the wait in seconds. If the wait is 600 seconds and modTime is
// 1,000,000, the request has rested from 1,600,000 on.
bool HasRested(const Common& request, Date now, float rate) {
    const int64_t seconds = RequestTerms::GetWaitSeconds(rate);
    return request.state == Common::STATE_WAIT && now.ToUnixMilliseconds() >= request.modTime + seconds * 1000;
}

// Also restarts the clock that HasRested reads, so a request that enters STATE_WAIT waits the full
// time from now.
void SetState(Common& request, int32_t state, Date now) {
    request.state = state;
    request.modTime = now.ToUnixMilliseconds();
}

// Villagers' requests

std::vector<int32_t> ListNpcRequests(const UserInfo& info) {
    std::vector<int32_t> ids;
    for (const Row<DBC_RequestData> row : DBC_RequestData::GetAll())
        if (row->IsShow && !row->IsTestData &&
            IsWithinLimits(info.gameData->level, row->RequestMinLv, row->RequestMaxLv) &&
            IsWithinLimits(GetAffectionLevel(info, row->NpcId), row->NpcGFMinLv, row->NpcGFMaxLv))
            ids.push_back(row->RequestId);
    return ids;
}

// Chooses a villager's request at random. Prefers requests that aren't on the board yet.
int32_t DrawNpcRequest(const UserInfo& info, const List<UserNpcRequest>& board) {
    // If 3, 5 and 8 suit the player and 3 and 8 are on the board, the result is 5. If all three
    // are on the board, any of them may come again. Returns 0 if no request suits the player.
    std::vector<int32_t> ids = ListNpcRequests(info), missing = ids;
    std::erase_if(missing,
                  [&](int32_t id) { return std::ranges::count(board, id, &UserNpcRequest::requestDataId) > 0; });
    if (!missing.empty()) ids = missing;
    return ids.empty() ? 0 : ids[Random::Index(ids.size())];
}

// An event shortens the waits for villagers' new requests. The running waits must stay short when the event ends, so
// they get earlier start times.
void KeepShortWaits(RequestContext& context, List<UserNpcRequest>& requests) {
    const Box<RequestBoardHotTime> event = GetRunningHotTime(context.now);
    // Remembers the running event for the next look, and gets the end of the one that ran at the
    // last look. This way each ended event moves the waits only once.
    const int64_t lastEnd = std::exchange(context.player.Own<BoardRecord>().eventEnd, event ? event->endTime : 0);
    // 0 means that no event ran at the last look. An end in the future means that the same event
    // is still running.
    if (lastEnd == 0 || lastEnd > context.now.ToUnixMilliseconds()) return;
    // The end itself no longer belongs to the event, so this asks for the rate one millisecond
    // earlier.
    const float rate = GetHotTime(Date::FromUnixMilliseconds(lastEnd - 1)).coolTimeBuffRate;
    // If the normal wait is 1800 seconds and the event's wait 900, modTime moves back by 900
    // seconds. The normal wait, which counts from then on, thus ends exactly when the short one
    // would have.
    const int64_t saved = RequestTerms::GetWaitSeconds(1) - RequestTerms::GetWaitSeconds(rate);
    for (UserNpcRequest& request : requests)
        if (request.state == Common::STATE_WAIT) request.modTime -= saved * 1000;
}

void UpdateNpcRequests(RequestContext& context, List<UserNpcRequest>& requests) {
    const UserInfo& info = InfoOf(context);
    // This must come before the check of the waits. Otherwise, waits that became short during an
    // event would be measured at full length after it.
    KeepShortWaits(context, requests);
    const Box<RequestBoardHotTime> event = GetRunningHotTime(context.now);
    for (UserNpcRequest& request : requests)
        if (HasRested(request, context.now, event ? event->coolTimeBuffRate : 1))
            SetState(request, Common::STATE_REGISTER, context.now);
    // The number of suitable requests is also a limit: with a limit of 9 and 4 suitable requests,
    // the board is filled up to 4. This avoids needless duplicates, and DrawNpcRequest can't
    // return 0 in the loop, because without suitable requests the loop doesn't run.
    const size_t most =
        std::min(size_t(VtServerConstants::Get().REQUEST_NPC_LIMIT_COUNT()), ListNpcRequests(info).size());
    while (requests.size() < most) {
        UserNpcRequest next;
        next.id = VtKeyGenerator::Instance().NewKey();
        next.playerId = context.player.playerId;
        next.requestDataId = DrawNpcRequest(info, requests);
        next.regTime = next.modTime = context.now.ToUnixMilliseconds();
        requests.push_back(next);
    }
}

// Players' requests

// Writes a neighbour's request. Neighbours ask for the same items as villagers, and pay the lowest price.
UserPlayerRequest WriteNeighbourRequest(RequestContext& context, const Text& neighbourId) {
    // The choice depends on the level and affections of the player who is looking, not on the
    // neighbour. If nothing suits, the returned request has no itemId, which ListRequestsOf
    // checks.
    std::vector<Row<DBC_RequestData>> wishes;
    for (const int32_t id : ListNpcRequests(InfoOf(context))) wishes.push_back(DBC_RequestData::GetData(id, false));
    UserPlayerRequest request;
    if (wishes.empty()) return request;
    const DBC_RequestData& wish = *wishes[Random::Index(wishes.size())];
    request.id = std::to_string(VtKeyGenerator::Instance().NewKey());
    request.playerId = request.requester = neighbourId;
    request.itemId = wish.RequestItemId;
    request.itemCount = std::min(wish.RequestItemValue, VtServerConstants::Get().REQUEST_MAX_COUNT());
    request.unitPrice = LowestRequestPrice(RequireItem(wish.RequestItemId));
    request.fee = RequestTerms::GetFee(RequireItem(wish.RequestItemId), request.itemCount, request.unitPrice);
    request.regTime = request.modTime = context.now.ToUnixMilliseconds();
    return request;
}

// Updates the followed players' requests on the board. A request in STATE_WAIT, such as a declined one, keeps its place
// until the wait is over.
void UpdateFriendRequests(RequestContext& context, List<UserPlayerRequest>& places) {
    const FollowRecord& relations = context.player.Own<FollowRecord>();
    const auto isOfFriend = [&](const UserPlayerRequest& place) {
        return relations.followedIds.Contains(place.requester);
    };
    // Drops requests of players who are no longer followed, unless they are still waiting, then
    // those affected by a block, and those whose wait is over. A declined request that is still
    // open with its owner can therefore return below as a new entry.
    std::erase_if(places, [&](const UserPlayerRequest& place) {
        return (!isOfFriend(place) && place.state != Common::STATE_WAIT) ||
               Blocks(context, place.requester, context.player.playerId) || HasRested(place, context.now, 1);
    });
    std::vector<UserPlayerRequest> open;
    for (const Text& playerId : relations.followedIds)
        for (const UserPlayerRequest& request : ListRequestsOf(context, playerId))
            if (!Blocks(context, playerId, context.player.playerId)) open.push_back(request);
    // An id that is missing from the owners' lists has been fulfilled or withdrawn. Only
    // registered requests are marked, so waiting ones keep their state and their clock.
    for (UserPlayerRequest& place : places)
        if (place.state == Common::STATE_REGISTER && std::ranges::count(open, place.id, &UserPlayerRequest::id) == 0)
            SetState(place, Common::STATE_TERMINATE, context.now);
    for (const UserPlayerRequest& request : open) {
        // Only places of followed players count towards the limit, including those that are
        // waiting or terminated. A waiting request of somebody no longer followed takes no place
        // from the others.
        if (std::ranges::count_if(places, isOfFriend) >= VtServerConstants::Get().REQUEST_FRIEND_LIMIT_COUNT()) return;
        if (std::ranges::count(places, request.id, &UserPlayerRequest::id) == 0) places.push_back(request);
    }
}

}  // namespace

UserRequestResult& LookAtBoard(RequestContext& context) {
    UserRequestResult& board = context.player.requests.Make();
    // A list can be none, which differs from empty. The updates below need real lists.
    if (board.myRequests.IsNone()) board.myRequests = List<UserPlayerRequest>::Empty();
    if (board.friendRequests.IsNone()) board.friendRequests = List<UserPlayerRequest>::Empty();
    if (board.npcRequests.IsNone()) board.npcRequests = List<UserNpcRequest>::Empty();
    UpdateNpcRequests(context, board.npcRequests);
    UpdateFriendRequests(context, board.friendRequests);
    return board;
}

// The result refers to the owner's own list, so don't use it after something has changed that
// list, for example RemoveRequest.
const List<UserPlayerRequest>& ListRequestsOf(RequestContext& context, const Text& playerId) {
    PlayerState& owner = context.players.Get(playerId);
    static const List<UserPlayerRequest> none = List<UserPlayerRequest>::Empty();
    if (!MayPay(owner, context.player.playerId)) return none;
    List<UserPlayerRequest>& requests = owner.requests.Make().myRequests;
    if (requests.IsNone()) requests = List<UserPlayerRequest>::Empty();
    // A neighbour without a request writes a new one here, so a fulfilled request is replaced the
    // next time somebody who may fulfil it asks for the list. The neighbour's state changes during
    // another player's request, so it must be marked as changed.
    if (IsNeighbour(playerId) && requests.empty())
        if (const UserPlayerRequest next = WriteNeighbourRequest(context, playerId); next.itemId != 0) {
            requests.push_back(next);
            context.players.MarkChanged(owner);
        }
    return requests;
}

int64_t LowestRequestPrice(const DBC_ItemData& item) {
    // Rounding up keeps the price from falling below the rate: a sell price of 10 gives 22.5, so
    // 23. If the item's price range starts at 30, the result is 30.
    return std::max<int64_t>(RequestTerms::GetPriceRange(item, 1, 0).minimum,
                             int64_t(std::ceil(double(lowestRequestRate) * item.SellPriceValue)));
}

// Returns a copy, which stays valid when RemoveRequest erases the original. An id that is on no
// other player's list gets the same refusal as a fulfilled request.
UserPlayerRequest RequireOpenRequest(RequestContext& context, const Text& requestId) {
    for (const auto& [playerId, owner] : context.players.All()) {
        if (!owner.requests || &owner == &context.player) continue;
        for (const UserPlayerRequest& request : owner.requests->myRequests) {
            if (request.id != requestId) continue;
            // Made-up players may help even if they are blocked, because somebody who plays alone has no other helpers.
            RefuseUnless(IsMadeUp(context.player.playerId) || !Blocks(context, playerId, context.player.playerId),
                         Ref_CmdResult::LEAVED_PLAYER);
            RefuseUnless(MayPay(owner, context.player.playerId), Ref_CmdResult::OPEN_CONDITION_FAIL);
            return request;
        }
    }
    throw Refusal{Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_REQUEST};
}

void RemoveRequest(RequestContext& context, const UserPlayerRequest& request) {
    PlayerState& owner = context.players.Get(request.requester);
    std::erase_if(owner.requests->myRequests, [&](const UserPlayerRequest& own) { return own.id == request.id; });
    context.players.MarkChanged(owner);
    VtOnlinePush_Request push;
    push.requestid = request.id;
    // The acting player and the owner get no notice, nor do players who aren't connected. Their
    // boards catch up in LookAtBoard.
    for (const auto& [playerId, player] : context.players.All())
        if (playerId != context.player.playerId && playerId != owner.playerId && context.server.IsConnected(playerId))
            context.PushOnline(playerId, Ref_PushData::REQUEST_FINISH_NOTICE, push);
}

void ReplaceNpcRequest(RequestContext& context, UserNpcRequest& request) {
    // The old request is still on the board during the draw, so it only comes again if no suitable
    // request is missing from the board.
    request.requestDataId = DrawNpcRequest(InfoOf(context), context.player.requests->npcRequests);
    SetState(request, Common::STATE_WAIT, context.now);
}

RequestBoardHotTime GetHotTime(Date now) {
    RequestBoardHotTime event;
    event.coolTimeBuffRate = 0.5f;
    event.rewardExpBuffRate = event.rewardNpcGfBuffRate = 2;
    event.rewardGoldBuffRate = 1.2f;  // at a higher rate, players could earn gold with items bought from neighbours
    event.requestCountBuffRate = 1;
    // Tries today's periods and then tomorrow's, and returns the first that hasn't ended. At 12:30
    // in Korea that is the running one from 12 to 13, at 15:00 the one from 19 to 21, and at 22:00
    // tomorrow's from 12 to 13.
    for (const int day : {0, 1})
        for (const auto& [from, until] : eventHours) {
            // The day must begin at midnight in Korea, so the hours are added in Korean time and
            // only the results are converted back to UTC.
            const Date morning = now.UtcToKorean().StartOfDay() + std::chrono::hours(24 * day);
            event.startTime = (morning + std::chrono::hours(from)).KoreanToUtc().ToUnixMilliseconds();
            event.endTime = (morning + std::chrono::hours(until)).KoreanToUtc().ToUnixMilliseconds();
            if (now.ToUnixMilliseconds() < event.endTime) return event;
        }
    return event;
}

Box<RequestBoardHotTime> GetRunningHotTime(Date now) {
    const RequestBoardHotTime event = GetHotTime(now);
    // GetHotTime only returns an event that ends after now, so checking the start is enough.
    return event.startTime <= now.ToUnixMilliseconds() ? Box<RequestBoardHotTime>(event) : Box<RequestBoardHotTime>();
}
