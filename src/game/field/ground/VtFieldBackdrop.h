// The background pictures of a field. Each of the two components draws many sprites as one mesh, so that a landscape
// needs only a few renderers. All these sprites must be on the atlas page of the component's own sprite.
#pragma once

#include "engine/gfx/SpriteRenderer.h"

// Draws one kind of ground, such as sand or water, as squares on the field's tilted plane. The lower corner of the
// first square is at the node's position.
class VtGroundLayer final : public SpriteRenderer {
    CLASS_TYPE(VtGroundLayer)

public:
    std::string Prefix;  // how the sprites' names begin; a letter from `Rows` completes each name
    List<Text> Rows;     // a row for each y, a letter for each x; "." where there is nothing

protected:
    void Rebuild(const SpriteDefinition& sprite) override;
};

// Upright sprites, such as the trees of a wood or the trim of a wall, drawn in the order of `Pieces`.
class VtSpriteGroup final : public SpriteRenderer {
    CLASS_TYPE(VtSpriteGroup)

public:
    // A line for each sprite: "SPRITE X Y SCALE-X SCALE-Y". An optional number at the end is the count of copies, which
    // stand side by side along the grid's slope.
    List<Text> Pieces;

protected:
    void Rebuild(const SpriteDefinition& sprite) override;
};
