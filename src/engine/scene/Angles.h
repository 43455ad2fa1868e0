// Euler angles in degrees, applied in the order z, x, y.
#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Angles {

glm::quat ToTurn(const glm::vec3& degrees);
// The angles of a rotation, each from 0 to 360.
glm::vec3 Of(const glm::quat& turn);

}  // namespace Angles
