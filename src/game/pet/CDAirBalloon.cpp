#include "game/pet/CDAirBalloon.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDAirBalloon, Context)

void CDAirBalloon::SetHabExpedition(const Box<UserHabExpedition>& expedition) { NotBuilt(); }
