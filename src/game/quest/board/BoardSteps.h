// What the two source files with the board's requests share.
#pragma once

#include "engine/scene/Routine.h"
#include "game/server/RequestRules.h"
#include "generated/enums/Ref_CmdResult.h"
#include "net/VtCommandFunction.h"

namespace BoardSteps {

// What the board on screen didn't know yet: a new day has replaced its requests, or somebody else was faster.
struct News {
    bool IsRefreshedGameData = false, IsAlreadyCompleteRequest = false;
    bool isUnsure = false;  // no answer came; false for a paid request, after which the game reloads everything anyway
};
using SharedNews = std::shared_ptr<News>;

// Collects the refusals that bring such news, for TellNews, and passes everything else to the handler.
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
// If there is news, loads the board again, and tells the player of a refusal.
Routine TellNews(SharedNews news);

Routine LoadBoard();
// The other players in the square's channel; empty on any other field.
List<Text> GetSquarePlayerIds();

}  // namespace BoardSteps
