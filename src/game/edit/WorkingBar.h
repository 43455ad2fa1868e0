// Shared by the requests that open a zone and upgrade a room. Both hold back the server's reply until a progress bar is
// full. Only their source files include this header.
#pragma once

#include "net/VtNetwork.h"

namespace VtRequest {

// A handler that keeps a successful reply, and leaves failures to the common handling.
template <class RES>
VtNimboEvent<RES> KeepReply(std::shared_ptr<Box<RES>> kept) {
    return [kept](Ref_CmdResult cmdResult, RES& res) {
        if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
        *kept = std::move(res);
        return eCommonResponse::PassThrough;
    };
}

// Replaces the progress bar with the result window.
void ShowWorkResult();

}  // namespace VtRequest
