// Makes colours from channels between 0 and 255, and from integers that contain all channels.
#pragma once

#include "engine/base/Geometry.h"

enum class Type_ItemGradeType : int32_t;

struct VtColor {
    // An opaque colour.
    static Color IntToColor(int r, int g, int b) { return Color(r, g, b, 255) / 255.0f; }
};

namespace VtUtil {

inline Color CreateColor(float red, float green, float blue) { return Color(red / 255, green / 255, blue / 255, 1); }
// Convert between a colour and an integer that contains alpha, red, green and blue, from the highest byte to the
// lowest.
Color Int32ToColor(int32_t packed);
int32_t ColorToInt32(const Color& color);
// The text colour of an item grade.
Color GetGradeTextColor(Type_ItemGradeType grade);

}  // namespace VtUtil
