#include "game/guild/channel/VtChannelMgr.h"

#include "core/tasks/VtTask.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/channel/ChannelPlayerInfo.h"
#include "game/guild/channel/VtGuildMgr.h"
#include "game/guild/channel/VtSquareMgr.h"
#include "game/hud/CDHudDisplay.h"
#include "game/NotBuilt.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtChannelMgr, Component)

VtChannelMgr* VtChannelMgr::Current() {
    switch (ObjectManager::GetCurFieldType()) {
        case FieldType::Square:
            return VtSquareMgr::Get();
        case FieldType::Association:
            return VtGuildMgr::Get();
        default:
            return nullptr;
    }
}

void VtChannelMgr::_ChannelJoin(int64_t nChannel, bool IsEnterCheck) { NotBuilt(); }

void VtChannelMgr::_ChannelReJoin() {
    if (IsChatServerConnecting) return NotBuilt();
    _ChannelJoin(0, false);
}

void VtChannelMgr::_ChannelLeave(const Text& VisitPlayerID, VtFieldActionCtrl::eActionType ActionType,
                                 Ref_FieldGroup targetFieldGroup) {
    if (IsChatServerConnecting) return NotBuilt();  // the server is told first
    if (ActionType == VtFieldActionCtrl::eActionType::GoHome)
        VtTask::Request(VtRequest::_GoToVelmora(targetFieldGroup));
    if (ActionType == VtFieldActionCtrl::eActionType::GoAssociation)
        if (VtGuildMgr* hall = VtGuildMgr::Get()) hall->GetGuildInfo(false);
}

void VtChannelMgr::OnFieldLeft() {
    m_CurChannelID = 0;
    IsChatServerConnecting = false;
    if (CDHudDisplay* hud = CDHudDisplay::Get()) {
        hud->SetIsSquare(false);
        hud->SetIsGuild(false);
    }
}

void VtChannelMgr::_SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_SendActionEmotion(Ref_UserEmotion emotion, const Text& targetPlayerId) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::DressChange_ModifyPlayer2Req() {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_PetChange_ModifyPlayer2Req(int32_t petId, int32_t evolutionStep, bool isEquip) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_GetMessageReq(int64_t BeginID, int64_t EndID) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::OnDrag() {
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusChar().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusCharObject().IfShown());
}

Text VtChannelMgr::GetPlayerID(const VtObjectHandler& avatar) const {
    for (const auto& [playerId, player] : Players.All())
        if (player->ObjectHandler == &avatar) return playerId;
    return "";
}

List<Text> VtChannelMgr::GetChannelPlayerIds() const {
    List<Text> ids;
    for (const auto& [playerId, player] : Players.All()) ids.push_back(playerId);
    return ids;
}

void VtChannelMgr::_SendMessageReq(SendMessageType type, const Text& message) {
    if (IsChatServerConnecting) NotBuilt();
}
