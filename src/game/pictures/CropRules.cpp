/*
 * Computes the sizes and positions for cropping a picture: a starting size, the largest size, zoom
 * steps and the limits of movement. Sizes are whole pixels, and the sides are scaled together by
 * the width-to-height rate.
 */
#include "game/pictures/CropRules.h"

namespace {

// The height must not be 0.
float RateOf(glm::ivec2 picture) { return float(picture.x) / float(picture.y); }

// Enlarges a picture until it covers the frame. Otherwise a long, narrow picture would leave a part of the frame empty.
glm::ivec2 Cover(glm::ivec2 size, glm::ivec2 frame) {
    // The larger factor wins, so both sides reach the frame. A size of 100x50 in a 200x200 frame
    // gives factors 2 and 4, and becomes 400x200.
    const float factor = std::max(float(frame.x) / float(size.x), float(frame.y) / float(size.y));
    return factor <= 1 ? size : glm::max(glm::ivec2(glm::ceil(glm::vec2(size) * factor)), frame);
}

}  // namespace

glm::ivec2 CropRules::GetStartSize(glm::ivec2 picture, glm::ivec2 frame) {
    const float xRate = RateOf(picture);
    glm::ivec2 size = picture;
    if (const int lacking = frame.x - picture.x; lacking > 0) size += glm::ivec2(lacking, int(float(lacking) / xRate));
    // Measured from the original picture, so both enlargements can add up. For 100x50 in a 200x200
    // frame, the width step gives 200x100 and this one 500x250.
    if (const int lacking = frame.y - picture.y; lacking > 0) size += glm::ivec2(int(xRate * float(lacking)), lacking);
    if (const int excess = size.x - ResizePixelSize; excess > 0) size -= glm::ivec2(excess, int(float(excess) / xRate));
    if (const int excess = size.y - ResizePixelSize; excess > 0) size -= glm::ivec2(int(xRate * float(excess)), excess);
    // Cover divides by both sides, so each must be at least 1. It runs last, so covering the frame
    // takes priority over ResizePixelSize.
    return Cover(glm::max(size, glm::ivec2(1)), frame);
}

glm::ivec2 CropRules::GetMaxSize(glm::ivec2 picture) {
    const float xRate = RateOf(picture);
    // Only the longer side is raised to the limit, and a square counts as wide. A picture already
    // at the limit is returned unchanged.
    const glm::ivec2 missing = MaxPixelSize - picture;
    if (picture.x < picture.y && missing.y > 0) return {picture.x + int(xRate * float(missing.y)), MaxPixelSize};
    if (picture.x >= picture.y && missing.x > 0) return {MaxPixelSize, picture.y + int(float(missing.x) / xRate)};
    return picture;
}

std::optional<glm::ivec2> CropRules::Zoom(glm::ivec2 size, float xRate, float amount, glm::ivec2 frame,
                                          glm::ivec2 maxSize) {
    // The width is derived from the new height, so repeated zooming doesn't distort the picture.
    // Height 300, amount 20.4 and rate 1.5 give 480x320.
    const int height = size.y + int(std::lround(amount));
    const glm::ivec2 wanted(std::lround(xRate * float(height)), height);
    // A size equal to the frame is refused, but one equal to the maximum is allowed.
    const bool isAllowed = glm::all(glm::greaterThan(wanted, frame)) && glm::all(glm::lessThanEqual(wanted, maxSize));
    return isAllowed ? std::optional(wanted) : std::nullopt;
}

glm::vec2 CropRules::KeepWithin(glm::vec2 centre, glm::ivec2 size, glm::vec2 otherCentre, glm::ivec2 otherSize) {
    const glm::vec2 around(glm::ivec2{otherCentre});
    // The absolute value lets either rectangle be the larger one. Sizes 300 and 100 let the centre
    // move 100 pixels each way.
    const glm::vec2 range(glm::abs(size / 2 - otherSize / 2));
    return glm::clamp(centre, around - range, around + range);
}
