/*
 * Makes the popup's four observable fields known to the binding; AchieveID is a plain field.
 */
#include "game/quest/achievements/CDAchieveResult.h"

DESCRIBE(CDAchieveResult, Context, OBSERVED(AchieveTitle), OBSERVED(TitleName), OBSERVED(GradeIconName),
         OBSERVED(IsBtnShare))
