#include "game/field/objects/VtPlacementObject.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtPlacementObject, VtFieldObject)

void VtPlacementObject::SetAniState(Ref_AnimationLists animation) { NotBuilt(); }

void VtPlacementObject::SetAniState(eVtPlacementAnimState state, bool force, ePlayType playType) { NotBuilt(); }

int64_t VtPlacementObject::FieldObject_ClientKey() const { return NotBuilt(0); }
