/*
 * Compares the follow lists of two players in both directions; a single missing entry makes the
 * answer no.
 */
#include "standin/game/Friends.h"

#include "standin/game/PlayerState.h"
#include "standin/game/Rules.h"

DESCRIBE(FollowRecord, void, FIELD(followedIds))

bool AreFriends(const PlayerState& one, const PlayerState& other) {
    return one.Own<FollowRecord>().followedIds.Contains(other.playerId) &&
           other.Own<FollowRecord>().followedIds.Contains(one.playerId);
}
