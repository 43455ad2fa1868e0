#include "game/quest/achievements/CDAchieveResult.h"

DESCRIBE(CDAchieveResult, Context, OBSERVED(IsBtnShare))
