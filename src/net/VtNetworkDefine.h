// What the game is called on the publisher's platform. The secret that goes with it comes with the platform's
// configuration and stands nowhere in the program.
#pragma once

#include <string>

struct VtNetworkDefine {
    static constexpr const char* AppID = "velmora";
    static constexpr const char* ServerName = "Live";

    // Other servers for developers' builds, in place of "velmora_game://" and "velmora_social://"; empty for none.
    static inline std::string Custom_Game_Service, Custom_Social_Service;
    // The address that a request really goes to.
    static std::string GetURI(const std::string& sourceUrl);
};
