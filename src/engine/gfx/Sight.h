// Tells whether an object is out of all cameras' sight in this frame, so that its looks needn't be updated.
#pragma once

#include "engine/base/Geometry.h"

class Camera;

class Sight {
public:
    // While a Cover exists, its camera's picture fills the screen, and hides what cameras of smaller depth draw.
    class Cover {
    public:
        explicit Cover(const Camera& camera);
        ~Cover();
        Cover(const Cover&) = delete;

    private:
        const float depth;
    };

    // Whether no camera sees the bounds, which are in world coordinates. The views are widened a little, because the
    // cameras may still move in this frame. If no camera shows the layer, the result is false.
    static bool IsFarFrom(const Bounds& bounds, int layer);
    // A number that increases whenever the view of a camera has changed.
    static uint32_t GetVersion();
};
