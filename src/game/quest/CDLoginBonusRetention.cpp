#include "game/quest/CDLoginBonusRetention.h"

DESCRIBE_EMPTY(CDLoginBonusRetention, Context)
