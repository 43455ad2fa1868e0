#include "game/guild/channel/VtSquareMgr.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtSquareMgr, Component)

void VtSquareMgr::_ChannelJoin(int32_t nChannel, bool IsEnterCheck) {
    NotBuilt();
    VtUIGlobalWindowMgr::Get()->ShowWindow(eVtWindowType::Square_chat_List, true);  // says "Coming soon!"
}

void VtSquareMgr::_ChannelReJoin() { NotBuilt(); }

void VtSquareMgr::Recv_ChatCsm(const List<ChatMessage2>& messages) { NotBuilt(); }

void VtSquareMgr::OnDrag() { NotBuilt(); }

void VtSquareMgr::GoVelmora() { NotBuilt(); }

void VtSquareMgr::_SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths) {
    NotBuilt();
}

void VtSquareMgr::_SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type) { NotBuilt(); }

void VtSquareMgr::_ChannelLeave(const Text& channelId, const Text& VisitPlayerID,
                                VtFieldActionCtrl::eActionType ActionType, Ref_FieldGroup targetFieldGroup) {
    NotBuilt();
}

void VtSquareMgr::DressChange_ModifyPlayer2Req() { NotBuilt(); }

void VtSquareMgr::UpdateFriendInfo(const Text& playerId) { NotBuilt(); }

void VtSquareMgr::DestroyPlayer(const Text& playerId) { NotBuilt(); }

void VtSquareMgr::SquareLeave() { NotBuilt(); }

bool VtSquareMgr::IsChatServerConnecting() const { return NotBuilt(false); }
