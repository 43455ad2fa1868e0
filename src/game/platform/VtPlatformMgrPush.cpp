#include "game/platform/PlatformLinks.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/VtGameServerMessage.h"

namespace {

void RecvOnlinePush(const Value& body) { PlatformLinks::recvOnlinePush(body); }

}  // namespace

void VtPlatformMgr::RegisterOnlinePushListener() {
    PzSession& session = *Services::Get().session;
    session.UnregisterOnlinePushListener(RecvOnlinePush);
    session.RegisterOnlinePushListener(RecvOnlinePush);
    VtGameServer::UnregisterGameServerMessageListener(VtGameServerMessage::RecvBody);
    VtGameServer::RegisterGameServerMessageListener(VtGameServerMessage::RecvBody);
}

void VtPlatformMgr::UnRegisterOnlinePushListener() {
    Services::Get().session->UnregisterOnlinePushListener(RecvOnlinePush);
    VtGameServer::UnregisterGameServerMessageListener(VtGameServerMessage::RecvBody);
    VtGameServer::UnregisterGameServerConnectionListener({this, &VtPlatformMgr::GameServer_Connection_Listener});
}

bool VtPlatformMgr::IsPushOptionPlayer() const {
    return IsSessionStarted() && Services::Get().push->IsPushEnabled(PzPushOption::Player);
}

bool VtPlatformMgr::IsPushOptionNight() const {
    return IsSessionStarted() && Services::Get().push->IsPushEnabled(PzPushOption::Night);
}
