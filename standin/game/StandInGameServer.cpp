#include "standin/game/StandInGameServer.h"

#include "core/time/VtTimeSystem.h"
#include "data/store/VtGameDataMgr.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Crypto.h"
#include "engine/device/Services.h"
#include "engine/scene/MainThread.h"
#include "generated/net/push.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/NotStored.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/PlatformNote.h"
#include "standin/game/player/Levels.h"
#include "standin/game/SetBack.h"
#include "standin/game/trade/Coupons.h"

DESCRIBE(PlatformNote, void, FIELD(push), FIELD(mails), FIELD(known), FIELD(coupon), FIELD(couponResult))

namespace {

constexpr size_t mostNoted = 100'000;  // `asked` keeps at most this many requests, for tests
constexpr double secondsBetweenDeeds = 0.5, secondsOfOnlinePush = 1;
constexpr double secondsToReturn = 5;  // how long a player without a connection stays in the channel

std::string Frame(const std::string& uri, const std::string& header, const std::string& body) {
    JsonWriter address;
    address.Write(uri);
    return "[" + std::string(address.ToString()) + "," + header + "," + body + "]";
}

// Makes a reply's body. `content` is a JSON object.
std::string Body(int32_t status, const std::string& content) {
    return "{\"status\":" + std::to_string(status) + ",\"desc\":\"\",\"content\":" + content + "}";
}

std::string Failure(Ref_CmdResult code, Date now) {
    static int32_t transactions = 0;  // the game sends this number back when it retries the failed request
    return Body(int32_t(code), Format("{{\"utcNow\":{0},\"txNo\":{1}}}", now.ToUnixMilliseconds(), ++transactions));
}

std::string Success(const std::string& content, Date now) {
    return Body(int32_t(Ref_CmdResult::SUCCESS), Format("{{\"utcNow\":{0},{1}}}", now.ToUnixMilliseconds(), content));
}

// Makes the part of a reply that comes after the data. It contains the changed quests, achievements, missions and
// levels.
std::string ChangesText(const Res_NimboSubInfo& changes) {
    std::string text;
    auto add = [&text](const char* name, const auto& value) {
        if (!value.IsNone()) text += Format(",\"{0}\":{1}", name, JsonMapper::ToJson(value));
    };
    add("changeQuest", changes.changeQuest);
    add("changeAchieve", changes.changeAchieve);
    add("changeDailyMissionInfo", changes.changeDailyMissionInfo);
    add("levelUpInfos", changes.levelUpInfos);
    return text;
}

std::string SpoilBody(const std::string& body, const StandInGameServer::Fault& fault) {
    if (!fault.body.IsNone()) return fault.body;
    return fault.rewrite ? fault.rewrite(body) : body;
}

Routine SendLater(LocalHandlers::Socket socket, std::string text, double delay) {
    co_await RealSeconds(delay);
    socket->Send(text);
}

// Whether a new day has begun on the server since the player last loaded the daily data.
bool IsDayStale(const RequestContext& context) {
    return context.player.info && context.player.info->gameData &&
           context.player.info->gameData->dailyResetTime <= context.now.ToUnixMilliseconds();
}

// Whether the game may send this request before it has loaded the new day's data.
bool IsFreeOfDay(const std::string& address) {
    for (std::string_view part : {"/session/", "/dailyReset", "/user/create", "/loading/", "/notice/"})
        if (address.find(part) != std::string::npos) return true;
    return false;
}

// Whether the server answers this request from any device, even while the player plays on another one.
bool IsForEveryDevice(const std::string& address) {
    return address == Login2Req().GetUrl() || address == GetLastLoginInfoReq().GetUrl() ||
           address == GetLoadingImageReq().GetUrl();
}

// The key by which a repeated request is recognised; 0 if the request has no key.
int64_t KeyOf(const std::string& request) {
    try {
        return ParseJson(request)["requestTime"].ToInt();
    } catch (const JsonException&) {
        return 0;
    }
}

// Fills in the reply's data, or returns the code with which the request is refused.
Ref_CmdResult RunRule(RequestContext& context, const std::string& address, const std::string& request,
                      std::string& data) {
    try {
        const Rules::Rule* rule = Rules::Find(address);
        if (!rule) {
            LogError("The game server has no rule for " + address);
            return Ref_CmdResult::UNDEFINED_REQUEST;
        }
        if (!IsFreeOfDay(address) && IsDayStale(context)) throw Refusal{Ref_CmdResult::REFRESHED_GAME_DATA};
        data = (*rule)(context, request);
        ForgetSpentDishes(context);
        UpdateGoals(context);
        CompleteLevelUps(context);
        return Ref_CmdResult::SUCCESS;
    } catch (const Refusal& refusal) {
        LogInfo(Format("The game server refuses {0}: {1}", address, refusal.code));
        return refusal.code;
    } catch (const JsonException& error) {
        LogError("The game server can't read a request to " + address + ": " + error.what());
        return Ref_CmdResult::NIMBO_INVALIDPARAMETER;
    }
}

}  // namespace

std::map<std::string, Rules::Rule>& Rules::All() {
    static std::map<std::string, Rule> all;
    return all;
}

std::map<std::string, std::string>& Rules::Addresses() {
    static std::map<std::string, std::string> addresses;
    return addresses;
}

const std::string* Rules::FindAddress(const std::string& name) {
    for (const char* end : {"", "Req"})
        if (const auto found = Addresses().find(name + end); found != Addresses().end()) return &found->second;
    return nullptr;
}

const Rules::Rule* Rules::Find(const std::string& request) {
    const std::string* address = FindAddress(request);
    auto found = All().find(address ? *address : request);
    return found == All().end() ? nullptr : &found->second;
}

StandInGameServer::StandInGameServer(const std::string& folder, uint16_t port)
    : players((MakeUpForSetBack(folder), folder)),
      posts(folder + "/posts"),
      images(folder + "/images"),
      folder(folder),
      deeds(folder + "/posts/deeds.json") {
    // Runs an action in the next frame, unless the server is gone by then.
    auto onMain = [weak = std::weak_ptr(alive)](auto action) {
        MainThread::Post([weak, action = std::move(action)] {
            if (weak.lock()) action();
        });
    };
    LocalHandlers handlers;
    handlers.request = [this](const LocalRequest& request) { return images.Answer(request); };
    handlers.open = [this, onMain](const LocalHandlers::Socket& socket) { onMain([this, socket] { OnOpen(socket); }); };
    handlers.text = [this, onMain](const LocalHandlers::Socket& socket, const std::string& text) {
        onMain([this, socket, text] { OnText(socket, text); });
    };
    handlers.close = [this, onMain](const LocalHandlers::Socket& socket) {
        onMain([this, socket] { OnClose(socket); });
    };
    listener = std::make_unique<LocalServer>(std::move(handlers), port);
}

StandInGameServer::~StandInGameServer() {
    Store();
    NoteTime(folder);
}

void StandInGameServer::Store() {
    posts.Save();
    deeds.Save();
}

Date StandInGameServer::Now() const { return VtTimeSystem::UtcNow() + clockAhead; }

void StandInGameServer::SendOnlinePush(const std::string& playerId, const Value& body) {
    if (playerId != arrivingPlayerId) routines.Start(SendOnlinePushLater(playerId, body));
}

Routine StandInGameServer::SendOnlinePushLater(std::string playerId, Value body) {
    co_await RealSeconds(secondsOfOnlinePush);
    if (!IsConnected(playerId)) co_return;
    if (platformPush) platformPush(playerId, body);
    PlatformNote note;
    note.push = body;
    for (const Platform& platform : platforms)
        if (platform.playerId == playerId) platform.socket->Send(JsonMapper::ToJson(note));
}

std::string StandInGameServer::Act(const Text& playerId, const std::string& request, const std::string& body,
                                   Date now) {
    const Rules::Rule* rule = Rules::Find(request);
    RefuseUnless(rule != nullptr, Ref_CmdResult::UNDEFINED_REQUEST);
    PlayerState nobody;
    RequestContext outside{*this, players, nobody, now};
    RefuseUnless(FindProfile(outside, playerId).has_value(), Ref_CmdResult::LEAVED_PLAYER);
    RequestContext context = outside.For(players.Get(playerId));
    // This call renews the home of a made-up player once a day.
    if (context.player.info) RequirePlayer(outside, playerId);
    try {
        const std::string data = (*rule)(context, body);
        CompleteLevelUps(context);
        players.Save(context.player);
        return data;
    } catch (const NotStored&) {
        throw Refusal{Ref_CmdResult::NOT_ENOUGH_STORAGE};
    }
}

void StandInGameServer::CatchUp(const std::string& playerId) {
    arrivingPlayerId = playerId;
    while (const std::optional<Deed> deed = deeds.TakeDue(Now())) {
        try {
            Act(deed->playerId, deed->address, deed->request, Date::FromUnixMilliseconds(deed->time));
        } catch (const Refusal& refusal) {
            LogInfo(Format("The game server refuses what {0} wanted: {1}", deed->address, refusal.code));
        }
    }
    arrivingPlayerId.clear();
    if (!playerId.empty()) keepingUp.Stop();  // an Engine::Reset may have frozen KeepUp, so each login restarts it
    if (!keepingUp.IsRunning()) keepingUp = routines.Start(KeepUp());
}

// Handles the planned actions (see Deeds.h) that fall due while somebody is connected. Checks for them regularly
// instead of sleeping until the next one is due, because tests and scripts can move the clock forward.
Routine StandInGameServer::KeepUp() {
    while (!connections.empty()) {
        co_await RealSeconds(secondsBetweenDeeds);
        // A game in the same process unloads the data tables while it restarts. Actions need these tables, so they wait
        // until the tables are loaded again.
        if (VtGameDataMgr::m_IsDBCLoadComplete) {
            CatchUp();
            crowd.Act();
        }
        Finish();
    }
}

StandInGameServer::Fault StandInGameServer::TakeFault(const std::string& address) {
    std::deque<Fault>& waiting = faults[address];
    if (waiting.empty()) return chooseFault ? chooseFault(address) : Fault();
    Fault fault = std::move(waiting.front());
    waiting.pop_front();
    return fault;
}

void StandInGameServer::Send(const LocalHandlers::Socket& socket, const std::string& text, const Fault& fault) {
    if (fault.breaks) return socket->Break();
    for (int i = 0; i < fault.copies; ++i) {
        if (fault.delay > 0)
            routines.Start(SendLater(socket, text, fault.delay));
        else
            socket->Send(text);
    }
}

// The URL of a new connection contains the login data: the player's id, the device's id and the access token.
void StandInGameServer::OnOpen(const LocalHandlers::Socket& socket) {
    if (socket->Request().path == "/platform" && accessToken.empty())
        return SendMails(platforms.emplace_back(Platform{socket, socket->Request().query, ""}));
    Connection connection{socket, "", ""};
    std::string query = socket->Request().query;
    try {
        Value frame = ParseJson(Crypto::FromBase64(query.substr(query.find('=') + 1)).value_or(""));
        if (accessToken.empty() || frame.At(2)["zat"].ToText() == accessToken)
            connection.playerId = frame.At(2)["playerId"].ToText();
        connection.deviceId = frame.At(2)["deviceId"].ToText();
    } catch (const JsonException&) {
    }
    Fault fault = TakeFault(appLogin);
    int32_t status = connection.playerId.empty() ? PzResultCode::AuthFailure : PzResultCode::Success;
    if (fault.refuse) status = int32_t(*fault.refuse);
    if (status == PzResultCode::Success) connections.push_back(connection);
    Send(socket, Frame(appLogin, "{}", SpoilBody(Body(status, "{}"), fault)), fault);
}

// Called when a client sends a request over the connection `asking`. Breaks the player's older connections from the
// same device, because the client no longer uses them.
void StandInGameServer::EndEarlierOnes(const Connection& asking) {
    for (const Connection& connection : connections) {
        if (connection.socket == asking.socket) return;
        if (connection.playerId == asking.playerId && connection.deviceId == asking.deviceId)
            connection.socket->Break();
    }
}

bool StandInGameServer::IsPlaying(const Connection& connection) const {
    const auto player = players.All().find(connection.playerId);
    return player == players.All().end() || player->second.deviceId.empty() ||
           player->second.deviceId == connection.deviceId;
}

void StandInGameServer::LetPlay(const Connection& connection, PlayerState& player) {
    if (player.deviceId == connection.deviceId) return;
    player.deviceId = connection.deviceId;
    player.doneRequests.clear();  // the new device may use the old device's request keys again
}

// Tells the player's previous device that another device plays now. The player's other devices get no message, because
// the player may be logging in on one of them.
void StandInGameServer::KickFrom(const std::string& lastDeviceId, const Connection& playing) {
    if (lastDeviceId == playing.deviceId) return;
    KickUserGsm kick;
    kick.playerId = playing.playerId;
    kick.reason = KickUserGsm::KickReason::duplicatedConnection;
    kick.deviceId = playing.deviceId;
    for (const Connection& connection : connections)
        if (connection.playerId == playing.playerId && connection.deviceId == lastDeviceId)
            connection.socket->Send(Frame("push://v1/kick/KickUserGsm", "{}", JsonMapper::ToJson(kick)));
}

void StandInGameServer::SendMails(Platform& platform) {
    PlatformNote note;
    note.mails = players.Get(platform.playerId).mails;
    if (note.mails.IsNone()) note.mails = List<PzMessage>::Empty();
    const std::string text = JsonMapper::ToJson(note);
    if (std::exchange(platform.mails, text) != text) platform.socket->Send(text);
}

void StandInGameServer::SendMails() {
    for (Platform& platform : platforms) SendMails(platform);
}

void StandInGameServer::TakeCoupon(const std::string& playerId, const std::string& code, PzAnswer answer) {
    const auto platform = line.Connect([answer] { answer(PzResultCode::ServerTimeout); });
    if (!platform) return answer(PzResultCode::NetworkFailure);
    platform->Send(Line::Way::Up, code.size(), "", [=, this] {
        const int32_t result = RedeemCoupon(*this, playerId, code);
        platform->Send(Line::Way::Down, 1, "", [answer, result] { answer(result); });
    });
}

// Handles a note from a platform: the player has read or deleted mails, or wants to use a coupon.
void StandInGameServer::ReadNote(Platform& platform, const std::string& text) {
    const PlatformNote note = JsonMapper::ToObject<PlatformNote>(text).value_or(PlatformNote());
    if (!note.coupon.IsNone()) {
        PlatformNote answer;
        answer.couponResult = RedeemCoupon(*this, platform.playerId, note.coupon);
        platform.socket->Send(JsonMapper::ToJson(answer));
        return SendMails(platform);
    }
    PlayerState& player = players.Get(platform.playerId);
    std::erase_if(player.mails, [&](PzMessage& mail) {
        const auto kept = std::ranges::find(note.mails, mail.messageId, &PzMessage::messageId);
        if (kept != note.mails.end()) mail.state = kept->state;
        return kept == note.mails.end() && note.known.Contains(mail.messageId);
    });
    players.Save(player);
}

void StandInGameServer::OnClose(const LocalHandlers::Socket& socket) {
    std::erase_if(platforms, [&](const Platform& platform) { return platform.socket == socket; });
    const auto lost = std::ranges::find(connections, socket, &Connection::socket);
    if (lost == connections.end()) return;
    routines.Start(LeaveChannelsLater(lost->playerId));
    connections.erase(lost);
}

Routine StandInGameServer::LeaveChannelsLater(std::string playerId) {
    co_await RealSeconds(secondsToReturn);
    if (IsConnected(playerId)) co_return;
    channels.LeaveAll(playerId);
    Finish();
}

void StandInGameServer::OnText(const LocalHandlers::Socket& socket, const std::string& text) {
    const auto platform = std::ranges::find(platforms, socket, &Platform::socket);
    if (platform != platforms.end()) return ReadNote(*platform, text);
    auto from = std::find_if(connections.begin(), connections.end(),
                             [&socket](const Connection& connection) { return connection.socket == socket; });
    if (from == connections.end() || socket->IsGivenUp()) return;  // the client isn't logged in, or was dropped
    Connection connection = *from;
    EndEarlierOnes(connection);

    std::string address, header, body;
    try {
        JsonReader reader(text);
        reader.Read();
        reader.Read();
        address = reader.GetText();
        reader.Read();
        header = reader.Skip();
        reader.Read();
        body = reader.Skip();
    } catch (const JsonException&) {
        LogError("The game server got a text that is no frame.");
        return;
    }
    if (asked.size() == mostNoted) asked.clear();
    asked.push_back(address);
    const bool isSpoiled = IsNextSpoiled();
    spoiledCount += isSpoiled;
    Fault fault = isSpoiled ? *std::exchange(nextFault, std::nullopt) : TakeFault(address);
    std::string answer = fault.refuse ? Failure(*fault.refuse, Now()) : Answer(connection, address, body);
    // KeepUp ends when no game is connected. If a game reconnects without a login, its next request starts KeepUp.
    if (!IsFreeOfDay(address) && !keepingUp.IsRunning()) keepingUp = routines.Start(KeepUp());
    if (const Date now = VtTimeSystem::UtcNow(); now > lastNote + std::chrono::minutes(10)) {
        NoteTime(folder);
        lastNote = now;
    }
    Store();      // comes before the reply, so that a power cut can't undo what the reply says
    SendMails();  // comes before the reply, because the game may look for new mails when it gets the reply
    Send(socket, Frame(address, header, SpoilBody(answer, fault)), fault);
    Finish();
}

std::string StandInGameServer::Answer(const Connection& connection, const std::string& address,
                                      const std::string& request) {
    RequestContext context{*this, players, players.Get(connection.playerId), Now()};
    if (!IsPlaying(connection) && !IsForEveryDevice(address))
        return Failure(Ref_CmdResult::INVALID_SESSION_USER_ID, context.now);
    const int64_t key = KeyOf(request);
    Answers& before = answers[connection.playerId];
    if (const Answers::Answer* same = before.Find(key, connection.deviceId)) {
        for (const auto& [uri, body] : same->pushes) PushLater(connection.playerId, uri, body);
        return Success(same->content, context.now);
    }
    // The request was carried out before the server restarted, and its answer is lost. INTERNAL_SERVER_ERROR makes the
    // game log in again, which loads the result.
    if (IsPlaying(connection) && context.player.doneRequests.Contains(key))
        return Failure(Ref_CmdResult::INTERNAL_SERVER_ERROR, context.now);

    const size_t pushesBefore = pushes.size();
    const bool isLogin = address == Login2Req().GetUrl();
    const std::string lastDeviceId = context.player.deviceId;
    std::string data;
    Ref_CmdResult result;
    try {
        result = RunRule(context, address, request, data);
        if (isLogin && result == Ref_CmdResult::SUCCESS) LetPlay(connection, context.player);
        players.Save(context.player, result == Ref_CmdResult::SUCCESS ? key : 0);
    } catch (const NotStored&) {
        pushes.resize(pushesBefore);
        result = Ref_CmdResult::NOT_ENOUGH_STORAGE;
    }
    if (result != Ref_CmdResult::SUCCESS) return Failure(result, context.now);
    if (isLogin) KickFrom(lastDeviceId, connection);
    Answers::Answer answer{.key = key, .deviceId = connection.deviceId};
    answer.content = "\"data\":" + data + ChangesText(context.changes);
    for (size_t i = pushesBefore; i < pushes.size(); ++i)
        if (pushes[i].playerId == connection.playerId) answer.pushes.emplace_back(pushes[i].uri, pushes[i].body);
    before.Add(answer);
    return Success(answer.content, context.now);
}

const Text& RequestContext::GetPlayerId() const { return player.playerId; }

void RequestContext::PushLater(const Text& playerId, std::string uri, std::string body) const {
    server.PushLater(playerId, std::move(uri), std::move(body));
}

void RequestContext::PushOnline(const Text& playerId, Ref_PushData kind, const std::string& record) {
    server.SendOnlinePush(playerId,
                          ParseJson(Format(R"({{"pushDataId":"{0}","pushData":{1}}})", int32_t(kind), record)));
}

void StandInGameServer::PushLater(const std::string& playerId, std::string uri, std::string body) {
    pushes.push_back({playerId, std::move(uri), std::move(body)});
}

void StandInGameServer::Finish() {
    Store();
    for (const WaitingPush& push : std::exchange(pushes, {})) Push(push.playerId, push.uri, push.body);
    SendMails();
}

void StandInGameServer::Push(const std::string& playerId, const std::string& uri, const std::string& body) {
    for (const Connection& connection : connections)
        if (connection.playerId == playerId && IsPlaying(connection)) connection.socket->Send(Frame(uri, "{}", body));
}

void StandInGameServer::SendText(const std::string& text) {
    for (const Connection& connection : connections) connection.socket->Send(text);
}

void StandInGameServer::BreakConnections() {
    for (const Connection& connection : std::exchange(connections, {})) connection.socket->Break();
}
