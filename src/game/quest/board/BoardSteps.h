// Functions that VtRequestBoard.cpp and VtRequestBoardOthers.cpp share.
#pragma once

#include "engine/scene/Routine.h"
#include "game/server/RequestRules.h"
#include "generated/enums/Ref_CmdResult.h"
#include "net/VtCommandFunction.h"

namespace BoardSteps {

// Why the loaded board is out of date. IsRefreshedGameData: a new day has brought new requests.
// IsAlreadyCompleteRequest: the request is gone, usually because somebody else has fulfilled it.
struct News {
    bool IsRefreshedGameData = false, IsAlreadyCompleteRequest = false;
    // Whether the reply is missing or unreadable. If so, the board may have changed. Paid network requests don't need
    // this flag: after such a failure, the game loads everything again.
    bool isUnsure = false;
};
using SharedNews = std::shared_ptr<News>;

// Wraps the handler of a reply. If the reply says that the board has changed, sets `news` and skips the handler.
template <class RES>
VtNimboEvent<RES> Unless(SharedNews news, VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        using enum Ref_CmdResult;
        news->IsRefreshedGameData |= cmdResult == REFRESHED_GAME_DATA;
        news->IsAlreadyCompleteRequest |= cmdResult == LEAVED_PLAYER || cmdResult == SOCIAL_ALREADY_COMPLETE_REQUEST;
        if (news->IsRefreshedGameData || news->IsAlreadyCompleteRequest) return eCommonResponse::PassThrough;
        news->isUnsure = VtRequest::IsOutcomeUnknown(cmdResult) && !VtRequest::IsPaidReply(TypeOf<RES>());
        return handler.call(cmdResult, &res, subInfo);
    };
}
// Loads the board again if any flag of `news` is set. Shows a message if a flag other than isUnsure is set.
Routine TellNews(SharedNews news);

Routine LoadBoard();
// The ids of all other players in the same channel of the square. Empty if the player isn't on the square.
List<Text> GetSquarePlayerIds();

}  // namespace BoardSteps
