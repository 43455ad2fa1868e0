// One step of an NPC's behaviour. It is a copy of a row of the table NPCAIData, and can be edited.
#pragma once

#include "game/field/grid/TileCoord.h"
#include "generated/data/DBC_NPCAIData.h"
#include "generated/enums/eVtNPCAItype.h"

struct VtNPCAIData : DBC_NPCAIData {
    VtNPCAIData() = default;
    explicit VtNPCAIData(const DBC_NPCAIData& row) : DBC_NPCAIData(row) {}
    const DBC_NPCAIData& ConvertToDBCData() const { return *this; }

    eVtNPCAItype Kind() const { return eVtNPCAItype(AIType); }
    TileCoord Move_Point_TileCoord() const { return {Move_Point_TileCoord_X, Move_Point_TileCoord_Y}; }
    void SetMove_Point_TileCoord(TileCoord coord) {
        Move_Point_TileCoord_X = coord.x;
        Move_Point_TileCoord_Y = coord.y;
    }
    std::string ToString() const {
        return "VtNPCAIData[AIID=" + std::to_string(AIID) + ", AIGroupID=" + std::to_string(AIGroupID) + "]";
    }
};
