// Watches by which way the device reaches the network, for the loading screens to show.
#pragma once

#include "core/Singleton.h"
#include "generated/net/session.h"

class VtNetworkTypeChecker final : public VtSingleton<VtNetworkTypeChecker> {
    CLASS_TYPE(VtNetworkTypeChecker)

public:
    static constexpr const char* IconID_dis = "lost";
    static constexpr const char* IconID_wifi = "wifi";
    static constexpr const char* IconID_data = "cellular";

    // Looks five times a second, from the first frame on and whenever it is started anew, until it is stopped.
    void Start();
    void Stop() { StopAll(); }

    eNetworkConnection GetNetworkType() const { return m_type; }
    // Tells the loading screen when the way has changed.
    void SetNetworkType(eNetworkConnection type);

private:
    void OnCreated() override;
    void OnFirstFrame() override { Start(); }
    Routine _Check();
    void Publish() const;

    eNetworkConnection m_type = eNetworkConnection::Disconnected;
};
