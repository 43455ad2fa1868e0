// The graphics device: executes draw calls with OpenGL ES 3 and keeps copies of the textures and triangles they need.
// The window owns its painter. Without a window, frames only prepare draw calls, and nothing is drawn.
#pragma once

#include "engine/gfx/Drawing.h"

class Painter {
public:
    // The window's GL context must be current. An offscreen painter draws the screen into memory.
    explicit Painter(bool offscreen);
    ~Painter();
    // The window's painter; null without a window.
    static Painter* Get();

    // Selects the render target: the screen or an offscreen picture.
    void BeginScreen();
    void BeginPicture(glm::ivec2 size);
    void EndPicture();
    void Draw(const Camera& camera, glm::ivec2 targetSize, const std::vector<DrawCall>& calls);
    // Reads pixels from the current render target.
    Ref<Texture> Read(glm::ivec2 corner, glm::ivec2 size, PixelFormat format);

private:
    struct Device;
    std::unique_ptr<Device> device;
};
