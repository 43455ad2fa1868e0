/*
 * Builds a FieldPlan from two sources: table rows, which give the field's grid, zones and areas,
 * and a plan file, whose lines describe the view, ground, scenery and the rest. The constructor
 * has PlanReader read the rows first, because plan lines may name zones, and then runs the lines
 * in order. That order matters: 'view' fixes which tiles are in sight, and later lines can refer
 * to ground and paths from earlier ones. The functions at the end work out which tiles areas and
 * zones cover.
 */
#include "fieldbaker/FieldPlan.h"

#include <cstdio>

namespace {

// The names of area kinds by ZoneAreaInfo.AreaKind. Beach and forest also count as RegionFloor.
const std::map<int, std::vector<std::string>> AREA_KINDS{{0, {"Floor"}},
                                                         {1, {"Wall"}},
                                                         {9, {"RegionFloor"}},
                                                         {11, {"RegionFloor", "BeachFloor"}},
                                                         {16, {"RegionFloor", "ForestFloor"}}};

constexpr double VIEW_MARGIN = 7;  // how far the ground extends beyond the view, in world units

TileRect RectOf(const NamedRow& row) {
    return {{int(row.Number("StartX")), int(row.Number("StartY"))}, {int(row.Number("EndX")), int(row.Number("EndY"))}};
}

// Carries what is needed while the lines are read but isn't part of the finished plan: the tiles
// in sight and the ground laid so far. It holds references to the plan and tables, so it must not
// outlive them.
class PlanReader {
public:
    PlanReader(FieldPlan& plan, const NamedTables& tables, const ObjectDrawings& drawings)
        : plan(plan), tables(tables), drawings(drawings) {}

    void ReadRows(const NamedRow& field) {
        plan.id = int(field.Number("FieldId"));
        plan.grid = RectOf(field);
        plan.leastSlant = int(field.Number("XminusY_Min"));
        plan.greatestSlant = int(field.Number("XminusY_Max"));
        plan.isIndoors = field.Is("FieldType", "Type_FieldType", "Room");

        // Creates the entries of this field's zones. The loop over areas skips those whose zone
        // has no entry, so this must come first. A zone without any OpenDataId is open from the
        // start.
        for (const NamedRow& zone : tables.Rows("ZoneList"))
            if (zone.Number("FieldId") == plan.id)
                plan.zones[int(zone.Number("ZoneId"))].isOpenAtFirst = zone.Numbers("OpenDataId").empty();
        for (const NamedRow& area : tables.Rows("ZoneAreaInfo")) {
            const auto zone = plan.zones.find(int(area.Number("ZoneId")));
            if (zone == plan.zones.end()) continue;
            const auto kinds = AREA_KINDS.find(int(area.Number("AreaKind")));
            if (kinds == AREA_KINDS.end()) area.Fail("AreaKind", "no field is made with this kind");
            // One row can become several areas with the same rectangle: kind 11 adds a RegionFloor
            // and a BeachFloor.
            for (const std::string& kind : kinds->second) zone->second.areas.push_back({kind, RectOf(area)});
            if (!std::ranges::includes(plan.grid.All(), RectOf(area).All()))
                area.Fail("EndX", "it leaves the field's grid");
        }
    }

    // The first word of a line picks what is done with it. Results go straight into the plan, so a
    // repeated 'walk' or 'door' adds to the earlier ones, while a repeated 'begin' or 'hear'
    // replaces them.
    void Read(const SourceLine& line) {
        const std::string& verb = line.words[0];
        if (verb == "view") return ReadView(line);
        if (verb == "lay") return ReadGround(line);
        if (verb == "strew") return ReadGrove(line);
        if (verb == "put") return ReadObstacle(line);
        if (verb == "walk") return plan.paths.merge(InSight(ShapeOf(line, 1)));
        if (verb == "door") return plan.areas.push_back({"Door", RectangleOf(line, line.Word(1))});
        if (verb == "reserve") return plan.areas.push_back({"PlaceableNot", RectangleOf(line, line.Word(1))});
        if (verb == "gather") return plan.areas.push_back({"ForestFloor", RectangleOf(line, line.Word(1))});
        if (verb == "begin") return void(plan.cameraStart = {line.Number(line.Word(1)), line.Number(line.Word(2))});
        if (verb == "hear") return void(plan.ambience = line.Word(1));
        if (verb == "say") return ReadSpeech(line);
        if (verb == "exit") return void(plan.exits[line.Word(1)] = TileOf(line, line.Word(2)));
        if (verb != "tame") line.Fail("'" + verb + "' is no word of a plan");
        plan.tamingCount = int(line.Number(line.Word(1)));
        // The words after the count are the names of the objects.
        plan.tamingObjects.assign(line.words.begin() + 2, line.words.end());
    }

private:
    // sscanf ignores whatever follows the second number. RectangleOf relies on this to read the
    // first corner from a word such as "3,4:7,9".
    static Tile TileOf(const SourceLine& line, const std::string& word) {
        Tile tile;
        if (std::sscanf(word.c_str(), "%d,%d", &tile.x, &tile.y) != 2) line.Fail("'" + word + "' is no tile");
        return tile;
    }

    // Without a colon, find returns npos, and npos + 1 wraps to 0. The second corner is then read
    // from the whole word too, so "3,4" gives a rectangle with both corners at tile 3,4.
    static TileRect RectangleOf(const SourceLine& line, const std::string& word) {
        return {TileOf(line, word), TileOf(line, word.substr(word.find(':') + 1))};
    }

    // The drawing's "tiles" mark holds the footprint: "2 3" means width 2 and height 3. A drawing
    // without two readable numbers there is refused just like an unknown name, since it couldn't
    // be placed on tiles.
    Scenery SceneryOf(const SourceLine& line, const std::string& name, Tile at = {}) const {
        Scenery scenery{drawings.Find(name), {}, at};
        if (!scenery.drawing || !(std::istringstream(scenery.drawing->marks["tiles"]) >> scenery.footprint.width >>
                                  scenery.footprint.height))
            line.Fail("there is no scenery '" + name + "'");
        return scenery;
    }

    void ReadObstacle(const SourceLine& line) {
        line.AllowOptions(3, {"faces"});
        plan.obstacles.push_back(SceneryOf(line, line.Word(1), TileOf(line, line.Word(2))));
        const std::string side = line.Option("faces", "left");
        if (side != "left" && side != "right") line.Fail("a seat faces left or right");
        plan.obstacles.back().facesRight = side == "right";
        if (!plan.obstacles.back().drawing->marks["flat"].empty())
            line.Fail("'" + line.Word(1) + "' lies flat, and would be walked on");
    }

    Zone& ZoneOf(const SourceLine& line, const std::string& id) {
        const auto zone = plan.zones.find(int(line.Number(id)));
        if (zone == plan.zones.end()) line.Fail("the field has no zone " + id);
        return zone->second;
    }

    // With the option closed=ID, ground and groves go into the landscape that the zone has while
    // closed, otherwise into that of the field. The result is a reference, so callers change the
    // plan itself.
    Landscape& LandscapeOf(const SourceLine& line) {
        const std::string zone = line.Option("closed", "");
        return zone.empty() ? plan.landscape : ZoneOf(line, zone).whileClosed;
    }

    // "paths" and the names of grounds stand for what earlier lines have made of them, so a ground
    // not laid yet gives no tiles. "zones" must be tested before the prefix "zone", or its "s"
    // would be taken for a zone's number. "zones" includes the tiles of walls, but a single zone
    // such as "zone12" doesn't.
    Tiles TilesOf(const SourceLine& line, const std::string& word) {
        if (word == "all") return inSight;
        if (word == "paths") return plan.paths;
        if (word == "zones") return plan.ZoneTiles();
        if (word.starts_with("zone")) return ZoneOf(line, word.substr(4)).Ground();
        if (std::ranges::count(GROUNDS, word)) return laid[word];
        return RectangleOf(line, word).All();
    }

    // Returns the tiles that `line` describes. `first` is the index of the first word that names tiles. The line's
    // options, such as "grow", change the result.
    Tiles ShapeOf(const SourceLine& line, size_t first) {
        Tiles tiles, leftOut, *adding = &tiles;
        size_t i = first;
        // Tiles are named up to the first word with an equals sign, where the options begin. After
        // "but", all further names are left out; no word switches back.
        for (; i < line.words.size() && line.words[i].find('=') == std::string::npos; i++) {
            if (line.words[i] == "but")
                adding = &leftOut;
            else
                adding->merge(TilesOf(line, line.words[i]));
        }
        // "closed" and "share" aren't used here but by LandscapeOf and ReadGrove. They are in the
        // list because the lines that carry them pass through this method.
        line.AllowOptions(i, {"grow", "round", "rough", "closed", "share"});
        const auto option = [&](const char* name) { return line.Number(line.Option(name, "0")); };
        // With round=2 and grow=1, Grown is called with -2 and then with 3, a net growth of 1.
        tiles = Grown(Grown(tiles, -int(option("round"))), int(option("round") + option("grow")));
        tiles = Roughened(tiles, option("rough"));
        // Comes after growing and roughening, so that neither can bring back tiles named after
        // "but".
        std::erase_if(tiles, [&](Tile tile) { return leftOut.contains(tile); });
        return tiles;
    }

    Tiles InSight(Tiles tiles) const {
        std::erase_if(tiles, [&](Tile tile) { return !inSight.contains(tile); });
        return tiles;
    }

    void ReadView(const SourceLine& line) {
        plan.viewLeast = {line.Number(line.Word(1)), line.Number(line.Word(2))};
        plan.viewGreatest = {line.Number(line.Word(3)), line.Number(line.Word(4))};
        line.AllowOptions(5, {"zoom", "least", "greatest", "photo"});
        plan.zoom = line.Number(line.Option("zoom", "1"));
        plan.leastZoom = line.Number(line.Option("least", "1"));
        plan.greatestZoom = line.Number(line.Option("greatest", "1"));

        // The option "photo" can widen the margin above and below, but not at the sides. A view
        // from -10,-6 to 10,6 with photo=10 is extended to -17,-16 and 17,16; without the option,
        // to -17,-13 and 17,13.
        const glm::dvec2 margin{VIEW_MARGIN, std::max(VIEW_MARGIN, line.Number(line.Option("photo", "0")))};
        const glm::dvec2 least = plan.viewLeast - margin, greatest = plan.viewGreatest + margin;
        // The grid lies slantwise to the view, so the least and greatest tile x and y come from
        // four different corners of the view. The rectangle of tiles around them reaches beyond
        // the view, and the next step removes the tiles outside.
        inSight = TileRect{{int(GridOf(least).x), int(GridOf({greatest.x, least.y}).y)},
                           {int(GridOf(greatest).x), int(GridOf({least.x, greatest.y}).y)}}
                      .All();
        std::erase_if(inSight, [&](Tile tile) {
            const glm::dvec2 at = WorldOf(tile.x, tile.y);
            return at.x < least.x || at.y < least.y || at.x > greatest.x || at.y > greatest.y;
        });
    }

    void ReadGround(const SourceLine& line) {
        if (!std::ranges::count(GROUNDS, line.Word(1))) line.Fail("'" + line.Word(1) + "' is no kind of ground");
        const Tiles tiles = ShapeOf(line, 2);
        // The plan gets the part in sight, while `laid` keeps the whole shape. A later line that
        // grows or rounds this ground thus starts from its true outline, not from one cut off at
        // the edge of the view. InSight works on a copy, so `tiles` is still whole afterwards.
        LandscapeOf(line).grounds[line.Word(1)].merge(InSight(tiles));
        // Ground for a closed zone isn't recorded, so a ground's name in later lines means the
        // field's own landscape.
        if (&LandscapeOf(line) == &plan.landscape) laid[line.Word(1)].insert(tiles.begin(), tiles.end());
    }

    // Names of scenery come before the word "on", tiles after it. In "strew a b on zones but paths
    // share=0.5", "on" is word 3 and ShapeOf starts at word 4.
    void ReadGrove(const SourceLine& line) {
        Grove grove{.share = line.Number(line.Option("share", "1"))};
        size_t i = 1;
        for (; line.Word(i) != "on"; i++) grove.kinds.push_back(SceneryOf(line, line.words[i]));
        if (grove.kinds.empty()) line.Fail("nothing is strewn");
        grove.tiles = InSight(ShapeOf(line, i + 1));
        LandscapeOf(line).groves.push_back(std::move(grove));
    }

    void ReadSpeech(const SourceLine& line) {
        Speech speech{TileOf(line, line.Word(1)), line.Number(line.Option("height", "0")), {}};
        size_t i = 2;
        // Each word is a whole line of speech. A word with an equals sign ends the speech and is
        // taken for an option.
        for (; i < line.words.size() && line.words[i].find('=') == std::string::npos; i++)
            speech.lines.push_back(line.words[i]);
        line.AllowOptions(i, {"height"});
        plan.speeches.push_back(std::move(speech));
    }

    FieldPlan& plan;
    const NamedTables& tables;
    const ObjectDrawings& drawings;
    // Set by ReadView and empty before it, which is why a plan has to begin with 'view': InSight
    // would otherwise drop all tiles.
    Tiles inSight;
    std::map<std::string, Tiles> laid;  // the tiles of each kind of ground, including those out of view
};

}  // namespace

// A wall's rectangle is longer than its run, because the wall is slanted. From 2,3 to 7,4 it spans
// 5 by 1, which gives a length of 5 - 1 = 4.
int FieldArea::WallLength() const {
    return std::abs((rect.greatest.x - rect.least.x) - (rect.greatest.y - rect.least.y));
}

// A wall covers a slanted band of its rectangle, whose start moves by one tile in x with each step
// in y. For a wall along x from 2,3 to 7,4 with length 4, the row y = 3 keeps x from 2 to 5; the
// tile 7,4 has a slant of 5 - 1 = 4 and is dropped. Other areas cover their full rectangle.
Tiles FieldArea::Covered() const {
    Tiles tiles = rect.All();
    if (IsWall())
        std::erase_if(tiles, [&](Tile tile) {
            const int slant = (tile.x - rect.least.x) - (tile.y - rect.least.y), along = RunsAlongX() ? slant : -slant;
            return along < 0 || along >= WallLength();
        });
    return tiles;
}

// Leaves out walls, unlike ZoneTiles, so ground laid by a zone's number doesn't run under them
// unless a floor area covers the same tiles.
Tiles Zone::Ground() const {
    Tiles tiles;
    for (const FieldArea& area : areas)
        if (!area.IsWall()) tiles.merge(area.Covered());
    return tiles;
}

FieldPlan::FieldPlan(const std::filesystem::path& file, const NamedRow& field, const NamedTables& tables,
                     const ObjectDrawings& drawings) {
    PlanReader reader(*this, tables, drawings);
    reader.ReadRows(field);
    const std::vector<SourceLine> lines = ReadLines(file);
    // Checked before any line is run, because the other lines are cut to the view. An empty file
    // fails here too.
    if (lines.empty() || lines[0].words[0] != "view") throw SourceError(file.string(), "a plan begins with 'view'");
    for (const SourceLine& line : lines) reader.Read(line);
}

// Merging keeps a tile once, even where areas or zones overlap.
Tiles FieldPlan::ZoneTiles() const {
    Tiles tiles;
    for (const auto& [id, zone] : zones)
        for (const FieldArea& area : zone.areas) tiles.merge(area.Covered());
    return tiles;
}
