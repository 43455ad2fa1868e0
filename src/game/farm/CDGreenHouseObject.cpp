/*
 * Gives CDGreenHouseObject an empty description with Context as its base.
 */
#include "game/farm/CDGreenHouseObject.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDGreenHouseObject, Context)

void CDGreenHouseObject::SetGreenHouseObjectContext(const GuildFieldObject& object) { NotBuilt(); }
