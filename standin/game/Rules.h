// A rule is a function with which the game server handles one type of request. It takes the request and returns the
// reply. Each feature has its rules in one file, which lists them at its end. See standin/README.md.
//
//     CheckNicknameRes CheckNickname(RequestContext& context, const CheckNicknameReq& req) { ... }
//
//     const Rules rules{CheckNickname, CreateUser};
#pragma once

#include <map>

#include "engine/base/Date.h"
#include "engine/base/JsonMapper.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/base.h"

struct PlayerState;
class PlayerFiles;
enum class Ref_PushData : int32_t;
class StandInGameServer;

// A rule throws this to refuse a request. Changes that the rule has already made to the player's state are not rolled
// back.
struct Refusal {
    Ref_CmdResult code;
};

// Refuses a request that is malformed: a member is missing, out of range or at odds with another. A rule checks all of
// this before it changes anything.
inline void Require(bool isWellFormed) {
    if (!isWellFormed) throw Refusal{Ref_CmdResult::NIMBO_INVALIDPARAMETER};
}

// The context of the request being handled.
struct RequestContext {
    StandInGameServer& server;
    PlayerFiles& players;
    PlayerState& player;
    Date now;                       // UTC, on the server's clock
    Res_NimboSubInfo changes = {};  // changed quests, achievements, missions and levels, sent with the reply

    // Sends the player a push after the reply. The area is a part of the push's address, such as "login" or "quest".
    template <class GSM>
    void Push(std::string_view area, const GSM& record) {
        PushTo(GetPlayerId(), area, record);
    }
    // Sends a push to another player after the reply, if that player's game is connected.
    template <class GSM>
    void PushTo(const Text& playerId, std::string_view area, const GSM& record) {
        PushLater(playerId, "push://v1/" + std::string(area) + "/" + TypeOf<GSM>().name, JsonMapper::ToJson(record));
    }
    // Like PushTo, but the push goes through the platform's push service, and arrives a moment later.
    template <class Record>
    void PushOnline(const Text& playerId, Ref_PushData kind, const Record& record) {
        PushOnline(playerId, kind, JsonMapper::ToJson(record));
    }
    void PushOnline(const Text& playerId, Ref_PushData kind, const std::string& record = "{}");
    // Returns the same context, but for another player.
    RequestContext For(PlayerState& other) const { return {server, players, other, now}; }

private:
    const Text& GetPlayerId() const;
    void PushLater(const Text& playerId, std::string uri, std::string body) const;
};

class Rules {
public:
    template <class... RES, class... REQ>
    explicit Rules(RES (*... answers)(RequestContext&, const REQ&)) {
        (Add(answers), ...);
    }

    // Takes a request's data, and returns the reply's data.
    using Rule = std::function<std::string(RequestContext& context, const std::string& request)>;
    // Returns the rule for a request, or null if there is none. `request` is the request's address or name.
    static const Rule* Find(const std::string& request);
    // Returns the address of a request such as "BuyGoods" or "BuyGoodsReq", or null if no rule handles this request.
    static const std::string* FindAddress(const std::string& name);

private:
    static std::map<std::string, Rule>& All();
    static std::map<std::string, std::string>& Addresses();

    template <class RES, class REQ>
    static void Add(RES (*answer)(RequestContext&, const REQ&)) {
        static_assert(std::is_same_v<RES, typename REQ::Reply>, "the schema names another reply for this request");
        Addresses()[TypeOf<REQ>().name] = REQ().GetUrl();
        All()[REQ().GetUrl()] = [answer](RequestContext& context, const std::string& request) {
            std::optional<REQ> record = JsonMapper::ToObject<REQ>(request);
            Require(record.has_value());
            return JsonMapper::ToJson(answer(context, *record));
        };
    }
};
