// How all features send requests to the server. A request is a routine that is queued with VtTask::Request:
//
//     Routine _GiveFood(int64_t petId, int32_t foodId) {
//         const PacketWait wait(eVtLock::CheckOnce);  // blocks input until the routine ends
//         ...
//         const auto request = VtNetwork::RequestNimbo(req, OnSuccess(Res_GiveFood, petId));
//         co_await request;
//         if (!request.IsSuccess()) ...               // undo what was shown before the reply
//     }
//
//     void Res_GiveFood(CDUser& me, const GiveFoodRes& res, int64_t petId);  // applies the reply
//
// OnSuccess makes the handler (see OnSuccess.h). If the handler needs more than the reply, pass these values to
// OnSuccess, like petId. Don't read them from a window or a static, which may have changed before the reply comes. If
// the screen must stay locked while the handler shows a result, see core/state/ScreenLock.h.
//
// Without OnSuccess, a handler is also called after failures: {OnRes_GiveFood, petId}. After a success, it applies the
// reply and returns PassThrough. After a failure, the reply is empty. The handler then changes nothing and returns
// NextExecute, and the result table decides what the player sees. A lost connection is no failure: the game sends the
// request again over the next connection, and calls the handler only once.
//
// VtTask::Request drops a request if the same routine is already queued or running under the same name. It also locks
// the screen while a request without a name waits for another one. To avoid both, pass a name, such as the key of the
// object that the request changes: VtTask::Request(_Rename(key), false, key).
#pragma once

#include <cstdint>

enum class Ref_CmdResult : int32_t;
struct Type;

namespace VtRequest {

// Whether the connection failed. Many handlers show no message then.
bool IsConnectionFailure(Ref_CmdResult cmdResult);

// Whether the game must connect or log in again. The reply's handler must then return NextExecute.
bool IsSessionFailure(Ref_CmdResult cmdResult);

// Whether the request's outcome is unknown, because the reply is missing or unreadable.
bool IsOutcomeUnknown(Ref_CmdResult cmdResult);

// Whether the request has failed without changing anything on the server.
bool IsRefusal(Ref_CmdResult cmdResult);

// Whether a request was refused because its post or comment has been deleted. If so, shows a message. See UnlessGone in
// OnSuccess.h.
bool TellIfGone(Ref_CmdResult cmdResult);

// Whether a request was never sent, because the game couldn't log in to the server. If so, shows a message. See
// KeepIfUnsent in OnSuccess.h.
bool TellIfUnsent(Ref_CmdResult cmdResult);

// Whether a payment to another player was refused because the player's level is too low for it. If so, shows a message
// with the required level.
bool TellIfTooEarlyToPay(Ref_CmdResult cmdResult);

// Whether the schema marks the reply as `paid`. This mark means that the request changes money, items, an avatar or a
// guild's members.
bool IsPaidReply(const Type& replyType);

}  // namespace VtRequest
