/*
 * Lists the five values of a picture slot that can be observed.
 */
#include "game/social/profile/CDProfileImageSlot.h"

DESCRIBE(CDProfileImageSlot, Context, OBSERVED(PlayerID), OBSERVED(ProfileUrl), OBSERVED(IsInvalidUser),
         OBSERVED(IsNpc), OBSERVED(PlayerNickName))
