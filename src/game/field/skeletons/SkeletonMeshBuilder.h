// Writes a posed skeleton into a mesh for SkeletonRenderer. Texture coordinates, triangles and materials are laid out
// only when a slot shows something else or the draw order changes, and colours only when they change. So a usual frame
// writes nothing but positions, and allocates nothing.
#pragma once

#include "engine/gfx/Mesh.h"
#include "engine/skeleton/Skeleton.h"

class SkeletonRenderer;

class SkeletonMeshBuilder {
public:
    explicit SkeletonMeshBuilder(SkeletonRenderer& renderer) : renderer(renderer) {}

    // Makes the next build start from scratch.
    void Invalidate() { isLaidOut = false; }
    // Whether the last build is still valid, provided that the pose hasn't changed.
    bool IsUpToDate(int clipCount) const {
        return isLaidOut && clipCount == lastClipCount &&
               std::ranges::all_of(pageMaterials, [](const Ref<Material>& material) { return bool(material); });
    }
    // Fills the mesh, and gives the renderer each submesh's material, made for `clipCount` clipping rectangles.
    void Build(const VtSkel::Skeleton& skeleton, Mesh& mesh, int clipCount);

    // After a build: whether a slot was left out because its material is missing. The second also counts hidden slots.
    bool IsMaterialMissing() const { return isMaterialMissing; }
    bool IsAnyMaterialMissing() const { return isAnyMaterialMissing; }

private:
    // One place in the draw order.
    struct DrawnSlot {
        const VtSkel::Slot* slot;
        const VtSkel::Attachment* attachment;
        Color color;               // the slot's colour at the last WriteColors
        uint32_t firstVertex = 0;  // where the vertices of the base sprite begin; those of its layers follow
        uint32_t vertexCount = 0;  // of the base sprite; each layer has as many
        uint32_t copies = 0;       // the base sprite and its layers; 0 when the slot is not drawn
    };

    void LayOut(const VtSkel::Skeleton& skeleton, Mesh& mesh, int clipCount);
    Ref<Material> FindMaterial(const VtSkel::Slot& slot, int clipCount);
    void AddVertices(const DrawnSlot& drawn, int drawPosition, Mesh& mesh) const;
    void WriteColors(DrawnSlot& drawn, Mesh& mesh) const;
    // Writes the vertices' positions. False, with the mesh half written, if the slots have changed since LayOut.
    bool WritePositions(const VtSkel::Skeleton& skeleton, Mesh& mesh);

    SkeletonRenderer& renderer;
    std::vector<DrawnSlot> drawnSlots;
    std::vector<Ref<Material>> pageMaterials;
    Color lastSkeletonColor{1};
    int lastClipCount = 0;
    bool isLaidOut = false;
    bool isMaterialMissing = false, isAnyMaterialMissing = false;
};
