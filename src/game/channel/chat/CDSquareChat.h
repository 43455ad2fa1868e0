// The data that the chat windows of the square and the guild hall show in addition to the chat lines.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDChannelChat : public Context {
    CLASS_TYPE(CDChannelChat)

public:
    OBSERVABLE(bool, IsShowMaxBtn, false)         // the window can grow
    OBSERVABLE(bool, IsShowScrollDownBtn, false)  // the player has scrolled away from the newest line
    OBSERVABLE(bool, IsShowChatList, false)
    OBSERVABLE(int32_t, UserCount, 0)  // players in the channel, including the local one
    OBSERVABLE(int32_t, ChannelMaxCount, 0)
    OBSERVABLE(Text, ChannelID, "")  // "---" without a channel
};

class CDSquareChat final : public CDChannelChat, public SharedContext<CDSquareChat> {
    CLASS_TYPE(CDSquareChat)
};

class CDGuildChat final : public CDChannelChat, public SharedContext<CDGuildChat> {
    CLASS_TYPE(CDGuildChat)
};
