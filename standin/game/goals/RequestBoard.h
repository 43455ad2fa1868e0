// The requests on a player's board: the player's own, those of the players whom they follow, and the villagers'. When
// the player has fulfilled or declined a villager's request, a new one takes its place, which opens after a while.
#pragma once

#include "generated/net/requestboard.h"
#include "standin/game/Rules.h"

struct DBC_ItemData;

// Updates the requesting player's board: opens requests whose wait is over, fills free places, and marks requests that
// somebody else has fulfilled.
UserRequestResult& LookAtBoard(RequestContext& context);
// The requests that another player has posted, or an empty list if `context.player` may not fulfil them.
const List<UserPlayerRequest>& ListRequestsOf(RequestContext& context, const Text& playerId);
// The lowest price for which neighbours bring one piece of an item. It is so high that nobody can earn gold by selling
// the piece, or what is made from it. tests/content/EconomyTest.cpp checks that.
inline constexpr float lowestRequestRate = 2.25f;  // times the item's sell price
int64_t LowestRequestPrice(const DBC_ItemData& item);
// Finds an open request on another player's board. Throws a Refusal if somebody else has already fulfilled it.
UserPlayerRequest RequireOpenRequest(RequestContext& context, const Text& requestId);
// Takes a request off its owner's board, and tells everybody else who may be looking at it.
void RemoveRequest(RequestContext& context, const UserPlayerRequest& request);

// Replaces a villager's request with a new one under the same id, which opens after a while.
void ReplaceNpcRequest(RequestContext& context, UserNpcRequest& request);

// Return the running event, in which the board pays more. If there is none, GetHotTime returns the next event instead.
RequestBoardHotTime GetHotTime(Date now);
Box<RequestBoardHotTime> GetRunningHotTime(Date now);
