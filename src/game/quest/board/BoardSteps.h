// Shared by the two source files that send the request board's requests.
#pragma once

#include "engine/scene/Routine.h"
#include "game/server/RequestRules.h"
#include "generated/enums/Ref_CmdResult.h"
#include "net/VtCommandFunction.h"

namespace BoardSteps {

// What has happened to the requests since the board was loaded: a new day has replaced them, or somebody else has
// fulfilled one first.
struct News {
    bool IsRefreshedGameData = false, IsAlreadyCompleteRequest = false;
    bool isUnsure = false;  // whether the board must be loaded again because no answer came
};
using SharedNews = std::shared_ptr<News>;

// If a refusal says that the board has changed, stores that in `news` for TellNews. Other results go to the handler.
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
// Loads the board again if `news` reports a change or a missing answer. The player is told of a change.
Routine TellNews(SharedNews news);

Routine LoadBoard();
// The other players in the square's channel; empty on any other field.
List<Text> GetSquarePlayerIds();

}  // namespace BoardSteps
