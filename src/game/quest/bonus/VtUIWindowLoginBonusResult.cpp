#include "game/quest/bonus/VtUIWindowLoginBonusResult.h"

#include "game/NotBuilt.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowLoginBonusResult, VtUIWindow)

void VtUIWindowLoginBonusResult::SetReward(const CDLoginBonusRewardResult& result, Callback<> onHide) { NotBuilt(); }
