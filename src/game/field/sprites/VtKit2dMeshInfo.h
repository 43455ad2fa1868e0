// Owns a mesh that several objects share, since they show the same sprite or are field sprites with the same footprint.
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
    // Sets a mesh's bounds. A higher order of the renderer puts the bounds nearer to the camera.
    static void AdjustBounds(Mesh& mesh, Bounds bounds, int order);

    Ref<Mesh> mesh;

    // For diagnostics: how many records exist, and how often one was made again because its mesh was gone.
    static inline int32_t CreateMeshInfoCount = 0, ReCreateCount = 0;
};
