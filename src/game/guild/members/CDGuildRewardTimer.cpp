/*
 * Supplies VtNetwork::PacketRecvServerTime as the clock for the inherited countdown, and hands the
 * callback on by move.
 */
#include "game/guild/members/CDGuildRewardTimer.h"

#include "net/VtNetwork.h"

DESCRIBE_EMPTY(CDGuildRewardTimer, CDCompleteCallbackTimer)

void CDGuildRewardTimer::InitTimer(Date completeTime, Callback<> callback) {
    CDCompleteCallbackTimer::InitTimer(VtNetwork::PacketRecvServerTime, completeTime, std::move(callback));
}
