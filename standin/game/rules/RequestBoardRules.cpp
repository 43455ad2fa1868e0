// The request board. The player asks for items, and neighbours bring them after a while: the better the price, the
// sooner. The player can also fulfil the requests of villagers and other players.
#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtServerConstants.h"
#include "data/rules/RequestTerms.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/push.h"
#include "generated/net/requestboard.h"
#include "net/RequestRewards.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Claims.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/goals/RequestBoard.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Buffs.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/StandInGameServer.h"
#include "standin/game/trade/Goods.h"

// Keeps a board with two sides: requests that the player pays for in advance, and requests of
// villagers and other players that the player serves for rewards. Handlers get the board from
// LookAtBoard and change its entries in place. RegisterRequest passes a new request to
// AwaitNeighbour, which schedules a neighbour's delivery; ServePlayer handles that delivery and
// lets Deliver mail the goods. Deliver also raises the counter stored here, and GetMyRequests
// counts it down again to inform quests. Entries in the state REGISTER can be served, those in
// WAIT are resting.
struct RequestRecord {
    int32_t fulfilled = 0;  // how many of the player's requests were fulfilled since the player last opened the board
    RECORD_TYPE(RequestRecord)
};
DESCRIBE(RequestRecord, void, FIELD(fulfilled))

namespace {

using Common = CommonUserRequest;
constexpr int64_t shortestWait = 60, longestWait = 480;  // seconds until a neighbour brings the items
constexpr int64_t highestPrice = 2;                      // as a multiple of the lowest price

// Hot time and money are filled in only if the reply type has these fields, so one template serves
// replies of different shapes.
template <class RES>
RES AnswerBoard(RequestContext& context) {
    const UserRequestResult& board = LookAtBoard(context);
    RES res;
    res.myRequests = board.myRequests;
    res.friendRequests = board.friendRequests;
    res.npcRequests = board.npcRequests;
    if constexpr (requires { res.currentHotTime; }) res.currentHotTime = GetHotTime(context.now);
    if constexpr (requires { res.money; }) res.money = GetMoney(*InfoOf(context).gameData);
    return res;
}

// Both callers run AnswerBoard first, so LookAtBoard has already run when friendRequests is read
// straight from the player's state. Unknown ids and the player's own id are skipped, not refused.
template <class RES>
void AddSquare(RequestContext& context, const List<Text>& playerIds, RES& res) {
    constexpr size_t mostPlayers = 100;
    Require(playerIds.size() <= mostPlayers);
    res.squarePlayerRequests = List<UserPlayerRequest>::Empty();
    for (const Text& playerId : playerIds) {
        const std::optional<UserProfile> profile = FindProfile(context, playerId);
        if (!profile || playerId == context.player.playerId) continue;
        res.squarePlayerInfo.Set(playerId, *profile);
        const List<UserPlayerRequest>& places = context.player.requests->friendRequests;
        for (const UserPlayerRequest& request : ListRequestsOf(context, playerId)) {
            // The same request can have a place on the player's own board, with its own state.
            // That copy wins, so a request that is resting there isn't shown as open in the
            // square.
            const auto place = std::ranges::find(places, request.id, &UserPlayerRequest::id);
            res.squarePlayerRequests.push_back(place != places.end() ? *place : request);
        }
    }
}

// Returns the player's board. Also tells quests how many of the player's requests were fulfilled since the last look.
GetMyRequestsRes GetMyRequests(RequestContext& context, const GetMyRequestsReq&) {
    // The reference points to the stored counter, so the loop both reports and clears it. A count
    // of 3 notes three steps and leaves 0, and the next look notes none.
    for (int32_t& left = context.player.Own<RequestRecord>().fulfilled; left > 0; --left)
        Note(context, Ref_StepType::REQUEST_ASK_FINISH);
    return AnswerBoard<GetMyRequestsRes>(context);
}

GetSquareRequestsRes GetSquareRequests(RequestContext& context, const GetSquareRequestsReq& req) {
    auto res = AnswerBoard<GetSquareRequestsRes>(context);
    AddSquare(context, req.squarePlayerIds, res);
    return res;
}

// The player's own requests

void AwaitNeighbour(RequestContext& context, const UserPlayerRequest& request, int64_t lowestPrice) {
    // A price below the lowest attracts nobody: the request stays on the board without a scheduled
    // delivery.
    if (request.unitPrice < lowestPrice) return;
    const int64_t extra = std::min(request.unitPrice - lowestPrice, lowestPrice * (highestPrice - 1));
    // The wait falls evenly as the price rises. If the lowest price is 100, a price of 100 waits
    // 480 seconds, 150 waits 480 - 420 * 50 / 100 = 270, and 200 or more waits 60. Multiplying
    // before dividing keeps the integer division from rounding the fraction to 0, and the divisor
    // of at least 1 covers a lowest price of 0.
    const int64_t wait =
        longestWait - (longestWait - shortestWait) * extra / std::max<int64_t>(lowestPrice * (highestPrice - 1), 1);
    AccomplishUserPlayerRequestReq delivery;
    delivery.requestId = request.id;
    const std::vector<Text> neighbours = ListBusyNeighbours();
    // The delivery carries only the id of the request. ServePlayer looks the request up again when
    // the time has come.
    context.server.ActAt(context.now + std::chrono::seconds(wait), neighbours[Random::Index(neighbours.size())],
                         delivery);
}

// All checks on the item, the count, the free slots and the price come before the charge, so a
// refused request costs nothing.
RegisterUserPlayerRequestRes RegisterRequest(RequestContext& context, const RegisterUserPlayerRequestReq& req) {
    const VtServerConstants& constants = VtServerConstants::Get();
    UserInfo& info = InfoOf(context);
    List<UserPlayerRequest>& own = LookAtBoard(context).myRequests;
    const DBC_ItemData& item = RequireItem(req.itemId);
    RefuseUnless(item.IsTrade && item.IsShow, Ref_CmdResult::REQUEST_INVALID_CONTENTS);
    Require(req.itemCount >= constants.REQUEST_MIN_COUNT() && req.itemCount <= constants.REQUEST_MAX_COUNT());
    RequireWithinLimit(context.player, item, req.itemCount);
    RefuseUnless(std::ssize(own) < constants.REQUEST_MY_LIMIT_COUNT(), Ref_CmdResult::SOCIAL_OVER_MAX_SLOT_SIZE);
    const RequestTerms::Range range = RequestTerms::GetPriceRange(item, req.itemCount, info.gameData->gold);
    RefuseUnless(req.itemPrice >= range.minimum && req.itemPrice <= INT32_MAX,
                 Ref_CmdResult::SOCIAL_INVALID_REQUEST_ITEM_PRICE);

    UserPlayerRequest request;
    request.id = std::to_string(VtKeyGenerator::Instance().NewKey());
    request.playerId = request.requester = context.player.playerId;
    request.itemId = req.itemId;
    request.itemCount = req.itemCount;
    request.unitPrice = req.itemPrice;
    request.fee = RequestTerms::GetFee(item, req.itemCount, req.itemPrice);
    request.regTime = request.modTime = context.now.ToUnixMilliseconds();
    // The player pays the whole reward up front. For 5 items at 100 each and a fee of 25, that is
    // 525, of which CancelRequest would return 500.
    Charge(*info.gameData, Ref_PriceType::GOLD, req.itemCount * req.itemPrice + request.fee);
    own.push_back(request);
    AwaitNeighbour(context, request, LowestRequestPrice(item));
    Note(context, Ref_StepType::REQUEST_ASK, req.itemId);
    Note(context, Ref_StepType::REQUEST_ASK_ITEM, req.itemId, req.itemCount);

    RegisterUserPlayerRequestRes res;
    res.playerRequest = request;
    res.money = GetMoney(*info.gameData);
    return res;
}

// Cancels one of the player's requests. The reward comes back, the fee doesn't.
CancelUserPlayerRequestRes CancelRequest(RequestContext& context, const CancelUserPlayerRequestReq& req) {
    UserInfo& info = InfoOf(context);
    List<UserPlayerRequest>& own = LookAtBoard(context).myRequests;
    const auto found = std::ranges::find(own, req.requestId, &UserPlayerRequest::id);
    // A request that has already been delivered is off the board, so its reward can't be claimed
    // back.
    RefuseUnless(found != own.end(), Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_REQUEST);
    // This is a copy because RemoveRequest takes the entry off the board, after which the iterator
    // must not be used.
    const UserPlayerRequest request = *found;
    Earn(*info.gameData, Ref_PriceType::GOLD, request.itemCount * request.unitPrice);
    RemoveRequest(context, request);
    CancelUserPlayerRequestRes res;
    res.money = GetMoney(*info.gameData);
    return res;
}

// An id that isn't among the player's requests changes nothing and isn't refused.
SetShareTimeUserPlayerRequestRes SetShareTime(RequestContext& context, const SetShareTimeUserPlayerRequestReq& req) {
    for (UserPlayerRequest& own : LookAtBoard(context).myRequests)
        if (own.id == req.requestId) own.shareTime = context.now.ToUnixMilliseconds();
    return {};
}

// The range of prices for a request: the higher the price, the sooner a neighbour comes.
GetRecentRequestSummaryRes GetRecentPrice(RequestContext& context, const GetRecentRequestSummaryReq& req) {
    const int64_t lowest = LowestRequestPrice(RequireItem(req.itemId));
    GetRecentRequestSummaryRes res;
    res.itemId = req.itemId;
    res.minItemPrice = lowest;
    // A lowest price of 100 gives a maximum of 200 and an average of 150. The maximum is the price
    // at which AwaitNeighbour reaches its shortest wait, so paying more gains no time.
    res.maxItemPrice = lowest * highestPrice;
    res.popularPrice = res.avgItemPrice = (lowest + res.maxItemPrice) / 2;
    return res;
}

GetRequestBoardHotTimeRes GetEvent(RequestContext& context, const GetRequestBoardHotTimeReq&) {
    GetRequestBoardHotTimeRes res;
    res.currentHotTime = GetHotTime(context.now);
    return res;
}

// The requests of NPCs and other players

template <class Request, class Id>
Request& RequirePlace(List<Request>& places, const Id& id) {
    // The caller gets a reference to the entry itself and can change it in place, but only until
    // the list grows or shrinks.
    const auto place = std::ranges::find(places, id, &Request::id);
    RefuseUnless(place != places.end(), Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_REQUEST);
    return *place;
}

AccomplishUserNpcRequestRes ServeNpc(RequestContext& context, const AccomplishUserNpcRequestReq& req) {
    UserInfo& info = InfoOf(context);
    UserNpcRequest& place = RequirePlace(LookAtBoard(context).npcRequests, req.npcRequestId);
    RefuseUnless(place.state == Common::STATE_REGISTER, Ref_CmdResult::REQUEST_INVALID_DEMAND);
    const Row<DBC_RequestData> row = DBC_RequestData::GetData(place.requestDataId, false);
    RefuseUnless(row != nullptr, Ref_CmdResult::REQUEST_NOT_FOUND_DEMAND);
    const Box<RequestBoardHotTime> event = GetRunningHotTime(context.now);
    const std::vector<Buff> buffs = GetBuffs(context);

    AccomplishUserNpcRequestRes res;
    Claim claim(context);
    // A running event scales the number of items asked for; without one, the rate is 1. The same
    // event goes into the rewards, so both sides of the trade follow the same terms.
    claim.Take(row->RequestItemId,
               RequestTerms::GetAskedCount(row->RequestItemValue, event ? event->requestCountBuffRate : 1));
    claim.Finish(res, GetRequestRewards(*row, [&](Ref_BuffDesc kind) { return SumOf(buffs, kind); }, event.Get()));
    res.money = GetMoney(*info.gameData);
    res.modifiedNpcGfInfos.Set(row->NpcId, info.npcGoodFeelExps[row->NpcId]);
    // The served request must be copied into the reply before the entry gets a new id and is
    // replaced. In the other order, the reply would report the new request as the completed one.
    res.completedNpcRequest = place;
    place.id = VtKeyGenerator::Instance().NewKey();
    ReplaceNpcRequest(context, place);
    res.newNpcRequests = {place};
    Note(context, Ref_StepType::REQUEST_FINISH, row->RequestItemId);
    Note(context, Ref_StepType::REQUEST_FINISH_NPC, row->NpcId);
    return res;
}

// Takes a fulfilled request off the board and mails the goods to the player who asked for them.
void Deliver(RequestContext& context, const UserPlayerRequest& request) {
    RemoveRequest(context, request);
    if (IsMadeUp(request.requester)) return;
    // From here on, the mail, the counter and the push belong to the requester, while the other
    // context still stands for the helper.
    RequestContext theirs = context.For(context.players.Get(request.requester));
    const UserProfile helper = FindProfile(context, context.player.playerId).value_or(UserProfile());
    SendMail(theirs, {.itemId = request.itemId,
                      .quantity = request.itemCount,
                      .about = AboutSender(Ref_MailBox::Mailbox_Request, helper)});
    // GetMyRequests turns this count into quest steps when the requester next opens the board.
    ++theirs.player.Own<RequestRecord>().fulfilled;
    context.players.MarkChanged(theirs.player);
    UserRequestResultGsm board;
    board.userRequestResult.Make().myRequests = theirs.player.requests->myRequests;
    context.PushTo(request.requester, "login", board);
}

// Serves real players as well as the neighbours sent by AwaitNeighbour. For a simulated player
// only the delivery happens; a real one also hands over the goods, earns the reward and gets a
// changed board.
AccomplishUserPlayerRequestRes ServePlayer(RequestContext& context, const AccomplishUserPlayerRequestReq& req) {
    const UserPlayerRequest request = RequireOpenRequest(context, req.requestId);
    AccomplishUserPlayerRequestRes res;
    res.completedPlayerRequest = request;
    res.newPlayerRequests = List<UserPlayerRequest>::Empty();
    if (IsMadeUp(context.player.playerId)) {  // simulated players needn't own the goods
        Deliver(context, request);
        return res;
    }
    List<UserPlayerRequest>& places = LookAtBoard(context).friendRequests;
    // The request needn't have a place on the player's board, since the square shows others too.
    // If it has one, it must be open.
    const auto place = std::ranges::find(places, request.id, &UserPlayerRequest::id);
    RefuseUnless(place == places.end() || place->state == Common::STATE_REGISTER,
                 Ref_CmdResult::REQUEST_INVALID_DEMAND);
    Claim claim(context);
    claim.Take(request.itemId, request.itemCount);
    claim.Finish(res);
    UserGameData& wallet = *InfoOf(context).gameData;
    // For 5 items at 100 each, the helper earns 500. A real requester isn't charged here, having
    // paid when registering the request.
    Earn(wallet, Ref_PriceType::GOLD, request.itemCount * request.unitPrice);
    res.money = GetMoney(wallet);
    if (place != places.end()) places.erase(place);
    Deliver(context, request);
    // A neighbour's next request has to wait before it can be fulfilled.
    for (const UserPlayerRequest& next : ListRequestsOf(context, request.requester)) {
        // Only neighbours get a follow-up entry, and a request that already has a place isn't
        // added twice.
        if (!IsNeighbour(request.requester) || std::ranges::count(places, next.id, &UserPlayerRequest::id) > 0)
            continue;
        // The reference is used only within this pass, since a later emplace_back may move the
        // entries. The reply gets its copy last, so that it shows the request as waiting.
        UserPlayerRequest& resting = places.emplace_back(next);
        resting.state = Common::STATE_WAIT;
        resting.modTime = context.now.ToUnixMilliseconds();
        res.newPlayerRequests.push_back(resting);
    }
    Note(context, Ref_StepType::REQUEST_FINISH, request.itemId);
    Note(context, Ref_StepType::REQUEST_FINISH_FRIEND, request.itemId);
    return res;
}

// The entry stays on the board, and modTime records when its rest began.
void Decline(UserPlayerRequest& place, Date now) {
    place.state = Common::STATE_WAIT;
    place.modTime = now.ToUnixMilliseconds();
}

GiveUpUserPlayerRequestRes DeclinePlayer(RequestContext& context, const GiveUpUserPlayerRequestReq& req) {
    UserPlayerRequest& place = RequirePlace(LookAtBoard(context).friendRequests, req.requestId);
    Decline(place, context.now);
    GiveUpUserPlayerRequestRes res;
    res.abandonedPlayerRequest = place;
    return res;
}

GiveUpUserNpcRequestRes DeclineNpc(RequestContext& context, const GiveUpUserNpcRequestReq& req) {
    UserNpcRequest& place = RequirePlace(LookAtBoard(context).npcRequests, req.npcRequestId);
    ReplaceNpcRequest(context, place);
    GiveUpUserNpcRequestRes res;
    res.abandonedNpcRequest = place;
    return res;
}

// Resting entries are left alone. Otherwise, their modTime would be set anew and their wait would
// start over.
GiveUpAllRequestRes DeclineAll(RequestContext& context, const GiveUpAllRequestReq&) {
    UserRequestResult& board = LookAtBoard(context);
    for (UserNpcRequest& place : board.npcRequests)
        if (place.state == Common::STATE_REGISTER) ReplaceNpcRequest(context, place);
    for (UserPlayerRequest& place : board.friendRequests)
        if (place.state == Common::STATE_REGISTER) Decline(place, context.now);
    return AnswerBoard<GiveUpAllRequestRes>(context);
}

// Ends the wait for a new request on the board. This costs cash.
template <class Request>
void PassWait(RequestContext& context, Request& place) {
    // This check comes before the charge, so an entry that is already open costs no cash.
    RefuseUnless(place.state == Common::STATE_WAIT, Ref_CmdResult::SOCIAL_NOT_FOUND_NEW_REQUEST);
    Charge(*InfoOf(context).gameData, Ref_PriceType::CASH,
           VtServerConstants::Get().REQUEST_PASS_WAIT_TIME_CASH_PRICE());
    place.state = Common::STATE_REGISTER;
    place.modTime = context.now.ToUnixMilliseconds();
}

ResetUserNpcRequestRes ResetNpc(RequestContext& context, const ResetUserNpcRequestReq& req) {
    PassWait(context, RequirePlace(LookAtBoard(context).npcRequests, req.requestId));
    return AnswerBoard<ResetUserNpcRequestRes>(context);
}

// If the player pays cash, the wait for a new request ends. Otherwise, a request that is no longer open is removed.
ResetUserPlayerRequestRes ResetPlayer(RequestContext& context, const ResetUserPlayerRequestReq& req) {
    List<UserPlayerRequest>& places = LookAtBoard(context).friendRequests;
    // With cash, an unknown id is refused by RequirePlace. Without cash, it is ignored, and the
    // reply just shows the board.
    if (const auto place = std::ranges::find(places, req.requestId, &UserPlayerRequest::id); req.useCash) {
        PassWait(context, RequirePlace(places, req.requestId));
    } else if (place != places.end()) {
        // Only a terminated entry can be removed without cash; an open or resting one is refused.
        RefuseUnless(place->state == Common::STATE_TERMINATE, Ref_CmdResult::SOCIAL_NOT_FOUND_NEW_REQUEST);
        places.erase(place);
    }
    // The reply is built after the change, so it already shows the entry as opened or removed.
    auto res = AnswerBoard<ResetUserPlayerRequestRes>(context);
    AddSquare(context, req.squarePlayerIds, res);
    return res;
}

const Rules rules{GetMyRequests,  GetSquareRequests, RegisterRequest, CancelRequest, SetShareTime,
                  GetRecentPrice, GetEvent,          ServeNpc,        ServePlayer,   DeclinePlayer,
                  DeclineNpc,     DeclineAll,        ResetNpc,        ResetPlayer};

}  // namespace
