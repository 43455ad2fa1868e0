// The countdown to one moment of a season or an expedition. It counts from the server's time in the last reply.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"

class CDSeasonTimer final : public CDCompleteCallbackTimer {
    CLASS_TYPE(CDSeasonTimer)

public:
    // If the moment has passed already, the callback runs at once, during this call.
    void InitTimer(Date endTime, Callback<> callback);
    void Stop() { SetRealRemainTime(0); }
    bool IsRunning() const { return RealRemainSeconds() > 0; }
};

// A name for each moment: when a season's ranks have been counted, when its rewards can no longer be taken, and when a
// crew is back. The names with Voy are those of the ship's voyages.
using CDSeasonRewardWaitingTimer = CDSeasonTimer;
using CDSeasonRewardTimer = CDSeasonTimer;
using CDExpeditionTimer = CDSeasonTimer;
using CDVoySeasonTimer = CDSeasonTimer;
using CDVoySeasonRewardWaitingTimer = CDSeasonRewardWaitingTimer;
using CDVoySeasonRewardTimer = CDSeasonRewardTimer;
using CDVoyExpeditionTimer = CDExpeditionTimer;
