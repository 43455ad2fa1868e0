#include "game/pet/expedition/CDSeasonTimer.h"

#include "net/VtNetwork.h"

DESCRIBE_EMPTY(CDSeasonTimer, CDCompleteCallbackTimer)

void CDSeasonTimer::InitTimer(Date endTime, Callback<> callback) {
    CDCompleteCallbackTimer::InitTimer(VtNetwork::PacketRecvServerTime, endTime, std::move(callback));
}
