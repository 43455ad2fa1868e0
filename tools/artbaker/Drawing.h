// Reads the sources of the game's art: the palette, and sheets of sprites drawn in SVG with a few words of our
// own (see content/art/README.md), and writes each sprite out as plain SVG.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

struct SpriteDrawing {
    std::string name;
    int width = 0, height = 0;
    std::array<int, 4> border{};  // left, right, top, bottom of a sliced sprite
    double pivotX = 0, pivotY = 0;
    bool isTrimmed = true;
    std::string svg;
};

struct SheetDrawing {
    bool isPicture = false;  // one large picture
    double unit = 1;         // pixels for one unit of the game's world
    std::vector<SpriteDrawing> sprites;
};

// Reads a sheet: all XML files of a folder, with the palette and the shared parts that lie beside the folder
// ("palette.txt", "parts.xml"). Throws std::runtime_error that names the file and what is wrong in it.
SheetDrawing ReadSheet(const std::string& folder);
