// Starts the attribution service and sends events to it. The service finds out which advertising campaign brought a
// player to the game. The settings are in the template file Singleton/VtAttributionManager.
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
    // Converts the platform's log level to a log level of the service. An unknown level switches the service's log off.
    static int32_t ConvertLogLevelNimboToAttribution(int32_t level);

private:
    AttributionSettings GetAttributionConfig() const;

    bool _eventBuffering = false;
    bool _sendInBackground = false;
    bool _launchDeferredDeeplink = true;
    Text _appToken = "";
};
