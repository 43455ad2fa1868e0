/*
 * Describes the profile image slot as a Context with five observed properties.
 */
#include "game/social/CDProfileImageSlot.h"

DESCRIBE(CDProfileImageSlot, Context, OBSERVED(PlayerID), OBSERVED(ProfileUrl), OBSERVED(IsInvalidUser),
         OBSERVED(IsNpc), OBSERVED(PlayerNickName))
