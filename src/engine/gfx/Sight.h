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

    // Whether world bounds lie well outside the views of all cameras that show a layer. A camera behind a Cover sees
    // nothing. There is some space around the views, because the cameras may still move before the frame is drawn.
    // False when no camera shows the layer.
    static bool IsFarFrom(const Bounds& bounds, int layer);
    // Changes whenever a camera has changed what it sees.
    static uint32_t GetVersion();
};
