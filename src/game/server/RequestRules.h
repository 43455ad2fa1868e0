// What the requests of all features have in common. A request is a routine that is queued with VtTask::Request:
//
//     Routine _GiveFood(int64_t petId, int32_t foodId) {
//         const PacketWait wait(eVtLock::CheckOnce);  // blocks input until the routine ends, however it ends
//         ...
//         const auto request = VtNetwork::RequestNimbo(req, OnSuccess(Res_GiveFood, petId));
//         co_await request;
//         if (!request.IsSuccess()) ...               // undo what was shown ahead of the answer
//     }
//
//     void Res_GiveFood(CDUser& me, const GiveFoodRes& res, int64_t petId);  // applies the reply
//
// OnSuccess.h makes the handler. What the handler needs beyond the reply (the pet, the claimed mission, the photo's
// slot) is bound to it there, and never read from a window, a static or "the one shown now". A handler that keeps the
// screen locked while a result is shown takes the lock over (core/state/ScreenLock.h).
//
// A custom handler is also called after failures: {OnRes_GiveFood, petId}. On success it applies the reply and returns
// PassThrough. On a failure it gets an empty reply, changes nothing and returns NextExecute, and the result table
// decides what the player sees. It runs once, with the outcome: a lost connection is no failure, since the request goes
// on as soon as there is another connection.
//
// The queue drops a request whose routine is queued or running already, and locks the screen while one waits. A request
// that must not lock it gets a name, such as the key of what it changes: VtTask::Request(_Rename(key), false, key).
#pragma once

#include <cstdint>

enum class Ref_CmdResult : int32_t;
struct Type;

namespace VtRequest {

// Whether the connection failed. Many handlers show no message then.
bool IsConnectionFailure(Ref_CmdResult cmdResult);

// Whether the game connects or logs in again after this code. A handler that shows no message for other failures must
// still pass this one on to the common handling.
bool IsSessionFailure(Ref_CmdResult cmdResult);

// Whether the request's outcome is unknown: no answer came, or none that can be read.
bool IsOutcomeUnknown(Ref_CmdResult cmdResult);

// Whether the server has refused, so that everything is as it was before the request.
bool IsRefusal(Ref_CmdResult cmdResult);

// Whether a request was refused because another player has removed the thing that it refers to. If so, a message tells
// the player. See UnlessGone in OnSuccess.h.
bool TellIfGone(Ref_CmdResult cmdResult);

// Whether a request has never left the device, because the server lets nobody in. If so, a message says so. See
// KeepIfUnsent in OnSuccess.h.
bool TellIfUnsent(Ref_CmdResult cmdResult);

// Whether a payment to another player was refused because the player's level is too low for it. If so, a message says
// which level it takes.
bool TellIfTooEarlyToPay(Ref_CmdResult cmdResult);

// Whether the schema marks a reply as paid: it costs or brings money or items, changes an avatar, or begins or ends a
// membership in a guild. If the outcome of such a request is unknown, the player is told, and everything is reloaded.
bool IsPaidReply(const Type& replyType);

}  // namespace VtRequest
