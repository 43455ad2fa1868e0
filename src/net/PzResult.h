// How a call to the platform or to the game server ended: a code, 200 for success, and words for the log.
#pragma once

#include <string>

struct PzResultCode {
    static constexpr int32_t Success = 200;
    static constexpr int32_t NetworkFailure = 1001;
    static constexpr int32_t ServerTimeout = 2001;
    static constexpr int32_t ServerConnectionFailed = 2004;
    static constexpr int32_t InvalidParameter = 4000;
    static constexpr int32_t ClientException = 4001;
    static constexpr int32_t AppTerminate = 9900;
};

struct PzResult {
    int32_t code = PzResultCode::Success;
    std::string description;

    bool IsSuccess() const { return code == PzResultCode::Success; }
};
