/*
 * Registers the two flags of CDSetting as observable values for binding.
 */
#include "game/options/CDSetting.h"

DESCRIBE(CDSetting, Context, OBSERVED(IsOrrinChannelFriend), OBSERVED(IsShowAddOrrinChannelFriend))
