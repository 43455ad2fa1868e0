// The game's seven fields, such as the home and the square, as the field baker makes them.
#include "engine/gfx/Renderer.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/GameTest.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FieldSpawnTileCoord.h"
#include "generated/net/field.h"

// Loads the fields of the game's table one after another and checks that a character can walk from
// the door to each arrival tile and zone, and that no renderer is empty. Each field is loaded by
// the game's own routine, which the test waits for, and is then reached through the tile manager.
// The path finder works on a prepared state, so it has to be updated after a load and after each
// change of a zone before a path is asked for.
TEST_F(GameTest, EveryFieldCanBeWalkedFromItsDoorToEachZoneAndArrival) {
    // Furniture from the player's record could stand in the way, and only the plans are tested
    // here.
    Player().fields->velmoraFieldObjects.clear();
    Start();
    ASSERT_EQ(DBC_FieldList::GetAll().size(), 7u);
    for (const auto& row : DBC_FieldList::GetAll()) {
        SCOPED_TRACE(row->FieldPrefabName);
        const RoutineHandle loading =
            Routines::Free().Start(VtGlobalGameStatusMgr::Get()->_FieldPrefabLoading(row->FieldId, {}, nullptr));
        Until([&] { return !loading.IsRunning(); });
        VtFieldTileMgr& field = *VtFieldTileMgr::Get();
        ASSERT_EQ(field.FieldID, row->FieldId);
        EXPECT_TRUE(VtFieldActionCtrl::msRoomOut_Host && VtFieldActionCtrl::msRoomOut_Guest &&
                    VtFieldActionCtrl::msRoomOut_Npc);

        field.UpdatePathFinder();
        const TileCoord door = field.GetDoorTileCoords().at(0);
        // Only whether a way exists matters, so the way itself is dropped.
        const auto reaches = [&](TileCoord goal) {
            VtWaypointMap way;
            return field.PathFinder().FindPath(eVtWalkableKind::CharObject, door, goal, way);
        };
        // The field counts as its own origin, so for the square the set is full once arrivals from
        // the other six have been added.
        std::set<int32_t> origins{row->FieldId};
        for (const auto& arrival : DBC_FieldSpawnTileCoord::GetAll()) {
            if (arrival->ToFieldId != row->FieldId) continue;
            origins.insert(arrival->FromFieldId);
            EXPECT_TRUE(reaches({arrival->StartPosTileX, arrival->StartPosTileY})) << "arrival " << arrival->SpawnIndex;
        }
        // The menu leads to the square and the guild hall from everywhere.
        if (row->isFirstSquare) EXPECT_EQ(origins.size(), DBC_FieldList::GetAll().size());
        // Zones can be opened in any order, so the way to a zone must not lead through a closed one.
        for (VtFieldZone* zone : field.GetZoneList()) {
            field.SetZoneState(zone->ZoneID, eVtZoneState::Opened);
            field.UpdatePathFinder();
            // A zone without a floor area has a region floor instead, and its centre is the goal.
            const VtFieldArea* floor = zone->GetFieldArea(eVtFieldAreaKind::Floor);
            EXPECT_TRUE(
                reaches((floor ? floor : zone->GetFieldArea(eVtFieldAreaKind::RegionFloor))->Info.CenterCoord()))
                << "zone " << zone->ZoneID;
            // Back to its preset state, so the next zone is tested without this one opened for it.
            field.SetZoneState(zone->ZoneID, zone->PresetState);
        }
        for (Renderer* renderer : field.GetNode().GetAllBelow<Renderer>())
            EXPECT_FALSE(renderer->GetBounds().IsEmpty()) << renderer->GetNode().name;
    }
}
