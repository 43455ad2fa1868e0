#include "net/VtGameServerSession.h"

#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"

namespace {

constexpr double secondsBetweenPings = 4, secondsBetweenAttempts = 1.5;
constexpr int attemptsAtOnce = 3;
// The timeouts of successive login attempts. The first is short, because a new attempt helps if a connection hangs.
// Slow connections need the longer timeouts.
constexpr double loginSeconds[] = {5, 10, 20};
constexpr int mostSends = 10;    // after this many sends without a reply, a request fails
constexpr int mostRefusals = 2;  // after this many refused logins in a row, the waiting requests fail

bool IsAllowed(const std::string& address) {
    if (address.starts_with("wss://")) return true;
    for (std::string_view local : {"ws://127.0.0.1", "ws://localhost", "ws://[::1]"})
        if (address.starts_with(local) &&
            (address.size() == local.size() || address[local.size()] == ':' || address[local.size()] == '/'))
            return true;
    return false;
}

// Calls the session's Update in every frame.
const bool joined = (Engine::On(Engine::Stage::Input, [] { VtGameServerSession::Instance().Update(); }), true);

// Whether the server has refused the login. A network failure or a timeout isn't a refusal.
bool IsRefused(const PzResult& result) {
    return !result.isSuccess && result.code != PzResultCode::NetworkFailure &&
           result.code != PzResultCode::ServerTimeout;
}

void Fail(VtTransaction& request, const PzResult& result) {
    if (request.callback)
        MainThread::Post([callback = std::move(request.callback), result] { callback(result, Text()); });
}

}  // namespace

VtGameServerSession& VtGameServerSession::Instance() {
    (void)joined;
    static VtGameServerSession session;
    return session;
}

void VtGameServerSession::Connect(std::function<void(const PzResult&)> opened) {
    if (opened) opening.push_back(std::move(opened));
    isWanted = true;
    isResting = false;
    attempts = refusals = 0;
    if (!next) OpenNext();
}

void VtGameServerSession::OpenNext() {
    const std::string address = VtGameServer::settings.gameServerAddress();
    if (address.empty() || !IsAllowed(address)) {
        LogError(address.empty() ? "InfodeskAppOption::gameServerAddr is null or empty."
                                 : "The game server's address is not secure.");
        return FailWithoutAddress({PzResultCode::ServerConnectionFailed, "There is no game server to connect to."});
    }
    attemptedAt = Clock::UnscaledTime();
    next = std::make_shared<VtSessionConnection>();
    const VtSessionRequest login = VtSessionRequest::CreateAppLoginRequest(VtGameServer::settings.identity());
    next->Open(
        address + "?prereq=" + login.EncodedRequestString(), loginSeconds[attempts++ % std::size(loginSeconds)],
        [](const PzResult& result) { Instance().FinishOpening(result); },
        [mine = next.get()](const PzResult& result) {
            if (Instance().next.get() == mine) Instance().FinishLogin(result);
        },
        // Replies are handled later in this frame. Pushes must wait, too, or they could overtake earlier replies.
        [](const std::string& uri, const std::string& body) {
            MainThread::Post([uri, body] { Instance().messages(uri, body); });
        });
}

void VtGameServerSession::FailWithoutAddress(const PzResult& result) {
    isWanted = false;
    MainThread::Post([callbacks = std::exchange(opening, {}), result] {
        for (const auto& callback : callbacks) callback(result);
    });
    Tell(eVtGameServerState::ConnectionFailed, result);
    RefuseWaiting(result);
}

void VtGameServerSession::FinishOpening(const PzResult& result) {
    for (const auto& callback : std::exchange(opening, {})) callback(result);
    if (!result.isSuccess) Tell(eVtGameServerState::ConnectionFailed, result);
}

void VtGameServerSession::Tell(eVtGameServerState state, const PzResult& result) const {
    const auto listener = connectionListener;  // the listener may remove itself
    listener(state, result);
}

void VtGameServerSession::FinishLogin(const PzResult& result) {
    if (result.isSuccess) return IsAnswering() ? DropNext() : Replace();
    const std::shared_ptr<VtSessionConnection> failed = std::exchange(next, nullptr);
    failed->Close();
    if (IsRefused(result) && ++refusals == mostRefusals) RefuseLogin(result);
}

void VtGameServerSession::Replace() {
    refusals = 0;
    isDoubted = false;
    isWanted = true;
    const std::shared_ptr<VtSessionConnection> old = std::exchange(connection, std::exchange(next, nullptr));
    if (old) {
        TakeBack(*old);
        old->Close();
    }
    FinishOpening({PzResultCode::Success, ""});
    Tell(eVtGameServerState::Connected, {PzResultCode::Success, ""});
}

// Puts the ended connection's unanswered requests back into the queue, ahead of those that were never sent.
void VtGameServerSession::TakeBack(VtSessionConnection& ended) {
    std::vector<VtTransaction> unanswered = ended.TakeUnanswered();
    std::erase_if(unanswered, [](VtTransaction& request) {
        const bool isOver = !request.request.resend || request.sends >= mostSends;
        if (isOver) Fail(request, {PzResultCode::ServerTimeout, "The connection ended before the reply."});
        return isOver;
    });
    waiting.insert(waiting.begin(), std::make_move_iterator(unanswered.begin()),
                   std::make_move_iterator(unanswered.end()));
}

// Makes the waiting requests fail after the server has refused several logins. If a request was already sent, it ends
// with a timeout, since nobody knows whether it was carried out.
void VtGameServerSession::RefuseLogin(const PzResult& result) {
    attempts = attemptsAtOnce;
    refusals = 0;
    Tell(eVtGameServerState::ConnectionFailed, result);
    for (VtTransaction& request : std::exchange(waiting, {}))
        Fail(request, {request.sends ? PzResultCode::ServerTimeout : PzResultCode::ServerConnectionFailed,
                       "The login to the game server failed."});
}

void VtGameServerSession::Disconnect() {
    isWanted = false;
    const auto old = std::exchange(connection, nullptr), replacement = std::exchange(next, nullptr);
    if (!old && !replacement) return;
    if (replacement) replacement->Close();
    if (old) {
        for (VtTransaction& request : old->TakeUnanswered())
            Fail(request, {PzResultCode::ServerTimeout, "The connection was closed."});
        old->Close();
    }
    opening.clear();
    Tell(eVtGameServerState::Disconnected, {PzResultCode::Success, ""});
}

void VtGameServerSession::SetResting(bool rests) {
    isResting = rests;
    isDoubted = !rests;
    if (const auto replacement = rests ? std::exchange(next, nullptr) : nullptr) replacement->Close();
}

void VtGameServerSession::SendRequest(VtSessionRequest request, VtSessionCallback callback) {
    VtTransaction transaction{std::move(request), std::move(callback)};
    if (waiting.empty() && IsOpen()) return connection->Send(std::move(transaction));
    if (waiting.empty()) attempts = 0;
    waiting.push_back(std::move(transaction));
}

void VtGameServerSession::RefuseWaiting(const PzResult& result) {
    for (VtTransaction& request : std::exchange(waiting, {})) Fail(request, result);
}

// Pings the server regularly, so that a dead connection is noticed before the player sends a request.
void VtGameServerSession::SendPing() {
    const double now = Clock::UnscaledTime();
    if (now - pingedAt < secondsBetweenPings) return;
    pingedAt = now;
    connection->SendPing();
}

// Whether the server answers. After a pause of the app, returns false until something has come from the server.
bool VtGameServerSession::IsAnswering() {
    if (!connection) return false;
    if (connection->IsHeard()) isDoubted = false;
    return connection->IsAnswering() && !isDoubted;
}

void VtGameServerSession::Update() {
    const double now = Clock::UnscaledTime(), passed = now - std::exchange(updatedAt, now);
    if (connection && !connection->IsOpened()) TakeBack(*std::exchange(connection, nullptr));
    if (next) std::shared_ptr(next)->CheckTimeouts(passed);

    if (IsAnswering()) {
        DropNext();
        if (now - attemptedAt >= secondsBetweenAttempts) attempts = 0;
    } else if (!next && !isResting && (isWanted || !waiting.empty()) &&
               (attempts < attemptsAtOnce || now - attemptedAt >= secondsBetweenAttempts)) {
        OpenNext();
    }

    if (const std::shared_ptr<VtSessionConnection> current = connection) {
        SendPing();
        current->CheckTimeouts(passed);
        while (!waiting.empty() && IsOpen()) {
            VtTransaction first = std::move(waiting.front());
            waiting.pop_front();
            connection->Send(std::move(first));
        }
    }
}

// Closes the new connection, since the old one answers again.
void VtGameServerSession::DropNext() {
    if (!next) return;
    std::exchange(next, nullptr)->Close();
    FinishOpening({PzResultCode::Success, ""});
}

bool VtGameServerSession::IsWaitingForLine() const {
    const bool isAsked = !waiting.empty() || (connection && connection->IsAsked());
    return isAsked && !(IsOpen() && connection->IsHeard());
}
