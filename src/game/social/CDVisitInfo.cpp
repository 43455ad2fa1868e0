#include "game/social/CDVisitInfo.h"

DESCRIBE_EMPTY(CDVisitInfo, Context)
