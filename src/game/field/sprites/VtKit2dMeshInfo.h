// Owns a mesh that several sprites show: that of one sprite of a collection, or of all field sprites of one footprint.
#pragma once

#include "engine/gfx/SpriteCollection.h"

class VtKit2dMeshInfo {
public:
    // Makes a record with an empty mesh.
    VtKit2dMeshInfo();
    ~VtKit2dMeshInfo();
    VtKit2dMeshInfo(const VtKit2dMeshInfo&) = delete;

    static std::unique_ptr<VtKit2dMeshInfo> CreateMeshInfo(const SpriteDefinition& sprite);
    // Gives the mesh a sprite's shape, in white.
    void InitMesh(const SpriteDefinition& sprite);
    void DestroyMesh();
    // Gives a mesh bounds that lie the nearer to the camera, the higher its renderer's order is.
    static void AdjustBounds(Mesh& mesh, Bounds bounds, int order);

    Ref<Mesh> mesh;

    // For diagnostics: the records that exist, and how often one was made again because its mesh was gone.
    static inline int32_t CreateMeshInfoCount = 0, ReCreateCount = 0;
};
