/*
 * Hands the settings of the template and the game's events to the attribution service, and
 * translates log levels for it.
 */
#include "game/analytics/VtAttributionManager.h"

#include "engine/device/Services.h"

DESCRIBE(VtAttributionManager, Component, FIELD(_eventBuffering), FIELD(_sendInBackground),
         FIELD(_launchDeferredDeeplink), FIELD(_appToken))

void VtAttributionManager::InitializeAttributionSDK() const {
    // Guard keeps a failure of the service from stopping the caller's start sequence.
    Engine::Guard("starting the attribution service",
                  [&] { Services::Get().attribution->StartAttribution(GetAttributionConfig()); });
}

void VtAttributionManager::TrackAttributionEvent(const AttributionEvent& event) const {
    Services::Get().attribution->TrackEvent(event);
}

int32_t VtAttributionManager::ConvertLogLevelNimboToAttribution(int32_t level) {
    enum : int32_t { Verbose = 1, Debug = 2, Info = 3, Error = 5, Suppress = 7 };
    // The index is the platform's level: 0 gives Info (3), 1 gives Verbose, 2 gives Debug and 3
    // gives Error (5). Levels such as -1 or 4 lie outside the table and give Suppress (7).
    constexpr std::array levels{Info, Verbose, Debug, Error};
    return level >= 0 && level < std::ssize(levels) ? levels[size_t(level)] : Suppress;
}

AttributionSettings VtAttributionManager::GetAttributionConfig() const {
    return {.appToken = _appToken,
            .sendInBackground = _sendInBackground,
            .launchDeferredDeeplink = _launchDeferredDeeplink,
            .eventBuffering = _eventBuffering};
}
