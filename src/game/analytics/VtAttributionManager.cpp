#include "game/analytics/VtAttributionManager.h"

#include "engine/device/Services.h"

DESCRIBE(VtAttributionManager, Component, FIELD(_eventBuffering), FIELD(_sendInBackground),
         FIELD(_launchDeferredDeeplink), FIELD(_appToken))

void VtAttributionManager::InitializeAttributionSDK() const {
    Engine::Guard("starting the attribution service",
                  [&] { Services::Get().attribution->StartAttribution(GetAttributionConfig()); });
}

void VtAttributionManager::TrackAttributionEvent(const AttributionEvent& event) const {
    Services::Get().attribution->TrackEvent(event);
}

AttributionSettings VtAttributionManager::GetAttributionConfig() const {
    return {.appToken = _appToken,
            .sendInBackground = _sendInBackground,
            .launchDeferredDeeplink = _launchDeferredDeeplink,
            .eventBuffering = _eventBuffering};
}
