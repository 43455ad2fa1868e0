// Rewards for watching advertisements.
#pragma once

#include "core/state/Singleton.h"
#include "game/platform/ServiceSettings.h"

class VtAdRewardMgr final : public VtSingleton<VtAdRewardMgr> {
    CLASS_TYPE(VtAdRewardMgr)

public:
    // Starts the service. Called with the splash.
    void runWithKeyAOS();
    // Reports a fully watched advertisement to the service. The response is ignored.
    Routine SendRequest(std::string key, std::string adID, std::string paramName);

    std::string key_AOS, key_IOS;

protected:
    void OnCreated() override;

private:
    std::string server;
};
