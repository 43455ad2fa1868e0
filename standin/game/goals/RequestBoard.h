// What hangs on players' request boards: their own requests, those of the players whom they follow, and the villagers'.
// When the player has fulfilled or declined a villager's request, a new one takes its place, which opens after a while.
#pragma once

#include "generated/net/requestboard.h"
#include "standin/game/Rules.h"

struct DBC_ItemData;

// Brings the board of the player who looks at it up to date: ends waits, fills free places, and marks what somebody
// else has done.
UserRequestResult& LookAtBoard(RequestContext& context);
// What a player asks the requesting player for. Neighbours always ask for something.
const List<UserPlayerRequest>& ListRequestsOf(RequestContext& context, const Text& playerId);
// The lowest price of one piece for which neighbours bring it. With the board's fee this is more than the stall pays
// for whatever can be made of the piece, so nobody gets rich by asking. tests/content/EconomyTest.cpp checks that.
inline constexpr float lowestRequestRate = 2.25f;  // in sell prices
int64_t LowestRequestPrice(const DBC_ItemData& item);
// Finds an open request of anybody but the requesting player. Throws a Refusal if somebody was faster.
UserPlayerRequest RequireOpenRequest(RequestContext& context, const Text& requestId);
// Takes a request off its owner's board, and tells everybody else who may be looking at it.
void RemoveRequest(RequestContext& context, const UserPlayerRequest& request);

// Replaces a villager's request with a new one under the same id, which opens after a while.
void ReplaceNpcRequest(RequestContext& context, UserNpcRequest& request);

// Return the running event, in which the board pays more. If there is none, GetHotTime returns the next event instead.
RequestBoardHotTime GetHotTime(Date now);
Box<RequestBoardHotTime> GetRunningHotTime(Date now);
