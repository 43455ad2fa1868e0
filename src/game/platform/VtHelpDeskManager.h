// Opens the pages of customer support: FAQs and conversations. Each page receives the player's identity. Does nothing
// on a device without the support service.
#pragma once

#include "core/state/Singleton.h"
#include "engine/base/Value.h"
#include "game/platform/ServiceSettings.h"

class VtHelpDeskManager final : public VtSingletonComponent<VtHelpDeskManager> {
    CLASS_TYPE(VtHelpDeskManager)

public:
    static constexpr const char* HD_CONFIG_KEY_METADATA_USER_ID = "User ID";
    static constexpr const char* HD_CONFIG_KEY_METADATA_USER_NICK = "Nick";
    static constexpr const char* HD_CONFIG_KEY_METADATA_USER_PATCH_VERSION = "Patch Version";
    static constexpr const char* HD_FAQ_ITEM_RATE_PUBLISH_ID = "508";
    static constexpr const char* HD_TRUE = "yes";
    static constexpr const char* HD_FALSE = "no";

    void InstallHelpDesk(const HelpDeskInstallParam& param);
    void ShowFAQs();
    void ShowSingleFAQ(const std::string& publishId);
    void ShowFAQSection(const std::string& publishId);
    void ShowConversation();
    // Shows the odds of the lucky boxes.
    void ShowItemRateGuide() { ShowSingleFAQ(HD_FAQ_ITEM_RATE_PUBLISH_ID); }

    // Adds the player's identity to a page's settings.
    static void UpdateConfigUserInfo(Value& configMap);
    static const char* ConvertToHelpdeskBoolString(bool flag) { return flag ? HD_TRUE : HD_FALSE; }

protected:
    void InitDefaultInstance() override {}
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    HelpDeskInstallParam _androidInstallParam, _iosInstallParam;
};
