/*
 * Loads the request board, puts up the player's own request, and reports when it is shared.
 * IsLive() chooses the path: Nimbo messages to the live server, or REQ messages in the developer
 * mode. The handlers store each reply in CDRequest first and then update the windows from it.
 * LoadBoard does every full load here, both for _Get_Request_List and for TellNews, which loads
 * the board again after an action was refused or its result is unsure.
 */
#include "game/quest/board/VtRequestBoard.h"

#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/channel/VtSquareMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDProfile.h"
#include "game/player/Saturate.h"
#include "game/player/Wallets.h"
#include "game/quest/board/BoardSteps.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/board/VtUIWindowRequestReady.h"
#include "game/quest/board/VtUIWindowRequestSelect.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/market/RecentPrice.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/localprogress.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

// ChangeAnimObject runs even while the window is closed. The list and the selection are updated
// only if the window is shown.
void ShowBoard() {
    CDRequest::Get()->ChangeAnimObject();
    VtUIWindowRequest* window = VtUIMode::WindowRequestMain().IfShown();
    if (!window) return;
    window->SetByUpdateList(true);
    window->OpenSelection();
}

// Serves the replies of both boards. The `requires` test is made at compile time, so a reply type
// without squarePlayerInfo compiles and skips the square's requests.
template <class RES>
void SetLists(const RES& res) {
    CDRequest& board = *CDRequest::Get();
    board.SetNimboEvent(res.currentHotTime);  // comes first, because the event changes the waiting times on the board
    board.SetNimboMyRequests(res.myRequests, res.friendRequests, res.npcRequests);
    if constexpr (requires { res.squarePlayerInfo; })
        board.SetNimboSquareRequests(res.squarePlayerInfo, res.squarePlayerRequests);
    ShowBoard();
}

void OnRes_GetMyRequests_Nimbo(CDUser&, const GetMyRequestsRes& res) { SetLists(res); }

void OnRes_GetSquareRequests_Nimbo(CDUser&, const GetSquareRequestsRes& res) { SetLists(res); }

void Res_RequestList(CDUser&, const RES_REQUEST_LIST& res) {
    CDRequest::Get()->SetRequestItems(res);
    ShowBoard();
}

// Closes the window for choosing an item, and shows the new request over the board.
void ShowSignedUp(const CDRequest::Item& item) {
    VtUIMode::End(eVtUIMode::Request_Select, VtUIMode::useWindowTask);
    if (VtUIWindowRequestInfo* info = VtUIMode::WindowRequestInfo()) info->SetRequestInfoByUser(item);
    if (VtUIWindowRequest* board = VtUIMode::WindowRequestMain()) board->IsOpenRequestInfoWindow = true;
}

// The wallet is set before the check for a request, so the new balance counts even if the reply
// has none. The change that SetWallet returns goes to the analytics.
void OnRes_RegisterUserPlayerRequest_Nimbo(CDUser& me, const RegisterUserPlayerRequestRes& res) {
    const UserMoney change = SetWallet(me, res.money);
    if (!res.playerRequest) return;
    ShowSignedUp(CDRequest::Get()->AddNimboMyRequest(*res.playerRequest));
    me.LateUpdateInfo();
    TallyPlayManager::Instance().TPStashSquare_ReadyUserRequest(*res.playerRequest, change);
}

// Here the reply names a price instead of a new balance, so the client subtracts it from the
// profile itself. The requester is null because the request is the player's own.
void Res_RequestSignup(CDUser& me, const RES_REQUEST_SIGNUP& res) {
    me.Profile->PaymentPrice(res.PriceType, res.PriceValue, false);
    if (res.AddRequestItem) ShowSignedUp(CDRequest::Get()->AddRequestItem(*res.AddRequestItem, nullptr));
}

// The caller binds requestId, because the reply isn't read. The item and the window get the same
// `now`, in milliseconds by the server's clock. If the request has left the board meanwhile, only
// the window is told.
void OnRes_SetShareTimeUserPlayerRequest_Nimbo(CDUser&, const SetShareTimeUserPlayerRequestRes&,
                                               std::string requestId) {
    const int64_t now = VtNetwork::CalculateServerUtcNow().ToUnixMilliseconds();
    if (const CDRequest::Item* item = CDRequest::Get()->NimboMyRequests.Find(requestId))
        (*item)->UserRequest->shareTime = now;
    if (VtUIWindowRequestInfo* info = VtUIMode::WindowRequestInfo().IfShown())
        info->UpdateByShareTimeLine(requestId, now);
}

// Stores the board's event. If the event is running now, updates the open windows.
void OnResGetRequestBoardHotTime_Nimbo(CDUser&, const GetRequestBoardHotTimeRes& res) {
    if (!res.currentHotTime) return;  // keeps the stored event, which may be newer than this reply
    CDRequest& board = *CDRequest::Get();
    board.SetNimboEvent(res.currentHotTime);
    if (board.EnableEvent()) board.ShowEvent();
}

}  // namespace

// The players on the square's channel except the player. For example, with A, the player and B
// there, the result is A and B. On other fields the list is empty.
List<Text> BoardSteps::GetSquarePlayerIds() {
    if (ObjectManager::GetCurFieldType() != FieldType::Square) return List<Text>::Empty();
    List<Text> ids = VtSquareMgr::Get()->GetChannelPlayerIds();
    std::erase(ids, Text(VtNetwork::m_userID));
    return ids;
}

// Takes no lock itself: _Get_Request_List adds one on demand, and the actions that end with
// TellNews already hold theirs.
Routine BoardSteps::LoadBoard() {
    if (!IsLive()) {
        co_await VtNetwork::Request(REQ_REQUEST_LIST(), VtRequest::OnSuccessOrOffline(Res_RequestList));
    } else if (ObjectManager::GetCurFieldType() == FieldType::Square) {
        GetSquareRequestsReq req;
        req.squarePlayerIds = GetSquarePlayerIds();
        co_await VtNetwork::RequestNimbo(req, VtRequest::OnSuccess(OnRes_GetSquareRequests_Nimbo));
    } else {
        co_await VtNetwork::RequestNimbo(GetMyRequestsReq(), VtRequest::OnSuccess(OnRes_GetMyRequests_Nimbo));
    }
}

// Reads what the request left in `news`, so it must run after the request has ended. A refusal
// loads the board and shows a message; an unsure result only loads the board. If both refusal
// flags are set, the message about the daily reset wins.
Routine BoardSteps::TellNews(SharedNews news) {
    const bool isRefusal = news->IsRefreshedGameData || news->IsAlreadyCompleteRequest;
    if (!isRefusal && !news->isUnsure) co_return;
    co_await LoadBoard();
    // The details may show a request that the new board no longer has, so they are closed before
    // the message appears.
    VtUIWindow::CloseWindow(VtUIMode::WindowRequestInfo().IfShown());
    if (isRefusal)
        VtString::MsgBox(news->IsRefreshedGameData ? Ref_MessageBox::Request_Daily_Reset
                                                   : Ref_MessageBox::Request_Failed_Already_Done);
}

Routine VtRequest::_Get_Request_List(bool IsLock) {
    // Declared outside the `if`, so that the lock lasts until the routine ends. Inside it, the
    // lock would be released before the load.
    std::optional<PacketWait> wait;
    if (IsLock) wait.emplace(eVtLock::CheckOnce);
    co_await BoardSteps::LoadBoard();
}

Routine VtRequest::_Signup_Request(int32_t ItemId, int32_t ItemCount, int32_t PriceValue, int64_t CommissionValue) {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        RegisterUserPlayerRequestReq req;
        req.itemId = ItemId;
        req.itemCount = ItemCount;
        req.itemPrice = PriceValue;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_RegisterUserPlayerRequest_Nimbo));
    } else {
        REQ_REQUEST_SIGNUP req;
        req.ItemId = ItemId;
        req.ItemCount = ItemCount;
        // The live server gets the price of one item, but this message needs the total: 3 items at
        // 200 make 600. The product is computed in 64 bits, because 50,000 items at 50,000 make
        // 2,500,000,000, which is more than an int32_t can hold.
        req.RewardValue = SaturateToInt32(int64_t(ItemCount) * PriceValue);
        req.CommissionValue = SaturateToInt32(CommissionValue);
        req.PriceType = Ref_PriceType::GOLD;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_RequestSignup));
    }
}

// Isn't a coroutine itself, but returns the routine from AskForRecentPrice. The price goes to
// CDRequestReady, and the window's own method is passed along for the update.
Routine VtRequest::_Get_RecentRequestSaleSummary(int32_t ItemId) {
    return AskForRecentPrice<GetRecentRequestSummaryReq>(
        ItemId, [](int32_t price) { CDRequestReady::Get()->SetRecentRequestPrice(price); },
        VtUIMode::WindowRequestReady(), &VtUIWindowRequestReady::RequestRecentRequestSaleSummary);
}

Routine VtRequest::_SetShareTimeUserPlayerRequest(std::string requestId) {
    PacketWait wait(eVtLock::CheckOnce);
    // The ID is copied into the message, because the handler needs it too. In the developer mode
    // nothing is sent.
    SetShareTimeUserPlayerRequestReq req;
    req.requestId = requestId;
    if (IsLive())
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SetShareTimeUserPlayerRequest_Nimbo, requestId));
}

// A timer sends this request while the player may be tapping something, so the screen isn't locked.
Routine VtRequest::_GetRequestBoardHotTime() {
    if (!IsLive()) co_return;
    co_await VtNetwork::RequestNimbo(GetRequestBoardHotTimeReq(), OnSuccess(OnResGetRequestBoardHotTime_Nimbo));
}
