/*
 * Builds a mesh from a sprite's arrays and destroys it together with its record, while counting
 * the records that exist.
 */
#include "game/field/sprites/VtKit2dMeshInfo.h"

#include "core/scene/VtUtilObject.h"

VtKit2dMeshInfo::VtKit2dMeshInfo() : mesh(Mesh::Make()) { ++CreateMeshInfoCount; }

VtKit2dMeshInfo::~VtKit2dMeshInfo() {
    DestroyMesh();
    --CreateMeshInfoCount;
}

std::unique_ptr<VtKit2dMeshInfo> VtKit2dMeshInfo::CreateMeshInfo(const SpriteDefinition& sprite) {
    auto record = std::make_unique<VtKit2dMeshInfo>();
    record->InitMesh(sprite);
    return record;
}

void VtKit2dMeshInfo::InitMesh(const SpriteDefinition& sprite) {
    // DestroyMesh may have been called since the constructor made the mesh.
    if (!mesh) mesh = Mesh::Make();
    mesh->Clear();
    mesh->vertices = sprite.positions;
    mesh->colors.assign(sprite.positions.size(), Color32(255, 255, 255));
    mesh->normals = sprite.normals;
    mesh->tangents = sprite.tangents;
    mesh->uvs = sprite.uvs;
    mesh->Triangles() = sprite.indices;
    mesh->MarkChanged();
}

void VtKit2dMeshInfo::DestroyMesh() { VtUtil::DestroyMesh(mesh); }

void VtKit2dMeshInfo::AdjustBounds(Mesh& mesh, Bounds bounds, int order) {
    // Order 10 puts the centre at z = -0.05. The centre's own z is dropped, but the size is kept.
    constexpr float depthOfOrder = 0.005f;
    mesh.SetBounds(Bounds::Around({glm::vec2(bounds.Center()), -float(order) * depthOfOrder}, bounds.Size()));
}
