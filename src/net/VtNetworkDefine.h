// The game's ids on the publisher's platform. The matching secret comes from the platform's configuration and is never
// in the code.
#pragma once

#include <string>

struct VtNetworkDefine {
    static constexpr const char* AppID = "velmora";
    static constexpr const char* ServerName = "Live";

    // Other servers for developers' builds, in place of "velmora_game://" and "velmora_social://"; empty for none.
    static inline std::string Custom_Game_Service, Custom_Social_Service;
    // Makes the URL lead to the custom server. If none is set, the URL stays the same.
    static std::string GetURI(const std::string& sourceUrl);
};
