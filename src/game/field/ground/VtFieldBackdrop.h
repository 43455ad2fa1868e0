// The parts of a field that are only pictures. Each of the two components draws many sprites of one atlas page as one
// mesh, so that a landscape needs only a few renderers. The component's own sprite only tells which page that is.
#pragma once

#include "engine/gfx/SpriteRenderer.h"

// One kind of ground, such as sand or water, as squares on the tilted plane. The lower corner of the first square is
// at the node's position.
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
