// The tile grid of the loaded field, on the root object of its template: the tilted plane, the status of each tile, the
// areas and zones, and what stands where.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"

// The depth of a tile's place in the world: on the tilted plane, the manager's own, or that of placed objects.
enum class eVtFieldZValue : int32_t { Original = 0, Zero = 1, Object = 2 };
#include "game/field/grid/TileCoord.h"

class VtFieldZone;

class VtFieldTileMgr final : public Component {
    CLASS_TYPE(VtFieldTileMgr)

public:
    // Null while no field is loaded.
    static VtFieldTileMgr* Get() { return current.Get(); }

    // The zone with a table id, or null.
    VtFieldZone* GetFieldZone(int32_t zoneId) const;
    // Whether an action spot crafts with an object of the item group and at least the grade.
    bool IsExistCraftingObject(int32_t CraftObjGroupId, int32_t Grade) const;

    // Whether the grid has this tile.
    bool CheckInRealArea(TileCoord coord) const;
    // The tile's low corner.
    glm::vec3 GetWorldPosByTileCoord(TileCoord coord, eVtFieldZValue zValueType);

    int32_t FieldID = 0;  // the row of the field list

    // Whether a character can stand on a tile; false outside the grid.
    bool IsWalkableTile(TileCoord coord) const;
    // The nearest such tile, at most so many tiles away.
    std::optional<TileCoord> GetNearWalkableTileCoord(TileCoord coord, int32_t maxFindSide) const;
    // The tiles of the first door area, also in a hidden zone.
    std::vector<TileCoord> GetDoorTileCoords() const;

private:
    void OnCreated() override { current = this; }

    static inline Ref<VtFieldTileMgr> current;
};
