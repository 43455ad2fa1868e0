#include "game/field/objects/VtFieldActionCtrl.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldActionCtrl, Component)

void VtFieldActionCtrl::DoAttachAction(VtObjectHandler& handler, ePlayType playType) { NotBuilt(); }
