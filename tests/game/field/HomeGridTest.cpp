/*
 * Tests three sides of the home's field: the grid lines and skins of the cottage, the draw order
 * of the avatar against scenery, and walking through closed zones. The first two clear the home on
 * the server before Start(), since such changes must come before the game starts. The last one
 * swaps the current field in the running game and then updates the path finder.
 */
#include "engine/gfx/LineRenderer.h"
#include "game/field/grid/VtRoomGridMaker.h"
#include "game/field/HomeTest.h"
#include "game/field/model/CDZone.h"
#include "game/field/PlainField.h"
#include "game/field/scenery/VtFieldStaticObject.h"
#include "game/field/sprites/VtKit2dFieldSprite.h"

using HomeGridTest = HomeTest;

TEST_F(HomeGridTest, TheCottageHasGridLinesAndWearsSkins) {
    ClearHome();
    const int64_t chair = Put(Chair, {20, 34});
    Start();
    VtRoomGridMaker& maker = *VtRoomGridMaker::Get();
    maker.EnableGrid_Floor(*Shown(chair));
    EXPECT_TRUE(maker.GetBelow<LineRenderer>());

    VtFieldArea& floor = *VtFieldTileMgr::Get()->GetFieldZone(2)->GetFieldArea(eVtFieldAreaKind::Floor);
    floor.SetAreaSprite("tile_wall_stripes");
    EXPECT_EQ(floor.FieldSprite->GetSpriteName(), "tile_wall_stripes");
    // An empty name takes the skin off again, and the floor goes back to its bare sprite.
    floor.SetAreaSprite("");
    EXPECT_EQ(floor.FieldSprite->GetSpriteName(), "tile_floor_bare");
    Until([&] { return floor.IsAreaSpriteLoadingCompleate(); });
}

TEST_F(HomeGridTest, WhoeverStandsInFrontOfTheSceneryIsDrawnOverIt) {
    ClearHome();
    Start();
    const auto scenery = Engine::FindAll<VtFieldStaticObject>();
    const auto logs = std::ranges::find(scenery, TileCoord{26, 28}, &VtFieldStaticObject::MyCoord);
    ASSERT_NE(logs, scenery.end());
    const VtObjectChar& me = *Avatar().mCharObject;
    // The logs stand at (26, 28). At (25, 27) the avatar is in front of them and needs the higher
    // sorting order; at (27, 29) it is behind them and must not have it.
    for (const TileCoord tile : {TileCoord{25, 27}, {27, 29}}) {
        Avatar().mCharObject->SetPositionByTileCoord(tile, false);
        VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, {}, true);
        EXPECT_EQ(me.MyStartSortingOrder > (*logs)->SortingOrder, tile.x == 25);
    }
}

TEST_F(HomeGridTest, TheGuildHallsClosedPassagesCanBeCrossed) {
    Start();
    const auto hall = std::make_shared<CDField>();
    hall->Field_ID = 200;
    hall->GetZone(26, true)->ZoneState = eVtZoneState::Closed;
    const std::shared_ptr<CDField> home = Home().CurrentField();
    VtFieldTileMgr& field = MakePlainField({40, 40}, {{eVtFieldAreaKind::RegionFloor, {0, 0}, {39, 39}, 26}});
    const auto isOpen = [&](TileCoord tile) {
        return field.PathFinder().IsWalkable(eVtWalkableKind::CharObject, tile);
    };
    EXPECT_FALSE(isOpen({23, 6}));

    Home().SetCurrentField(hall);
    // The update comes after the swap, so that the tiles are judged by the hall's zones.
    field.UpdatePathFinder();
    EXPECT_TRUE(isOpen({23, 6}));
    EXPECT_FALSE(isOpen({24, 6}));
    EXPECT_FALSE(isOpen({26, 10})) << "the hall has no record of that zone";
    Home().SetCurrentField(home);
}
