/*
 * Stores the callback before starting the inherited countdown in each overload. In the reverse
 * order, a countdown that completed during its start would call the previous callback.
 */
#include "game/player/CDCompleteCallbackTimer.h"

DESCRIBE_EMPTY(CDCompleteCallbackTimer, CDTimer)

void CDCompleteCallbackTimer::InitTimer(double remainSeconds, Callback<> callback) {
    OnCompleteCallback = std::move(callback);
    InitTimer(remainSeconds);
}

void CDCompleteCallbackTimer::InitTimer(Date serverTime, Date completeTime, Callback<> callback) {
    OnCompleteCallback = std::move(callback);
    InitTimer(serverTime, completeTime);
}

void CDCompleteCallbackTimer::InitTimer(Date serverTime, Date completeTime, double remainSeconds, Callback<> callback) {
    OnCompleteCallback = std::move(callback);
    InitTimer(serverTime, completeTime, remainSeconds);
}
