// The graphics device: executes draw calls with OpenGL ES 3 and keeps copies of the textures and triangles they need.
// Belongs to the window; there is none without one, and drawing is then only data.
#pragma once

#include "engine/gfx/Drawing.h"

class Painter {
public:
    // Needs the window's context to be current. Without a window that shows it, the screen is a picture in memory.
    explicit Painter(bool offscreen);
    ~Painter();
    // Null without a window.
    static Painter* Get();

    // What comes next goes to the screen, or to a picture of its own until the end.
    void BeginScreen();
    void BeginPicture(glm::ivec2 size);
    void EndPicture();
    void Draw(const Camera& camera, glm::ivec2 targetSize, const std::vector<DrawCall>& calls);
    // Pixels of what was drawn on last.
    Ref<Texture> Read(glm::ivec2 corner, glm::ivec2 size, PixelFormat format);

private:
    struct Device;
    std::unique_ptr<Device> device;
};
