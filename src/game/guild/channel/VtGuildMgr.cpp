#include "game/guild/channel/VtGuildMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtGuildMgr, Component)

void VtGuildMgr::GetGuildInfo(bool reload) { NotBuilt(); }

void VtGuildMgr::_ChannelReJoin() { NotBuilt(); }

void VtGuildMgr::_ChannelLeave(const Text& channelId, const Text& VisitPlayerID,
                               VtFieldActionCtrl::eActionType ActionType, Ref_FieldGroup targetFieldGroup) {
    NotBuilt();
}

void VtGuildMgr::Recv_ChatCsm(const List<ChatMessage2>& messages) { NotBuilt(); }

bool VtGuildMgr::IsChatServerConnecting() const { return NotBuilt(false); }

void VtGuildMgr::GuildLeave() { NotBuilt(); }

void VtGuildMgr::_SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths) {
    NotBuilt();
}

void VtGuildMgr::_SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type) { NotBuilt(); }

void VtGuildMgr::UpdateFriendInfo(const Text& playerId) { NotBuilt(); }

void VtGuildMgr::DestroyPlayer(const Text& playerId) { NotBuilt(); }
