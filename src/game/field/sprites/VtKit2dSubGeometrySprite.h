// Draws only a sprite's sub-geometry: additional triangles, which have a material of their own.
#pragma once

#include "engine/gfx/SpriteRenderer.h"

class VtKit2dSubGeometrySprite final : public SpriteRenderer {
    CLASS_TYPE(VtKit2dSubGeometrySprite)

public:
    bool IsHaveSubGeometry() const { return GetSprite() && GetSprite()->HasSubGeometry(); }
    int GetNumSubVertices() const { return GetSprite() ? int(GetSprite()->subPositions.size()) : 0; }
    int GetNumSubIndices() const { return GetSprite() ? int(GetSprite()->subIndices.size()) : 0; }

protected:
    void Rebuild(const SpriteDefinition& sprite) override;
    void ApplyMaterial(Ref<Material> material) override;
};
