// A picture in memory: the red, green, blue and alpha bytes of each pixel, row by row from the top. The colours aren't
// multiplied by alpha.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Picture {
    Picture() = default;
    Picture(int width, int height) : width(width), height(height), pixels(size_t(width) * height * 4) {}

    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &pixels[(size_t(y) * width + x) * 4]; }

    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};

struct Area {
    int x = 0, y = 0, width = 0, height = 0;
};

// The bounds of the pixels that are not fully transparent; empty if there are none.
Area VisibleArea(const Picture& picture);

// Copies an area of a picture into the sheet, and repeats the area's outermost pixels `bleed` times around the copy.
void Place(Picture& sheet, const Picture& picture, Area from, int x, int y, int bleed);

// Gives transparent pixels the colour of their neighbours, so that smooth scaling shows no dark seam.
void SpreadColours(Picture& picture, int steps);

// The picture at half its width and height.
Picture Halved(const Picture& picture);

// Writes a picture as a file, and creates missing folders. Throws std::runtime_error when that fails.
void WritePng(const Picture& picture, const std::string& path);
