/*
 * Derives lookups from the tables of fields, zones, farms and decoration bonuses. Three Init
 * methods fill them, each replacing only its own part, so they can run in any order and be
 * repeated. The getters read what was built; only the group of a zone and the decoration penalty
 * also ask a table at the time of the call.
 */
#include "data/indexes/GameDataFields.h"

#include "data/indexes/VtUtilTestData.h"
#include "generated/data/DBC_DecoBonus.h"
#include "generated/data/DBC_DecoPenalty.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_FarmType.h"

// Both start as empty containers instead of null, so that DefaultFields can be dereferenced before
// InitFieldData has run.
GameDataFields::GameDataFields()
    : defaultFields(std::make_shared<std::vector<Row<DBC_FieldList>>>()),
      zones(std::make_shared<std::map<int32_t, Zones>>()) {}

void GameDataFields::InitFieldData() {
    std::vector<Row<DBC_FieldList>> owned;
    groups.clear();
    for (Row<DBC_FieldList> field : DBC_FieldList::GetAll()) {
        if (field->BuyPriceType == Ref_PriceType::DEFAULT) owned.push_back(field);
        // A field without a group row gets no entry, which GetMainFieldID later reports as -1.
        if (Row<DBC_FieldGroup> group = DBC_FieldGroup::GetData(field->FieldGroupId, true))
            groups.emplace(field->FieldId, group);
    }
    // A new list replaces the old one, which is never altered, so whoever still holds the old one
    // can go on iterating.
    defaultFields = std::make_shared<std::vector<Row<DBC_FieldList>>>(std::move(owned));

    zones = std::make_shared<std::map<int32_t, Zones>>();
    defaultZones.Clear();
    zoneOfGroup.clear();
    for (Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll()) {
        (*zones)[zone->FieldId].Add(zone->ZoneId, zone);
        if (zone->BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT)) defaultZones[zone->FieldId].push_back(zone);
        // If two zones of a field share a group, the later row wins.
        zoneOfGroup[{zone->FieldId, zone->ZoneGroupId}] = zone->ZoneId;
    }
}

Row<DBC_FieldGroup> GameDataFields::GetFieldGroupByFieldID(int32_t fieldID) const {
    const auto group = groups.find(fieldID);
    return group == groups.end() ? nullptr : group->second;
}

Row<DBC_FieldGroup> GameDataFields::GetFieldGroupByZoneID(int32_t zoneID) const {
    const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(zoneID, false);
    return zone ? GetFieldGroupByFieldID(zone->FieldId) : nullptr;
}

int32_t GameDataFields::GetMainFieldID(int32_t fieldID) const {
    const Row<DBC_FieldGroup> group = GetFieldGroupByFieldID(fieldID);
    return group ? group->FieldId : -1;
}

std::shared_ptr<const GameDataFields::Zones> GameDataFields::GetZoneList(int32_t fieldID) const {
    return Entry(zones, fieldID);
}

RowList<DBC_ZoneList> GameDataFields::GetDefaultZoneList(int32_t fieldID) const { return defaultZones.Find(fieldID); }

int32_t GameDataFields::GetZoneID(int32_t fieldid, int32_t groupid) const {
    const auto zone = zoneOfGroup.find({fieldid, groupid});
    return zone == zoneOfGroup.end() ? -1 : zone->second;
}

void GameDataFields::InitFarmData() {
    farmsByItem.Clear();
    farmsByPlace.Clear();
    for (Row<DBC_FarmData> farm : DBC_FarmData::GetAll()) {
        // AllowTestData is read here and not in the getters, so a change to it takes effect only
        // when this method runs again.
        if (!VtUtil::IsDBCShow(farm->IsShow, farm->IsTestData)) continue;
        farmsByItem[farm->ItemId].push_back(farm);
        if (farm->FarmType == Type_FarmType::COLLECTTYPE) farmsByPlace[farm->GatherFarmType].push_back(farm);
    }
    // Only the lists by item are sorted, with FarmId deciding between equal SortIndex values; the
    // lists by place keep the table's order.
    farmsByItem.Sort([](Row<DBC_FarmData> a, Row<DBC_FarmData> b) {
        return std::pair(a->SortIndex, a->FarmId) < std::pair(b->SortIndex, b->FarmId);
    });
}

RowList<DBC_FarmData> GameDataFields::GetFarmDatasByItemID(int32_t itemID) const { return farmsByItem.Find(itemID); }

RowList<DBC_FarmData> GameDataFields::GetFarmDatasByGatherFarmType(Type_GatherFarmType type) const {
    return farmsByPlace.Find(type);
}

void GameDataFields::InitDecoData() {
    const Rows<DBC_DecoBonus> rows = DBC_DecoBonus::GetAll();
    decoRanges.assign(rows.begin(), rows.end());
    // RangeRate takes the first match, so where ranges overlap the one with the lower MinDeco
    // wins, and the stable sort leaves ties in table order.
    std::stable_sort(decoRanges.begin(), decoRanges.end(),
                     [](Row<DBC_DecoBonus> a, Row<DBC_DecoBonus> b) { return a->MinDeco < b->MinDeco; });
    // With an empty table these values stay, so every score counts as below the minimum and its
    // rate is 0.
    minDeco = INT32_MAX;
    maxDeco = INT32_MIN;
    for (Row<DBC_DecoBonus> range : decoRanges) {
        minDeco = std::min({minDeco, range->MinDeco, range->MaxDeco});
        maxDeco = std::max({maxDeco, range->MinDeco, range->MaxDeco});
    }
}

int32_t GameDataFields::GetDecoBonusRate(int32_t currentDeco) const {
    if (currentDeco <= minDeco) return MinDecoPoint_BonusRate();
    if (currentDeco >= maxDeco) return MaxDecoPoint_BonusRate();
    return RangeRate(currentDeco);
}

// Both ends of a range are inclusive, and points in a gap between ranges earn 0.
int32_t GameDataFields::RangeRate(int32_t deco) const {
    for (Row<DBC_DecoBonus> range : decoRanges)
        if (range->MinDeco <= deco && deco <= range->MaxDeco) return range->DecoRate;
    return 0;
}

// Looks up the penalty by the whole percentage of empty tiles, rounded down: 150 of 200 tiles used
// leaves 50, so row 25 applies. An overfull home counts as 0 percent empty, as does one without
// tiles, which also avoids dividing by zero. The 64-bit arithmetic keeps the multiplication by 100
// from overflowing.
int32_t GameDataFields::GetDecoPenaltyByTileCount(int32_t currentTileCount, int32_t totalTileCount) {
    const int64_t empty = int64_t(totalTileCount) - std::min(currentTileCount, totalTileCount);
    const int64_t percent = totalTileCount == 0 ? 0 : std::clamp<int64_t>(empty * 100 / totalTileCount, 0, 100);
    const Row<DBC_DecoPenalty> row = DBC_DecoPenalty::GetData(int32_t(percent), true);
    return row ? row->DecoPenaltyVaule : 0;
}
