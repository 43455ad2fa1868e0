// A value that changes during a motion. A line of motions.txt gives it as a number, keys, or a wave.
#pragma once

#include <functional>

#include "figurebaker/Lines.h"

using Curve = std::function<double(double seconds)>;

struct Timing {
    double duration = 1;
    bool isLoop = false;
};

// Reads the words of a line from `first` on. Throws a SourceError if they are invalid.
Curve ReadCurve(const SourceLine& line, size_t first, Timing timing);
