// Writes the template of an object from its row and its drawing.
#pragma once

#include "objectbaker/Orders.h"

// A place of a drawing where a character sits, lies or bathes.
struct Pose {
    Point at;
    std::string animation;
};

// Read the marks of a drawing. Both throw a SourceError for a mark that is no number.
std::vector<Pose> PosesOf(const ObjectDrawing& drawing);
std::optional<double> TopOf(const ObjectDrawing& drawing);  // the height at which things are stacked

struct ObjectTemplate {
    std::filesystem::path path;  // begins with its bundle
    std::string text;
};

// Throws a SourceError when the drawing doesn't suit its row.
ObjectTemplate TemplateOf(const ObjectOrder& order);
