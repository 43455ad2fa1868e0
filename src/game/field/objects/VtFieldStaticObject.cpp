/*
 * Describes VtFieldStaticObject as a VtFieldObject that adds no fields to describe.
 */
#include "game/field/objects/VtFieldStaticObject.h"

DESCRIBE_EMPTY(VtFieldStaticObject, VtFieldObject)
