// A player's request board. On it, villagers ask for items, and so do the player and everybody whom the player follows.
// If the player fulfils or declines a villager's request, a new one replaces it at once. The new request only becomes
// available after a while.
#pragma once

#include "generated/net/requestboard.h"
#include "standin/game/Rules.h"

struct DBC_ItemData;

// Updates the board of `context.player`: opens requests whose wait is over, fills free places, and marks requests that
// somebody else has fulfilled.
UserRequestResult& LookAtBoard(RequestContext& context);
// The requests that another player has posted, or an empty list if `context.player` may not fulfil them.
const List<UserPlayerRequest>& ListRequestsOf(RequestContext& context, const Text& playerId);
// The lowest price per item at which neighbours fulfil a player's request. If they accepted less, the player could
// resell the items, or sell things crafted from them, at a profit.
inline constexpr float lowestRequestRate = 2.25f;  // as a multiple of the item's sell price
int64_t LowestRequestPrice(const DBC_ItemData& item);
// Finds an open request on another player's board. Throws a Refusal if somebody else has already fulfilled it.
UserPlayerRequest RequireOpenRequest(RequestContext& context, const Text& requestId);
// Takes a request off its owner's board, and notifies all other players who may be looking at it.
void RemoveRequest(RequestContext& context, const UserPlayerRequest& request);

// Replaces a villager's request with a new one, which only becomes available after a while. The id stays the same.
void ReplaceNpcRequest(RequestContext& context, UserNpcRequest& request);

// The board pays more during an event. If no event is running, GetHotTime returns the next event, and GetRunningHotTime
// returns null.
RequestBoardHotTime GetHotTime(Date now);
Box<RequestBoardHotTime> GetRunningHotTime(Date now);
