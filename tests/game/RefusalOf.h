// For tests of the server's rules.
#pragma once

#include "script/ScriptedGame.h"
#include "standin/game/Rules.h"

// Calls the server's rule for a request of the logged-in player. Returns the code of its refusal, or SUCCESS after
// writing the reply to `res`.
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
