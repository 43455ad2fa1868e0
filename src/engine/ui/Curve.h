// A curve through keys, each with a slope on either side.
#pragma once

#include "engine/base/Type.h"

struct CurveKey {
    float time = 0;
    float value = 0;
    float inTangent = 0;
    float outTangent = 0;
    RECORD_TYPE(CurveKey)
};

class Curve {
    RECORD_TYPE(Curve)
    static Curve Linear() { return {{{0, 0, 0, 1}, {1, 1, 1, 0}}}; }

    // Sorted by time. The curve is constant before the first key and after the last.
    List<CurveKey> keys;

    bool IsEmpty() const { return keys.empty(); }
    float At(float time) const;
};
