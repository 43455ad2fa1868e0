// Draws a dressed figure in a pose. figurebaker uses this for icons, and for previews of drawings and motions.
// objectbaker uses this for pictures of objects that have bones.
#pragma once

#include "figurebaker/Dye.h"

struct Portrait {
    std::vector<const Skin*> skins;  // later ones cover earlier ones
    int view = 0;
    const Motion* motion = nullptr;  // null for the rig at rest
    double seconds = 0;
    std::set<int> without;  // slots that are left out

    // Returns the drawings in painting order, each at its place in the pose. The feet are at the origin.
    Piece Compose(const Figure& figure) const;
};
