// The request board. The player, other players and villagers ask for items there. In an event, villagers pay more.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"
#include "game/player/CDUpdateTimer.h"
#include "game/player/SharedContext.h"
#include "game/quest/board/CDRequestItem.h"
#include "generated/enums/FieldType.h"

class VtPlacementObject;
struct RES_REQUEST_LIST;
struct UserBriefProfile;
struct VtDBRequest;

class CDRequest final : public Context, public SharedContext<CDRequest> {
    CLASS_TYPE(CDRequest)

public:
    using Item = std::shared_ptr<CDRequestItem>;
    using Items = std::vector<Item>;
    static constexpr size_t MaxBoardCount = 6;  // the most notes that the board in the game world can show

    // The board's requests of one type. The type Friend includes the requests of players on the square.
    Items GetRequests(eRequestType type) const;
    // Other players' requests on the current field's board. In a friend's home, these are only that friend's requests.
    Items GetFriendRequests() const;

    // Replaces the requests on the board. If a list is null, the old requests of that type stay.
    void SetNimboMyRequests(const List<UserPlayerRequest>& myRequests, const List<UserPlayerRequest>& friendRequests,
                            const List<UserNpcRequest>& npcRequests);
    // Like SetNimboMyRequests, but keeps the requests of players on the square.
    void UpdateNimboRequests(const List<UserPlayerRequest>& myRequests, const List<UserPlayerRequest>& friendRequests,
                             const List<UserNpcRequest>& npcRequests);
    // Adds the requests of the players on the square.
    void SetNimboSquareRequests(const Dict<Text, UserBriefProfile>& squareUserInfos,
                                const List<UserPlayerRequest>& squareRequests);
    // The next three functions add a request, unless the board already has one with the same id.
    Item AddNimboMyRequest(const UserPlayerRequest& request);
    // Returns null if the requester is neither a friend nor on the square, or if one player blocks the other.
    Item AddNimboFriendRequest(const UserPlayerRequest& request, eRequestPlaceType placeType);
    Item AddNimboNpcRequest(const UserNpcRequest& request);
    bool RemoveNimboMyRequest(const Text& id) { return NimboMyRequests.Remove(id); }
    bool RemoveNimboFriendRequest(const Text& id) { return NimboFriendRequests.Remove(id); }
    bool RemoveNimboNpcRequest(int64_t id) { return NimboNpcRequests.Remove(id); }
    void RemoveNimboFriendRequestByPlayerId(const Text& playerId);
    // The requests of players on the square. GetSquareUserInfo returns null for a player who isn't there.
    Items GetSquareRequests() const;
    void AddSquareRequests(const Items& requests);
    std::shared_ptr<NimboFriendInfo> GetSquareUserInfo(const Text& playerId) const;

    // Adapts the board's look to the current field.
    void SetSkinByFieldType();
    OBSERVABLE(bool, IsSquareFieldType, false)
    OBSERVABLE(bool, IsFriendHome, false)
    OBSERVABLE(FieldType, CurrentFieldType, FieldType::Velmora)

    // Whether the player may put one more request on the board.
    bool IsPossibleRequestSignUp() const;
    // Whether the player can decline at least one request from a friend or a villager.
    bool IsPossibleGiveUpRequest() const;

    // Loads the board again after a pause. The pause grows with each reload, from one second up to a minute. Pass true
    // for hasJustEnded when the waiting time of a request on the board runs out: the pauses then start again with one
    // second.
    void ReloadSoon(bool hasJustEnded);

    Dict<Text, Item> NimboMyRequests, NimboFriendRequests;  // IsNone() until the first list arrives
    Dict<int64_t, Item> NimboNpcRequests;

    // These members are for the developer mode (CDRequestLocal.cpp).
    void SetByDB(const VtDBRequest& dbRequest);
    void SetRequestItems(const RES_REQUEST_LIST& res);
    Item AddRequestItem(const VtDBRequestItem& record, const VtFriendInfo* requester);
    bool RemoveRequestItem(eRequestType type, int64_t uniqueKey);
    // Ends the waiting time of a request on the board.
    void PassWaitTimeRequest(eRequestType type, int64_t uniqueKey);
    // Whether new requests must be loaded, because there are none yet or the old ones have expired.
    bool CheckIsUpdateNow() const;
    Dict<eRequestType, Dict<int64_t, Item>> RequestItems;

    // The board on the field (CDRequestBoard.cpp)

    // Makes the board show the current requests.
    void ChangeAnimObject();
    // Calls ChangeAnimObject if the object is a request board.
    void CheckChangeAnimObject(VtPlacementObject* PlacementObject);
    Ref<VtPlacementObject> RequestBoardObject;  // null until ChangeAnimObject has found it

    // The event in which villagers pay more (CDRequestEvent.cpp)

    // Sets the event that is running or comes next. Null means that there is no event.
    void SetNimboEvent(const Box<RequestBoardHotTime>& currentHotTime);
    // Brings the open windows up to date after the event has begun or ended.
    void ShowEvent() const;
    OBSERVABLE(bool, EnableEvent, false)  // the event runs now
    OBSERVABLE(Text, StartTimeText, "")   // in local time; empty if no event is known
    OBSERVABLE(Text, EndTimeText, "")
    // In seconds.
    float EventRemainTime() const;
    float EventTotalTime() const;
    // The event while it runs, otherwise null. Its factors only apply to villagers' requests.
    const RequestBoardHotTime* GetRunningEvent() const { return EnableEvent() ? event.Get() : nullptr; }
    float CoolTimeBuffRate() const { return EnableEvent() ? event->coolTimeBuffRate : 1; }
    float RequestCountBuffRate() const { return EnableEvent() ? event->requestCountBuffRate : 1; }
    bool IsEventCoolTimeBuff() const { return CoolTimeBuffRate() != 1; }
    bool IsEventRequestCountBuff() const { return RequestCountBuffRate() != 1; }

private:
    void AwaitEventChange();
    void OnEventChanged();

    // A waiting time that doubles with each use, from a second to a minute.
    struct Pause {
        double Next() { return seconds = std::min(std::max(seconds * 2, 1.0), 60.0); }
        double seconds = 0;
    };

    Dict<Text, std::shared_ptr<NimboFriendInfo>> NimboSquareUserInfos;  // by player id
    Box<RequestBoardHotTime> event;
    CDCompleteCallbackTimer EventTimer, reload;
    CDUpdateTimer UpdateTimer;  // in the developer mode, runs until the board gets new requests
    Pause eventPause, reloadPause;
};
