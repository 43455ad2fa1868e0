// How the game server answers. A feature's rules are one file: a function for each request, which takes and returns the
// records that travel, and a table of them at the end. See README.md beside this folder.
//
//     CheckNicknameRes CheckNickname(Visit& visit, const CheckNicknameReq& req) { ... }
//
//     const Rules rules{CheckNickname, CreateUser};
#pragma once

#include <map>

#include "engine/base/Date.h"
#include "engine/base/JsonMapper.h"
#include "generated/enums/Ref_CmdResult.h"
#include "standin/game/Records.h"

struct PlayerState;
class PlayerFiles;
class StandInGameServer;

// What a rule throws to refuse a request. What it has changed in the player's state by then stays.
struct Refusal {
    Ref_CmdResult code;
};

// Refuses a request that is malformed: a member is missing, out of range or at odds with another. A rule checks all of
// this before it changes anything.
inline void Require(bool isWellFormed) {
    if (!isWellFormed) throw Refusal{Ref_CmdResult::NIMBO_INVALIDPARAMETER};
}

// The request of a player that is being answered.
struct Visit {
    StandInGameServer& server;
    PlayerFiles& players;
    PlayerState& player;
    Date now;                  // UTC, on the server's clock
    Res_NimboSubInfo changes;  // what else has changed for the player; goes beside the reply

    // Sends the player a push after the reply. The area is the first part of its name: "login", "quest".
    template <class GSM>
    void Push(std::string_view area, const GSM& record) {
        pushes.emplace_back("push://v1/" + std::string(area) + "/" + TypeOf<GSM>().name, JsonMapper::ToJson(record));
    }
    std::vector<std::pair<std::string, std::string>> pushes;
};

class Rules {
public:
    template <class... RES, class... REQ>
    explicit Rules(RES (*... answers)(Visit&, const REQ&)) {
        (Add(answers), ...);
    }

    // The answer's data as text. The rule for an address is found by it; null when there is none.
    using Rule = std::function<std::string(Visit& visit, const std::string& request)>;
    static const Rule* Find(const std::string& address);

private:
    static std::map<std::string, Rule>& All();

    template <class RES, class REQ>
    static void Add(RES (*answer)(Visit&, const REQ&)) {
        static_assert(std::is_same_v<RES, typename REQ::Reply>, "the schema names another reply for this request");
        All()[REQ().GetUrl()] = [answer](Visit& visit, const std::string& request) {
            std::optional<REQ> record = JsonMapper::ToObject<REQ>(request);
            Require(record.has_value());
            return JsonMapper::ToJson(answer(visit, *record));
        };
    }
};
