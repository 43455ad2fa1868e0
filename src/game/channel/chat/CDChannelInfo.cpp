/*
 * Describes the member-list fields once, in the base class; the derived contexts add none.
 */
#include "game/channel/chat/CDChannelInfo.h"

DESCRIBE(CDChannelMembers, Context, OBSERVED(ChannelID), OBSERVED(PlayerCount), OBSERVED(PlayerMaxCount),
         OBSERVED(IsAlone))
DESCRIBE_EMPTY(CDChannelInfo, CDChannelMembers)
DESCRIBE_EMPTY(CDGuildChannelInfo, CDChannelMembers)
