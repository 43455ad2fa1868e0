// Reads the sources of the game's art: the palette, and sheets of sprites drawn in SVG with a few words of our
// own (see content/art/README.md), and writes each sprite out as plain SVG.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "Picture.h"

struct SpriteDrawing {
    std::string name;
    int width = 0, height = 0;
    std::array<int, 4> border{};  // left, right, top, bottom of a sliced sprite
    double pivotX = 0, pivotY = 0;
    bool isTrimmed = true;
    bool mayBeEmpty = false;
    std::string page;  // in a collection: the sprites that are packed together
    std::string svg;
    Picture picture;  // instead of the SVG, from a baker that paints by itself
};

struct SheetDrawing {
    std::string name;
    double unit = 1;  // pixels for one unit of the game's world
    std::vector<SpriteDrawing> sprites;
    std::vector<std::string> sources;  // the files that were read

    // What the sheet becomes.
    bool isPicture = false;  // one large texture
    std::string atlas;       // an atlas of the interface, by bundle and path
    std::string collection;  // a sprite collection in this bundle...
    std::string pages;       // ...with all its pages in this bundle, instead of one bundle for each
};

// Reads a sheet: all XML files of a folder, with the palette and the shared parts of the art folder ("palette.txt",
// "parts.xml"), which is the one above unless it is given. Throws std::runtime_error that names the file and what is
// wrong in it.
SheetDrawing ReadSheet(const std::string& folder, const std::string& artFolder = {});

// Whether a sheet says what it becomes. Others only lend their drawings.
bool HasDestination(const std::string& folder);
