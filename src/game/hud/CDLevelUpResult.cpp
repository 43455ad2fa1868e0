#include "game/hud/CDLevelUpResult.h"

#include "game/NotBuilt.h"

DESCRIBE(CDLevelUpResult, Context, OBSERVED(IsShowOrrinShare))

void CDLevelUpResult::ShowLevelUpInfo(const List<LevelUpInfo>& infos) { NotBuilt(); }

void CDLevelUpResult::ShowLevelUpInfo(const ResLevelUpInfo& info) { NotBuilt(); }

void CDLevelUpResult::SetOrrinShareRewardInfo(int32_t itemId, int32_t amount) { NotBuilt(); }
