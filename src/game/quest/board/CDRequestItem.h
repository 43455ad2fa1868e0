// One request on the board: the player's own, another player's or a villager's. In the state Wait, the request counts
// down until it can be fulfilled.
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

// The board that shows a request: the one at home, or the one on the square.
enum class eRequestPlaceType : int32_t { Room = 0, Square = 1 };

class CDRequestItem final : public CDTimer {
    CLASS_TYPE(CDRequestItem)

public:
    CDRequestItem(const UserPlayerRequest& request, eRequestType type, std::shared_ptr<NimboFriendInfo> requester,
                  eRequestPlaceType placeType);
    // If the tables have no row for the villager's request, it gets the type None and isn't shown.
    explicit CDRequestItem(const UserNpcRequest& request);
    CDRequestItem(const VtDBRequestItem& request, eRequestType type, std::shared_ptr<VtFriendInfo> requester);

    int32_t ItemId() const;
    int32_t ItemCount() const;
    Row<DBC_RequestData> NpcRequestData() const;  // null for players' requests
    // The rewards for fulfilling the request. The player's buffs and the board's event raise the rewards for a
    // villager's request.
    List<Reward> GetRewards() const;
    // The reward and the fee in gold, for players' requests only.
    int64_t RewardValue() const;
    int64_t CommissionValue() const;
    Text NickName() const;  // of the player who asks
    // Whether the player has the requested items.
    bool IsReady() const;
    // The progress of the countdown in the state Wait, from 0 to 1.
    float WaitEndTimeProgressValue() const;

    eRequestType RequestType = eRequestType::None;
    eOtherRequestState RequestState = eOtherRequestState::None;
    eRequestPlaceType RequestPlaceType = eRequestPlaceType::Room;

    // One of these is set: the record that the request was made from. LocalRequest is for the developer mode.
    Box<UserPlayerRequest> UserRequest;
    Box<UserNpcRequest> NpcRequest;
    Box<VtDBRequestItem> LocalRequest;
    // For another player's request, nimboFriendInfo is set. In the developer mode, friendInfo is set instead.
    std::shared_ptr<NimboFriendInfo> nimboFriendInfo;
    std::shared_ptr<VtFriendInfo> friendInfo;

protected:
    // Called at the end of the countdown. Loads the board again, because the server sets the request's new state.
    void OnCompleteTimer() override;

private:
    void SetServerState(const CommonUserRequest& request);
    void Rest(Date end, int32_t seconds);

    float WaitGapValue = -1;  // the length of the countdown in seconds
    // Whether Rest() has started the countdown. If the waiting time is already over, InitTimer calls OnCompleteTimer
    // before this is set.
    bool isCounting = false;
};
