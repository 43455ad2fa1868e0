/*
 * Describes the chat fields in the base class, so the square and guild contexts add none.
 */
#include "game/channel/chat/CDSquareChat.h"

DESCRIBE(CDChannelChat, Context, OBSERVED(IsShowMaxBtn), OBSERVED(IsShowScrollDownBtn), OBSERVED(IsShowChatList),
         OBSERVED(UserCount), OBSERVED(ChannelMaxCount), OBSERVED(ChannelID))
DESCRIBE_EMPTY(CDSquareChat, CDChannelChat)
DESCRIBE_EMPTY(CDGuildChat, CDChannelChat)
