// Handles requests to open zones, to name and upgrade rooms, and to swap the furniture of a room and the home.
// FieldChangeRules.cpp sells the rooms.
#include "data/rules/Footprint.h"
#include "data/rules/ZoneOpenPrice.h"
#include "engine/base/Utf16.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Conditions.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

namespace {

// Changes the zones, rooms and furniture of a player's home, and throws a Refusal when a request
// doesn't fit its state. The handlers find a field's saved record and table row through
// RequireField or RequireRoom. BuyZone and UpgradeRoom take materials from a Bag, charge the
// wallet, change the home and then calculate the decoration values for the reply. SwapRoom works
// on a copy of the home instead and stores it only after the last check.
constexpr size_t longestRoomName = 20;

// Both members are references, so they are valid only while the home and its list of fields stay
// in place.
struct OwnedField {
    UserField& record;
    const DBC_FieldList& row;
};

OwnedField RequireField(UserFieldData& home, int32_t fieldSeq) {
    const DBC_FieldList& row = RequireFieldRow(home, fieldSeq, Ref_CmdResult::UNKNOWN_FIELD);
    // The search result is used without a check because RequireFieldRow comes first and refuses an
    // unknown field.
    return {*std::ranges::find(home.fields, fieldSeq, &UserField::fieldSeq), row};
}

OwnedField RequireRoom(UserFieldData& home, int32_t fieldSeq, Ref_CmdResult otherwise) {
    const OwnedField field = RequireField(home, fieldSeq);
    if (field.row.FieldType != Type_FieldType::Room) throw Refusal{otherwise};
    return field;
}

// Takes the materials out of the bag and returns the price. A price in cash includes the materials that the player
// lacks.
int32_t TakeZoneMaterials(Bag& bag, const DBC_ZoneList& zone, Ref_PriceType currency) {
    std::vector<int32_t> held;
    for (const int32_t itemId : zone.ReqItemIdArray) held.push_back(bag.Count(itemId));
    VtNetZoneOpenPayInfo prices;
    const bool hasCashPrice = VtNetFunction::CalculateZoneOpenPayInfo(zone, held, prices);
    const bool isCash = currency == Ref_PriceType::CASH;
    Require(isCash ? hasCashPrice
                   : (currency == Ref_PriceType::GOLD || currency == Ref_PriceType::HEART) &&
                         zone.BuyPriceTypeArray.Contains(currency));
    // If 5 pieces are needed and 3 are held, paying with cash takes the 3, while gold or hearts
    // ask the bag for all 5. The shorter of the two lists sets the limit, so neither is read past
    // its end.
    for (size_t i = 0; i < std::min(held.size(), zone.ReqItemValueArray.size()); ++i)
        if (const int32_t count = isCash ? std::min(held[i], zone.ReqItemValueArray[i]) : zone.ReqItemValueArray[i];
            count > 0)
            bag.Take(zone.ReqItemIdArray[i], count);
    return isCash ? prices.PassCashValue : currency == Ref_PriceType::GOLD ? prices.GoldValue : prices.HeartValue;
}

OpenZoneRes BuyZone(RequestContext& context, const OpenZoneReq& req) {
    UserFieldData& home = HomeOf(context);
    UserInfo& info = *context.player.info;
    const OwnedField field = RequireField(home, req.fieldSeq);
    const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(req.zoneId, false);
    if (!row || row->FieldId != field.row.FieldId) throw Refusal{Ref_CmdResult::UNKNOWN_ZONE};
    if (FindZone(home, req.fieldSeq, row->ZoneGroupId)) throw Refusal{Ref_CmdResult::ALREADY_OPENED_ZONE};
    if (!IsOpen(context.player, row->OpenDataIdArray, row->OpenValueArray)) throw Refusal{Ref_CmdResult::INVALID_ZONE};
    Bag bag(info);
    const auto currency = Ref_PriceType(req.priceType);
    // The materials are taken before the charge, since the price is the result of taking them.
    Charge(*info.gameData, currency, TakeZoneMaterials(bag, *row, currency));

    OpenZoneRes res;
    res.fieldSeq = req.fieldSeq;
    res.stackItemInventory = bag.Commit();
    res.money = GetMoney(*info.gameData);
    const UserZoneEx opened = OpenZone(context, req.fieldSeq, *row);
    res.zone = opened;
    auto& objects = res.fieldObjects.Make();
    for (const UserFieldObject& object : opened.fieldObjects) objects.added.Set(object.id, object);
    res.decoInfo = CalculateDecoInfo(info, home);
    return res;
}

FieldNameChangeRes NameRoom(RequestContext& context, const FieldNameChangeReq& req) {
    UserField& room =
        RequireRoom(HomeOf(context), req.fieldSeq, Ref_CmdResult::CANNOT_CHANGE_NAME_THE_MAIN_FIELD).record;
    // Refuses empty names and names made only of spaces. The length counts UTF-16 units, so a
    // character that needs a surrogate pair uses up two of the 20.
    Require(req.fieldName.find_first_not_of(' ') != std::string::npos && Utf16Length(req.fieldName) <= longestRoomName);
    // This has to come before the search for duplicates, which includes this room and would report
    // its own name as taken by another field.
    if (room.fieldName == req.fieldName) throw Refusal{Ref_CmdResult::CURRENT_FIELDNAME_SAME};
    if (std::ranges::count(HomeOf(context).fields, req.fieldName, &UserField::fieldName) > 0)
        throw Refusal{Ref_CmdResult::ALREADY_HAS_THE_NAME_ANOTHER_FIELD};
    room.fieldName = req.fieldName;
    FieldNameChangeRes res;
    res.fieldSeq = req.fieldSeq;
    return res;
}

FieldUpgradeRes UpgradeRoom(RequestContext& context, const FieldUpgradeReq& req) {
    UserFieldData& home = HomeOf(context);
    UserInfo& info = *context.player.info;
    const auto [room, row] = RequireRoom(home, req.fieldSeq, Ref_CmdResult::CANNOT_UPGRADE_THE_MAIN_FIELD);
    // Levels start at 1 but the lists at 0: a room at level 1 pays the price at index 0 to reach
    // level 2.
    const int64_t step = int64_t(room.level) - 1;
    const Ref_PriceType* currency = row.UpgradePriceTypeListArray.At(step);
    const int32_t* price = row.UpgradePriceValueArray.At(step);
    // A missing price counts as the top level, too, so the pointers can be read below.
    if (room.level >= row.MaxLv || !currency || !price) throw Refusal{Ref_CmdResult::ALREADY_MAX_LEVEL_FIELD};
    Bag bag(info);
    const auto take = [&](const int32_t* itemId, const int32_t* count) {
        if (itemId && count && *count > 0) bag.Take(*itemId, *count);
    };
    take(row.UpgradeMat1ItemIdListArray.At(step), row.Upgrademat1ItemCntListArray.At(step));
    take(row.UpgradeMat2ItemIdListArray.At(step), row.Upgrademat2ItemCntListArray.At(step));
    Charge(*info.gameData, *currency, *price);

    // This changes the saved record, as room is a reference. The points and the reply follow, so
    // that they are based on the new level.
    ++room.level;
    UpdateRoomDecoPoints(room, home);
    FieldUpgradeRes res;
    res.fieldSeq = req.fieldSeq;
    res.upgradedUserField = room;
    res.stackItemInventory = bag.Commit();
    res.money = GetMoney(*info.gameData);
    res.decoInfo = CalculateDecoInfo(info, home);
    return res;
}

// An upgradeable item is refused only if it also belongs to an item group.
void RequireFitForRoom(const UserFieldObject& object) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, false);
    if (item && item->PlaceType == Type_ItemPlaceType::PRODUCETYPE)
        throw Refusal{Ref_CmdResult::CANNOT_PLACED_FARM_ITEM_ON_ROOM_FIELD};
    if (!item || item->Eatable || (item->ItemGroupId > 0 && item->Upgradeable))
        throw Refusal{Ref_CmdResult::CANNOT_SWAP_FIELD};
}

// One pass moves the objects both ways. The direction is read before zoneSeq changes and each
// object is visited once, so nothing moves back.
void SwapContents(UserFieldData& home, UserZone& inHome, UserZone& inRoom, SwapZoneRes& res) {
    std::swap(inHome.wallSkinItemId, inRoom.wallSkinItemId);
    std::swap(inHome.floorSkinItemId, inRoom.floorSkinItemId);
    for (UserFieldObject& object : home.velmoraFieldObjects) {
        const bool leavesHome = object.zoneSeq == inHome.zoneSeq;
        if (!leavesHome && object.zoneSeq != inRoom.zoneSeq) continue;
        if (leavesHome) RequireFitForRoom(object);
        const UserZone &from = leavesHome ? inHome : inRoom, &to = leavesHome ? inRoom : inHome;
        object.zoneSeq = to.zoneSeq;
        // Objects with a parent keep their coordinates. For the others, a shift of 10 and -4 moves
        // an object from 3, 7 to 13, 3.
        if (object.parentId == 0) {
            const Footprint::Tile shift = ShiftBetweenZones(from.zoneId, to.zoneId);
            object.posX += shift.x;
            object.posY += shift.y;
        }
        (leavesHome ? res.velmoraFieldObjects : res.roomFieldObjects)->removed.push_back(object.id);
        (leavesHome ? res.roomFieldObjects : res.velmoraFieldObjects)->added.Set(object.id, object);
    }
}

SwapZoneRes SwapRoom(RequestContext& context, const SwapZoneReq& req) {
    // The copy is needed because a refusal can come after some objects or zones have been swapped.
    // The player's real home then remains as it was.
    UserFieldData home = HomeOf(context);
    UserInfo& info = *context.player.info;
    const OwnedField room = RequireRoom(home, req.roomFieldSeq, Ref_CmdResult::CANNOT_SWAP_FIELD);
    const OwnedField main = RequireField(home, req.fieldSeq);
    if (main.row.FieldType != Type_FieldType::Field || main.row.FieldGroupId != room.row.FieldGroupId)
        throw Refusal{Ref_CmdResult::CANNOT_SWAP_FIELD};

    SwapZoneRes res;
    res.velmoraFieldObjects.Make();
    res.roomFieldObjects.Make();
    for (UserZone& inRoom : home.zones) {
        if (inRoom.fieldSeq != req.roomFieldSeq) continue;
        // Each zone of the room needs an opened zone of the same group in the home field. Other
        // zones of that field keep their contents.
        UserZone* inHome = FindZone(home, req.fieldSeq, inRoom.zoneGroupId);
        if (!inHome) throw Refusal{Ref_CmdResult::INVALID_ZONE};
        SwapContents(home, *inHome, inRoom, res);
    }
    UpdateRoomDecoPoints(room.record, home);
    res.decoInfo = CalculateDecoInfo(info, home);
    if (res.decoInfo->fieldComplexity > mostCrowding) throw Refusal{Ref_CmdResult::INVALID_DECO_COMPLEXITY};
    // HomeOf still returns the home before the swap here, so the old values are compared with the
    // new ones.
    CheckDecoration(CalculateDecoInfo(info, HomeOf(context)), *res.decoInfo, false);

    res.velmoraFieldSeq = req.fieldSeq;
    res.roomFieldSeq = req.roomFieldSeq;
    // Both records belong to the copied home and must be read before it is moved away below.
    res.velmoraField = main.record;
    res.roomField = room.record;
    for (const UserZone& zone : home.zones) {
        if (zone.fieldSeq == req.fieldSeq) res.velmoraFieldZones.Set(zone.zoneSeq, zone);
        if (zone.fieldSeq == req.roomFieldSeq) res.roomFieldZones.Set(zone.zoneSeq, zone);
    }
    // The player's bgmObjectId must not keep naming an object that has left the home field.
    if (res.velmoraFieldObjects->removed.Contains(info.gameData->bgmObjectId)) info.gameData->bgmObjectId = 0;
    HomeOf(context) = std::move(home);
    return res;
}

const Rules rules{BuyZone, NameRoom, UpgradeRoom, SwapRoom};

}  // namespace
