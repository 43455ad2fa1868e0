/*
 * Describes VtSquareMgr as a Component with an empty description: no field or observed value is
 * listed for it.
 */
#include "game/guild/VtSquareMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtSquareMgr, Component)

void VtSquareMgr::_ChannelJoin(int32_t nChannel, bool IsEnterCheck) { NotBuilt(); }

void VtSquareMgr::_ChannelReJoin() { NotBuilt(); }

void VtSquareMgr::Recv_ChatCsm(const List<ChatMessage2>& messages) { NotBuilt(); }

void VtSquareMgr::GoVelmora() { NotBuilt(); }

void VtSquareMgr::DressChange_ModifyPlayer2Req() { NotBuilt(); }
