#include "net/VtGameServer.h"

#include <deque>

#include "core/state/VtNetworkState.h"
#include "engine/base/Log.h"
#include "engine/device/Services.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"

bool VtGameServer::IsKicked = false;
VtGameServer::Settings VtGameServer::settings;

std::string VtGameServer::PlatformAddress() { return Services::Get().application->GetAppOption("gameServerAddress"); }

VtSessionRequest::Identity VtGameServer::PlatformIdentity() {
    const Services& services = Services::Get();
    const PzConfiguration& configuration = services.application->GetConfiguration();
    const auto player = services.session->GetCurrentPlayer();
    return {configuration.appId, configuration.appSecret, player ? player->playerId : std::string(),
            services.application->GetDeviceId(), services.session->GetAccessToken()};
}

namespace {

struct Waiting {
    VtSessionRequest request;
    VtSessionCallback callback;
    double since;
};

// The one present connection, and who waits for it.
struct Session {
    std::shared_ptr<VtSessionConnection> connection;
    std::vector<std::shared_ptr<VtSessionConnection>> replaced;  // until nothing of theirs waits any more
    Event<const std::string&, const std::string&> messages;
    VtGameServer::ConnectionListener connectionListener;
    std::deque<Waiting> waiting;
    // Told how the opening ends, also when another connection has to take it over.
    std::vector<std::function<void(const PzResult&)>> opening;
    bool isWaitAuth = false;
};

Session& Here() {
    static Session session;
    return session;
}

bool IsAllowed(const std::string& address) {
    if (address.starts_with("wss://")) return true;
    for (std::string_view local : {"ws://127.0.0.1", "ws://localhost", "ws://[::1]"})
        if (address.starts_with(local) &&
            (address.size() == local.size() || address[local.size()] == ':' || address[local.size()] == '/'))
            return true;
    return false;
}

bool IsAnswering() { return Here().connection && Here().connection->IsAnswering(); }

void FinishOpening(const PzResult& result) {
    for (const auto& callback : std::exchange(Here().opening, {})) callback(result);
}

void Connect(std::function<void(const PzResult&)> opened) {
    Session& session = Here();
    std::string address = VtGameServer::settings.gameServerAddress();
    if (address.empty() || !IsAllowed(address)) {
        LogError(address.empty() ? "InfodeskAppOption::gameServerAddr is null or empty."
                                 : "The game server's address is not secure.");
        PzResult result{PzResultCode::ServerConnectionFailed, "There is no game server to connect to."};
        MainThread::Post([opened, result] {
            if (opened) opened(result);
        });
        if (session.connectionListener) session.connectionListener(eVtGameServerState::ConnectionFailed, result);
        for (Waiting& entry : std::exchange(session.waiting, {}))
            MainThread::Post([callback = std::move(entry.callback), result] {
                if (callback) callback(result, Text());
            });
        return;
    }
    if (session.connection) {
        session.connection->Abandon();
        session.replaced.push_back(std::move(session.connection));
    }
    if (opened) session.opening.push_back(std::move(opened));
    session.isWaitAuth = true;
    session.connection = std::make_shared<VtSessionConnection>();
    VtSessionConnection* mine = session.connection.get();
    VtSessionRequest login = VtSessionRequest::CreateAppLoginRequest(VtGameServer::settings.identity());
    session.connection->Open(
        address + "?prereq=" + login.EncodedRequestString(),
        [](const PzResult& result) {
            FinishOpening(result);
            auto listener = Here().connectionListener;
            listener(result.isSuccess ? eVtGameServerState::Connected : eVtGameServerState::ConnectionFailed, result);
        },
        [mine](const PzResult& result) {
            Session& now = Here();
            if (now.connection.get() != mine) return;
            now.isWaitAuth = false;
            if (result.isSuccess) return;  // the next frame sends what waits
            for (Waiting& entry : std::exchange(now.waiting, {}))
                if (entry.callback)
                    entry.callback({PzResultCode::ServerConnectionFailed, "The login to the game server failed."},
                                   Text());
        },
        // Whoever waits for a reply takes it later in this frame. What the server says after it must not overtake it.
        [](const std::string& uri, const std::string& body) {
            MainThread::Post([uri, body] { Here().messages(uri, body); });
        });
}

void Disconnect() {
    Session& session = Here();
    session.isWaitAuth = false;
    if (!session.connection) return;
    std::shared_ptr<VtSessionConnection> last = std::move(session.connection);
    session.connection = nullptr;
    last->Close();
    session.opening.clear();
    auto listener = session.connectionListener;
    listener(eVtGameServerState::Disconnected, {PzResultCode::Success, ""});
}

// Once a frame: time-outs, and the requests that wait for an open connection, in their order.
void Update() {
    Session& session = Here();
    if (std::shared_ptr<VtSessionConnection> connection = session.connection) connection->CheckTimeouts();
    for (auto& old : std::vector(session.replaced)) old->CheckTimeouts();
    std::erase_if(session.replaced, [](auto& old) { return old->CountPending() == 0; });

    while (!session.waiting.empty() && IsAnswering()) {
        Waiting next = std::move(session.waiting.front());
        session.waiting.pop_front();
        session.connection->Send(std::move(next.request), std::move(next.callback));
    }
    if (session.waiting.empty()) return;
    if (!session.isWaitAuth && !VtGameServer::IsOpen()) return Connect(nullptr);
    double now = Clock::UnscaledTime();
    std::deque<Waiting> late;
    for (auto it = session.waiting.begin(); it != session.waiting.end();) {
        if (now - it->since < double(it->request.timeout) / 1000) {
            ++it;
            continue;
        }
        late.push_back(std::move(*it));
        it = session.waiting.erase(it);
    }
    for (Waiting& entry : late)
        if (entry.callback)
            entry.callback({PzResultCode::ServerTimeout, "The game server could not be reached in time."}, Text());
}

const bool joined = (Engine::On(Engine::Stage::Input, Update), true);

void Answer(const VtSessionCallback& callback, const PzResult& result) {
    if (callback) MainThread::Post([callback, result] { callback(result, Text()); });
}

// Nobody connects for those that still wait.
void RefuseWaiting(const PzResult& result) {
    for (Waiting& entry : std::exchange(Here().waiting, {})) Answer(entry.callback, result);
}

const PzResult kicked{PzResultCode::AppTerminate, "Received kick gsm."};

}  // namespace

bool VtGameServer::IsOpen() {
    (void)joined;
    return Here().connection && Here().connection->IsOpened();
}

void VtGameServer::Request(const std::string& uri, Value header, Value body, int64_t timeout,
                           VtSessionCallback callback) {
    if (IsKicked) return Answer(callback, kicked);
    if (uri.empty()) return Answer(callback, {PzResultCode::InvalidParameter, "Uri is null."});
    VtSessionRequest request{uri, timeout, std::move(header), std::move(body)};
    if (Here().waiting.empty() && IsAnswering())
        Here().connection->Send(std::move(request), std::move(callback));
    else
        Here().waiting.push_back({std::move(request), std::move(callback), Clock::UnscaledTime()});
}

void VtGameServer::ConnectGameServer(std::function<void(const PzResult&)> callback) {
    if (IsKicked)
        return MainThread::Post([callback] {
            if (callback) callback(kicked);
        });
    if (IsOpen()) Disconnect();
    Connect(std::move(callback));
}

void VtGameServer::ConnectGameServerOnlyNotOpen(std::function<void(const PzResult&)> callback) {
    if (!IsOpen() && VtNetworkState::Kind != eVtNetworkKind::Client) return ConnectGameServer(std::move(callback));
    if (callback) callback({PzResultCode::Success, ""});
}

void VtGameServer::DisconnectGameServer() {
    Disconnect();
    RefuseWaiting({PzResultCode::ServerConnectionFailed, "The connection was closed."});
}

void VtGameServer::DisconnectByKickUserGsm() {
    IsKicked = true;
    Disconnect();
    RefuseWaiting(kicked);
}

void VtGameServer::SendPing() {
    if (IsOpen()) Here().connection->SendPing();
}

void VtGameServer::RegisterGameServerMessageListener(const MessageListener& listener) { Here().messages.Add(listener); }
void VtGameServer::UnregisterGameServerMessageListener(const MessageListener& listener) {
    Here().messages.Remove(listener);
}
void VtGameServer::RegisterGameServerConnectionListener(const ConnectionListener& listener) {
    Here().connectionListener = listener;
}
void VtGameServer::UnregisterGameServerConnectionListener(const ConnectionListener& listener) {
    if (Here().connectionListener == listener) Here().connectionListener = nullptr;
}

void VtGameServer::Reset() {
    IsKicked = false;
    settings = {};
    Here() = Session();
}
