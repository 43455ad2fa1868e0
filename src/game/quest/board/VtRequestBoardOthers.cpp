/*
 * Carries out the player's actions on requests: viewing the requester, delivering, declining,
 * cancelling, resetting and collecting. Each routine holds a PacketWait until it ends, and sends a
 * Nimbo message or, in the developer mode, a REQ message. The handlers apply the reply to the
 * player's data and to CDRequest, then update the windows. The routines for viewing, delivering
 * and declining share a News object with their handlers, and pass it to TellNews as their last
 * step. Resets handle their expected failures in OnReset instead.
 */
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/Wallets.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/quest/board/BoardSteps.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_GoogleAchieveSteptype.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/localprogress.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/window/VtUIMode.h"

using namespace BoardSteps;

namespace {

// Null unless the player is at a friend's home, so callers must check the result.
CDFriendHome* VisitedHome() {
    return ObjectManager::GetCurFieldType() == FieldType::FriendHome ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
}

// While the player visits a friend, the same request can be in two lists: the board's and the
// host's. It must leave both, or the home would still offer it.
void RemoveFriendRequest(const Text& requestId) {
    CDRequest::Get()->RemoveNimboFriendRequest(requestId);
    if (CDFriendHome* host = VisitedHome()) host->RemoveNimboFriendRequest(requestId);
}

// Shows the changed board, and closes the details of the request.
void ShowAnswered(CDUser& me) {
    if (VtUIWindowRequest* board = VtUIMode::WindowRequestMain().IfShown()) board->UpdateByRequestAccept();
    me.LateUpdateInfo();
}

// Deliveries

// Makes the handler for the reply to a delivery.
template <class RES>
VtNimboEvent<RES> OnDelivered(SharedNews news, void (*apply)(CDUser&, const RES&, RequestThanks&)) {
    // Takes only a success while the player's data exists. For any other result it returns
    // NextExecute and touches neither the window nor the data.
    const auto handler = [apply](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        CDUser* me = CDUser::Mine();
        if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
        VtUIWindowRequestInfo* window = VtUIMode::WindowRequestInfo();
        // The rewards are taken from the window before `apply` changes the wallet, the items and
        // the board. Without a window, the flight is empty.
        RequestThanks thanks{.gains = window ? window->TakeRewards() : RewardFlight()};
        thanks.levelUps = CDLevelUpResult::Take(subInfo);  // announced after the requester has thanked the player
        // `apply` also fills in `thanks`, so it must run before AfterAcceptProcess. After the move
        // there, `thanks` must not be read again.
        apply(*me, res, thanks);
        me->LateUpdateInfo();
        VtUtil::UpdateUIByChange();
        VtRequest::AddGoogleAchievement(Type_GoogleAchieveSteptype::REQUEST, 1);
        if (window) window->AfterAcceptProcess(std::move(thanks));
        return eCommonResponse::PassThrough;
    };
    return Unless(news, VtNimboEvent<RES>(handler));
}

template <class RES>
void TakeItems(CDUser& me, const RES& res) {
    me.Inventory->SetByModifiedInfo(res.modifiedStackItems.Get());
    me.Inventory->SetByModifiedInfo(res.modifiedDressroomItems.Get());
}

void OnRes_AccomplishUserNpcRequest_Nimbo(CDUser& me, const AccomplishUserNpcRequestRes& res, RequestThanks& thanks) {
    // A level of 0 means that the reply has no level, so the current level and experience stay.
    if (res.userLevel > 0) me.LevelInfo->SetByDB(res.userLevel, res.userExp);
    const UserMoney change = SetWallet(me, res.money);
    TakeItems(me, res);
    me.GFInfo->SetByNimbo(res.modifiedNpcGfInfos);
    TallyPlayManager::Instance().TPStashSquare_FinishNPCRequest(res, change);
    VtTrackingMgr::RequestNPC();

    CDRequest& board = *CDRequest::Get();
    // Without a completed request, nothing leaves the board and thanks.requestDataId keeps its
    // default. New requests are added in either case.
    if (res.completedNpcRequest) {
        thanks.requestDataId = res.completedNpcRequest->requestDataId;
        board.RemoveNimboNpcRequest(res.completedNpcRequest->id);
    }
    for (const UserNpcRequest& next : res.newNpcRequests) board.AddNimboNpcRequest(next);
    thanks.IsAddPost = res.sendPostReward;
}

// Doesn't use the RequestThanks, but needs the parameter to match the function type that
// OnDelivered expects.
void OnRes_AccomplishUserPlayerRequestReq_Nimbo(CDUser& me, const AccomplishUserPlayerRequestRes& res, RequestThanks&) {
    const UserMoney change = SetWallet(me, res.money);
    TakeItems(me, res);
    TallyPlayManager::Instance().TPStashSquare_FinishUserRequest(res, change);

    if (res.completedPlayerRequest) RemoveFriendRequest(res.completedPlayerRequest->id);
    // The new requests go on the board at home, even if the delivery was made on the square.
    for (const UserPlayerRequest& next : res.newPlayerRequests)
        CDRequest::Get()->AddNimboFriendRequest(next, eRequestPlaceType::Room);
}

// The type and the key are parameters because the replies name these fields differently. The old
// item is removed first: if the new record has the same key, the opposite order would delete the
// new item. Without a new record, the request just disappears.
template <class RES>
void SwapItem(const RES& res, eRequestType type, int64_t uniqueKey) {
    CDRequest::Get()->RemoveRequestItem(type, uniqueKey);
    if (res.AddRequestItem) CDRequest::Get()->AddRequestItem(*res.AddRequestItem, res.AddFriendInfo.Get());
}

// The developer mode's counterpart of OnDelivered and its two handlers, for requests of any type.
// As there, the rewards are taken from the window before the player's data changes.
void Res_RequestAccept(CDUser& me, const RES_REQUEST_ACCEPT& res) {
    VtUIWindowRequestInfo* window = VtUIMode::WindowRequestInfo();
    RequestThanks thanks{.gains = window ? window->TakeRewards() : RewardFlight()};
    me.UpdateByRequestAccept(res);
    SwapItem(res, res.Remove_RequestType, res.Remove_RequestUniqueKey);
    if (CDFriendHome* host = VisitedHome()) host->RemoveRequestItem(res.Remove_RequestUniqueKey);
    // By now the outdated request has left the board and the host's list. The player sees the
    // message, and `thanks` is dropped, so AfterAcceptProcess doesn't run.
    if (res.IsAlreadyDone) {
        VtString::MsgBox(Ref_MessageBox::Request_Failed_Already_Done);
        return ShowAnswered(me);
    }
    thanks.requestDataId = res.Remove_RequestDataId;
    thanks.IsAddPost = res.InventoryModifiedInfo && res.InventoryModifiedInfo->IsAddPost;
    thanks.developerLevelUp = CDLevelUpResult::Take(res);
    if (window) window->AfterAcceptProcess(std::move(thanks));
}

// Holds the item only by reference, so the caller must keep it alive until the routine ends.
// _Accept_Request does so with its shared_ptr parameter. The friend's ID is sent only from a
// friend's home.
Routine AcceptLocal(const CDRequestItem& item) {
    REQ_REQUEST_ACCEPT req;
    if (const CDFriendHome* host = VisitedHome()) req.Friend_UserId = host->Friend_UserId();
    req.RequestType = item.RequestType;
    if (item.LocalRequest) req.RequestUniqueKey = item.LocalRequest->UniqueKey;
    co_await VtNetwork::Request(req, VtRequest::OnSuccessOrOffline(Res_RequestAccept));
}

// Declining or cancelling requests on the board

void OnRes_CancelUserPlayerRequest_Nimbo(CDUser& me, const CancelUserPlayerRequestRes& res,
                                         std::shared_ptr<CDRequestItem> item) {
    // The bound item supplies the ID. The handler's shared_ptr keeps the item alive after it
    // leaves the board, so the analytics can still read its record.
    CDRequest::Get()->RemoveNimboMyRequest(item->UserRequest->id);
    const UserMoney change = SetWallet(me, res.money);
    TallyPlayManager::Instance().TPStashPet_MyRequestCancel(*item->UserRequest, change);
    ShowAnswered(me);
}

// A declined request stays on the board, but can't be fulfilled for a while.
void OnRes_GiveUpUserPlayerRequest_Nimbo(CDUser& me, const GiveUpUserPlayerRequestRes& res,
                                         std::shared_ptr<CDRequestItem> item) {
    TallyPlayManager::Instance().TPStashPet_RequestGiveUp(*item);
    CDRequest& board = *CDRequest::Get();
    // Replaces the item instead of changing it, because the reply brings the declined request as a
    // new record. Without that record, the request leaves the board.
    board.RemoveNimboFriendRequest(item->UserRequest->id);
    if (res.abandonedPlayerRequest) board.AddNimboFriendRequest(*res.abandonedPlayerRequest, eRequestPlaceType::Room);
    ShowAnswered(me);
}

void OnRes_GiveUpUserNpcRequest_Nimbo(CDUser& me, const GiveUpUserNpcRequestRes& res,
                                      std::shared_ptr<CDRequestItem> item) {
    TallyPlayManager::Instance().TPStashPet_RequestGiveUp(*item);
    CDRequest& board = *CDRequest::Get();
    // Works like the handler for a player's request: the old item goes, and the record from the
    // reply takes its place.
    board.RemoveNimboNpcRequest(item->NpcRequest->id);
    if (res.abandonedNpcRequest) board.AddNimboNpcRequest(*res.abandonedNpcRequest);
    ShowAnswered(me);
}

// One handler for requests of every type, since the reply names the type and the key to remove.
// The item is swapped even if IsAlreadyDone is set; the flag only adds a message.
void Res_RequestGiveUp(CDUser& me, const RES_REQUEST_GIVEUP& res) {
    me.Profile->SetByDB(res.Profile);
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get(), me.PostBox.get());
    SwapItem(res, res.Remove_RequestType, res.Remove_RequestUniqueKey);
    ShowAnswered(me);
    if (res.IsAlreadyDone) VtString::MsgBox(Ref_MessageBox::Request_Failed_Already_Done);
}

// The player has declined all requests from villagers and friends. Requests from players on the square stay on the
// board.
void OnRes_GiveUpAllRequest_Nimbo(CDUser& me, const GiveUpAllRequestRes& res) {
    CDRequest::Get()->UpdateNimboRequests(res.myRequests, res.friendRequests, res.npcRequests);
    ShowAnswered(me);
}

// Replacing requests on the board with new ones

template <class RES>
void SetReset(CDUser& me, const RES& res) {
    SetWallet(me, res.money);
    CDRequest& board = *CDRequest::Get();
    // Chosen at compile time by the reply type. With squarePlayerInfo, both the player's lists and
    // the square's are set. Without it, UpdateNimboRequests leaves the square's requests in place.
    if constexpr (requires { res.squarePlayerInfo; }) {
        board.SetNimboMyRequests(res.myRequests, res.friendRequests, res.npcRequests);
        board.SetNimboSquareRequests(res.squarePlayerInfo, res.squarePlayerRequests);
    } else {
        board.UpdateNimboRequests(res.myRequests, res.friendRequests, res.npcRequests);
    }
    ShowAnswered(me);
}

// Passed to RequestNimbo without OnSuccess, because two failures need an answer of their own: no
// new request was found, or the player lacks the cash. Both count as handled. Other results, and a
// success without the player's data, return NextExecute.
template <class RES>
eCommonResponse OnReset(Ref_CmdResult cmdResult, const RES& res) {
    CDUser* me = CDUser::Mine();
    if (cmdResult == Ref_CmdResult::SUCCESS && me)
        SetReset(*me, res);
    else if (cmdResult == Ref_CmdResult::SOCIAL_NOT_FOUND_NEW_REQUEST)
        VtString::MsgBox(Ref_MessageBox::Request_Pass_Failed);
    else if (cmdResult == Ref_CmdResult::NOT_ENOUGH_PRICE)
        VtUtil::ShowNotEnoughValueMsgBox(Ref_PriceType::CASH);
    else
        return eCommonResponse::NextExecute;
    return eCommonResponse::PassThrough;
}

// Swaps the item whether or not the wait was ended. If IsPassRequest is false, a message says that
// it failed.
void Res_RequestPassWaitTime(CDUser& me, const RES_REQUEST_PASS_WAIT_TIME& res) {
    me.Profile->SetByDB(res.Profile);
    SwapItem(res, res.Update_RequestType, res.Update_RequestUniqueKey);
    if (!res.IsPassRequest) VtString::MsgBox(Ref_MessageBox::Request_Pass_Failed);
    ShowAnswered(me);
}

void Res_RequestReceive(CDUser& me, const RES_REQUEST_RECEIVE& res) {
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get(), me.PostBox.get());
    // Only removes the request; unlike SwapItem, it puts nothing in its place.
    CDRequest::Get()->RemoveRequestItem(res.Remove_RequestType, res.Remove_RequestUniqueKey);
    if (res.InventoryModifiedInfo && res.InventoryModifiedInfo->IsAddPost)
        VtString::MsgBox(Ref_MessageBox::Store_Failed_SendTo_Mailbox);
    ShowAnswered(me);
}

// For the developer mode: sends a REQ message with the type and the key of one request on the board.
template <class REQ>
Routine SendLocal(const CDRequestItem& item, void (*apply)(CDUser&, const typename REQ::Reply&)) {
    // REQ::Reply ties the handler to the message, so a handler for another reply doesn't compile.
    // Without a LocalRequest, the key keeps its default. The caller must keep the item alive until
    // the routine ends.
    REQ req;
    req.RequestType = item.RequestType;
    if (item.LocalRequest) req.RequestUniqueKey = item.LocalRequest->UniqueKey;
    co_await VtNetwork::Request(req, VtRequest::OnSuccessOrOffline(apply));
}

// The reply has only the profile and the clothes, so the routine binds the item that the window
// shows with them.
void OnRes_GetProfile_RequestInfo_Nimbo(CDUser&, const GetProfileRes& res, std::shared_ptr<CDRequestItem> item) {
    if (VtUIWindowRequestInfo* info = VtUIMode::WindowRequestInfo())
        info->SetRequestInfoByFriend(item, res.profile, res.equipedDressroomItems);
}

}  // namespace

Routine VtRequest::_GetProfile_RequestInfo(std::shared_ptr<CDRequestItem> item) {
    PacketWait wait(eVtLock::CheckOnce);
    // Only another player's request on the live server has a profile to load.
    if (!IsLive() || !item->nimboFriendInfo) co_return;
    const Text requester = item->nimboFriendInfo->playerId();
    const auto news = std::make_shared<News>();
    // This case shows its message here and leaves `news` empty, so TellNews does nothing. The next
    // case sends nothing either, but counts as an already completed request: TellNews loads the
    // board, closes the details and shows the message.
    if (CDFriend::Get()->IsBlockNimboFriend(requester)) {
        VtString::MsgBox(Ref_MessageBox::Block_User_Profile_Failed);
    } else if (CDFriend::Get()->IsBlockerNimboFriend(requester)) {
        news->IsAlreadyCompleteRequest = true;
    } else {
        GetProfileReq req;
        req.targetPlayerId = requester;
        co_await VtNetwork::RequestNimbo(req, Unless(news, OnSuccess(OnRes_GetProfile_RequestInfo_Nimbo, item)));
    }
    co_await TellNews(news);
}

// The item must have an NpcRequest or a UserRequest on the live server, as the later branches read
// UserRequest unchecked. The lock and the block on the back button last through TellNews.
Routine VtRequest::_Accept_Request(std::shared_ptr<CDRequestItem> item) {
    PacketWait wait(eVtLock::CheckOnce);
    const VtUIBackButtonHandler::BlockExecuteBackButtonHandler block;
    const auto news = std::make_shared<News>();
    if (!IsLive()) {
        co_await AcceptLocal(*item);
    } else if (item->NpcRequest) {
        AccomplishUserNpcRequestReq req;
        req.npcRequestId = item->NpcRequest->id;
        co_await VtNetwork::RequestNimbo(req, OnDelivered(news, OnRes_AccomplishUserNpcRequest_Nimbo));
    } else if (CDFriend::Get()->IsBlockerNimboFriend(item->UserRequest->requester)) {
        news->IsAlreadyCompleteRequest = true;
    } else {
        AccomplishUserPlayerRequestReq req;
        req.requestId = item->UserRequest->id;
        co_await VtNetwork::RequestNimbo(req, OnDelivered(news, OnRes_AccomplishUserPlayerRequestReq_Nimbo));
        // TellNews loads only the player's board again, so the request must also be taken out of
        // the visited host's list here.
        if (news->IsAlreadyCompleteRequest) RemoveFriendRequest(item->UserRequest->id);
    }
    co_await TellNews(news);
}

// On the live server the type chooses the message: the player's own request is cancelled, others
// are declined. For a type other than these three nothing is sent, and TellNews ends at once.
Routine VtRequest::_GiveUp_Request(std::shared_ptr<CDRequestItem> item) {
    PacketWait wait(eVtLock::CheckOnce);
    const auto news = std::make_shared<News>();
    if (!IsLive()) {
        co_await SendLocal<REQ_REQUEST_GIVEUP>(*item, Res_RequestGiveUp);
    } else if (item->RequestType == eRequestType::Me) {
        CancelUserPlayerRequestReq req;
        req.requestId = item->UserRequest->id;
        co_await VtNetwork::RequestNimbo(req, Unless(news, OnSuccess(OnRes_CancelUserPlayerRequest_Nimbo, item)));
    } else if (item->RequestType == eRequestType::Friend) {
        GiveUpUserPlayerRequestReq req;
        req.requestId = item->UserRequest->id;
        co_await VtNetwork::RequestNimbo(req, Unless(news, OnSuccess(OnRes_GiveUpUserPlayerRequest_Nimbo, item)));
    } else if (item->RequestType == eRequestType::Npc) {
        GiveUpUserNpcRequestReq req;
        req.npcRequestId = item->NpcRequest->id;
        co_await VtNetwork::RequestNimbo(req, Unless(news, OnSuccess(OnRes_GiveUpUserNpcRequest_Nimbo, item)));
    }
    co_await TellNews(news);
}

Routine VtRequest::_GiveUpAllRequest_Nimbo() {
    PacketWait wait(eVtLock::CheckOnce);
    const auto news = std::make_shared<News>();
    // If RequireServer() is false, nothing is sent and `news` stays empty, so TellNews has nothing
    // to tell.
    if (RequireServer())
        co_await VtNetwork::RequestNimbo(GiveUpAllRequestReq(), Unless(news, OnSuccess(OnRes_GiveUpAllRequest_Nimbo)));
    co_await TellNews(news);
}

// Only the message for a player's request carries useCash. For a villager's request and in the
// developer mode, the parameter has no effect. No News is needed, because OnReset shows the
// messages.
Routine VtRequest::_Reset_Request(std::shared_ptr<CDRequestItem> item, bool useCash) {
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        co_await SendLocal<REQ_REQUEST_PASS_WAIT_TIME>(*item, Res_RequestPassWaitTime);
    } else if (item->NpcRequest) {
        ResetUserNpcRequestReq req;
        req.requestId = item->NpcRequest->id;
        co_await VtNetwork::RequestNimbo(req, OnReset<ResetUserNpcRequestRes>);
    } else {
        ResetUserPlayerRequestReq req;
        req.requestId = item->UserRequest->id;
        req.useCash = useCash;
        // Empty away from the square.
        req.squarePlayerIds = GetSquarePlayerIds();
        co_await VtNetwork::RequestNimbo(req, OnReset<ResetUserPlayerRequestRes>);
    }
}

// Doesn't check IsLive(), so the caller must make sure that the developer mode is on.
Routine VtRequest::_Receive_Request(std::shared_ptr<CDRequestItem> item) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await SendLocal<REQ_REQUEST_RECEIVE>(*item, Res_RequestReceive);
}
