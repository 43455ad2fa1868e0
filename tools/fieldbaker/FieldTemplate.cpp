/*
 * Turns a field plan into the text of a template. FieldWriter builds a tree of Object nodes below
 * `root`, whose places are world positions, and Write then prints it with positions relative to
 * the parent. Free functions such as AddArea, AddGround and AddPieces add the nodes. The
 * constructor fills the shared set `inUse` before Written runs its steps. That set decides which
 * tiles are walkable, which get a "PlaceableNot" area and where strewn scenery stays away. The
 * order of the steps is the order of the objects in the template.
 */
#include "fieldbaker/FieldTemplate.h"

#include "fieldbaker/Groves.h"
#include "objectbaker/Templates.h"

namespace {

constexpr int GRASS_REACH = 68;  // in tiles; so large that the player never sees the edge of the grass
constexpr double RARE_SHARE = 0.16;
constexpr glm::dvec2 ZOOM_BUFFER{0.05, 0.3};  // how far a pinch gesture can zoom out and in beyond the limits

// One object of the template. Its place is a world position, even if it has a parent object.
struct Object {
    Object& Add(std::string childName, std::string part = {}, glm::dvec2 place = {}) {
        return children.emplace_back(std::move(childName), std::move(part), place);
    }
    // Adds a number to the name. In a template, two children with the same name would be one object.
    Object& AddAnother(const std::string& childName, std::string part, glm::dvec2 place = {}) {
        // The number counts all children so far, whatever their names. The third child of an
        // object becomes "Door3" even if it is the first door.
        return Add(childName + std::to_string(children.size() + 1), std::move(part), place);
    }
    void Say(const std::vector<std::string>& more) { lines.insert(lines.end(), more.begin(), more.end()); }

    std::string name, from;
    glm::dvec2 at{};
    std::vector<std::string> lines;
    // A list and not a vector, because callers keep the references that Add returns while they add
    // more children.
    std::list<Object> children;
};

std::string Numbers(glm::dvec2 point) { return Rounded(point.x, 4) + " " + Rounded(point.y, 4); }
std::string Numbers(Tile tile) { return std::to_string(tile.x) + "," + std::to_string(tile.y); }
glm::dvec2 CornerOf(Tile tile) { return WorldOf(tile.x, tile.y); }
// `greatest` is itself part of the rectangle, so its far corner lies one tile further along both
// axes. For the tiles (0,0) to (1,3), the sum is (2,4) and the middle is the grid point (1,2).
glm::dvec2 MiddleOf(const TileRect& rect) {
    return (CornerOf(rect.least) + CornerOf(rect.greatest) + WorldOf(1, 1)) / 2.0;
}

void Write(const Object& object, const std::string& indent, std::string& text) {
    for (const std::string& line : object.lines) text += indent + line + "\n";
    for (const Object& child : object.children) {
        text += indent + "object " + child.name + (child.from.empty() ? "" : " from " + child.from) + "\n";
        // Subtracting the parent's place keeps world positions right at any depth: a child at
        // (5,3) in a parent at (3,2) gets the offset (2,1).
        text += indent + "  position " + Numbers(child.at - object.at) + " 0\n";
        Write(child, indent + "  ", text);
    }
}

// The left end and the right end of a wall's foot.
std::pair<glm::dvec2, glm::dvec2> FootOf(const FieldArea& wall) {
    const glm::dvec2 start = CornerOf(wall.rect.least);
    // World x grows with grid x but shrinks with grid y. So the far end of a wall along y is its
    // left end, and the pair is turned round.
    return wall.RunsAlongX() ? std::pair(start, start + WorldOf(wall.WallLength(), 0))
                             : std::pair(start + WorldOf(0, wall.WallLength()), start);
}

void AddArea(Object& parent, const FieldArea& area) {
    const std::string part = area.IsWall() ? std::string("Wall shaded=") + (area.RunsAlongX() ? "false" : "true")
                             : area.kind == "Floor" ? "Floor"
                                                    : "Area kind=" + area.kind;
    parent.AddAnother(area.kind,
                      "Parts/" + part + " start=" + Numbers(area.rect.least) + " end=" + Numbers(area.rect.greatest),
                      MiddleOf(area.rect));
}

void AddPieces(Object& parent, const std::string& name, const std::string& arguments,
               const std::vector<PlacedSprite>& pieces) {
    if (pieces.empty()) return;
    Object& object = parent.Add(name, "Parts/Pictures first=" + pieces[0].sprite + " " + arguments);
    object.Say({"VtSpriteGroup", "  Pieces"});
    for (const auto& [sprite, at, scale, count] : pieces)
        object.Say({"    - " + sprite + " " + Numbers(at) + " " + Numbers(scale) +
                    (count > 1 ? " " + std::to_string(count) : "")});
}

// Adds the pictures of one kind of ground. Each picture lies where four tiles meet.
void AddGround(Object& parent, const std::string& ground, const Tiles& tiles, int firstOrder) {
    if (tiles.empty()) return;
    // Tiles are sorted by x and then by y. So the ends of the set give the limits of x, but the
    // limits of y need a search.
    const auto [lowest, highest] = std::ranges::minmax(tiles, {}, &Tile::y);
    // The picture at (x, y) spans the tiles from (x, y) to (x + 1, y + 1). Without starting one
    // tile earlier, the near edges would have no pictures.
    const Tile start{tiles.begin()->x - 1, lowest.y - 1};
    // The position in GROUNDS decides what covers what: if `firstOrder` is 0, wild gets 1 and
    // boards get 8.
    const auto order = std::ranges::find(GROUNDS, ground) - GROUNDS.begin() + 1 + firstOrder;
    Object& object = parent.Add(ground, "Parts/Ground of=" + ground + " order=" + std::to_string(order),
                                WorldOf(start.x + 0.5, start.y + 0.5));
    object.Say({"VtGroundLayer", "  Rows"});
    for (int y = start.y; y <= highest.y; y++) {
        std::string row;
        for (int x = start.x; x <= tiles.rbegin()->x; x++) {
            // Each of the four tiles sets one bit, and the sum picks the digit. A single tile at
            // (0,0) gives the row "21" for y = -1 and "48" for y = 0.
            const int corners = tiles.contains({x, y + 1}) + 2 * tiles.contains({x + 1, y + 1}) +
                                4 * tiles.contains({x + 1, y}) + 8 * tiles.contains({x, y});
            // Only fully covered places can take the rare picture 'g', and about 16 in 100 do.
            row += corners == 15 && ChanceAt({x, y}, 0) < RARE_SHARE ? 'g' : ".123456789abcdef"[corners];
        }
        // Cuts the dots at the end of the row, but keeps at least one character: "..3f.." becomes
        // "..3f", and a row of dots becomes ".".
        object.Say({"    - " + row.substr(0, std::max(row.find_last_not_of('.') + 1, size_t(1)))});
    }
}

// Adds the front sides of a pier, with a pile under every second board.
void AddPier(Object& parent, const Tiles& boards) {
    std::vector<PlacedSprite> sides, piles;
    for (const Tile tile : boards)
        for (const bool isAlongX : {true, false}) {
            // A side shows only where the neighbour with the smaller y or x, which lies lower on
            // the screen, has no board.
            if (boards.contains(isAlongX ? Tile{tile.x, tile.y - 1} : Tile{tile.x - 1, tile.y})) continue;
            sides.push_back({"trim_pier", CornerOf(tile), {isAlongX ? 1 : -1, 1}});
            if ((tile.x + tile.y) % 2 == 0) piles.push_back({"trim_pile", CornerOf(tile)});
        }
    // Later pieces are drawn in front, so the sides must follow the piles.
    piles.insert(piles.end(), sides.begin(), sides.end());
    // The pier's boards must be drawn over its sides. Otherwise, the sides would cover some boards at an inner corner.
    AddPieces(parent, "Pier", "sprites=ground kind=Background order=" + std::to_string(GROUNDS.size() - 1), piles);
}

// Leaves out the ground that water covers, except close to the water's edge.
Tiles Uncovered(Tiles tiles, const std::string& ground, const Grounds& all) {
    // Deep water hides water, and water hides wild ground and sand. Lawn and the kinds from deep
    // upwards stay whole.
    const auto above = all.find(ground == "water" ? "deep" : "water");
    if (above == all.end() || (ground != "water" && ground != "sand" && ground != "wild")) return tiles;
    // The covering water shrinks by two tiles first, so there is still ground below the partly
    // filled pictures at its edge.
    for (const Tile tile : Grown(above->second, -2)) tiles.erase(tile);
    return tiles;
}

void AddLandscape(Object& parent, const Landscape& landscape, const Tiles& inUse, int order) {
    // The map yields the grounds in alphabetical order. Drawing doesn't depend on that, because
    // AddGround numbers them by GROUNDS.
    for (const auto& [ground, tiles] : landscape.grounds)
        AddGround(parent, ground, Uncovered(tiles, ground, landscape.grounds), order);
    if (const auto boards = landscape.grounds.find("boards"); boards != landscape.grounds.end())
        AddPier(parent, boards->second);
    AddPieces(parent, "Scenery", "sprites=objects kind=YDepth order=" + std::to_string(order),
              Strew(landscape.groves, inUse));
}

// Written appends to `root` and never clears it, so a writer serves for one call. The plan must
// outlive the writer.
class FieldWriter {
public:
    explicit FieldWriter(const FieldPlan& plan) : plan(plan), inUse(plan.ZoneTiles()) {
        inUse.insert(plan.paths.begin(), plan.paths.end());
        for (const FieldArea& area : plan.areas) inUse.merge(area.Covered());
    }

    std::string Written() {
        AddGrid();
        if (!plan.isIndoors) AddGrass();
        AddLandscape(root.Add("Landscape"), plan.landscape, WithObstacles(), 0);
        // Some areas are doors. The avatar arrives at the first door, so the areas must keep their order.
        Object& areas = root.Add("Areas");
        for (const FieldArea& area : plan.areas) AddArea(areas, area);
        for (const TileRect& rect : RectanglesOf(OutsideZones())) AddArea(areas, {"PlaceableNot", rect});
        for (const auto& [id, zone] : plan.zones) AddZone(id, zone);
        AddObstacles();
        for (const auto& [who, tile] : plan.exits) root.Add("Exit" + who, "Parts/Exit who=" + who, CornerOf(tile));
        AddSpeeches();
        AddTaming();
        if (!plan.ambience.empty())
            root.Add("Ambience")
                .Say({"SoundSource", "  sound @AudioClip/" + plan.ambience, "  loop true", "VtAmbience"});

        std::string text;
        Write(root, "", text);
        return text;
    }

private:
    // Works on a copy. If the obstacles went into `inUse`, AddGrid would mark their tiles as
    // walkable, and OutsideZones would give them areas.
    Tiles WithObstacles() const {
        Tiles tiles = inUse;
        for (const Scenery& obstacle : plan.obstacles) tiles.merge(obstacle.Rect().All());
        return tiles;
    }

    // A path that crosses a zone loses its tiles there, so "PlaceableNot" doesn't reach into the
    // zone.
    Tiles OutsideZones() const {
        Tiles tiles = inUse;
        for (const Tile tile : plan.ZoneTiles()) tiles.erase(tile);
        return tiles;
    }

    void AddGrid() {
        const auto [least, greatest] = plan.grid;
        root.Say({"layer Field", "VtFieldTileMgr", "  FieldID " + std::to_string(plan.id),
                  "  XMinusY_LimitMin " + std::to_string(plan.leastSlant),
                  "  XMinusY_LimitMax " + std::to_string(plan.greatestSlant),
                  "  Field_Zoomfactor " + Rounded(plan.zoom, 3),
                  "  Field_ZoomLimit " + Numbers(glm::dvec2(plan.leastZoom, plan.greatestZoom)),
                  "  Field_ZoomBuffer " + Numbers(ZOOM_BUFFER), "  Field_CameraStart " + Numbers(plan.cameraStart),
                  "  mScrollAreaLeftTop ScrollLeftTop", "  mScrollAreaRightBottom ScrollRightBottom"});
        // The greatest tile still belongs to the grid, so the end is its far corner: tiles 0 to 39
        // end at 40.
        root.Say({"  RealStartCoord " + Numbers(glm::dvec2(least.x, least.y)),
                  "  RealEndCoord " + Numbers(glm::dvec2(greatest.x + 1, greatest.y + 1)), "  UnwalkableRows"});
        // Writes a row for each y, from the least up. If only x = 1 and 2 of the tiles 0 to 3 are
        // in use, the row is "x..x".
        for (int y = least.y; y <= greatest.y; y++) {
            std::string row;
            for (int x = least.x; x <= greatest.x; x++) row += inUse.contains({x, y}) ? '.' : 'x';
            root.Say({"    - " + row});
        }
        root.Say({"VtPathfinder2D", "  MoveDiagonal true"});
        root.Add("ScrollLeftTop", {}, {plan.viewLeast.x, plan.viewGreatest.y});
        root.Add("ScrollRightBottom", {}, {plan.viewGreatest.x, plan.viewLeast.y});
    }

    void AddGrass() {
        const int middle = plan.grid.greatest.x / 2;
        Object& grass = root.Add("Grass", "Parts/Grass", WorldOf(middle, middle));
        grass.Say({"VtKit2dFieldSprite", "  RectPoints"});
        // x changes faster than y, so the corners come in the order bottom, right, left, top.
        for (const int y : {-GRASS_REACH, GRASS_REACH})
            for (const int x : {-GRASS_REACH, GRASS_REACH}) grass.Say({"    - " + Numbers(WorldOf(x, y)) + " 0"});
    }

    // Adds a zone's object. The balloon that opens the zone appears at the object's position.
    void AddZone(int id, const Zone& zone) {
        // The first area gives the zone's object its place, so a zone without areas gets no
        // object.
        if (zone.areas.empty()) return;
        const std::string number = std::to_string(id);
        Object& object = root.Add("Zone" + number,
                                  "Parts/Zone id=" + number + " state=" + (zone.isOpenAtFirst ? "Opened" : "Closed"),
                                  MiddleOf(zone.areas[0].rect));
        Object& built = object.Add("Built", "Parts/WhileZone id=" + number + " state=Opened otherwise=ColorTint");
        for (const FieldArea& area : zone.areas) AddArea(built, area);
        AddTrim(built, zone);
        if (zone.whileClosed.grounds.empty() && zone.whileClosed.groves.empty()) return;

        Tiles others = WithObstacles();
        // Frees the zone's own ground for strewing. Its walls stay in the set, because Ground
        // leaves them out.
        for (const Tile tile : zone.Ground()) others.erase(tile);
        const auto [least, greatest] = zone.areas[0].rect;
        // An area from (2,2) to (5,5) has its middle at (4,4), so the signpost keeps the tiles
        // (2,2) to (4,4) clear.
        const Tile middle{(least.x + greatest.x + 1) / 2, (least.y + greatest.y + 1) / 2};
        others.merge(TileRect{{middle.x - 2, middle.y - 2}, middle}.All());  // the zone's signpost stands there
        // A zone higher on the screen gets a smaller order, so that nearer wilderness is drawn
        // over it: 945 at a height of 5.5, but 980 at 2.
        AddLandscape(
            object.Add("Wilderness", "Parts/WhileZone id=" + number + " state=Closed|Build otherwise=ToggleActive"),
            zone.whileClosed, others, 1000 - int(object.at.y * 10));
    }

    // Adds beams and a roof on the walls, and a plinth and steps around the floor.
    void AddTrim(Object& parent, const Zone& zone) const {
        const std::string top = plan.isIndoors ? "trim_wall" : "trim_roof";
        // One piece with a count stands for the whole strip. A strip along y uses the same sprite,
        // mirrored.
        const auto addStrip = [](std::vector<PlacedSprite>& pieces, const std::string& sprite, Tile start, int length,
                                 bool isAlongX) {
            pieces.push_back({sprite, CornerOf(start), {isAlongX ? 1 : -1, 1}, length});
        };
        std::vector<PlacedSprite> onWalls, onFloor, ends;
        for (const FieldArea& area : zone.areas) {
            const auto [least, greatest] = area.rect;
            if (area.IsWall()) {
                // Only a wall along x carries a chimney, and only outdoors. It stands 7 tiles
                // along a wall of 10.
                if (area.RunsAlongX() && !plan.isIndoors)
                    onWalls.push_back({"trim_chimney", CornerOf(least) + WorldOf(area.WallLength() * 0.7, 0)});
                addStrip(onWalls, top, least, area.WallLength(), area.RunsAlongX());
                // `corner` is the wall's end at the zone's rear corner. `end` is the wall's other end.
                auto [end, corner] = FootOf(area);
                // The rear corner is the far end of either wall. FootOf sorts by left and right,
                // and the far end of a wall along y is on the left, hence the swap.
                if (!area.RunsAlongX()) std::swap(end, corner);
                onFloor.push_back({top + "_post", corner});
                ends.push_back({top + "_end", end});
            } else if (area.kind == "Floor") {
                addStrip(onFloor, "trim_edge", least, greatest.x - least.x + 1, true);
                addStrip(onFloor, "trim_edge", least, greatest.y - least.y + 1, false);
                // Goes from the far end to the near one, so that a nearer step is drawn over the
                // one behind it. If the floor starts at y = 4, the door is looked for at y = 3
                // outdoors and at y = 4 indoors.
                for (int x = greatest.x; x >= least.x; x--)
                    if (IsDoor({x, plan.isIndoors ? least.y : least.y - 1}))
                        onFloor.push_back({"trim_step", WorldOf(x, least.y)});
                // If a room has a wall along x but none along y, a low parapet takes the place of the missing wall.
                if (HasWall(zone, true) && !HasWall(zone, false)) {
                    addStrip(onWalls, "trim_parapet", {greatest.x + 1, least.y}, greatest.y - least.y + 1, false);
                    ends.push_back({"trim_parapet_end", WorldOf(greatest.x + 1, least.y)});
                }
            }
        }
        onFloor.insert(onFloor.end(), ends.begin(), ends.end());  // drawn last, in front of the plinth
        AddPieces(parent, "WallTrim", "sprites=ground kind=WallOver", onWalls);
        AddPieces(parent, "FloorTrim", "sprites=ground kind=FloorOver", onFloor);
    }

    static bool HasWall(const Zone& zone, bool isAlongX) {
        return std::ranges::any_of(
            zone.areas, [&](const FieldArea& area) { return area.IsWall() && area.RunsAlongX() == isAlongX; });
    }

    // Looks only through the plan's areas outside zones, so a door must be listed there to get
    // steps.
    bool IsDoor(Tile tile) const {
        return std::ranges::any_of(
            plan.areas, [&](const FieldArea& area) { return area.kind == "Door" && area.Covered().contains(tile); });
    }

    // Adds the scenery that blocks the way.
    void AddObstacles() {
        Object& obstacles = root.Add("Obstacles");
        int seats = 0;  // the server identifies each seat by its number
        for (const Scenery& scenery : plan.obstacles) {
            const std::string& name = scenery.drawing->name;
            Object& object = obstacles.AddAnother(name, "Scenery/" + name, CornerOf(scenery.at));
            if (scenery.facesRight) object.Say({"VtFieldSharedObject", "  DefaultFrontSide RIGHT"});
            // `seats` runs on across all obstacles, while `spot` starts anew for each. After a
            // bench with two poses, a chair's first spot is "Spot1" with index 3. Reordering the
            // plan's obstacles can therefore renumber the seats.
            for (size_t spot = 1; spot <= PosesOf(*scenery.drawing).size(); spot++)
                object.Say({"object Spot" + std::to_string(spot), "  VtFieldSharedActionCtrl",
                            "    Index " + std::to_string(++seats)});
        }
    }

    void AddSpeeches() {
        for (const Speech& speech : plan.speeches) {
            // The height is added after the conversion, because it is counted in world units and
            // not in tiles.
            Object& object = root.AddAnother("Speech", {}, CornerOf(speech.at) + glm::dvec2(0, speech.height));
            object.Say({"VtUIDialogBalloonHandler", "  TextList"});
            for (const std::string& line : speech.lines) object.Say({"    - DisplayText " + line});
        }
    }

    void AddTaming() {
        if (plan.tamingObjects.empty()) return;
        Object& object = root.Add("Taming");
        object.Say({"VtFieldTamingMgr", "  m_maxCount " + std::to_string(plan.tamingCount), "  m_tamingObjects"});
        for (const std::string& name : plan.tamingObjects) object.Say({"    - " + name});
    }

    const FieldPlan& plan;
    Tiles inUse;  // the tiles of all zones, paths and areas
    // Stays at zero, so its children are printed at their world positions.
    Object root;
};

}  // namespace

std::string TemplateOf(const FieldPlan& plan) { return FieldWriter(plan).Written(); }
