// Functions for the requests that open a zone or upgrade a room. These requests show a progress bar, and apply the
// server's reply when the bar is full. Only VtRequestZone.cpp and VtRequestRoom.cpp include this header.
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
