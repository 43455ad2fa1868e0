// The square: entering and leaving it, and its chat channel.
#pragma once

#include "core/Singleton.h"

struct ChatMessage2;

class VtSquareMgr final : public VtSingleton<VtSquareMgr> {
    CLASS_TYPE(VtSquareMgr)

public:
    // Channel 0 lets the server choose.
    void _ChannelJoin(int32_t nChannel, bool IsEnterCheck);
    void _ChannelReJoin();
    void Recv_ChatCsm(const List<ChatMessage2>& messages);
    // Tells the channel what the player wears now.
    void DressChange_ModifyPlayer2Req();
    // Returns to the player's own home.
    void GoVelmora();
};
