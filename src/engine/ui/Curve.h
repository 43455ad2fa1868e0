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

    // In the order of their times. Before the first and after the last the curve stays level.
    List<CurveKey> keys;

    bool IsEmpty() const { return keys.empty(); }
    float At(float time) const;
};
