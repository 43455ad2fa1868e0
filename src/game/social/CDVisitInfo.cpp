#include "game/social/CDVisitInfo.h"

DESCRIBE(CDVisitInfo, Context, OBSERVED(IsShowHeartCount))
