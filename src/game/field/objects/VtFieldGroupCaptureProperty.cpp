/*
 * Describes the three fields of a type that names no base.
 */
#include "game/field/objects/VtFieldGroupCaptureProperty.h"

#include "engine/base/GeometryTypes.h"

DESCRIBE(VtFieldGroupCaptureProperty, void, FIELD(FieldGroupType), FIELD(CamPosition), FIELD(ZoomFactor))
