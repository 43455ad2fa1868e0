// Tells whether an object is outside the view of every camera in this frame. If it is, its looks needn't be updated.
#pragma once

#include "engine/base/Geometry.h"

class Camera;

class Sight {
public:
    // While a Cover exists, its camera's picture fills the screen, and hides the pictures of cameras with a smaller
    // depth.
    class Cover {
    public:
        explicit Cover(const Camera& camera);
        ~Cover();
        Cover(const Cover&) = delete;

    private:
        const float depth;
    };

    // Whether the bounds, in world space, are out of sight of all cameras that show the layer.
    // Returns false if no camera shows the layer.
    static bool IsFarFrom(const Bounds& bounds, int layer);
    // A number that increases whenever the view of a camera has changed.
    static uint32_t GetVersion();
};
