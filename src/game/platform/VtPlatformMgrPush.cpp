/*
 * Connects the platform's push messages and the game server's messages to their handlers, and
 * disconnects them again. Both push options read as off until a session has started, and the push
 * service isn't asked before that.
 */
#include "game/mail/VtOnlinePush.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/VtGameServerMessage.h"

void VtPlatformMgr::RegisterOnlinePushListener() {
    PzSession& session = *Services::Get().session;
    // Removing the handler first keeps a second call of this method from registering it twice.
    session.UnregisterOnlinePushListener(VtOnlinePush::RecvBody);
    session.RegisterOnlinePushListener(VtOnlinePush::RecvBody);
    VtGameServer::UnregisterGameServerMessageListener(VtGameServerMessage::RecvBody);
    VtGameServer::RegisterGameServerMessageListener(VtGameServerMessage::RecvBody);
}

void VtPlatformMgr::UnRegisterOnlinePushListener() {
    Services::Get().session->UnregisterOnlinePushListener(VtOnlinePush::RecvBody);
    VtGameServer::UnregisterGameServerMessageListener(VtGameServerMessage::RecvBody);
    VtGameServer::UnregisterGameServerConnectionListener({this, &VtPlatformMgr::GameServer_Connection_Listener});
}

bool VtPlatformMgr::IsPushOptionPlayer() const {
    return IsSessionStarted() && Services::Get().push->IsPushEnabled(PzPushOption::Player);
}

bool VtPlatformMgr::IsPushOptionNight() const {
    return IsSessionStarted() && Services::Get().push->IsPushEnabled(PzPushOption::Night);
}
