/*
 * Copies the service's host and keys from the settings once at creation and reports each watched
 * advertisement with one HTTPS GET.
 */
#include "game/platform/VtAdRewardMgr.h"

#include "engine/device/Http.h"
#include "engine/device/Services.h"

DESCRIBE_EMPTY(VtAdRewardMgr, Component)

void VtAdRewardMgr::OnCreated() {
    const ServiceSettings settings = ServiceSettings::Read();
    server = settings.adRewardServer;
    key_AOS = settings.adRewardKeyAndroid;
    key_IOS = settings.adRewardKeyIos;
}

void VtAdRewardMgr::runWithKeyAOS() { Services::Get().adRewards->StartAdRewards(); }

// The strings are taken by value because the routine lives on over several frames, perhaps longer
// than the caller's arguments.
Routine VtAdRewardMgr::SendRequest(std::string key, std::string adID, std::string paramName) {
    if (server.empty()) co_return;
    HttpOptions options{.headers = {{"ai", key}, {paramName, adID}}, .onlySecure = true};
    const HttpRequest request = HttpRequest::Get("https://" + server + "/api/ads_complete_run", options);
    while (!request.IsDone()) co_await NextFrame();
}
