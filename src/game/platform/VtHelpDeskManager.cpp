/*
 * Passes the support settings to the device's support service at creation, and later opens its
 * pages with a freshly built description of the player. Since that description is made for each
 * page, a changed nickname shows the next time. Each use of the service checks the pointer first.
 */
#include "game/platform/VtHelpDeskManager.h"

#include "core/state/VtNetworkState.h"
#include "engine/device/Services.h"
#include "game/player/CDUser.h"
#include "game/startup/content/VtPatcher.h"

DESCRIBE_EMPTY(VtHelpDeskManager, Component)

namespace {

// Starts with an empty map because UpdateConfigUserInfo leaves a value of none untouched, and the
// page would then get no identity.
Value UserConfig() {
    Value config = Value::EmptyMap();
    VtHelpDeskManager::UpdateConfigUserInfo(config);
    return config;
}

}  // namespace

void VtHelpDeskManager::OnCreated() {
    VtSingletonComponent::OnCreated();
    // A second instance stops here, so it neither reads the settings nor installs the service
    // again.
    if (Get() != this) return;
    const ServiceSettings settings = ServiceSettings::Read();
    _androidInstallParam = settings.supportAndroid;
    _iosInstallParam = settings.supportIos;
    InstallHelpDesk(_androidInstallParam);
}

// Runs after OnCreated, so the service has been installed before it is asked for the unread
// messages.
void VtHelpDeskManager::OnFirstFrame() {
    if (Support* support = Services::Get().support) support->RequestUnreadMessagesCount();
}

void VtHelpDeskManager::InstallHelpDesk(const HelpDeskInstallParam& param) {
    if (Support* support = Services::Get().support) support->InstallSupport(param.apiKey, param.domain, param.appid);
}

void VtHelpDeskManager::ShowFAQs() {
    if (Support* support = Services::Get().support) support->ShowFAQs(UserConfig());
}

void VtHelpDeskManager::ShowSingleFAQ(const std::string& publishId) {
    if (Support* support = Services::Get().support) support->ShowSingleFAQ(publishId, UserConfig());
}

void VtHelpDeskManager::ShowFAQSection(const std::string& publishId) {
    if (Support* support = Services::Get().support) support->ShowFAQSection(publishId, UserConfig());
}

void VtHelpDeskManager::ShowConversation() {
    if (Support* support = Services::Get().support) support->ShowConversation(UserConfig());
}

void VtHelpDeskManager::UpdateConfigUserInfo(Value& configMap) {
    if (configMap.IsNone()) return;

    Value::Members player = Value::Members::Empty();
    player[HD_CONFIG_KEY_METADATA_USER_ID] = std::string(VtNetworkState::m_userID);
    player[HD_CONFIG_KEY_METADATA_USER_NICK] = CDUser::MyNickName();
    player[HD_CONFIG_KEY_METADATA_USER_PATCH_VERSION] = VtPatcher::PatchVersionNum();
    // The identity is nested under one key. Other entries of the caller's map stay, but an earlier
    // value under this key is replaced.
    configMap.MakeMembers()["hd-custom-metadata"] = player;
}
