// Draws a dressed figure in a pose, without the game: for icons, and for whoever works on the drawings and motions.
#pragma once

#include "figurebaker/Dye.h"

struct Portrait {
    std::vector<const Skin*> skins;  // later ones cover earlier ones
    int view = 0;
    const Motion* motion = nullptr;  // null for the rig at rest
    double seconds = 0;
    std::set<int> without;  // slots that are left out

    // The drawings in their order and places, with the feet at the origin.
    Piece Compose(const Figure& figure) const;
};
