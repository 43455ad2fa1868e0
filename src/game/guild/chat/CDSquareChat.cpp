/*
 * Describes CDSquareChat as a Context with all four values observed.
 */
#include "game/guild/chat/CDSquareChat.h"

DESCRIBE(CDSquareChat, Context, OBSERVED(IsShowScrollDownBtn), OBSERVED(UserCount), OBSERVED(ChannelMaxCount),
         OBSERVED(ChannelID))
