/*
 * Lists the three observable flags of CDSetting for the engine's binding code.
 */
#include "game/player/CDSetting.h"

DESCRIBE(CDSetting, Context, OBSERVED(ShowCoupon), OBSERVED(IsOrrinChannelFriend),
         OBSERVED(IsShowAddOrrinChannelFriend))
