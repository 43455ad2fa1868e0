// The arithmetic of the popup in which the player crops a picture. Sizes are in whole units of the UI.
#pragma once

#include "engine/base/Geometry.h"

namespace CropRules {

// If a side of a picture is longer than MaxPixelSize, the popup shrinks the picture to ResizePixelSize. These values
// also limit the sizes that GetMaxSize and GetStartSize return.
constexpr int MaxPixelSize = 4096, ResizePixelSize = 2048;

// The initial size and the largest size of a picture that the player moves and zooms under a fixed frame.
glm::ivec2 GetStartSize(glm::ivec2 picture, glm::ivec2 frame);
glm::ivec2 GetMaxSize(glm::ivec2 picture);
// Returns the picture's size after a zoom, or nullopt if the picture would be too large or too small for the frame.
std::optional<glm::ivec2> Zoom(glm::ivec2 size, float xRate, float amount, glm::ivec2 frame, glm::ivec2 maxSize);

// Moves the first rectangle so that it stays inside the other one. If the first rectangle is larger, it must cover the
// other one instead. Returns the first rectangle's new centre.
glm::vec2 KeepWithin(glm::vec2 centre, glm::ivec2 size, glm::vec2 otherCentre, glm::ivec2 otherSize);

}  // namespace CropRules
