// The game's credentials for outside services. They are not in the program but in "services.json" in the application's
// folder. Without that file every value is empty.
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
    std::string adRewardServer;  // the host name only
    std::string adRewardKeyAndroid, adRewardKeyIos;
    int32_t messengerChannel = 0;  // the id of the game's messenger channel, which players can add as a friend
    std::string localPassword;     // the 20-character password that encrypts the list of banned words
    std::string gameDataKey;       // for encrypted tables
    std::string developerMail;     // the address to which testers send their logs

    static ServiceSettings Read();
};
