// Monitors the type of network connection, which the loading screens show.
#pragma once

#include "core/state/Singleton.h"
#include "generated/net/session.h"

class VtNetworkTypeChecker final : public VtSingleton<VtNetworkTypeChecker> {
    CLASS_TYPE(VtNetworkTypeChecker)

public:
    static constexpr const char* IconID_dis = "lost";
    static constexpr const char* IconID_wifi = "wifi";
    static constexpr const char* IconID_data = "cellular";

    // Polls the type five times a second until Stop. Called automatically in the first frame.
    void Start();
    void Stop() { StopAll(); }

    // Notifies the loading screen when the type has changed.
    void SetNetworkType(eNetworkConnection type);

private:
    void OnCreated() override;
    void OnFirstFrame() override { Start(); }
    Routine _Check();
    void Publish() const;

    eNetworkConnection m_type = eNetworkConnection::Disconnected;
};
