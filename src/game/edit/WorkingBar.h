// What the opening of a zone and the upgrade of a room share: both keep their reply until the working bar is full.
// Included only by their source files.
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

// Shows the result window in place of the bar.
void ShowWorkResult();

}  // namespace VtRequest
