// A local game server. It speaks the game's protocol on the loopback interface and saves its players in a folder.
// Rules.h describes the functions that handle the requests. They run on the main thread, so they may use everything
// that the game uses, such as its data tables.
//
//     StandInGameServer server(folder);
//     VtGameServer::settings.gameServerAddress = [&] { return server.Address(); };
//     server.Spoil<Login2Req>({.delay = 30});         // the next login is answered too late
//     server.Spoil<Login2Req>({.copies = 0});         // the login after that isn't answered
//     server.Act(neighbourId, request);               // another player does something
#pragma once

#include <deque>

#include "engine/base/JsonMapper.h"
#include "engine/scene/Routine.h"
#include "generated/net/profile.h"
#include "standin/game/Answers.h"
#include "standin/game/Deeds.h"
#include "standin/game/people/Channels.h"
#include "standin/game/people/Crowd.h"
#include "standin/game/people/Posts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInImageServer.h"
#include "standin/web/InProcessSockets.h"
#include "standin/web/Line.h"
#include "standin/web/LocalServer.h"

enum class Ref_CmdResult : int32_t;

class StandInGameServer {
public:
    // Starts to listen. If `port` is 0, the server uses any free port. Throws std::runtime_error if the port is taken.
    explicit StandInGameServer(const std::string& folder, uint16_t port = 0);
    ~StandInGameServer();

    // The address at which the game finds the server.
    std::string Address() const { return listener->WebSocketAddress() + "/game"; }
    // From now on, a game in this process reaches the server without the network: each answer takes exactly two frames
    // plus the time that `line` adds.
    void BypassNetwork() { inProcess.emplace(*listener, line); }
    Line line;
    // Only games that send this token can log in. If the token is empty, any game that finds the port can log in.
    std::string accessToken;

    PlayerFiles players;
    Posts posts;
    StandInImageServer images;
    Channels channels{*this};
    Crowd crowd{*this};
    // How far the server's clock is ahead of the device's.
    TimeSpan clockAhead{0};
    Date Now() const;
    // The operators' announcement in every player's notice bar. Each login shows it once.
    Text notice = "";

    // A fault to inject into a reply.
    struct Fault {
        std::optional<Ref_CmdResult> refuse;  // refuses the request with this code, without handling it
        Text body;                            // if set, the game gets this text instead of the reply's body
        double delay = 0;                     // seconds of the game's unscaled time
        int copies = 1;
        bool breaks = false;                                          // the connection ends before the answer
        std::function<std::string(const std::string& body)> rewrite;  // changes the reply's body
    };
    // Spoils the next request of a type. Repeated calls queue up.
    template <class REQ>
    void Spoil(Fault fault) {
        Spoil(REQ().GetUrl(), std::move(fault));
    }
    void Spoil(const std::string& address, Fault fault) { faults[address].push_back(std::move(fault)); }
    static constexpr const char* appLogin = "session://v2/app/login";  // the login that begins each connection
    // Spoils the next request of any type. Pass nullopt to cancel an earlier call.
    void SpoilNext(std::optional<Fault> fault) { nextFault = std::move(fault); }
    bool IsNextSpoiled() const { return nextFault.has_value(); }
    // If set, chooses the fault for each request that neither Spoil nor SpoilNext spoils.
    std::function<Fault(const std::string& address)> chooseFault;
    // How many requests SpoilNext has spoiled.
    size_t CountSpoiled() const { return spoiledCount; }

    // Handles a request as if this player's game had sent it. The player is often a made-up one, such as a neighbour.
    // Throws a Refusal if the request is refused.
    template <class REQ>
    typename REQ::Reply Act(const Text& playerId, const REQ& req) {
        return *JsonMapper::ToObject<typename REQ::Reply>(Act(playerId, req.GetUrl(), JsonMapper::ToJson(req)));
    }
    // `request` is the request's name or address, and `body` is its JSON text. Returns the reply's data as JSON text.
    std::string Act(const Text& playerId, const std::string& request, const std::string& body) {
        return Act(playerId, request, body, Now());
    }
    // Calls Act at `time`, or at the next login if nobody is playing at `time`.
    template <class REQ>
    void ActAt(Date time, const Text& playerId, const REQ& req) {
        deeds.Add({time.ToUnixMilliseconds(), playerId, req.GetUrl(), JsonMapper::ToJson(req)});
    }
    // Handles each request that was passed to ActAt and is now due. At a login, pass the player's id. SendOnlinePush
    // then skips this player, because the login's reply contains all changes.
    void CatchUp(const std::string& arrivingPlayerId = {});

    // The addresses of all requests that games have sent, in order.
    std::vector<std::string> asked;
    // Whether the device of the player's latest login is connected.
    bool IsConnected(const std::string& playerId) const {
        return std::ranges::any_of(connections, [&](const Connection& connection) {
            return connection.playerId == playerId && IsPlaying(connection);
        });
    }
    // Push sends a push to one player. SendText sends any text to all connected games.
    void Push(const std::string& playerId, const std::string& uri, const std::string& body);
    void SendText(const std::string& text);
    // Sends a push after the reply to the current request. Rules call RequestContext::Push instead.
    void PushLater(const std::string& playerId, std::string uri, std::string body);
    // Sends a push through the platform a moment later, if the player is still connected then. The delay lets the game
    // show the reply to the current request first. Rules call RequestContext::PushOnline instead.
    void SendOnlinePush(const std::string& playerId, const Value& body);
    std::function<void(const std::string& playerId, const Value& body)> platformPush;
    // Redeems a coupon's code that the player has typed. Passes the result of RedeemCoupon (Coupons.h) to `answer`.
    void TakeCoupon(const std::string& playerId, const std::string& code, PzAnswer answer);
    // Ends all connections, as if the network had failed.
    void BreakConnections();

private:
    struct Connection {
        LocalHandlers::Socket socket;
        std::string playerId;
        std::string deviceId;
    };
    // A connected PlatformLink, through which a player's game gets mails and pushes.
    struct Platform {
        LocalHandlers::Socket socket;
        std::string playerId;
        std::string mails;  // as they were last sent
    };
    struct Host : RoutineHost {};

    void OnOpen(const LocalHandlers::Socket& socket);
    void OnText(const LocalHandlers::Socket& socket, const std::string& text);
    void OnClose(const LocalHandlers::Socket& socket);

    // Sends players' mails to their platforms if the mails have changed.
    void SendMails();
    void SendMails(Platform& platform);
    void ReadNote(Platform& platform, const std::string& text);
    void EndEarlierOnes(const Connection& asking);
    // The device on which the player logged in last is the one that plays. Before the first login, any device may play.
    bool IsPlaying(const Connection& connection) const;
    static void LetPlay(const Connection& connection, PlayerState& player);
    // Tells the player's previous device that the player now uses another device.
    void KickFrom(const std::string& lastDeviceId, const Connection& playing);
    std::string Answer(const Connection& connection, const std::string& address, const std::string& request);
    void Send(const LocalHandlers::Socket& socket, const std::string& text, const Fault& fault);
    std::string Act(const Text& playerId, const std::string& request, const std::string& body, Date now);
    // Saves the posts and the planned actions of other players (Deeds.h), which are in no player's file.
    void Store();
    // Calls Store, and sends the waiting pushes and the changed mails.
    void Finish();
    Routine KeepUp();
    Routine SendOnlinePushLater(std::string playerId, Value body);
    Routine LeaveChannelsLater(std::string playerId);
    Fault TakeFault(const std::string& address);

    const std::string folder;
    Date lastNote;  // when the server last called NoteTime to store the time
    std::vector<Connection> connections;
    std::vector<Platform> platforms;
    std::map<std::string, std::deque<Fault>> faults;
    std::optional<Fault> nextFault;
    std::atomic<size_t> spoiledCount = 0;
    std::map<std::string, Answers> answers;  // by player
    struct WaitingPush {
        std::string playerId, uri, body;
    };
    std::vector<WaitingPush> pushes;
    Deeds deeds;
    std::string arrivingPlayerId;
    Host routines;
    RoutineHandle keepingUp;
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
    std::unique_ptr<LocalServer> listener;
    std::optional<InProcessSockets> inProcess;
};
