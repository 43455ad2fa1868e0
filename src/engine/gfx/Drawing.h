// The last step of a frame: every camera's view becomes a list of draw calls, and the graphics device, if there is
// one, draws it. The list is plain data. Neighbours that look alike share a call, and what didn't change since the last
// frame is neither computed nor uploaded again.
#pragma once

#include "engine/gfx/Camera.h"

struct DrawVertex {
    glm::vec3 position;  // in the world
    glm::vec2 uv;
    Color32 color;
};

// The triangles of one draw call, of as many renderers as it takes.
struct DrawGeometry {
    std::vector<DrawVertex> vertices;
    std::vector<uint32_t> indices;
    int place = 0;         // in the pool; the device keeps its copy by this
    uint32_t version = 0;  // rises when it is filled anew

    // What it was made of.
    struct Source {
        int32_t mesh, node, part;
        uint32_t meshVersion, pose;
        Color tint;
        glm::vec2 mirror;  // factor, and the x around which it turns
        bool operator==(const Source&) const = default;
    };
    std::vector<Source> sources;
    uint64_t key = 0;
    int64_t usedAt = 0;
};

struct DrawCall {
    // Pointers are valid until the next list is built.
    const DrawGeometry* geometry = nullptr;
    Texture* mainTexture = nullptr;  // null: white
    Texture* maskTexture = nullptr;
    Texture* clipTexture = nullptr;  // over the first clip
    BlendMode blend = BlendMode::Blend;
    bool gray = false, shine = false;
    int clipCount = 0;
    glm::vec4 clips[4]{};  // range and arguments of each

    bool LooksLike(const DrawCall& other) const;
};

class DrawList {
public:
    // Culls, sorts and joins what the camera sees.
    void Build(const Camera& camera);
    const std::vector<DrawCall>& GetCalls() const { return calls; }

private:
    struct Item {
        uint64_t rank;  // layer and order
        int queue;
        float distance;
        int32_t renderer;  // by age, so that equals keep their places
        int part;
        Renderer* from;
        const Mesh* mesh;
        const Material* material;
    };
    void Gather(const Camera& camera);
    static bool Resolve(const Item& item, DrawCall& look);
    static DrawGeometry::Source Describe(const Item& item);
    void FinishCall();

    std::vector<Item> items;
    std::vector<DrawCall> calls;
    std::vector<DrawGeometry::Source> sources;  // of the call that is being put together
    size_t firstItem = 0;
};

namespace Drawing {

// Makes drawing a part of every frame. More calls change nothing.
void Install();
// Draws the views of all cameras, in their order. Install has it called.
void Frame();
// For runs without a screen: frames draw nothing, and the picture is only drawn when somebody reads it.
void SetOnDemand(bool isOnDemand);

// See Camera::Render.
Ref<Texture> Render(Camera& camera, glm::ivec2 size, const Rect& part);
// A part of the finished picture, 24 bits deep, between the end of a frame's drawing and the window's Present. Black
// without a graphics device.
Ref<Texture> ReadScreen(const Rect& pixels);
// The whole of it as a PNG file. False when that can't be written.
bool SaveScreen(const std::string& path);

// What the last frame took.
struct Figures {
    int drawCalls = 0;
    int filledVertices = 0;  // computed anew, because something changed
};
const Figures& GetFigures();

}  // namespace Drawing
