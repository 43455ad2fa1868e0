// The request board in the developer mode.
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/social/friends/CDFriend.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localprogress.h"

// Wraps the record in a reply without friends' records, so requests of the type Friend are left
// out.
void CDRequest::SetByDB(const VtDBRequest& dbRequest) {
    RES_REQUEST_LIST stored;
    stored.dbRequest = dbRequest;
    SetRequestItems(stored);
}

// Replaces the board's requests with those in `res`. Skips a friend's request if `res` lacks the friend's record.
void CDRequest::SetRequestItems(const RES_REQUEST_LIST& res) {
    if (!res.dbRequest) return;
    // Set before the check below, so a reply without requests still plans the next load.
    UpdateTimer.SetUpdateTimer(
        res.dbRequest->UpdateTime, [] { VtTask::Request(VtRequest::_Get_Request_List(false)); }, eStandardTime::Utc);
    // A missing dictionary keeps the current requests. An empty one clears the board.
    if (res.dbRequest->RequestItems.IsNone()) return;
    RequestItems = Dict<eRequestType, Dict<int64_t, Item>>::Empty();
    for (const auto& [type, records] : res.dbRequest->RequestItems) {
        for (const auto& [uniqueKey, record] : records) {
            const VtFriendInfo* requester = res.FriendInfoDict.Find(uniqueKey);
            // The outer key only decides whether a friend's record is needed. AddRequestItem files
            // the item under record.RequestType.
            if (type != eRequestType::Friend || requester) AddRequestItem(record, requester);
        }
    }
}

CDRequest::Item CDRequest::AddRequestItem(const VtDBRequestItem& record, const VtFriendInfo* requester) {
    // The item gets its own copy of the friend's record, because the reply doesn't outlive the
    // handler.
    const auto item = std::make_shared<CDRequestItem>(record, record.RequestType,
                                                      requester ? std::make_shared<VtFriendInfo>(*requester) : nullptr);
    RequestItems[record.RequestType].Set(record.UniqueKey, item);
    return item;
}

// Ends the wait in the client's copy only. An unknown type or key changes nothing.
void CDRequest::PassWaitTimeRequest(eRequestType type, int64_t uniqueKey) {
    const Dict<int64_t, Item>* requests = RequestItems.Find(type);
    const Item* item = requests ? requests->Find(uniqueKey) : nullptr;
    if (!item) return;
    (*item)->RequestState = eOtherRequestState::Normal;
    (*item)->SetRealRemainTime(0);
}

// True before the first load, and from the moment the update time is reached. Both times are in
// UTC, as SetRequestItems sets the timer.
bool CDRequest::CheckIsUpdateNow() const {
    return RequestItems.IsNone() || UpdateTimer.WaitEndTime <= CDUpdateTimer::GetNowDateTime(eStandardTime::Utc);
}

bool CDRequest::RemoveRequestItem(eRequestType type, int64_t uniqueKey) {
    Dict<int64_t, Item>* requests = RequestItems.Find(type);
    return requests && requests->Remove(uniqueKey);
}
