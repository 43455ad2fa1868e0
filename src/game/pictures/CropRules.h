// The arithmetic of the crop popup. Sizes are in whole units of the UI.
#pragma once

#include "engine/base/Geometry.h"

namespace CropRules {

// A picture with a side longer than the first value is shrunk to the second before it is shown.
constexpr int MaxPixelSize = 4096, ResizePixelSize = 2048;

// For a picture that is moved under a fixed frame: its first size, which covers the frame, and its largest one.
glm::ivec2 GetStartSize(glm::ivec2 picture, glm::ivec2 frame);
glm::ivec2 GetMaxSize(glm::ivec2 picture);
// The size after a zoom, in the same proportions, or none if it would no longer cover the frame or become too large.
std::optional<glm::ivec2> Zoom(glm::ivec2 size, float xRate, float amount, glm::ivec2 frame, glm::ivec2 maxSize);

// Clamps the centre of one rectangle so that the smaller of the two lies within the larger one.
glm::vec2 KeepWithin(glm::vec2 centre, glm::ivec2 size, glm::vec2 otherCentre, glm::ivec2 otherSize);

}  // namespace CropRules
