// One request on the board: the player's own, another player's or a villager's. It counts down while the request has to
// wait.
#pragma once

#include "data/store/Row.h"
#include "game/player/CDTimer.h"
#include "generated/enums/eOtherRequestState.h"
#include "generated/enums/eRequestType.h"
#include "generated/net/dbprogress.h"
#include "generated/net/requestboard.h"

class NimboFriendInfo;
struct DBC_RequestData;
struct Reward;
struct VtFriendInfo;

// Whose board a request hangs on.
enum class eRequestPlaceType : int32_t { Room = 0, Square = 1 };

class CDRequestItem final : public CDTimer {
    CLASS_TYPE(CDRequestItem)

public:
    CDRequestItem(const UserPlayerRequest& request, eRequestType type, std::shared_ptr<NimboFriendInfo> requester,
                  eRequestPlaceType placeType);
    // Without a row in its table, the villager's request has the type None, and isn't shown.
    explicit CDRequestItem(const UserNpcRequest& request);
    CDRequestItem(const VtDBRequestItem& request, eRequestType type, std::shared_ptr<VtFriendInfo> requester);

    int32_t ItemId() const;
    int32_t ItemCount() const;
    Row<DBC_RequestData> NpcRequestData() const;  // null unless a villager asks
    // The rewards for fulfilling it, with the player's buffs.
    List<Reward> GetRewards() const;
    // In gold. Only players' requests have these.
    int64_t RewardValue() const;
    int64_t CommissionValue() const;
    Text NickName() const;  // of the player who asks
    // Whether the player holds what is asked for.
    bool IsReady() const;
    // How much of the request's waiting time is over, from 0 to 1.
    float WaitEndTimeProgressValue() const;

    eRequestType RequestType = eRequestType::None;
    eOtherRequestState RequestState = eOtherRequestState::None;
    eRequestPlaceType RequestPlaceType = eRequestPlaceType::Room;

    // The record that the request was made from; the last is the developer mode's.
    Box<UserPlayerRequest> UserRequest;
    Box<UserNpcRequest> NpcRequest;
    Box<VtDBRequestItem> LocalRequest;
    // Who asks; null for the player's own.
    std::shared_ptr<NimboFriendInfo> nimboFriendInfo;
    std::shared_ptr<VtFriendInfo> friendInfo;

protected:
    // The server decides what becomes of the request, so the board is loaded again.
    void OnCompleteTimer() override;

private:
    void SetServerState(const CommonUserRequest& request);
    void Rest(Date end, int32_t seconds);

    float WaitGapValue = -1;  // the seconds of the whole wait
    bool isCounting = false;  // true once the timer runs: then its end means that the wait has just ended
};
