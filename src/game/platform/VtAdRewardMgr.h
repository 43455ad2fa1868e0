// Tells the ad reward service which advertisements the player has watched.
#pragma once

#include "core/state/Singleton.h"
#include "game/platform/ServiceSettings.h"

class VtAdRewardMgr final : public VtSingleton<VtAdRewardMgr> {
    CLASS_TYPE(VtAdRewardMgr)

public:
    // Starts the service. Called when the splash appears.
    void runWithKeyAOS();
    // Reports a fully watched advertisement to the service. The response is ignored.
    Routine SendRequest(std::string key, std::string adID, std::string paramName);

    std::string key_AOS, key_IOS;

protected:
    void OnCreated() override;

private:
    std::string server;
};
