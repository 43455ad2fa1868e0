// Turns drawings into pixels.
#pragma once

#include <functional>

#include "Drawing.h"
#include "Picture.h"

// Throws std::runtime_error with the sprite's name when its drawing is no valid SVG.
Picture Paint(const SpriteDrawing& sprite);

// Draws sprites side by side on a background of the colour `ground` (0xRRGGBB), and writes each sprite's name below it.
Picture PaintContactSheet(const std::vector<SpriteDrawing>& sprites, int ground);

// Runs a job for every index, in parallel. When all jobs have ended, throws the first exception, if there was one.
void ForAll(size_t count, const std::function<void(size_t)>& job);
