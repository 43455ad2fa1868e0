// Bezier curves and interpolation.
#pragma once

#include <glm/glm.hpp>

namespace VtUtil {

// Bezier curves from the first point to the last; the others are control points. t is not clamped to 0..1.
glm::vec2 ComputeBezier3(glm::vec2 p1, glm::vec2 p2, glm::vec2 p3, float t);
glm::vec3 ComputeBezier3ToVec3(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, float t);
glm::vec2 ComputeBezier4(glm::vec2 p1, glm::vec2 p2, glm::vec2 p3, glm::vec2 p4, float t);
glm::vec2 ComputeBezier4(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, const glm::vec3& p4, float t);
glm::vec3 ComputeBezier4ToVec3(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, const glm::vec3& p4,
                               float t);

// Ease-in interpolation by a power of f, which runs from 0 to 1.
float LerpPow(float start, float end, float f, float power);
// LerpPow for vectors. Unlike the scalar version, it does not clamp f before taking the power.
glm::vec3 LerpPow(const glm::vec3& start, const glm::vec3& end, float f, float power);

// Axis flags.
enum eAxis : uint32_t { eX = 1, eY = 2, eZ = 4, eXY = 3, eYZ = 6, eXZ = 5, eXYZ = 7 };
// Returns `vector` with the given axes taken from `newVector`.
glm::vec3 SetVectorByCalType(glm::vec3 vector, const glm::vec3& newVector, uint32_t axes);

}  // namespace VtUtil
