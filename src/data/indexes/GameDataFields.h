// Indexes of the game's fields (places such as the home), their zones, the crops, and the bonus for decorations. Hidden
// fields and zones are included.
#pragma once

#include "data/store/RowList.h"
#include "engine/base/Containers.h"

struct DBC_DecoBonus;
struct DBC_FarmData;
struct DBC_FieldGroup;
struct DBC_FieldList;
struct DBC_ZoneList;
enum class Type_GatherFarmType : int32_t;

class GameDataFields {
public:
    // The game's fields that every player has from the start, such as the home.
    const RowList<DBC_FieldList>& DefaultFields() const { return defaultFields; }
    Row<DBC_FieldGroup> GetFieldGroupByFieldID(int32_t fieldID) const;
    Row<DBC_FieldGroup> GetFieldGroupByZoneID(int32_t zoneID) const;
    // The id of the main field to which a room belongs, or a main field's own id. -1 if the field has no group.
    int32_t GetMainFieldID(int32_t fieldID) const;

    // The zones of a game field, keyed by id and in the table's order. Null if there are none.
    using Zones = Dict<int32_t, Row<DBC_ZoneList>>;
    std::shared_ptr<const Zones> GetZoneList(int32_t fieldID) const;
    // The zones that are open from the start, or null.
    RowList<DBC_ZoneList> GetDefaultZoneList(int32_t fieldID) const;
    // The id of the field's zone that belongs to this zone group; -1 if the field has no such zone.
    int32_t GetZoneID(int32_t fieldid, int32_t groupid) const;

    // The crops that grow on an item, sorted by SortIndex. Null if there are none.
    RowList<DBC_FarmData> GetFarmDatasByItemID(int32_t itemID) const;
    RowList<DBC_FarmData> GetFarmDatasByGatherFarmType(Type_GatherFarmType type) const;  // wild things to gather

    // The bonus in percent for a home's decoration points. Points outside the table's range are clamped.
    int32_t GetDecoBonusRate(int32_t currentDeco) const;
    int32_t MinDecoPoint() const { return minDeco; }
    int32_t MaxDecoPoint() const { return maxDeco; }
    int32_t MinDecoPoint_BonusRate() const { return RangeRate(minDeco); }
    int32_t MaxDecoPoint_BonusRate() const { return RangeRate(maxDeco); }
    // The penalty for a crowded home, from the table DecoPenalty. The fewer tiles are empty, the higher it is.
    static int32_t GetDecoPenaltyByTileCount(int32_t currentTileCount, int32_t totalTileCount);

protected:
    GameDataFields();
    void InitFieldData();
    void InitFarmData();
    void InitDecoData();

private:
    int32_t RangeRate(int32_t deco) const;

    RowList<DBC_FieldList> defaultFields;
    std::unordered_map<int32_t, Row<DBC_FieldGroup>> groups;  // each field's group, by the field's id
    std::shared_ptr<std::map<int32_t, Zones>> zones;
    RowGroups<int32_t, DBC_ZoneList> defaultZones;
    std::map<std::pair<int32_t, int32_t>, int32_t> zoneOfGroup;  // zones by the ids of their field and group
    RowGroups<int32_t, DBC_FarmData> farmsByItem;
    RowGroups<Type_GatherFarmType, DBC_FarmData> farmsByPlace;
    std::vector<Row<DBC_DecoBonus>> decoRanges;
    int32_t minDeco = INT32_MAX, maxDeco = INT32_MIN;
};
