// The request board: what NPCs and friends ask the player for.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class VtPlacementObject;
struct RequestBoardHotTime;
struct UserNpcRequest;
struct UserPlayerRequest;
struct VtDBRequest;

class CDRequest final : public Context, public SharedContext<CDRequest> {
    CLASS_TYPE(CDRequest)

public:
    void SetByDB(const VtDBRequest& dbRequest);
    // Makes the board in the field show the current requests.
    void ChangeAnimObject();

    // Replaces each kind of requests for which a list is given.
    void SetNimboMyRequests(const List<UserPlayerRequest>& myRequests, const List<UserPlayerRequest>& friendRequests,
                            const List<UserNpcRequest>& npcRequests);
    Ref<VtPlacementObject> RequestBoardObject;  // null until ChangeAnimObject has found it

    // The event during which requests ask for fewer or more items.
    void SetNimboEvent(const Box<RequestBoardHotTime>& currentHotTime);
    bool EnableEvent() const;
    // In seconds.
    float EventRemainTime() const;
    float EventTotalTime() const;
    bool IsEventRequestCountBuff = false;
    float RequestCountBuffRate = 1;
    // Runs ChangeAnimObject if the object is a request board.
    void CheckChangeAnimObject(VtPlacementObject* PlacementObject);

    // Whether the player may post one more request.
    bool IsPossibleRequestSignUp() const;
};
