// What hangs on players' request boards: their own requests, those of the players whom they follow, and the villagers'.
// When the player has fulfilled or declined a villager's request, a new one takes its place, which opens after a while.
#pragma once

#include "generated/net/requestboard.h"
#include "standin/game/Rules.h"

struct DBC_ItemData;

// Brings the visiting player's board up to date: ends waits, fills free places, and marks what somebody else has done.
UserRequestResult& LookAtBoard(Visit& visit);
// What a player asks the visiting one for. Neighbours always ask for something.
const List<UserPlayerRequest>& ListRequestsOf(Visit& visit, const Text& playerId);
// The lowest price of one piece for which neighbours bring it. With the board's fee this is more than the stall pays
// for whatever can be made of the piece, so nobody gets rich by asking. tests/content/EconomyTest.cpp checks that.
inline constexpr float lowestRequestRate = 2.25f;  // in sell prices
int64_t LowestRequestPrice(const DBC_ItemData& item);
// Finds an open request of anybody but the visiting player. Throws a Refusal if somebody was faster.
UserPlayerRequest RequireOpenRequest(Visit& visit, const Text& requestId);
// Takes a request off its owner's board, and tells everybody else who may be looking at it.
void RemoveRequest(Visit& visit, const UserPlayerRequest& request);

// Replaces a villager's request with a new one under the same id, which opens after a while.
void ReplaceNpcRequest(Visit& visit, UserNpcRequest& request);

// Return the running event, in which the board pays more. If there is none, GetHotTime returns the next event instead.
RequestBoardHotTime GetHotTime(Date now);
Box<RequestBoardHotTime> GetRunningHotTime(Date now);
