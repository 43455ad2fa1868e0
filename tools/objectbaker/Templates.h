// Writes the template of an object from its row and its drawing.
#pragma once

#include "objectbaker/Orders.h"

// A place in a drawing where a character sits, lies or bathes.
struct Pose {
    Point at;
    std::string animation;
};

// Read positions from a drawing's `marks`. Both throw a SourceError if a position isn't made of numbers.
std::vector<Pose> PosesOf(const ObjectDrawing& drawing);
std::optional<double> TopOf(const ObjectDrawing& drawing);  // the height at which things are stacked

struct ObjectTemplate {
    std::filesystem::path path;  // starts with the name of the template's bundle
    std::string text;
};

// Throws a SourceError when the drawing doesn't suit the item's row.
ObjectTemplate TemplateOf(const ObjectOrder& order);
