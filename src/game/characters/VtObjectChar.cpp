#include "game/characters/VtObjectChar.h"

#include "engine/asset/Messages.h"
#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtObjectChar, VtFieldDepthTrigger)

HANDLERS(VtObjectChar, HANDLER(OnSpawned), HANDLER(OnDespawned))

void VtObjectChar::OnSpawned() { NotBuilt(); }

void VtObjectChar::OnDespawned() { NotBuilt(); }
