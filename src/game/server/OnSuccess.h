// Makes the reply handlers of most requests. Include it only in source files.
#pragma once

#include "data/text/VtString.h"
#include "game/player/CDUser.h"
#include "game/server/RequestRules.h"
#include "generated/enums/eVtLock.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"

namespace VtRequest {

// Makes a reply handler. If the request has succeeded, the handler calls `apply` with the player, the reply and
// `extra`. Failures go to the common error handling.
template <class RES, class... Params, class... Extra>
VtNimboEvent<RES> OnSuccess(void (*apply)(CDUser&, const RES&, Params...), Extra... extra) {
    return [=](Ref_CmdResult cmdResult, RES& res) {
        CDUser* me = CDUser::Mine();
        if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
        if constexpr (requires { res.Result; })
            if (int32_t(res.Result) != 0) return eCommonResponse::PassThrough;  // refused by the local server
        apply(*me, res, extra...);
        return eCommonResponse::PassThrough;
    };
}

// Like OnSuccess, but a failure of the connection shows no message.
template <class RES, class... Params, class... Extra>
VtNimboEvent<RES> OnSuccessOrOffline(void (*apply)(CDUser&, const RES&, Params...), Extra... extra) {
    return [handler = OnSuccess(apply, extra...)](Ref_CmdResult cmdResult, RES& res) {
        return IsConnectionFailure(cmdResult) ? eCommonResponse::PassThrough : handler.call(cmdResult, &res, nullptr);
    };
}

// Like OnSuccess, for requests about another player. If that player has deleted their account or has blocked this
// player, shows the message `hasLeft`.
template <class RES, class... Params, class... Extra>
VtNimboEvent<RES> OnSuccessOr(Ref_MessageBox hasLeft, void (*apply)(CDUser&, const RES&, Params...), Extra... extra) {
    return [hasLeft, handler = OnSuccess(apply, extra...)](Ref_CmdResult cmdResult, RES& res) {
        if (cmdResult != Ref_CmdResult::LEAVED_PLAYER) return handler.call(cmdResult, &res, nullptr);
        VtString::MsgBox(hasLeft);
        return eCommonResponse::PassThrough;
    };
}

// If a post or comment was deleted, tells the player and calls `forget` instead of `handler`. `forget` removes the post
// or comment from the screen.
template <class RES>
VtNimboEvent<RES> UnlessGone(std::function<void()> forget, VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        if (!TellIfGone(cmdResult)) return handler.call(cmdResult, &res, subInfo);
        forget();
        return eCommonResponse::PassThrough;
    };
}

// Keeps the player's work, such as a newly furnished room, on the screen if the request can't be sent. Without this
// handler, the game would reload, and the work would be lost.
template <class RES>
VtNimboEvent<RES> KeepIfUnsent(VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        return TellIfUnsent(cmdResult) ? eCommonResponse::PassThrough : handler.call(cmdResult, &res, subInfo);
    };
}

}  // namespace VtRequest
