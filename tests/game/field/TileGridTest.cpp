/*
 * Checks the tile grid of a field: the status that tiles get from areas, zones and objects, and
 * what this allows walkers and objects to do. Load builds a field from a text template, Place
 * registers objects with it, and the tests then ask the field about tiles, paths and positions.
 * The status of a tile has three parts: its base, its areas and its objects. Registering an object
 * does not yet update the last part, so tests that look at walkability recalculate it first. The
 * first three tests need no field. They try single tiles and footprints directly.
 */
#include <gmock/gmock.h>

#include <set>

#include "core/scene/VtUtilTemplate.h"
#include "data/GameTables.h"
#include "engine/asset/Template.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/physics/Collider.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/grid/GridOverlays.h"
#include "game/field/grid/VtRoomGridMaker.h"
#include "game/field/PlainField.h"
#include "game/field/RenderFixture.h"
#include "game/field/scenery/VtFieldStaticObject.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Type_GatherFarmType.h"

namespace {

using testing::ElementsAre;
using Area = eVtFieldAreaKind;
using ObjectKind = eVtFieldObjectKind;
using Option = eVtPlaceOption;
using Status = eVtTileStatus;
using WallKind = TileCoord::eWallKind;
// Characters may walk through a door, which field objects may not, so the kind of walker matters
// in each query.
constexpr eVtWalkableKind Walker = eVtWalkableKind::CharObject;

// A room of 6 x 6 tiles with two walls and a door, beside a lawn; and a closed zone with a forest.
constexpr std::string_view Cottage = R"(
VtFieldTileMgr
  RealStartCoord -2 -2
  RealEndCoord 30 30
  XMinusY_LimitMax 25
  UnwalkableRects 0 0 1 1
object Zone1
  VtFieldZone
    ZoneID 1
    PresetState Opened
  object Lawn
    VtFieldArea
      Info RegionFloor 0 0 19 8
  object Floor
    VtFieldArea
      Info Floor 10 10 15 15
  object LeftWall
    VtFieldArea
      Info Wall 10 16 18 18
  object RightWall
    VtFieldArea
      Info Wall 16 10 18 18
  object Door
    VtFieldArea
      Info Door 9 12 9 12
object Zone2
  VtFieldZone
    ZoneID 2
  object Lawn
    VtFieldArea
      Info RegionFloor 20 0 24 8
object Twin
  VtFieldZone
    ZoneID 2
object Fence
  VtFieldVisible
    ConditionList 2 Closed|Build
object Forest
  VtFieldVisible
    ConditionList 2 Opened
  VtFieldArea
    Info ForestFloor 20 0 24 1
)";

// These using declarations make the inherited functions public, so that the tests can open and
// reset the tables.
struct Tables : GameTables {
    using GameTables::Open;
    using GameTables::Reset;
};

struct TileGridTest : RenderTest {
    // Runs before the destructor of RenderTest and drops the tables that a test has opened, so
    // that the next test does not see them.
    ~TileGridTest() override { Tables::Reset(); }

    // The new field becomes the one that VtFieldTileMgr::Get() returns. Place and Fits rely on it,
    // so load a field before using them.
    static VtFieldTileMgr& Load(std::string_view text = Cottage) {
        VtFieldTileMgr& field = *VtUtil::InstantiateTemplate(Template::Read("Field", text))->Get<VtFieldTileMgr>();
        field.SettingPathFinder_Walkables(false);
        return field;
    }

    // The kind, size and tile must be set before the footprint is calculated, and the footprint
    // must be known before the object is registered. The result of registering is ignored, so a
    // test can also place objects outside the field.
    static VtFieldObject& Place(eVtFieldObjectKind kind, TileCoord tile, int32_t width = 1, int32_t height = 1) {
        VtFieldObject& object = Node::Create("Object").Add<VtFieldObject>();
        object.ObjectKind = kind;
        object.PlaceWidth = width;
        object.PlaceHeight = height;
        object.SetMyCoord(tile);
        object.CalculateAreaInfo();
        VtFieldTileMgr::Get()->RegistFieldObject(object, true);
        return object;
    }

    // If withLocked is false, objects that belong to a closed zone do not stand in the way.
    static bool Fits(VtFieldObject& object, bool withLocked = true) {
        return VtFieldTileMgr::Get()->CheckFieldObjectPosition(object, withLocked);
    }
};

}  // namespace

TEST(TileStatus, TellsWhoMayWalkOnATile) {
    using enum eVtTileStatus;
    // The rows show which status wins. A door lets characters through even without a walkable base
    // and with furniture on it, but a lock by the zone closes the door. A carpet blocks nobody.
    // PlaceableNot keeps field objects out and lets characters pass.
    const struct {
        Status base, area, object;
        bool character, fieldObject, gathering;
    } cases[] = {
        {Walkable, None, None, true, true, true},
        {Walkable, None, Carpet, true, true, true},
        {Walkable, None, RoomFloor, false, false, false},
        {None, None, None, false, false, false},
        {None, Door, RoomFloor, true, false, false},
        {Walkable, Door | LockByZone, None, false, false, true},
        {Walkable, RoomFloorSide, None, false, false, false},
        {Walkable, RoomFloorSide | RoomFloor, None, true, false, false},
        {Walkable, RoomWallLeft, None, false, false, false},
        {Walkable, UnUsable, None, false, false, true},
        {Walkable, PlaceableNot, None, true, false, false},
        {Walkable | OutOfLimit, Stair, None, false, false, false},
    };
    for (const auto& c : cases) {
        const VtFieldTileInfo tile{c.base, c.area, c.object};
        EXPECT_EQ(std::tuple(tile.IsWalkableChar(), tile.IsWalkableFieldObj(), tile.IsCollectFarmPos()),
                  std::tuple(c.character, c.fieldObject, c.gathering))
            << &c - cases;
    }
}

TEST(TileStatus, TellsWhatMayStandOnATile) {
    using enum eVtTileStatus;
    // The option must suit the area: ground things do not fit on a room's floor or a beach.
    // Furniture and carpets are separate layers, so each is blocked only by its own kind. A
    // doorway takes a carpet but no furniture. On walls the side counts: an object or a lock on
    // the right does not affect the left.
    const struct {
        Status area, object;
        Option option;
        WallKind wall;
        bool fits;
    } cases[] = {
        {None, None, Option::IsGround, WallKind::None, true},
        {Forest, None, Option::IsGround, WallKind::None, true},
        {Beach, None, Option::IsGround, WallKind::None, false},
        {Beach, None, Option::IsBeach, WallKind::None, true},
        {Fishery, None, Option::IsGround | Option::IsFloor, WallKind::None, false},
        {RoomFloor, None, Option::IsGround, WallKind::None, false},
        {RoomFloor, RoomFloor, Option::IsFloor, WallKind::None, false},
        {RoomFloor, RoomFloor, Option::IsFloor | Option::IsCarpet, WallKind::None, true},
        {RoomFloor, Carpet, Option::IsFloor | Option::IsCarpet, WallKind::None, false},
        {RoomFloor | Door, None, Option::IsFloor, WallKind::None, false},
        {RoomFloor | Door, None, Option::IsFloor | Option::IsCarpet, WallKind::None, true},
        {RoomFloor | Stair, None, Option::IsFloor | Option::IsStair, WallKind::None, true},
        {RoomFloorSide, None, Option::IsGround, WallKind::None, false},
        {LockByZone, None, Option::IsGround, WallKind::None, false},
        {RoomWallLeft, RoomWallRight, Option::IsWall, WallKind::Left, true},
        {RoomWallLeft, RoomWallLeft, Option::IsWall, WallKind::Left, false},
        {RoomWallLeft, None, Option::IsWall, WallKind::Right, false},
        {RoomWallLeft | LockByZoneLeft, None, Option::IsWall, WallKind::Left, false},
        {RoomWallLeft | LockByZoneRight, None, Option::IsWall, WallKind::Left, true},
    };
    for (const auto& c : cases)
        EXPECT_EQ((VtFieldTileInfo{Walkable, c.area, c.object}.IsCheckPlaceOption(c.option, c.wall, true)), c.fits)
            << &c - cases;
}

TEST(Footprint, CoversTheTilesOfItsFloorOrWall) {
    // The corners may come in either order: x from 4 to 2 gives the tiles 2, 3 and 4. With a
    // border of one tile, the 3 x 1 strip grows to 5 x 3, and the border has 15 - 3 = 12 tiles.
    const VtFieldAreaInfo floor(Area::Floor, {4, 3}, {2, 3});
    EXPECT_THAT(floor.GetTileCoords(), ElementsAre(TileCoord{2, 3}, TileCoord{3, 3}, TileCoord{4, 3}));
    EXPECT_EQ(floor.GetExpandEdgeTileCoords().size(), 12u);

    // The longer side tells the walls apart: a right wall runs along y, a left wall along x. Going
    // up by one tile adds 1 to both x and y, so a wall is a slanted strip in the grid.
    const VtFieldAreaInfo right(Area::Wall, {0, 0}, {2, 5}), left(Area::Wall, {0, 0}, {5, 2});
    EXPECT_EQ(right.GetTileCoords(),
              (std::vector<TileCoord>{{0, 0}, {0, 1}, {1, 1}, {0, 2}, {1, 2}, {2, 2}, {1, 3}, {2, 3}, {2, 4}}));
    // The rim at the end of the wall adds one tile to each of the three rows: 9 + 3 = 12.
    EXPECT_EQ(right.GetTileCoords(true).size(), 12u);
    EXPECT_EQ(right.GetExpandEdgeTileCoords().size(), 16u);
    EXPECT_EQ(std::tuple(left.WallKind(), left.GridXCount(), left.GridYCount()), std::tuple(WallKind::Left, 3, 3));
    // From {1, 2} one step down the slant leads to {0, 1} at the foot of the wall, and one step
    // out of the wall to {-1, 1}. For a left wall, the step out is along y.
    EXPECT_EQ(right.GetFloorCoord({1, 2}), (TileCoord{-1, 1}));
    EXPECT_EQ(left.GetFloorCoord({2, 1}), (TileCoord{1, -1}));
    EXPECT_FALSE(left.Overlaps(right)) << "they share only the corner";
    EXPECT_TRUE(left.Overlaps({Area::Wall, {1, 0}, {6, 2}}));
    // Both sides are six tiles long, so the slant leaves no length for the wall.
    EXPECT_TRUE(VtFieldAreaInfo(Area::Wall, {0, 5}, {5, 0}).GetTileCoords().empty());
}

TEST_F(TileGridTest, ATemplateGivesTheTilesTheirStatus) {
    VtFieldTileMgr& field = Load();
    // The start of the field belongs to it, but its end does not: {-2, -2} is a tile, {30, 30} is
    // out of range. At {28, 2} x - y is 26, above the limit of 25. The door lies beside the floor,
    // not on it.
    const std::pair<TileCoord, Status> cases[] = {
        {{-2, -2}, Status::Walkable},
        {{1, 1}, Status::None},
        {{28, 2}, Status::Walkable | Status::OutOfLimit},
        {{12, 12}, Status::Walkable | Status::RoomFloor},
        {{9, 12}, Status::Walkable | Status::RoomFloorSide | Status::Door},
        {{13, 17}, Status::Walkable | Status::RoomWallLeft},
        {{17, 13}, Status::Walkable | Status::RoomWallRight},
        {{20, 1}, Status::Walkable | Status::Forest | Status::LockByZone},
        {{-3, 0}, Status::OutOfRange},
        {{30, 30}, Status::OutOfRange},
    };
    for (const auto& [tile, status] : cases)
        EXPECT_EQ(field.GetTileStatus(tile, true, true, true), status) << tile.ToString();

    VtWaypointMap map;
    // The tiles around the room are closed except for the door, so a path from the lawn to the
    // middle of the room has to cross {9, 12}.
    ASSERT_TRUE(field.PathFinder().FindPath(Walker, {12, 5}, {12, 12}, map));
    EXPECT_THAT(field.PathFinder().DebugFirstPathIDs, testing::Contains(field.PathFinder().MakeIDByTileCoord({9, 12})));
}

TEST_F(TileGridTest, OpeningAZoneFreesItsTilesAndShowsItsThings) {
    VtFieldTileMgr& field = Load();
    // The width counts along y and the height along x. The bush covers {19, 4} to {22, 4}, so it
    // begins in the open zone and reaches into the closed one.
    VtFieldObject& bush = Place(ObjectKind::Produce_Static, {19, 4}, 1, 4);
    bush.CurrentLockZoneID = field.FindFieldObjectZoneID(bush);
    // The visibility and the path finder are brought up to date first, since a change of zone
    // alone need not have reached them.
    const auto look = [&] {
        field.UpdateZoneVisible();
        field.UpdatePathFinder();
        return std::tuple(field.PathFinder().IsWalkable(Walker, {22, 6}), field.GetNode().Find("Fence")->IsActive(),
                          field.GetNode().Find("Forest")->IsActive(), bush.GetNode().IsActive(), Fits(bush),
                          field.GetNewGatherFarmTileCoords(Type_GatherFarmType::FORESTCOLLECT, 99).size());
    };
    EXPECT_EQ(look(), std::tuple(false, true, false, false, false, 0u));
    EXPECT_TRUE(field.GetFieldObjects(false).empty());
    // Twin repeats the id of Zone2, and the second zone with the same id is switched off.
    EXPECT_FALSE(field.GetNode().Find("Twin")->IsActive());
    // The zone has its lawn and also the forest, although the node of the forest is not below
    // Zone2.
    EXPECT_EQ(field.GetZoneAreaList(2).size(), 2u);

    field.SetZoneState(2, eVtZoneState::Opened);
    // The forest has 5 x 2 = 10 tiles. A request for 99 places returns these ten, and a request
    // for fewer returns different tiles.
    EXPECT_EQ(look(), std::tuple(true, false, true, true, true, 10u));
    const std::vector<TileCoord> spots = field.GetNewGatherFarmTileCoords(Type_GatherFarmType::FORESTCOLLECT, 9);
    EXPECT_EQ(std::set(spots.begin(), spots.end()).size(), 9u);
}

TEST_F(TileGridTest, TilesAreFoundOnTheScreen) {
    VtFieldTileMgr& field = Load();
    // Without a camera the answer is tile zero, not a crash, so the result alone does not prove
    // that a tile was hit.
    EXPECT_EQ(field.GetTileCoordByScreenPos({300, 300}), TileCoord::zero) << "there is no camera";
    const glm::vec3 step = field.GetWorldPosByTileCoord({1, 0}, eVtFieldZValue::Original);
    EXPECT_LT(glm::distance(step, {0.516f, 0.258f, 0.447f}), 0.001f);

    Camera& camera = Node::Create("Camera").Add<Camera>();
    // The field finds its camera by this tag.
    camera.GetNode().tag = "MainCamera";
    camera.GetNode().SetPosition({1, 6, -100});
    // The tapped tile, and the floor tile below it. The two tiles differ only if the tapped tile is on a wall.
    const std::pair<TileCoord, TileCoord> cases[] = {
        {{-1, -2}, {-1, -2}}, {{12, 12}, {12, 12}}, {{13, 17}, {12, 15}}, {{18, 13}, {15, 11}}};
    for (const auto& [tile, floor] : cases) {
        // Aims at the middle of the tile. At its corner, a small rounding error could hit a
        // neighbour.
        const glm::vec3 centre = field.GetTileInfo(tile)->position() + field.TileCenterDir();
        TileCoord tapped, below;
        EXPECT_TRUE(field.GetTileInfoByScreenPos(camera.WorldToScreen(centre), tapped, below, false));
        EXPECT_EQ(std::pair(tapped, below), std::pair(tile, floor));
        EXPECT_EQ(field.GetTileCoordByWorldPos(centre, true), tile);
    }
}

TEST_F(TileGridTest, SceneryBlocksTheTilesUnderIt) {
    VtFieldTileMgr& field = Load(std::string(Cottage) + R"(object Rock
  position 0 2.581 0
  VtFieldStaticObject
    PlaceWidth 2
object Stray
  VtFieldObject
)");
    // The scenery takes its tiles during the first frame.
    Frames(1);
    // The rock stands at {5, 5}. Its width of 2 runs along y, so {5, 6} is blocked and {6, 5} is
    // free.
    EXPECT_FALSE(field.IsWalkableTile({5, 5}) || field.IsWalkableTile({5, 6}));
    EXPECT_TRUE(field.IsWalkableTile({6, 5}));
    // A plain VtFieldObject that comes with the template is removed, while the static rock stays.
    EXPECT_FALSE(field.GetNode().Find("Stray"));
}

TEST_F(TileGridTest, ObjectsOfOneKindKeepApart) {
    VtFieldTileMgr& field = Load();
    VtFieldObject& table = Place(ObjectKind::Furniture_Floor, {11, 11}, 2, 2);
    // An object can be registered once. The second attempt is refused.
    EXPECT_FALSE(field.RegistFieldObject(table, true));
    EXPECT_TRUE(Fits(Place(ObjectKind::Carpet, {11, 11}, 3, 3)));
    VtFieldObject& chair = Place(ObjectKind::Furniture_Floor, {14, 14});
    EXPECT_TRUE(Fits(chair) && Fits(table));

    // The chair moves onto the table. The conflict must be seen from both sides, whichever object
    // is asked.
    chair.SetMyCoord({11, 11});
    EXPECT_FALSE(Fits(chair) || Fits(table));
    // Zone 2 is closed, so the chair no longer counts when locked objects are left out.
    chair.CurrentLockZoneID = 2;
    EXPECT_TRUE(Fits(table, false));
    field.UnRegistFieldObject(chair, true);
    EXPECT_TRUE(Fits(table));

    // The table covers 11 to 12 in both directions, so {12, 12} is taken and {13, 13} is free. At
    // {5, 5} there is lawn, where furniture does not belong.
    for (const auto& [tile, fits] : {std::pair(TileCoord{12, 12}, false), {{13, 13}, true}, {{5, 5}, false}}) {
        chair.SetMyCoord(tile);
        EXPECT_EQ(field.CheckFieldObjectMove(chair, false), fits) << tile.ToString();
    }

    Place(ObjectKind::Produce_Dynamic, {5, 5});
    EXPECT_TRUE(Fits(Place(ObjectKind::Produce_Dynamic, {5, 5})));
    // Registering has not changed the tile yet. It stays walkable until the status is calculated
    // from the objects.
    EXPECT_TRUE(field.IsWalkableTile({5, 5}));
    field.CalculateStatusByFieldObject(true);
    EXPECT_FALSE(field.IsWalkableTile({5, 5}));
    // Objects of this kind pass the check even outside the field.
    EXPECT_TRUE(Fits(Place(ObjectKind::CollectFarm, {-50, 0})));
}

TEST_F(TileGridTest, StackedObjectsStandAndFallWithTheirParent) {
    Load();
    const auto stack = [&](VtFieldObject& table) -> VtFieldObject& {
        // The tile of a stacked object counts from its parent. Two cups at {0, 0} on different
        // tables therefore do not collide, but a second one on the same table does.
        VtFieldObject& cup = Place(ObjectKind::Furniture_Floor, {0, 0});
        cup.SetPutonParent(&table);
        return cup;
    };
    VtFieldObject &first = Place(ObjectKind::Furniture_Floor, {11, 11}),
                  &second = Place(ObjectKind::Furniture_Floor, {12, 11});
    VtFieldObject &cup = stack(first), &other = stack(second);
    EXPECT_TRUE(Fits(cup) && Fits(other));
    EXPECT_FALSE(Fits(stack(first)));
    // The cup itself has not moved. It no longer fits because its table now stands on the lawn.
    second.SetMyCoord({5, 5});
    EXPECT_FALSE(Fits(other));
}

TEST_F(TileGridTest, PlacesFromBrokenRecordsFitNowhere) {
    Load();
    // At {29, 29} the object begins inside, but its second tile lies beyond the end. Near
    // INT32_MAX, adding the size would overflow, so the far corner must not wrap round to a valid
    // tile.
    for (const TileCoord tile : {TileCoord{-3, 5},
                                 {29, 29},
                                 {100000, 4},
                                 {INT32_MAX, 4},
                                 {INT32_MAX - 1, INT32_MAX - 1},
                                 {INT32_MIN, INT32_MIN},
                                 {INT32_MAX - 3, INT32_MIN}})
        for (const ObjectKind kind : {ObjectKind::Produce_Static, ObjectKind::Furniture_Wall})
            EXPECT_FALSE(Fits(Place(kind, tile, 2, 2))) << tile.ToString();
    // The broken objects are still registered, and an ordinary one must still find its place among
    // them.
    EXPECT_TRUE(Fits(Place(ObjectKind::Produce_Static, {4, 4})));
}

TEST_F(TileGridTest, FindsTheNearestWalkableTilesWithinADistance) {
    VtFieldTileMgr& field = MakePlainField({9, 9}, {{Area::MovableNot, {2, 2}, {6, 6}}, {Area::Door, {8, 0}, {8, 0}}});
    const struct {
        TileCoord around, from;
        int32_t least, most, rank;
        // The search goes outward in square rings, and the rank picks a tile in the ring, nearest
        // to from first. Ring 1 around the corner has three tiles; seen from {9, 0} they are {1,
        // 0}, {1, 1}, {0, 1}. Rank 2 is the last, and rank 3 finds nothing. If the tile itself
        // will do, the rank does not matter. Even with no real limit the search has to end.
        std::optional<TileCoord> found;
    } cases[] = {
        {{0, 0}, {5, 5}, 0, 9, 3, {{0, 0}}},     {{4, 4}, {4, 0}, 0, 9, 0, {{4, 1}}}, {{4, 4}, {8, 4}, 0, 2, 0, {}},
        {{0, 0}, {0, 9}, 3, 9, 0, {{0, 3}}},     {{0, 0}, {9, 0}, 1, 1, 2, {{0, 1}}}, {{0, 0}, {9, 0}, 1, 1, 3, {}},
        {{0, 0}, {0, 0}, 1, INT32_MAX, 999, {}}, {{9, 0}, {0, 0}, 0, 9, 0, {}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(field.GetNearWalkableTileCoord(Walker, c.around, c.from, c.least, c.most, c.rank), c.found)
            << &c - cases;

    EXPECT_TRUE(field.IsWalkableTile(field.GetRandomWalkableTileCoord(Walker, false, {Area::MovableNot}).value()));
    // The list names the areas to leave out. Without the floor just the door tile remains, so the
    // random choice is certain. Field objects may not walk there and get nothing.
    EXPECT_EQ(field.GetRandomWalkableTileCoord(Walker, false, {Area::Floor}), (TileCoord{8, 0}));
    EXPECT_FALSE(field.GetRandomWalkableTileCoord(eVtWalkableKind::FieldObject, false, {Area::Floor}));
}

TEST_F(TileGridTest, AreasAreMadeAndChangedOnlyWhereTheyFit) {
    VtFieldTileMgr& field = Load();
    field.IsAuthoring = true;
    // An area without width is refused.
    EXPECT_FALSE(field.SettingRealArea({0, 0}, {0, 5}));
    // The corners are sorted, so the field now begins at {1, -4}, which is tile 0. The blocked
    // tiles of the template keep their status.
    ASSERT_TRUE(field.SettingRealArea({40, 40}, {1, -4}));
    EXPECT_EQ(field.GetTileStatus({1, 1}, true, false, false), Status::None);
    EXPECT_EQ(field.GetTileInfo(0)->coordinate, (TileCoord{1, -4}));
    EXPECT_FALSE(field.SettingWalkable(false, {-9, -9}, {1, 5}));

    // The first door would run into the one at {9, 12}, and the floor into the existing floor.
    EXPECT_FALSE(field.MakeArea(Area::Door, {8, 12}, {9, 12}));
    EXPECT_FALSE(field.MakeArea(Area::Floor, {15, 15}, {15, 15}));
    VtFieldArea* door = field.MakeArea(Area::Door, {12, 10}, {13, 10});
    ASSERT_TRUE(door);
    // The name holds both corners and the size: 12 to 13 is two tiles, by one.
    EXPECT_EQ(door->GetNode().name, "Door[12,10][13,10][2x1]");
    // The new extent overlaps the old one. An area must not count as an obstacle to itself.
    EXPECT_TRUE(field.ChangeArea(*door, {11, 10}, {13, 10}));
    EXPECT_FALSE(field.ChangeArea(*door, {9, 10}, {13, 12}));

    // While IsAuthoring is true, an object blocks tiles only if its node is a descendant of the field's node.
    VtFieldObject &tree = Place(ObjectKind::Produce_Static, {22, 4}),
                  &twin = Place(ObjectKind::Produce_Static, {22, 4});
    EXPECT_TRUE(field.CheckFieldObjectMove(tree, true));
    twin.GetNode().SetParent(&field.GetNode());
    EXPECT_FALSE(field.CheckFieldObjectMove(tree, true));
    EXPECT_EQ(field.GetCreateIndex(), 1);
}

TEST_F(TileGridTest, TheGridShowsTheTilesForTheKindOfTheHeldObject) {
    Tables::Open(
        "INSERT INTO FlatColorData (fc_Id, fc_Type, fc_PlaceLocate, fc_OutlineColorA) VALUES (1, 102, 1, 255);");
    VtFieldTileMgr& field = Load();
    VtRoomGridMaker& maker = *VtUtil::InstantiateTemplate("GridMaker")->Get<VtRoomGridMaker>();
    const auto shownCells = [&] {
        std::vector<size_t> cells;
        // A cell has four edges with two points each, so eight points make one cell. Grids that
        // are hidden do not appear in the list.
        for (const LineRenderer* lines : maker.GetNode().GetAllBelow<LineRenderer>())
            cells.push_back(lines->GetPoints().size() / 8);
        return cells;
    };
    maker.init();
    // A second call must not create the grids again.
    maker.init();
    Frames(1);
    EXPECT_EQ(maker.GetNode().GetChildren().size(), 4u);
    EXPECT_THAT(shownCells(), ElementsAre());
    EXPECT_EQ(maker.wallGrids[0].gridObject->GetColors()[0].a, 255);
    EXPECT_EQ(maker.floorGrids[0].gridObject->GetColors()[0].a, 0) << "the table has no colour for floors";

    maker.EnableGrid_Floor(Place(ObjectKind::Carpet, {11, 11}));
    // A carpet may lie on the lawn and in the room, so both grids appear. Furniture below gets the
    // 36 tiles of the room alone, and each wall has 6 x 3 = 18.
    EXPECT_THAT(shownCells(), ElementsAre(20 * 9 - 5, 36));  // left out: 4 blocked tiles, and 1 tile on a wall's rim
    maker.EnableGrid_Floor(Place(ObjectKind::Furniture_Floor, {11, 11}));
    maker.EnableGrid_Wall(Place(ObjectKind::Furniture_Wall, {11, 16}));
    EXPECT_THAT(shownCells(), ElementsAre(36, 18, 18));
    maker.SetGrid_Wall(false);
    EXPECT_EQ(shownCells().size(), 3u);
    // The wall grids fade out, so they are still there right after the call and gone four frames
    // later.
    Pass(0.2f);
    EXPECT_THAT(shownCells(), ElementsAre(36));

    field.SetZoneState(2, eVtZoneState::Opened);
    field.SetZoneState(1, eVtZoneState::Closed);
    field.UpdatePathFinder();
    maker.CreateGrid(2);
    maker.EnableGrid_Floor(Place(ObjectKind::Produce_Static, {5, 5}));
    // The grid is now that of zone 2, whose lawn has 5 x 9 = 45 tiles. Zone 1 is closed and adds
    // none.
    EXPECT_THAT(shownCells(), ElementsAre(45));
}

TEST_F(TileGridTest, AFlatTileCoversItsFootprint) {
    VtFieldTileMgr& field = Load();
    FlatTileCtrl& flat = *VtUtil::InstantiateTemplate("Etc/FlatTile", eBundleNameType::Etc)->Get<FlatTileCtrl>();
    // The height of 3 runs along x, so the tile covers {0, 0} to {2, 0} and nothing at y = 1.
    flat.SetFlatTile(ObjectKind::Furniture_Floor, 1, 3);
    for (const auto& [tile, isCovered] : {std::pair(TileCoord{2, 0}, true), {{3, 0}, false}, {{0, 1}, false}}) {
        const glm::vec2 centre = field.GetTileInfo(tile)->position() + field.TileCenterDir();
        EXPECT_EQ(flat.Get<Collider>()->Cast({{centre, -9}}, 99).has_value(), isCovered) << tile.ToString();
    }
    int32_t depth = 7;
    flat.SetSpriteDepth("Field", depth);
    flat.IsForTutorialArrow = true;
    flat.SetSpriteDepth("Field", depth);
    // The depth is passed by reference and counted up for the next sprite. Over the two calls it
    // rises by one, from 7 to 8: the call made for the tutorial arrow uses up no depth.
    EXPECT_EQ(std::pair(flat.Get<Renderer>()->GetOrder(), depth), std::pair(7, 8));
}

TEST_F(TileGridTest, OverlaysDrawThemselves) {
    VtFieldTileMgr& field = Load();
    Node::Create("Camera").Add<Camera>().GetNode().SetPosition({0, 0, -10});
    GridChunkManager& chunks = Node::Create("Chunks").Add<GridChunkManager>();
    GridDemo& demo = Node::Create("Demo").Add<GridDemo>();
    demo.endCoord = {3, 1};
    field.PathFinder().DrawWalkableGizmo = true;
    field.PathFinder().DrawGizmos();
    Frames(2);
    EXPECT_GT(Drawing::GetFigures().drawCalls, 0);
    int32_t offset = 0;
    // A chunk is 32 tiles wide: 33 lies in chunk 1 with 1 left over, 66 in chunk 2 with 2 left
    // over. The offset is 2 * 32 + 1 = 65.
    EXPECT_EQ(chunks.FindChunkAndCoordinate(33, 66, offset)->GetNode().name, "Grid 1 2");
    EXPECT_EQ(offset, 65);
    // A grid of 3 x 1 cells has four lines one way and two the other, with two points each.
    EXPECT_EQ(demo.GetBelow<LineRenderer>()->GetPoints().size(), 12u);
}
