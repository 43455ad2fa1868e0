// For tests of the stand-in server's request handlers.
#pragma once

#include "script/ScriptedGame.h"
#include "standin/game/Rules.h"

// Passes a request of the logged-in player to the server's handler. If the handler refuses the request, returns the
// error code. Otherwise, writes the reply to `res` and returns SUCCESS.
template <class REQ>
Ref_CmdResult RefusalOf(ScriptedGame& game, const REQ& req, typename REQ::Reply* res = nullptr) {
    Ref_CmdResult code = Ref_CmdResult::SUCCESS;
    game.World().Change(game.World().services.playerId, [&](RequestContext& context) {
        try {
            const std::string reply = (*Rules::Find(std::string(req.GetUrl())))(context, JsonMapper::ToJson(req));
            if (res) *res = *JsonMapper::ToObject<typename REQ::Reply>(reply);
        } catch (const Refusal& refusal) {
            code = refusal.code;
        }
    });
    return code;
}
