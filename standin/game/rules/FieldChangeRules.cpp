// The player's villa and rooms: buying and entering them, and the car that drives to the villa.
#include "core/collections/VtKeyGenerator.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ShopType.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Conditions.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

namespace {

// Refuses a field that the player does not own.
Row<DBC_FieldList> OwnedField(const UserFieldData& home, int32_t fieldSeq) {
    // The result is the address of an existing row, so callers use it without a null check.
    // GetFieldObjects calls this for the refusal alone and ignores the row.
    return &RequireFieldRow(home, fieldSeq, Ref_CmdResult::NIMBO_NOTEXISTDATA);
}

// Returns copies. The list starts from Empty() so that a field without zones yields an empty list,
// not a missing one.
List<UserZone> ZonesOf(const UserFieldData& home, int32_t fieldSeq) {
    List<UserZone> zones = List<UserZone>::Empty();
    for (const UserZone& zone : home.zones)
        if (zone.fieldSeq == fieldSeq) zones.push_back(zone);
    return zones;
}

// Whether the player's home or villa has a matching zone for each zone of the room.
bool HasZonesFor(UserFieldData& home, const DBC_FieldList& room) {
    // The main field is the one of type Field in the same FieldGroupId as the room. A field whose
    // id has no row doesn't match.
    const auto isMainField = [&](const UserField& field) {
        const Row<DBC_FieldList> row = DBC_FieldList::GetData(field.fieldId, false);
        return row && row->FieldType == Type_FieldType::Field && row->FieldGroupId == room.FieldGroupId;
    };
    const auto main = std::ranges::find_if(home.fields, isMainField);
    if (main == home.fields.end()) return false;
    // Zones are matched by ZoneGroupId, since the room and the main field have zones of their own.
    // If the room needs groups 1 and 2 and the main field has only 1, the answer is false. A room
    // without zone rows passes.
    for (const Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll())
        if (zone->FieldId == room.FieldId && !FindZone(home, main->fieldSeq, zone->ZoneGroupId)) return false;
    return true;
}

// Every check in this method comes before Charge, which works directly on the player's wallet. A
// new check belongs above it, or a refused player could lose the money.
BuyFieldRes BuyField(RequestContext& context, const BuyFieldReq& req) {
    UserFieldData& home = HomeOf(context);
    UserGameData& data = *context.player.info->gameData;
    const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(req.shopId, false);
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(req.fieldId, false);
    Require(goods && row && goods->ShopType == Type_ShopType::ROOMSHOP && goods->ItemId == req.fieldId);
    // The number of copies already owned is the index of the next price. With prices 0, 500 and
    // 900, a player who owns one copy pays 500. The checks below stop at LimitCnt and at the end
    // of either price list, so the index stays in range.
    const size_t owned = size_t(std::ranges::count(home.fields, req.fieldId, &UserField::fieldId));
    Require(owned < size_t(row->LimitCnt) && owned < row->BuyPriceTypeListArray.size() &&
            owned < row->BuyPriceValueListArray.size());
    // The price sent by the game must equal the one in the table, so the player never pays an
    // amount other than the one sent.
    Require(req.totalFieldPrice == row->BuyPriceValueListArray[owned]);
    if (!IsOpen(context.player, row->OpenTypeArray, row->OpenValueArray))
        throw Refusal{Ref_CmdResult::OPEN_CONDITION_FAIL};
    if (row->FieldType == Type_FieldType::Room && !HasZonesFor(home, *row)) throw Refusal{Ref_CmdResult::INVALID_ZONE};
    Charge(data, row->BuyPriceTypeListArray[owned], req.totalFieldPrice);
    BuyFieldRes res;
    res.shopId = req.shopId;
    res.fieldId = req.fieldId;
    res.userMoney = GetMoney(data);
    res.field = AddField(home, *row);
    // Runs after AddField, so that the new field is already part of the home.
    StartProducing(context);
    // Uses the fieldSeq of the new copy, because several copies of a field can share one fieldId.
    res.zones = ZonesOf(home, res.field->fieldSeq);
    return res;
}

// Despite its name, mainFieldId holds a fieldSeq: it is looked up as one among the player's
// fields. A room gets the same refusal as a field that the player doesn't own, and choosing the
// current main field again is refused too.
ChangeMainFieldIdRes ChangeMainField(RequestContext& context, const ChangeMainFieldIdReq& req) {
    if (OwnedField(HomeOf(context), req.mainFieldId)->FieldType != Type_FieldType::Field)
        throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    int32_t& mainFieldId = context.player.info->gameData->mainFieldId;
    if (mainFieldId == req.mainFieldId) throw Refusal{Ref_CmdResult::ALREADY_EXIST_EQUIPPED_ITEM};
    ChangeMainFieldIdRes res;
    // mainFieldId is a reference into gameData, so this line both stores the choice and fills the
    // reply.
    res.mainFieldId = mainFieldId = req.mainFieldId;
    return res;
}

GetFieldObjectListRes GetFieldObjects(RequestContext& context, const GetFieldObjectListReq& req) {
    const UserFieldData& home = HomeOf(context);
    OwnedField(home, req.fieldSeq);
    GetFieldObjectListRes res;
    res.fieldSeq = req.fieldSeq;
    res.userZones = ZonesOf(home, req.fieldSeq);
    res.fieldObjects = List<UserFieldObject>::Empty();
    // Objects carry a zoneSeq but are requested by field, so they are picked by the zones
    // collected above.
    for (const UserFieldObject& object : home.velmoraFieldObjects)
        if (std::ranges::count(res.userZones, object.zoneSeq, &UserZone::zoneSeq)) res.fieldObjects.push_back(object);
    return res;
}

ChangeGarageObjectRes ChangeGarageObject(RequestContext& context, const ChangeGarageObjectReq& req) {
    const List<UserFieldObject>& objects = HomeOf(context).velmoraFieldObjects;
    const auto car = std::ranges::find(objects, req.garageObjectId, &UserFieldObject::id);
    // An unknown object gives a null item, and so does an item without a row. Both then get the
    // same refusal as an object that isn't linked to the garage.
    const Row<DBC_ItemData> item = car == objects.end() ? nullptr : DBC_ItemData::GetData(car->itemId, false);
    if (!item || item->UiLinkType != Ref_UiLinkType::GARAGE) throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    ChangeGarageObjectRes res;
    res.garageObjectId = context.player.info->gameData->garageObjectId = req.garageObjectId;
    return res;
}

const Rules rules{BuyField, ChangeMainField, GetFieldObjects, ChangeGarageObject};

// Places a car at the start of the first parking area and makes it the current garage object, so
// the account doesn't have to choose one first.
void ParkCar(RequestContext& context) {
    constexpr int32_t coralCar = 4301;
    UserFieldData& home = HomeOf(context);
    const auto zone = std::ranges::find(home.zones, ParkingZoneId, &UserZone::zoneId);
    const Rows<DBC_ZoneAreaInfo> areas = DBC_ZoneAreaInfo::GetAll(ParkingZoneId);
    // Without this check, areas[0] and the zone below would be read from empty results. The
    // account then simply gets no car here.
    if (zone == home.zones.end() || areas.empty()) return;
    UserFieldObject car;
    // The new key serves both as the object's id and as garageObjectId, which is how the two stay
    // linked.
    car.id = VtKeyGenerator::Instance().NewKey();
    car.zoneSeq = zone->zoneSeq;
    car.itemId = coralCar;
    car.posX = areas[0]->StartX;
    car.posY = areas[0]->StartY;
    home.velmoraFieldObjects.push_back(car);
    context.player.info->gameData->garageObjectId = car.id;
}

const StartsWith car(Account::Rich, ParkCar);

}  // namespace
