#include "net/VtGameServerSession.h"

#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"

namespace {

bool IsAllowed(const std::string& address) {
    if (address.starts_with("wss://")) return true;
    for (std::string_view local : {"ws://127.0.0.1", "ws://localhost", "ws://[::1]"})
        if (address.starts_with(local) &&
            (address.size() == local.size() || address[local.size()] == ':' || address[local.size()] == '/'))
            return true;
    return false;
}

const bool joined = (Engine::On(Engine::Stage::Input, [] { VtGameServerSession::Instance().Update(); }), true);

}  // namespace

VtGameServerSession& VtGameServerSession::Instance() {
    (void)joined;
    static VtGameServerSession session;
    return session;
}

void VtGameServerSession::Connect(std::function<void(const PzResult&)> opened) {
    const std::string address = VtGameServer::settings.gameServerAddress();
    if (address.empty() || !IsAllowed(address)) {
        LogError(address.empty() ? "InfodeskAppOption::gameServerAddr is null or empty."
                                 : "The game server's address is not secure.");
        return FailWithoutAddress(std::move(opened));
    }
    if (connection) {
        connection->Abandon();
        replaced.push_back(std::move(connection));
    }
    if (opened) opening.push_back(std::move(opened));
    isWaitAuth = true;
    connection = std::make_shared<VtSessionConnection>();
    const VtSessionRequest login = VtSessionRequest::CreateAppLoginRequest(VtGameServer::settings.identity());
    connection->Open(
        address + "?prereq=" + login.EncodedRequestString(),
        [](const PzResult& result) { Instance().FinishOpening(result); },
        [mine = connection.get()](const PzResult& result) {
            if (Instance().connection.get() == mine) Instance().FinishLogin(result);
        },
        // Whoever waits for a reply takes it later in this frame. What the server says after it must not overtake it.
        [](const std::string& uri, const std::string& body) {
            MainThread::Post([uri, body] { Instance().messages(uri, body); });
        });
}

void VtGameServerSession::FailWithoutAddress(std::function<void(const PzResult&)> opened) {
    const PzResult result{PzResultCode::ServerConnectionFailed, "There is no game server to connect to."};
    MainThread::Post([opened = std::move(opened), result] {
        if (opened) opened(result);
    });
    if (connectionListener) connectionListener(eVtGameServerState::ConnectionFailed, result);
    RefuseWaiting(result);
}

void VtGameServerSession::FinishOpening(const PzResult& result) {
    for (const auto& callback : std::exchange(opening, {})) callback(result);
    const auto listener = connectionListener;
    listener(result.isSuccess ? eVtGameServerState::Connected : eVtGameServerState::ConnectionFailed, result);
}

void VtGameServerSession::FinishLogin(const PzResult& result) {
    isWaitAuth = false;
    if (result.isSuccess) return;  // the next frame sends what waits
    // Who has only waited for somebody else's connection gets another.
    std::vector<VtSessionCallback> failed;
    std::erase_if(waiting, [&](Waiting& entry) {
        if (entry.hasConnected) failed.push_back(std::move(entry.callback));
        return entry.hasConnected;
    });
    for (const VtSessionCallback& callback : failed)
        if (callback) callback({PzResultCode::ServerConnectionFailed, "The login to the game server failed."}, Text());
}

void VtGameServerSession::Disconnect() {
    isWaitAuth = false;
    if (!connection) return;
    std::exchange(connection, nullptr)->Close();
    opening.clear();
    const auto listener = connectionListener;
    listener(eVtGameServerState::Disconnected, {PzResultCode::Success, ""});
}

void VtGameServerSession::SendRequest(VtSessionRequest request, VtSessionCallback callback) {
    if (waiting.empty() && IsAnswering())
        connection->Send(std::move(request), std::move(callback));
    else
        waiting.push_back({std::move(request), std::move(callback), Clock::UnscaledTime()});
}

void VtGameServerSession::RefuseWaiting(const PzResult& result) {
    for (Waiting& entry : std::exchange(waiting, {}))
        if (entry.callback)
            MainThread::Post([callback = std::move(entry.callback), result] { callback(result, Text()); });
}

void VtGameServerSession::SendPing() {
    if (IsOpen()) connection->SendPing();
}

void VtGameServerSession::Update() {
    if (const std::shared_ptr<VtSessionConnection> current = connection) current->CheckTimeouts();
    for (const auto& old : std::vector(replaced)) old->CheckTimeouts();
    std::erase_if(replaced, [](auto& old) { return old->CountPending() == 0; });

    while (!waiting.empty() && IsAnswering()) {
        Waiting next = std::move(waiting.front());
        waiting.pop_front();
        connection->Send(std::move(next.request), std::move(next.callback));
    }
    if (waiting.empty()) return;
    if (!isWaitAuth && !IsOpen()) {
        for (Waiting& entry : waiting) entry.hasConnected = true;
        return Connect(nullptr);
    }
    FailLate();
}

// Ends the waits that have lasted too long.
void VtGameServerSession::FailLate() {
    const double now = Clock::UnscaledTime();
    std::vector<VtSessionCallback> late;
    std::erase_if(waiting, [&](Waiting& entry) {
        if (now - entry.since < double(entry.request.timeout) / 1000) return false;
        late.push_back(std::move(entry.callback));
        return true;
    });
    for (const VtSessionCallback& callback : late)
        if (callback) callback({PzResultCode::ServerTimeout, "The game server could not be reached in time."}, Text());
}
