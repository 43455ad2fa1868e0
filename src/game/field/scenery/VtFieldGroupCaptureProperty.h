// The camera's position for a photo of a whole field. Each group of fields has its own.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Type.h"
#include "generated/enums/Ref_FieldGroup.h"

struct VtFieldGroupCaptureProperty {
    Ref_FieldGroup FieldGroupType = Ref_FieldGroup::Home;
    glm::vec3 CamPosition{0, 0, -100};
    float ZoomFactor = 0;
    RECORD_TYPE(VtFieldGroupCaptureProperty)
};
