// Rewards for watching advertisements.
#pragma once

#include "core/Singleton.h"
#include "game/platform/ServiceSettings.h"

class VtAdRewardMgr final : public VtSingleton<VtAdRewardMgr> {
    CLASS_TYPE(VtAdRewardMgr)

public:
    // Starts the service. Called with the splash.
    void runWithKeyAOS();
    // Tells the service that an advertisement was seen to its end. What it answers changes nothing.
    Routine SendRequest(std::string key, std::string adID, std::string paramName);

    std::string key_AOS, key_IOS;

protected:
    void OnCreated() override;

private:
    std::string server;
};
