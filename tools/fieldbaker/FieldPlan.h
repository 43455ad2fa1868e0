// Reads one of the game's fields, such as the home, from table rows and a plan. content/fields/README.md describes the
// format of plans.
#pragma once

#include "fieldbaker/Tiles.h"
#include "figurebaker/NamedRows.h"
#include "objectbaker/Outline.h"

// The kinds of ground, from the lowest up.
const std::vector<std::string> GROUNDS{"wild", "lawn", "sand", "water", "deep", "lane", "paving", "boards"};
using Grounds = std::map<std::string, Tiles>;

struct FieldArea {
    // The tiles that the area covers on the screen. A wall covers only a slanted part of `rect`.
    Tiles Covered() const;
    bool IsWall() const { return kind == "Wall"; }
    // A wall runs along x or along y.
    bool RunsAlongX() const { return rect.greatest.x - rect.least.x > rect.greatest.y - rect.least.y; }
    int WallLength() const;

    std::string kind;  // the name of a value of eVtFieldAreaKind
    TileRect rect;
};

// A piece of scenery and its place.
struct Scenery {
    TileRect Rect() const { return {at, {at.x + footprint.height - 1, at.y + footprint.width - 1}}; }

    const ObjectDrawing* drawing;
    Footprint footprint;
    Tile at;
    bool facesRight = false;  // whoever sits there looks to the right
};

// The lines that a thing on the field says again and again, in a speech balloon.
struct Speech {
    Tile at;
    double height;  // of the balloon's tip, in world units
    std::vector<std::string> lines;
};

// Scenery that is strewn over some tiles.
struct Grove {
    std::vector<Scenery> kinds;
    Tiles tiles;
    double share;  // the share of the free tiles on which the baker tries to place a piece
};

// The ground and the strewn scenery of a field, or of a zone that isn't open yet.
struct Landscape {
    Grounds grounds;
    std::vector<Grove> groves;
};

struct Zone {
    // The tiles of the zone's areas, except for walls.
    Tiles Ground() const;

    bool isOpenAtFirst;
    std::vector<FieldArea> areas;
    Landscape whileClosed;
};

struct FieldPlan {
    // Throws a SourceError for the first mistake.
    FieldPlan(const std::filesystem::path& file, const NamedRow& field, const NamedTables& tables,
              const ObjectDrawings& drawings);

    // The tiles of all zones, including their walls.
    Tiles ZoneTiles() const;

    int id = 0;
    TileRect grid;
    int leastSlant = 0, greatestSlant = 0;  // the limits of x minus y for the field's tiles
    bool isIndoors = false;

    glm::dvec2 viewLeast{}, viewGreatest{};  // the part of the world that the camera can show
    double zoom = 1, leastZoom = 1, greatestZoom = 1;
    glm::dvec2 cameraStart{};  // zero if the plan doesn't say where the camera starts

    std::map<int, Zone> zones;
    std::vector<FieldArea> areas;  // areas outside all zones, such as doors
    Tiles paths;                   // can be walked, but nothing can be put there
    Landscape landscape;
    std::vector<Scenery> obstacles;
    std::vector<Speech> speeches;
    std::map<std::string, Tile> exits;  // the key says who uses the exit: "Host", "Guest" or "Npc"
    std::vector<std::string> tamingObjects;
    int tamingCount = 0;
    std::string ambience;  // the looping sound of the field
};
