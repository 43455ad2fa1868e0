/*
 * Evaluates Bezier curves and power interpolation. The public curve functions only choose a vector
 * type for the shared templates Quadratic and Cubic.
 */
#include "core/math/VtUtilCurve.h"

namespace VtUtil {

namespace {

template <class V>
V Quadratic(const V& p1, const V& p2, const V& p3, float t) {
    // The three weights add up to 1: at t = 0.5 they are 0.25, 0.5 and 0.25.
    float s = 1 - t;
    return p1 * (s * s) + p2 * (2 * s * t) + p3 * (t * t);
}

template <class V>
V Cubic(const V& p1, const V& p2, const V& p3, const V& p4, float t) {
    float s = 1 - t;
    return p1 * (s * s * s) + p2 * (3 * t * s * s) + p3 * (3 * t * t * s) + p4 * (t * t * t);
}

// Limits f to 0..1. Turns NaN, which std::pow can return, into 0.
float Limit(float f) { return f > 0 ? std::min(f, 1.0f) : 0; }

}  // namespace

glm::vec2 ComputeBezier3(glm::vec2 p1, glm::vec2 p2, glm::vec2 p3, float t) { return Quadratic(p1, p2, p3, t); }
glm::vec3 ComputeBezier3ToVec3(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, float t) {
    return Quadratic(p1, p2, p3, t);
}
glm::vec2 ComputeBezier4(glm::vec2 p1, glm::vec2 p2, glm::vec2 p3, glm::vec2 p4, float t) {
    return Cubic(p1, p2, p3, p4, t);
}
glm::vec2 ComputeBezier4(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, const glm::vec3& p4, float t) {
    // The curve is computed in three dimensions, and the conversion to vec2 then drops z.
    return Cubic(p1, p2, p3, p4, t);
}
glm::vec3 ComputeBezier4ToVec3(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, const glm::vec3& p4,
                               float t) {
    return Cubic(p1, p2, p3, p4, t);
}

float LerpPow(float start, float end, float f, float power) {
    // From 10 to 20 with f = 0.5 and power 2, the result is 12.5. The outer Limit catches an
    // infinite power, such as 0 to the power of -1.
    return start + (end - start) * Limit(std::pow(Limit(f), power));
}
glm::vec3 LerpPow(const glm::vec3& start, const glm::vec3& end, float f, float power) {
    // With f = -2 and power 2, the power is 4, limited to 1, so the result is `end`; the scalar
    // version returns `start`.
    return start + (end - start) * Limit(std::pow(f, power));
}

glm::vec3 SetVectorByCalType(glm::vec3 vector, const glm::vec3& newVector, uint32_t axes) {
    for (int i = 0; i < 3; ++i)
        if (axes & 1u << i) vector[i] = newVector[i];
    return vector;
}

}  // namespace VtUtil
