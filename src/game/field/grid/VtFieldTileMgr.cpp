#include "game/field/grid/VtFieldTileMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldTileMgr, Component)

VtFieldZone* VtFieldTileMgr::GetFieldZone(int32_t) const { return NotBuilt(nullptr); }

bool VtFieldTileMgr::IsExistCraftingObject(int32_t, int32_t) const { return NotBuilt(false); }

bool VtFieldTileMgr::IsWalkableTile(TileCoord coord) const { return NotBuilt(false); }

std::optional<TileCoord> VtFieldTileMgr::GetNearWalkableTileCoord(TileCoord coord, int32_t maxFindSide) const {
    return NotBuilt(std::optional<TileCoord>());
}

std::vector<TileCoord> VtFieldTileMgr::GetDoorTileCoords() const { return NotBuilt(std::vector<TileCoord>()); }

bool VtFieldTileMgr::CheckInRealArea(TileCoord) const { return NotBuilt(false); }
glm::vec3 VtFieldTileMgr::GetWorldPosByTileCoord(TileCoord, eVtFieldZValue) { return NotBuilt(glm::vec3(0)); }
