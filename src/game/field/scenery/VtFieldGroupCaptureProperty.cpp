/*
 * Registers the fields of a camera setting by name, without a base type.
 */
#include "game/field/scenery/VtFieldGroupCaptureProperty.h"

#include "engine/base/GeometryTypes.h"

DESCRIBE(VtFieldGroupCaptureProperty, void, FIELD(FieldGroupType), FIELD(CamPosition), FIELD(ZoomFactor))
