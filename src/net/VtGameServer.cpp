/*
 * Gives the game static access to the single VtGameServerSession, which does the actual work. Once
 * IsKicked is set, new requests and connections are answered with the kicked result and don't
 * reach the session, until Reset clears the flag. ConnectGameServer replaces an open connection,
 * while ConnectGameServerOnlyNotOpen keeps it.
 */
#include "net/VtGameServer.h"

#include "core/state/VtNetworkState.h"
#include "engine/device/Services.h"
#include "engine/scene/MainThread.h"
#include "net/VtGameServerSession.h"

bool VtGameServer::IsKicked = false;
VtGameServer::Settings VtGameServer::settings;

std::string VtGameServer::PlatformAddress() { return Services::Get().application->GetAppOption("gameServerAddress"); }

VtSessionRequest::Identity VtGameServer::PlatformIdentity() {
    const Services& services = Services::Get();
    const PzConfiguration& configuration = services.application->GetConfiguration();
    const auto player = services.session->GetCurrentPlayer();
    // The player's id is empty while there is no current player.
    return {configuration.appId, configuration.appSecret, player ? player->playerId : std::string(),
            services.application->GetDeviceId(), services.session->GetAccessToken()};
}

namespace {

VtGameServerSession& Session() { return VtGameServerSession::Instance(); }

void Answer(const VtSessionCallback& callback, const PzResult& result) {
    // The posted function holds copies, because `result` may refer to a temporary that Request
    // made for this call.
    if (callback) MainThread::Post([callback, result] { callback(result, Text()); });
}

const PzResult kicked{PzResultCode::AppTerminate, "Received kick gsm."};

}  // namespace

void VtGameServer::Request(const std::string& uri, Value header, Value body, VtSessionCallback callback, bool resend) {
    // This check comes first, so after a kick even an empty uri gets the kicked result.
    if (IsKicked) return Answer(callback, kicked);
    if (uri.empty()) return Answer(callback, {PzResultCode::InvalidParameter, "Uri is null."});
    Session().SendRequest({uri, std::move(header), std::move(body), resend}, std::move(callback));
}

bool VtGameServer::IsWaitingForLine() { return Session().IsWaitingForLine(); }

void VtGameServer::ConnectGameServer(std::function<void(const PzResult&)> callback) {
    if (IsKicked)
        return MainThread::Post([callback] {
            if (callback) callback(kicked);
        });
    // Closes an open connection first, so this call starts a new one each time.
    if (IsOpen()) Session().Disconnect();
    Session().Connect(std::move(callback));
}

void VtGameServer::ConnectGameServerOnlyNotOpen(std::function<void(const PzResult&)> callback) {
    // Ends the rest that Rest started, even if no connection has to be opened.
    Session().SetResting(false);
    // After a kick, a closed connection still leads to ConnectGameServer, which then answers with
    // the kicked result.
    if (!IsOpen() && VtNetworkState::Kind == eVtNetworkKind::Nimbo) return ConnectGameServer(std::move(callback));
    // Success here means that there was nothing to open: the connection is open already, or the
    // network kind isn't Nimbo. This callback runs before the function returns, while
    // ConnectGameServer posts its kicked answer to the main thread.
    if (callback) callback({PzResultCode::Success, ""});
}

void VtGameServer::Rest() { Session().SetResting(true); }

void VtGameServer::DisconnectGameServer() {
    Session().Disconnect();
    // Gives the waiting requests a result of their own. IsKicked stays unchanged, so a later
    // ConnectGameServer can connect again.
    Session().RefuseWaiting({PzResultCode::ServerConnectionFailed, "The connection was closed."});
}

void VtGameServer::DisconnectByKickUserGsm() {
    // Set before the waiting requests are refused, so that a callback which sends again at once is
    // stopped by the check in Request.
    IsKicked = true;
    Session().Disconnect();
    Session().RefuseWaiting(kicked);
}

bool VtGameServer::IsOpen() { return Session().IsOpen(); }

void VtGameServer::RegisterGameServerMessageListener(const MessageListener& listener) {
    Session().RegisterGameServerMessageListener(listener);
}
void VtGameServer::UnregisterGameServerMessageListener(const MessageListener& listener) {
    Session().UnregisterGameServerMessageListener(listener);
}
void VtGameServer::RegisterGameServerConnectionListener(const ConnectionListener& listener) {
    Session().RegisterGameServerConnectionListener(listener);
}
void VtGameServer::UnregisterGameServerConnectionListener(const ConnectionListener& listener) {
    Session().UnregisterGameServerConnectionListener(listener);
}

void VtGameServer::Reset() {
    IsKicked = false;
    settings = {};
    // Assigns a new session to the existing instance, so references to it stay valid.
    Session() = VtGameServerSession();
}
