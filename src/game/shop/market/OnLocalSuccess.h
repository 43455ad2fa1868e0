// The handlers of the market's developer-mode replies. For the requests' source files only.
#pragma once

#include "game/server/OnSuccess.h"
#include "game/server/RequestRules.h"

namespace VtRequest {

// Like OnSuccess, but connection failures show no message.
template <class RES>
VtNimboEvent<RES> OnLocalSuccess(void (*apply)(CDUser&, const RES&)) {
    return [handler = OnSuccess(apply)](Ref_CmdResult cmdResult, RES& res) {
        return IsConnectionFailure(cmdResult) ? eCommonResponse::PassThrough : handler.call(cmdResult, &res, nullptr);
    };
}

}  // namespace VtRequest
