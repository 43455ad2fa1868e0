// At the end of each frame, draws what the cameras see. Each camera's view becomes a list of draw calls for the
// graphics device. Adjacent renderers with the same state share a draw call. Unchanged geometry is not rebuilt or
// uploaded again.
#pragma once

#include "engine/gfx/Camera.h"

struct DrawVertex {
    glm::vec3 position;  // in the world
    glm::vec2 uv;
    Color32 color;
};

// The batched triangles of one draw call.
struct DrawGeometry {
    std::vector<DrawVertex> vertices;
    std::vector<uint32_t> indices;
    int place = 0;         // index in GeometryPool::all and in Painter::Device::triangles
    uint32_t version = 0;  // increases each time the triangles are replaced

    // A mesh that the geometry was built from.
    struct Source {
        int32_t mesh, node, part;
        uint32_t meshVersion, pose;
        Color tint;
        glm::vec2 mirror;  // {-1, 5} flips the mesh left to right around x = 5 in the world
        bool operator==(const Source&) const = default;
    };
    std::vector<Source> sources;
    uint64_t key = 0;    // a hash of `sources`
    int64_t usedAt = 0;  // the last frame in which this geometry was drawn
};

struct DrawCall {
    // The pointers are valid until the next DrawList::Build.
    const DrawGeometry* geometry = nullptr;
    Texture* mainTexture = nullptr;  // null for plain white
    Texture* maskTexture = nullptr;
    Texture* clipTexture = nullptr;  // an alpha mask over the first clip rectangle
    BlendMode blend = BlendMode::Blend;
    bool gray = false, shine = false;
    int clipCount = 0;
    glm::vec4 clips[4]{};  // two for each clip rectangle: ClipRect::Range and ClipRect::Args

    bool LooksLike(const DrawCall& other) const;
};

class DrawList {
public:
    // Collects what the camera sees, sorts it, and batches it into draw calls.
    void Build(const Camera& camera);
    const std::vector<DrawCall>& GetCalls() const { return calls; }

private:
    struct Item {
        uint64_t rank;  // layer and order
        int queue;
        float distance;
        int32_t renderer;  // creation order, to keep the sort stable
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
    std::vector<DrawGeometry::Source> sources;  // the sources of the draw call that is being built
    size_t firstItem = 0;                       // the index of the first item in the draw call that is being built
};

namespace Drawing {

// Makes the engine draw each frame. A second call does nothing.
void Install();
// Draws all cameras in order. Called each frame after Install.
void Frame();
// If isOnDemand is true, Frame doesn't draw the cameras. Instead, ReadScreen and SaveScreen draw them.
void SetOnDemand(bool isOnDemand);

// See Camera::Render.
Ref<Texture> Render(Camera& camera, glm::ivec2 size, const Rect& part);
// Reads a part of the screen as 24-bit RGB. Call it after a frame is drawn and before the window's Present. Without a
// graphics device, the result is black.
Ref<Texture> ReadScreen(const Rect& pixels);
// Saves the whole screen as a PNG file. False if it can't be written.
bool SaveScreen(const std::string& path);

// Statistics of the last frame.
struct Figures {
    int drawCalls = 0;
    int filledVertices = 0;  // how many vertices were rebuilt, because something in their draw calls had changed
};
const Figures& GetFigures();

}  // namespace Drawing
