// Starts the attribution service, which tells from which campaign a player came, and forwards events to it. A build's
// settings are in the template file Singleton/VtAttributionManager.
#pragma once

#include "core/state/Singleton.h"

struct AttributionEvent;
struct AttributionSettings;

class VtAttributionManager final : public VtSingleton<VtAttributionManager> {
    CLASS_TYPE(VtAttributionManager)

public:
    // Called each time the platform has finished starting.
    void InitializeAttributionSDK() const;
    void TrackAttributionEvent(const AttributionEvent& event) const;
    // Turns the platform's log level into the service's. An unknown level switches the service's log off.
    static int32_t ConvertLogLevelNimboToAttribution(int32_t level);

private:
    AttributionSettings GetAttributionConfig() const;

    bool _eventBuffering = false;
    bool _sendInBackground = false;
    bool _launchDeferredDeeplink = true;
    Text _appToken = "";
};
