/*
 * Turns the skins and objects in a home into decoration points, a bonus rate and a crowding
 * penalty. CalculateDecoInfo and UpdateRoomDecoPoints share AddZone, which adds one zone's points
 * and tiles to a DecoInfo. Outdoor zones are counted afresh each time, but a room contributes only
 * the decoPoint stored in its record. After a change in a room, UpdateRoomDecoPoints therefore has
 * to run before CalculateDecoInfo, or the total is out of date. CheckDecoration then compares the
 * totals from before and after the change.
 */
#include "standin/game/homes/Decoration.h"

#include "data/rules/DecoMath.h"
#include "data/rules/ItemGrade.h"
#include "data/rules/VtUtilBuff.h"
#include "generated/data/DBC_DecoBonus.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Rules.h"

namespace {

Row<DBC_ItemData> FindItem(int32_t itemId) { return DBC_ItemData::GetData(itemId, false); }

// Items with a DecoPoint below 1 go into usedDecoPoint and the others into maxDecoPoint. The two
// sums stay apart because a room's record keeps only the second one.
void AddPoints(DecoInfo& deco, int32_t itemId, const DBC_ItemData& item) {
    (item.DecoPoint < 1 ? deco.usedDecoPoint : deco.maxDecoPoint) += GradedDecoPoint(item.DecoPoint, itemId);
}

// Whether an item counts as decoration. Gathering spots don't.
bool IsDecoration(const DBC_ItemData& item) {
    return item.PlaceType == Type_ItemPlaceType::FUNITURETYPE ||
           (item.PlaceType == Type_ItemPlaceType::PRODUCETYPE && item.FarmType != Type_FarmType::COLLECTTYPE);
}

void AddZone(DecoInfo& deco, const UserZone& zone, const List<UserFieldObject>& objects) {
    if (const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(zone.zoneId, false))
        deco.totalTileCount += row->PlaceableTileCount;
    for (const int32_t skinId : {zone.wallSkinItemId, zone.floorSkinItemId})
        if (const Row<DBC_ItemData> skin = FindItem(skinId)) AddPoints(deco, skinId, *skin);
    for (const UserFieldObject& object : objects) {
        // The list holds the objects of the whole home, so objects in other zones are skipped
        // here, as are items without a data row.
        const Row<DBC_ItemData> item = object.zoneSeq == zone.zoneSeq ? FindItem(object.itemId) : nullptr;
        if (!item || !IsDecoration(*item)) continue;
        AddPoints(deco, object.itemId, *item);
        deco.filledTileCount += item->DecoPanaltyTileCnt;
    }
}

// Returns the bonus rate for the points. Points below all ranges get the rate of the lowest range.
int32_t GetBonusRate(int32_t points) {
    // The ranges may come in any order. With MinDeco values of 0, 100 and 300, 150 points reach
    // the range at 100, while -5 points reach none and get the rate of the range at 0.
    Row<DBC_DecoBonus> lowest = nullptr, reached = nullptr;
    for (const Row<DBC_DecoBonus> range : DBC_DecoBonus::GetAll()) {
        if (!lowest || range->MinDeco < lowest->MinDeco) lowest = range;
        if (range->MinDeco <= points && (!reached || range->MinDeco > reached->MinDeco)) reached = range;
    }
    return reached ? reached->DecoRate : lowest ? lowest->DecoRate : 0;
}

// The percentage by which the avatar's clothes and perfumes reduce the penalty for a crowded home.
int32_t GetPenaltyBuff(const UserInfo& info) {
    int32_t percent = 0;
    const auto add = [&](int32_t itemId) {
        auto buffs = VtUtil::GetItemBuffValues(FindItem(itemId));
        for (const int32_t value : buffs[int32_t(Ref_BuffDesc::BN_DECOPENALTY)]) percent += value;
    };
    for (const auto& [id, cloth] : info.equipedDressroomItems) add(cloth.itemId);
    for (const auto& [id, perfume] : info.itemConsumingBuffs) add(perfume.itemId);
    // Several items can add up to more than 100 percent, so the sum is capped there.
    return std::min(percent, 100);
}

}  // namespace

DecoInfo CalculateDecoInfo(const UserInfo& info, const UserFieldData& home) {
    DecoInfo deco;
    if (const Row<DBC_UserPreset> preset = DBC_UserPreset::GetData(1, false)) deco.maxDecoPoint = preset->DecoPoint;
    for (const UserField& field : home.fields) {
        const Row<DBC_FieldList> row = DBC_FieldList::GetData(field.fieldId, false);
        if (row && row->FieldType == Type_FieldType::Room) deco.maxDecoPoint += field.decoPoint;
        if (!row || row->FieldType != Type_FieldType::Field) continue;
        for (const UserZone& zone : home.zones)
            if (zone.fieldSeq == field.fieldSeq) AddZone(deco, zone, home.velmoraFieldObjects);
    }
    deco.currentDecoPoint = deco.maxDecoPoint + deco.usedDecoPoint;
    deco.decoBonusRate = GetBonusRate(deco.currentDecoPoint);
    deco.fieldComplexity = CrowdingPenalty(deco.filledTileCount, deco.totalTileCount, GetPenaltyBuff(info));
    return deco;
}

// Works out the room from nothing, so calling it twice does no harm. Only maxDecoPoint is kept, so
// items with a DecoPoint below 1 don't lower the room's points.
void UpdateRoomDecoPoints(UserField& room, const UserFieldData& home) {
    DecoInfo deco;
    for (const UserZone& zone : home.zones)
        if (zone.fieldSeq == room.fieldSeq) AddZone(deco, zone, home.velmoraFieldObjects);
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(room.fieldId, false);
    // Levels start at 1 and the list at 0. Without an entry for the level, the limit is 0. With a
    // limit of 1000, a room worth 1200 points keeps 1200 in originDecoPoint but gets a decoPoint
    // of 1000.
    const int32_t* most = row ? row->MaxDecoPointEachLevelListArray.At(room.level - 1) : nullptr;
    room.originDecoPoint = deco.maxDecoPoint;
    room.decoPoint = std::min(deco.maxDecoPoint, most ? *most : 0);
    room.filledTileCount = deco.filledTileCount;
}

void CheckDecoration(const DecoInfo& before, const DecoInfo& after, bool spendsPoints) {
    // A home that is already below 0 can still be improved: going from -20 to -10 passes if no
    // points are spent, but going from -20 to -30 is refused.
    if (after.currentDecoPoint < 0 && (spendsPoints || after.currentDecoPoint < before.currentDecoPoint))
        throw Refusal{Ref_CmdResult::INVALID_DECO_POINT};
    // A home that is already over the limit may stay as crowded as it was, so that objects can
    // still be moved or removed. From 90, a change to 85 passes and a change to 95 is refused.
    if (after.fieldComplexity > std::max(mostCrowding, before.fieldComplexity))
        throw Refusal{Ref_CmdResult::INVALID_DECO_COMPLEXITY};
}
