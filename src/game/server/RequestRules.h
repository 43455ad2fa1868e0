// What the requests of all features have in common. A request is a routine that is queued with VtTask::Request:
//
//     Routine _BuyGoods(int32_t goodsId) {
//         PacketWait wait(eVtLock::CheckOnce);  // blocks input until the routine ends, however it ends
//         if (VtNetwork::Kind == eVtNetworkKind::Nimbo) co_await VtNetwork::RequestNimbo(req, OnRes_BuyGoods_Nimbo);
//     }
//
// On success the handler applies the reply and answers PassThrough. On a failure it gets an empty reply, changes
// nothing and answers NextExecute, and the result table decides what the player sees. It runs once for every failed
// attempt, also before a resend, so clean-up belongs in the routine, after the wait.
#pragma once

#include <cstdint>

enum class Ref_CmdResult : int32_t;
struct Type;

namespace VtRequest {

// The codes that many handlers pass over without a message.
bool IsConnectionFailure(Ref_CmdResult cmdResult);

// The codes after which the game connects or logs in again. A handler that otherwise keeps failures to itself passes
// these on.
bool IsSessionFailure(Ref_CmdResult cmdResult);

// The codes that leave open whether the server has carried the request out: no answer came, or none that can be read.
bool IsOutcomeUnknown(Ref_CmdResult cmdResult);

// Whether a reply belongs to a request that changes what the player owns: it costs or brings money or items, harvests,
// or changes an avatar. When its outcome is unknown, the player is told, and everything is loaded again.
bool IsPaidReply(const Type& replyType);

}  // namespace VtRequest
