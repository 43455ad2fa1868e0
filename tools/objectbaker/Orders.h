// Matches the rows of the tables with the drawings.
#pragma once

#include "figurebaker/NamedRows.h"
#include "objectbaker/Outline.h"

// One template that is to be made.
struct ObjectOrder {
    const ObjectDrawing* drawing;
    Footprint footprint;
    std::optional<NamedRow> item;  // none for scenery
};

// An icon that a row names. It shows an object, or else a tile.
struct IconWish {
    const ObjectDrawing* drawing = nullptr;
    const SpriteDrawing* tile = nullptr;
    bool isWall = false;
};

struct Orders {
    // Throws a SourceError for a row without its drawing, and for a drawing that nothing asks for.
    Orders(const ObjectDrawings& drawings, const NamedTables& tables);

    std::vector<ObjectOrder> objects;  // in the order of the drawings
    std::map<std::string, IconWish> icons;
};
