// A mask that tells which squares of an object's picture aren't transparent. Taps need the mask, because the object's
// collider is convex and also covers gaps in the picture. The object baker writes the mask.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Type.h"

struct VtPictureCover {
    glm::vec2 Corner{0};  // the upper left corner of the mask, in the collider's space
    float Square = 0;     // the side length of the mask's squares
    int32_t Columns = 0;  // 0 if the cover is unknown
    std::string Rows;     // row by row; each hexadecimal digit stands for four squares of a row
    RECORD_TYPE(VtPictureCover)

    bool Shows(glm::vec2 point) const;
};
