// The game's accounts with outside services. They are no part of the program: whoever installs the game puts them
// beside it, in "services.json" of the application's folder. Without that file every value is empty.
//
//     {"supportAndroid": {"apiKey": "...", "domain": "...", "appid": "..."}, "adRewardServer": "...", ...}
#pragma once

#include "engine/base/Type.h"

struct HelpDeskInstallParam {
    RECORD_TYPE(HelpDeskInstallParam)
    std::string apiKey, domain, appid;
};

struct ServiceSettings {
    RECORD_TYPE(ServiceSettings)

    HelpDeskInstallParam supportAndroid, supportIos;
    std::string adRewardServer;  // the host alone
    std::string adRewardKeyAndroid, adRewardKeyIos;
    int32_t messengerChannel = 0;  // the game's own, which players can make a friend
    std::string localPassword;     // of the device's list of banned words, 20 characters
    std::string gameDataKey;       // of enciphered tables

    static ServiceSettings Read();
};
