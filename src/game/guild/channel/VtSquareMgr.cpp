#include "game/guild/channel/VtSquareMgr.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtSquareMgr, Component)

void VtSquareMgr::_ChannelJoin(int64_t nChannel, bool IsEnterCheck) {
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

void VtSquareMgr::_PetChange_ModifyPlayer2Req(int32_t petId, int32_t evolutionStep, bool isEquip) { NotBuilt(); }

void VtSquareMgr::_GetMessageReq(int64_t BeginID, int64_t EndID) { NotBuilt(); }

const ChannelPlayerInfo* VtSquareMgr::GetChannelPlayer(const Text& playerId) const {
    return NotBuilt<const ChannelPlayerInfo*>(nullptr);
}

void VtSquareMgr::UpdateFriendInfo(const Text& playerId) { NotBuilt(); }

void VtSquareMgr::DestroyPlayer(const Text& playerId) { NotBuilt(); }

void VtSquareMgr::SquareLeave() { NotBuilt(); }

bool VtSquareMgr::IsChatServerConnecting() const { return NotBuilt(false); }
