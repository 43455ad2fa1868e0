// The countdown to one moment of a season or an expedition. It uses the server's clock, not the device's.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"

class CDSeasonTimer final : public CDCompleteCallbackTimer {
    CLASS_TYPE(CDSeasonTimer)

public:
    // If `endTime` has passed already, the callback runs at once, during this call.
    void InitTimer(Date endTime, Callback<> callback);
    void Stop() { SetRealRemainTime(0); }
    bool IsRunning() const { return RealRemainSeconds() > 0; }
};

// Other names of the class, one for each thing that is counted down. The names with Voy are for the ship's voyages.
using CDSeasonRewardWaitingTimer = CDSeasonTimer;
using CDSeasonRewardTimer = CDSeasonTimer;
using CDExpeditionTimer = CDSeasonTimer;
using CDVoySeasonTimer = CDSeasonTimer;
using CDVoySeasonRewardWaitingTimer = CDSeasonRewardWaitingTimer;
using CDVoySeasonRewardTimer = CDSeasonRewardTimer;
using CDVoyExpeditionTimer = CDExpeditionTimer;
