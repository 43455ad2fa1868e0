// Matches drawings to table rows.
#pragma once

#include "figurebaker/NamedRows.h"
#include "objectbaker/Outline.h"

// One template that is to be made.
struct ObjectOrder {
    const ObjectDrawing* drawing;
    Footprint footprint;
    std::optional<NamedRow> item;  // none for scenery
};

// An icon that a table row asks for. It shows either an object or a tile of a floor or wall.
struct IconWish {
    const ObjectDrawing* drawing = nullptr;
    const SpriteDrawing* tile = nullptr;
    bool isWall = false;
};

struct Orders {
    // Throws a SourceError if a row has no drawing. Every drawing needs a row, too, except scenery.
    Orders(const ObjectDrawings& drawings, const NamedTables& tables);

    std::vector<ObjectOrder> objects;  // in the order of the drawings
    std::map<std::string, IconWish> icons;
};
