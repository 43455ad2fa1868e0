// For tests of the server's rules.
#pragma once

#include "script/ScriptedGame.h"
#include "standin/game/Rules.h"

// Hands a request of the logged-in player straight to its rule. SUCCESS unless it is refused.
template <class REQ>
Ref_CmdResult RefusalOf(ScriptedGame& game, const REQ& req) {
    Ref_CmdResult code = Ref_CmdResult::SUCCESS;
    game.World().Change(game.World().services.playerId, [&](Visit& visit) {
        try {
            (*Rules::Find(std::string(req.GetUrl())))(visit, JsonMapper::ToJson(req));
        } catch (const Refusal& refusal) {
            code = refusal.code;
        }
    });
    return code;
}
