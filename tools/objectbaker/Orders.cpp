/*
 * Turns table rows and drawings into one order for each drawing, plus the icons that the rows ask
 * for. ItemData is read before FarmData, and the first row that uses a drawing supplies its item,
 * while later ones are only compared with it. A last pass over the drawings fills `objects`, and
 * there a drawing without a row must be scenery. The results point into the ObjectDrawings, which
 * must therefore outlive them and stay unchanged.
 */
#include "objectbaker/Orders.h"

namespace {

const std::string ICON_PREFIX = "object_";

Footprint FootprintOf(const NamedRow& item) {
    for (const char* column : {"PlaceWidth", "PlaceHeight"})
        if (item.Number(column) < 1) item.Fail(column, "an object stands on at least one tile");
    return {int(item.Number("PlaceWidth")), int(item.Number("PlaceHeight")),
            item.Is("PlaceLocate", "Type_ItemPlaceLocateType", "WALLTYPE")};
}

// Reads the footprint of a piece of scenery from its drawing, because scenery has no row in a table.
Footprint FootprintOf(const ObjectDrawing& drawing) {
    // isOnWall keeps its default, so scenery counts as standing on the floor. A drawing that
    // merely lacks its row gets here too, and fails unless "tiles" starts with two numbers.
    Footprint footprint;
    if (!(std::istringstream(drawing.marks["tiles"]) >> footprint.width >> footprint.height))
        drawing.Fail("no row has this ResId, and it is no scenery with tiles=\"WIDTH HEIGHT\"");
    return footprint;
}

const SpriteDrawing& TileOf(const NamedRow& item, const SheetDrawing& ground) {
    const auto tile = std::ranges::find(ground.sprites, item.Text("ResId"), &SpriteDrawing::name);
    if (tile == ground.sprites.end()) item.Fail("ResId", "art/ground has no sprite '" + item.Text("ResId") + "'");
    // DrawIcon scales a tile by its width alone, so another shape wouldn't fit the icon's square.
    if (tile->isTrimmed || tile->width != tile->height) item.Fail("ResId", "a floor or wall is a whole square");
    return *tile;
}

}  // namespace

Orders::Orders(const ObjectDrawings& drawings, const NamedTables& tables) {
    std::map<const ObjectDrawing*, NamedRow> items;
    const auto wishIcon = [&](const NamedRow& row, const IconWish& wish) {
        if (!row.Text("IconId").starts_with(ICON_PREFIX)) return;
        if (row.Text("IconId") != ICON_PREFIX + row.Text("ResId"))
            row.Fail("IconId", "an icon made of the drawing is named " + ICON_PREFIX + row.Text("ResId"));
        icons[row.Text("IconId")] = wish;
    };
    const auto order = [&](const NamedRow& row, const NamedRow& item) {
        const ObjectDrawing* drawing = drawings.Find(row.Text("ResId"));
        if (!drawing) row.Fail("ResId", "there is no drawing '" + row.Text("ResId") + "'");
        if (!drawing->figure && item.Is("PlaceType", "Type_ItemPlaceType", "PRODUCETYPE"))
            row.Fail("ResId", "what produces is the skin of a figure, and '" + drawing->name + "' is none");
        // If the drawing already has an item, emplace keeps it and returns it, so this compares
        // the first item with the new one. One drawing gets one template, so 2 by 1 tiles and
        // later 1 by 2 is an error.
        if (FootprintOf(items.emplace(drawing, item).first->second) != FootprintOf(item))
            row.Fail("ResId", "another row puts '" + drawing->name + "' on other tiles");
        wishIcon(row, {.drawing = drawing});
    };

    for (const NamedRow& item : tables.Rows("ItemData")) {
        if (!item.Is("ItemType", "Ref_ItemType", "PLACEITEM")) continue;
        if (item.Is("PlaceType", "Type_ItemPlaceType", "SKINTYPE"))
            wishIcon(item, {.tile = &TileOf(item, drawings.ground),
                            .isWall = item.Is("PlaceSkinType", "Type_ItemPlaceSkinType", "CEILINGSKIN")});
        else
            order(item, item);
    }
    // A growing crop has a template of its own, which replaces the garden bed's.
    for (const NamedRow& farm : tables.Rows("FarmData"))
        if (!farm.Text("ResId").empty()) order(farm, tables.RowOf(farm, "ItemId", "ItemData"));

    for (const ObjectDrawing& drawing : drawings.all) {
        // The search goes by address, so Find has to return pointers to the elements of
        // `drawings.all`.
        if (const auto item = items.find(&drawing); item != items.end())
            objects.push_back({&drawing, FootprintOf(item->second), item->second});
        else
            objects.push_back({&drawing, FootprintOf(drawing), std::nullopt});
    }
}
