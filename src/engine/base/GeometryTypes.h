// Include this file to list vectors, rotations, rectangles and colours as members in DESCRIBE (Type.h).
#pragma once

#include <glm/gtc/quaternion.hpp>

#include "engine/base/Geometry.h"
#include "engine/base/Type.h"

#define VT_GEOMETRY(CPP, NAME)                                      \
    template <>                                                     \
    struct describe::Builtin<CPP> {                                 \
        static constexpr Type type = Plain<CPP>(NAME, Kind::Other); \
    };
VT_GEOMETRY(glm::vec2, "vec2")
VT_GEOMETRY(glm::vec3, "vec3")
VT_GEOMETRY(glm::vec4, "vec4")
VT_GEOMETRY(glm::quat, "quat")
VT_GEOMETRY(Rect, "Rect")
VT_GEOMETRY(Color32, "Color32")
#undef VT_GEOMETRY
