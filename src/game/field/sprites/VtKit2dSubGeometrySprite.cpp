/*
 * Fills the renderer's own mesh with the sprite's additional triangles, scaled and tinted, and
 * draws them with the sprite's subMaterial.
 */
#include "game/field/sprites/VtKit2dSubGeometrySprite.h"

#include "game/field/sprites/VtKit2dMeshInfo.h"

DESCRIBE_EMPTY(VtKit2dSubGeometrySprite, SpriteRenderer)

void VtKit2dSubGeometrySprite::Rebuild(const SpriteDefinition& sprite) {
    if (!sprite.HasSubGeometry()) return SetMesh(nullptr);
    Mesh& shape = GetOwnMesh();
    shape.Clear();
    for (const glm::vec3& position : sprite.subPositions) shape.vertices.push_back(position * GetSpriteScale());
    shape.colors.assign(shape.vertices.size(), GetVertexColor());
    shape.uvs = sprite.subUvs;
    shape.Triangles() = sprite.subIndices;
    // With a negative scale, the product would be a negative size: 2 * -1 has to become 2.
    const Bounds scaled =
        Bounds::Around(sprite.bounds.Center() * GetSpriteScale(), glm::abs(sprite.bounds.Size() * GetSpriteScale()));
    VtKit2dMeshInfo::AdjustBounds(shape, scaled, GetOrder());
    SetSharedMaterial(sprite.subMaterial);
}

// The material passed in is ignored, so that it can't replace subMaterial.
void VtKit2dSubGeometrySprite::ApplyMaterial(Ref<Material>) {
    SetSharedMaterial(GetSprite() ? GetSprite()->subMaterial : nullptr);
}
