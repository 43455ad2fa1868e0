/*
 * Describes the skelAnim list to the engine as the component's only field.
 */
#include "game/pet/field/VtPetViewEdit.h"

#include "engine/asset/Fields.h"
#include "game/field/skeletons/SkeletonAnimation.h"

DESCRIBE(VtPetViewEdit, Component, FIELD(skelAnim))
