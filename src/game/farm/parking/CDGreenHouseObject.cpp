#include "game/farm/parking/CDGreenHouseObject.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDGreenHouseObject, Context)

void CDGreenHouseObject::SetGreenHouseObjectContext(const GuildFieldObject& object) { NotBuilt(); }

void CDGreenHouseObject::UpdateGreenHouseObjectContext(int32_t fieldId) { NotBuilt(); }

bool CDGreenHouseObject::IsCloneObject() const { return NotBuilt(false); }
