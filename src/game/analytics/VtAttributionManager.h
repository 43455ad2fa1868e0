// Starts the attribution service, which tells from which campaign a player came, and forwards events to it. A build's
// settings stand in the template Singleton/VtAttributionManager.
#pragma once

#include "core/state/Singleton.h"

struct AttributionEvent;
struct AttributionSettings;

class VtAttributionManager final : public VtSingleton<VtAttributionManager> {
    CLASS_TYPE(VtAttributionManager)

public:
    // Called at the end of every start of the platform.
    void InitializeAttributionSDK() const;
    void TrackAttributionEvent(const AttributionEvent& event) const;
    // The service's log level for one of the platform's. Unknown levels switch its log off.
    static int32_t ConvertLogLevelNimboToAttribution(int32_t level);

private:
    AttributionSettings GetAttributionConfig() const;

    bool _eventBuffering = false;
    bool _sendInBackground = false;
    bool _launchDeferredDeeplink = true;
    Text _appToken = "";
};
