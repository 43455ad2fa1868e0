// For tests of the server's rules.
#pragma once

#include "script/ScriptedGame.h"
#include "standin/game/Rules.h"

// Hands a request of the logged-in player straight to its rule. SUCCESS unless it is refused;
// the reply is then kept, if there is a place for it.
template <class REQ>
Ref_CmdResult RefusalOf(ScriptedGame& game, const REQ& req, typename REQ::Reply* res = nullptr) {
    Ref_CmdResult code = Ref_CmdResult::SUCCESS;
    game.World().Change(game.World().services.playerId, [&](Visit& visit) {
        try {
            const std::string reply = (*Rules::Find(std::string(req.GetUrl())))(visit, JsonMapper::ToJson(req));
            if (res) *res = *JsonMapper::ToObject<typename REQ::Reply>(reply);
        } catch (const Refusal& refusal) {
            code = refusal.code;
        }
    });
    return code;
}
