// Writes a posed skeleton into a mesh for SkeletonRenderer. In most frames, only the vertices' positions are written.
// Colours are written when they change. Texture coordinates, triangles and materials are written when a slot shows
// something else or the draw order changes.
#pragma once

#include "engine/gfx/Mesh.h"
#include "engine/skeleton/Skeleton.h"

class SkeletonRenderer;

class SkeletonMeshBuilder {
public:
    explicit SkeletonMeshBuilder(SkeletonRenderer& renderer) : renderer(renderer) {}

    // Makes the next build start from scratch.
    void Invalidate() { isLaidOut = false; }
    // Whether the mesh from the last build can still be used. The function doesn't check whether the pose has changed.
    bool IsUpToDate(int clipCount) const {
        return isLaidOut && clipCount == lastClipCount &&
               std::ranges::all_of(pageMaterials, [](const Ref<Material>& material) { return bool(material); });
    }
    // Fills the mesh, and sets the renderer's materials. `clipCount` is the number of clipping rectangles.
    void Build(const VtSkel::Skeleton& skeleton, Mesh& mesh, int clipCount);

    // Whether a slot's material was missing in the last build. IsAnyMaterialMissing also checks hidden slots.
    bool IsMaterialMissing() const { return isMaterialMissing; }
    bool IsAnyMaterialMissing() const { return isAnyMaterialMissing; }

private:
    // One place in the draw order.
    struct DrawnSlot {
        const VtSkel::Slot* slot;
        const VtSkel::Attachment* attachment;
        Color color;               // the slot's colour at the last WriteColors
        uint32_t firstVertex = 0;  // the base sprite's first vertex; the vertices of its layers follow
        uint32_t vertexCount = 0;  // the same for the base sprite and for each layer
        uint32_t copies = 0;       // 1 plus the number of layers; 0 if the slot isn't drawn
    };

    void LayOut(const VtSkel::Skeleton& skeleton, Mesh& mesh, int clipCount);
    Ref<Material> FindMaterial(const VtSkel::Slot& slot, int clipCount);
    void AddVertices(const DrawnSlot& drawn, int drawPosition, Mesh& mesh) const;
    void WriteColors(DrawnSlot& drawn, Mesh& mesh) const;
    // Writes the vertices' positions. Returns false if a slot has changed, so that LayOut is needed again.
    bool WritePositions(const VtSkel::Skeleton& skeleton, Mesh& mesh);

    SkeletonRenderer& renderer;
    std::vector<DrawnSlot> drawnSlots;
    std::vector<Ref<Material>> pageMaterials;
    Color lastSkeletonColor{1};
    int lastClipCount = 0;
    bool isLaidOut = false;
    bool isMaterialMissing = false, isAnyMaterialMissing = false;
};
