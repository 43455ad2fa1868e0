/*
 * Converts colours to and from packed integers, and picks a fixed text colour for each item grade.
 */
#include "core/math/VtUtilColor.h"

#include "generated/enums/Type_ItemGradeType.h"

namespace VtUtil {

Color Int32ToColor(int32_t packed) {
    uint32_t bits = uint32_t(packed);
    // 0xFF102030 gives red 0x10, green 0x20, blue 0x30 and alpha 0xFF.
    return Color32(uint8_t(bits >> 16), uint8_t(bits >> 8), uint8_t(bits), uint8_t(bits >> 24));
}

int32_t ColorToInt32(const Color& color) {
    Color32 bytes = color;
    // The bytes are widened to unsigned first, because an alpha of 128 or more shifted by 24 would
    // not fit a signed int.
    return int32_t(uint32_t(bytes.a) << 24 | uint32_t(bytes.r) << 16 | uint32_t(bytes.g) << 8 | bytes.b);
}

Color GetGradeTextColor(Type_ItemGradeType grade) {
    switch (grade) {
        case Type_ItemGradeType::D:
            return VtColor::IntToColor(176, 255, 176);
        case Type_ItemGradeType::C:
            return VtColor::IntToColor(197, 153, 134);
        case Type_ItemGradeType::B:
            return VtColor::IntToColor(86, 195, 153);
        case Type_ItemGradeType::A:
            return VtColor::IntToColor(243, 113, 88);
        case Type_ItemGradeType::S:
        case Type_ItemGradeType::SS:
            return VtColor::IntToColor(116, 173, 237);
        // Values outside D to SS get opaque black.
        default:
            return VtColor::IntToColor(0, 0, 0);
    }
}

}  // namespace VtUtil
