// Owns a mesh that several renderers share, such as all renderers of the same sprite.
#pragma once

#include "engine/gfx/SpriteCollection.h"

class VtKit2dMeshInfo {
public:
    // Makes a record with an empty mesh.
    VtKit2dMeshInfo();
    ~VtKit2dMeshInfo();
    VtKit2dMeshInfo(const VtKit2dMeshInfo&) = delete;

    static std::unique_ptr<VtKit2dMeshInfo> CreateMeshInfo(const SpriteDefinition& sprite);
    // Gives the mesh a sprite's shape and white vertex colours.
    void InitMesh(const SpriteDefinition& sprite);
    void DestroyMesh();
    // Sets a mesh's bounds. The higher the renderer's sorting order, the nearer the bounds are to the camera.
    static void AdjustBounds(Mesh& mesh, Bounds bounds, int order);

    Ref<Mesh> mesh;

    // For diagnostics: the number of records, and how often a record was replaced because its mesh was destroyed.
    static inline int32_t CreateMeshInfoCount = 0, ReCreateCount = 0;
};
