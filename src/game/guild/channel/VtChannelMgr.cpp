/*
 * Holds what the shared fields have in common: finding the present field's manager, going back in,
 * leaving, and resetting the channel state. IsChatServerConnecting chooses the path. While it is
 * false, the player is in no channel, and leaving goes straight to the field request or to the
 * guild hall.
 */
#include "game/guild/channel/VtChannelMgr.h"

#include "core/tasks/VtTask.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/channel/ChannelPlayerInfo.h"
#include "game/guild/channel/VtGuildMgr.h"
#include "game/guild/channel/VtSquareMgr.h"
#include "game/hud/CDHudDisplay.h"
#include "game/NotBuilt.h"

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
    // Channel 0 leaves the choice to the server. The call is virtual, so a manager with its own
    // way of joining uses that one.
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
    // The id and the flag are reset together, since the senders test only the flag and then use
    // the id.
    m_CurChannelID = 0;
    IsChatServerConnecting = false;
    if (CDHudDisplay* hud = CDHudDisplay::Get()) {
        hud->SetIsSquare(false);
        hud->SetIsGuild(false);
    }
}

// Compares avatars by address, one player after another.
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
