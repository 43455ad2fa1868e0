// Points on curves, and ways between two values.
#pragma once

#include <glm/glm.hpp>

namespace VtUtil {

// Curves that start at the first point, end at the last and are drawn towards those between. t isn't limited to 0..1.
glm::vec2 ComputeBezier3(glm::vec2 p1, glm::vec2 p2, glm::vec2 p3, float t);
glm::vec3 ComputeBezier3ToVec3(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, float t);
glm::vec2 ComputeBezier4(glm::vec2 p1, glm::vec2 p2, glm::vec2 p3, glm::vec2 p4, float t);
glm::vec2 ComputeBezier4(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, const glm::vec3& p4, float t);
glm::vec3 ComputeBezier4ToVec3(const glm::vec3& p1, const glm::vec3& p2, const glm::vec3& p3, const glm::vec3& p4,
                               float t);

// A way that begins slowly: it has gone as far as a power of f, which runs from 0 to 1.
float LerpPow(float start, float end, float f, float power);
// The same in space, where f below 0 counts as its power.
glm::vec3 LerpPow(const glm::vec3& start, const glm::vec3& end, float f, float power);

// Axes to take.
enum eAxis : uint32_t { eX = 1, eY = 2, eZ = 4, eXY = 3, eYZ = 6, eXZ = 5, eXYZ = 7 };
// A vector with these axes of another.
glm::vec3 SetVectorByCalType(glm::vec3 vector, const glm::vec3& newVector, uint32_t axes);

}  // namespace VtUtil
