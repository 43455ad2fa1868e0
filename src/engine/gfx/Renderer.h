// A renderer makes an object visible. It has a mesh, materials for the mesh's parts, and a place in the order of
// drawing. Sprites, lines, particles and panels of widgets are drawn by renderers.
#pragma once

#include <memory>

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/scene/Component.h"

// The layers from back to front. Their order is set here and nowhere else.
enum class SortingLayer : uint8_t {
    Default,
    Background,
    CarpetShadow,
    Carpet,
    Shadow,
    FieldFlat,
    Field,
    FieldOver,
    Balloon,
    UI
};
ENUM_TYPE(SortingLayer)

// A clip rectangle in world space, with optionally soft edges.
struct ClipRect {
    glm::vec2 center{0};
    glm::vec2 halfSize{1};
    glm::vec2 softness{0};  // 0: a hard edge
    float angle = 0;        // degrees

    // For the shader: _ClipRange is {center, 1 / halfSize}, _ClipArgs {halfSize / softness, sine and cosine of -angle}.
    glm::vec4 Range() const;
    glm::vec4 Args() const;
    bool operator==(const ClipRect&) const = default;
};

class Renderer : public Component {
    CLASS_TYPE(Renderer)

public:
    Renderer();
    ~Renderer() override;

    // Sorting: by layer, then order, then the materials' render queue, then the distance from the camera.
    SortingLayer GetSortingLayer() const { return layer; }
    void SetSortingLayer(SortingLayer wanted) { layer = wanted; }
    const char* GetSortingLayerName() const;
    // Returns false and changes nothing for an unknown name.
    bool SetSortingLayerName(std::string_view name);
    int GetOrder() const { return order; }
    void SetOrder(int wanted) { order = wanted; }
    // If set, overrides the materials' render queues.
    std::optional<int> renderQueue;

    // The mesh to draw; nothing is drawn if it is null.
    Ref<Mesh> GetMesh() const { return mesh; }
    void SetMesh(Ref<Mesh> wanted) { mesh = std::move(wanted); }
    // The mesh's bounds in world space, always up to date.
    Bounds GetBounds();

    // The materials of the mesh's parts. A part without a material isn't drawn.
    const List<Ref<Material>>& GetSharedMaterials() const { return materials; }
    Ref<Material> GetSharedMaterial(int part = 0) const;
    void SetSharedMaterial(Ref<Material> material, int part = 0);
    void SetSharedMaterials(const std::vector<Ref<Material>>& all) { materials = all; }
    // Replaces the part's shared material with a private copy, and returns the copy.
    Ref<Material> GetOwnMaterial(int part = 0);

    // This renderer's overrides of the materials' values.
    const PropertyBlock& GetProperties() const { return properties; }
    void SetProperties(const PropertyBlock& block) { properties = block; }
    void ClearProperties() { properties.Clear(); }

    // Clips the renderer with up to two rectangles, and ignores any others. This works with every shader.
    void SetClips(std::span<const ClipRect> rects);
    std::span<const ClipRect> GetClips() const { return {clips, size_t(clipCount)}; }
    // An alpha mask over the first clip rectangle.
    Ref<Texture> clipTexture;

    // All renderers, unordered.
    static const std::vector<Renderer*>& GetAll();

protected:
    // Updates the mesh before it is drawn or measured. Must be cheap when nothing has changed.
    virtual void UpdateMesh() {}
    // A private mesh, destroyed with the renderer.
    Mesh& GetOwnMesh();

private:
    friend class DrawList;

    Ref<Mesh> mesh, ownMesh;
    List<Ref<Material>> materials;
    std::vector<Ref<Material>> ownMaterials;
    PropertyBlock properties;
    ClipRect clips[2];
    uint8_t clipCount = 0;
    SortingLayer layer = SortingLayer::Default;
    int order = 0;
    int place;  // index in the list of all renderers

    Bounds bounds;  // computed for the mesh and pose that the next three members identify
    int32_t boundsMesh = 0;
    uint32_t boundsMeshVersion = 0, boundsPose = 0;
};
