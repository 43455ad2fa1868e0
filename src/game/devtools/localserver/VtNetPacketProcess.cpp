// The local server's answers about the home's fields and rooms.
#include "data/indexes/VtNetGameData.h"
#include "data/rules/Footprint.h"
#include "data/rules/ZoneOpenPrice.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localhome.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

using namespace LocalDB;

namespace {

using User = std::optional<VtDBUser>;

// A refusal returns without passing through Answer, so what a handler has changed up to that point
// isn't handed to SaveUserInfo.
VtCmdResult Refuse(Ref_CmdResult reason) { return VtCmdResult(reason); }

// Adds new quest progress to the answer, and stores the player.
template <class RES>
VtCmdResult Answer(VtDBUser& user, RES res) {
    // Runs before the player is stored, so that any change it makes to `user` is saved along with
    // the handler's own changes.
    FinishAnswer(user, res, user.LevelInfo->UserLevel);
    VtNetFunction::SaveUserInfo(user, true);
    return VtCmdResult(std::move(res));
}

// With `onlyFree`, a zone is opened only if DEFAULT is among its price types; otherwise all zones
// in the table are. Visits call this again, so CreateZone is also asked for zones that are open
// already.
void OpenZones(VtDBUser& user, VtDBField& field, bool onlyFree) {
    const auto zones = VtNetGameData::Get().GetZoneList(field.Field_ID);
    if (!zones) return;
    for (const auto& [zoneId, zone] : *zones)
        if (!onlyFree || zone->BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT)) CreateZone(user, field, zoneId);
}

// The price of a villa or a room. It depends on how many of the same kind the player already owns.
struct Offer {
    Ref_PriceType priceType = Ref_PriceType::DEFAULT;
    int32_t priceValue = 0;

    // Finds the price. Returns nullopt if the player already owns as many as allowed, or can't pay.
    static std::optional<Offer> Make(const VtDBUser& user, const DBC_FieldList& row, int64_t owned) {
        // The number already owned is the index into both price lists. With LimitCnt 3 and three
        // prices, a player who owns none pays entry 0, one who owns two pays entry 2, and one who
        // owns three gets no offer.
        const Ref_PriceType* type = row.BuyPriceTypeListArray.At(owned);
        const int32_t* value = row.BuyPriceValueListArray.At(owned);
        // A price list shorter than LimitCnt ends the sale early. The null tests must stand before
        // IsCanPayment, whose arguments dereference both pointers.
        if (owned >= row.LimitCnt || !type || !value || !IsCanPayment(*user.Profile, *type, *value)) return {};
        return Offer{*type, *value};
    }
};

// Moves the player to a field, where the game will also start next time.
void MoveTo(VtDBUser& user, VtDBField& field) {
    OpenZones(user, field, true);
    user.Profile->MainHomeFieldUniqueKey = field.Field_UniqueKey;
    UpdateUserInfo(user, eVtDBUpdate::DecoPoint, true);
}

// Finds the villa by its unique key, while FieldChange goes by field ID. The field and the profile
// are copied to the answer after MoveTo, so they include the newly opened zones and the new
// MainHomeFieldUniqueKey.
VtCmdResult FieldVisit(const REQ_FIELD_VISIT& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    VtDBField* field = user->Home->FieldDic.Find(req.m_fieldUniqueKey);
    if (!field) return Refuse(Ref_CmdResult::INVALID_PARAM);
    MoveTo(*user, *field);
    RES_FIELD_VISIT res;
    res.m_dbField = *field;
    res.m_dbProfile = *user->Profile;
    return Answer(*user, std::move(res));
}

VtCmdResult FieldChange(const REQ_FIELD_CHANGE& req) {
    return AnswerPlayer<RES_FIELD_CHANGE>(req, [&](VtDBUser& user, RES_FIELD_CHANGE& res) {
        using enum RES_FIELD_CHANGE_eResult;
        // Despite its name, Field_Key is used as a field ID here, not as a unique key.
        VtDBField* field = GetFieldByFieldID(*user.Home, req.Field_Key);
        if (!field) return Fail;
        MoveTo(user, *field);
        res.Field = *field;
        return Success;
    });
}

VtCmdResult FieldAdd(const REQ_FIELD_ADD& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(req.m_fieldID, true);
    const auto owned = std::ranges::count_if(user->Home->FieldDic,
                                             [&](const auto& entry) { return entry.second.Field_ID == req.m_fieldID; });
    const std::optional<Offer> offer = row ? Offer::Make(*user, *row, owned) : std::nullopt;
    if (!offer) return Refuse(Ref_CmdResult::DB_ERROR);
    // A villa can be owned only once, even if LimitCnt allows more. Past this line `owned` is 0,
    // so the price is the first entry of the lists.
    if (owned > 0) return Refuse(Ref_CmdResult::NO_MORE_PURCHASES_FIELD);
    VtDBField* field = CreateField(*user, req.m_fieldID);
    if (!field) return Refuse(Ref_CmdResult::INVALID_PARAM);
    OpenZones(*user, *field, true);
    // The result can be ignored because Offer::Make has already checked that the player can pay.
    // The profile is copied afterwards, so the answer shows what is left.
    PayIfNotFree(*user->Profile, offer->priceType, offer->priceValue);
    RES_FIELD_ADD res;
    res.m_dbField = *field;
    res.m_Profile = *user->Profile;
    return Answer(*user, std::move(res));
}

VtCmdResult RoomAdd(const REQ_ROOM_ADD& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(req.m_fieldID, true);
    // Counts only rooms with the same field ID. Unlike a villa, such a room can be bought again
    // until LimitCnt is reached, each time at the next entry's price.
    const auto owned = std::ranges::count_if(user->Home->RoomDic,
                                             [&](const auto& entry) { return entry.second.Field_ID == req.m_fieldID; });
    const std::optional<Offer> offer = row ? Offer::Make(*user, *row, owned) : std::nullopt;
    if (!offer) return Refuse(Ref_CmdResult::DB_ERROR);
    // For each zone of the new room, the home must already have an open zone of the same group.
    if (const auto zones = VtNetGameData::Get().GetZoneList(req.m_fieldID))
        for (const auto& [zoneId, zone] : *zones)
            if (!HasSameZoneGroup(*user->Home, zone->ZoneGroupId)) return Refuse(Ref_CmdResult::DB_ERROR);
    VtDBField* field = CreateRoomField(*user, req.m_fieldID);
    if (!field) return Refuse(Ref_CmdResult::INVALID_PARAM);
    // Opens all zones whatever their price types, because the loop above has made sure that the
    // home has a zone of each group.
    OpenZones(*user, *field, false);
    PayIfNotFree(*user->Profile, offer->priceType, offer->priceValue);
    RES_ROOM_ADD res;
    // CreateRoomField must have left a summary in Home->RoomDic under the field's own key, because
    // the result of Find is dereferenced here.
    res.m_dbRoomInfo = *user->Home->RoomDic.Find(field->Field_UniqueKey);
    res.m_Profile = *user->Profile;
    return Answer(*user, std::move(res));
}

// Doesn't use MoveTo, so the field where the game starts next time stays the same.
VtCmdResult RoomVisit(const REQ_ROOM_VISIT& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    // A room has two records under one key: Home->RoomDic holds its VtDBRoomInfo summary, and
    // Room->RoomDic holds the full field with zones and objects. A visit needs the full one.
    VtDBField* room = user->Room->RoomDic.Find(req.m_RoomFieldUniqueKey);
    if (!room) return Refuse(Ref_CmdResult::INVALID_PARAM);
    OpenZones(*user, *room, false);
    RES_ROOM_VISIT res;
    res.m_dbField = *room;
    return Answer(*user, std::move(res));
}

// Copies the objects first and removes them in a second loop, since removing entries while walking
// through FieldObjectDic could break the walk. The copies still have the old zone key and
// position, which PutObjects then changes.
std::vector<VtDBFieldObject> TakeObjects(VtDBField& field, int32_t zoneKey) {
    std::vector<VtDBFieldObject> taken;
    for (const auto& [key, object] : field.FieldObjectDic)
        if (object.Zone_UniqueKey == zoneKey) taken.push_back(object);
    for (const VtDBFieldObject& object : taken) RemoveFieldObject(field, object.FieldObject_UniqueKey);
    return taken;
}

void PutObjects(VtDBField& field, const VtDBZone& zone, const VtDBZone& from, std::vector<VtDBFieldObject> objects) {
    const Footprint::Tile shift = ShiftBetweenZones(from.Zone_ID, zone.Zone_ID);
    for (VtDBFieldObject& object : objects) {
        object.Zone_UniqueKey = zone.Zone_UniqueKey;
        // Only an object without a parent is shifted; one that has a parent keeps its coordinates.
        // With a shift of (12, -4), a table at (3, 10) moves to (15, 6), while a vase whose parent
        // is the table stays at its (1, 0).
        if (object.Parent_UniqueKey == 0) {
            object.baseTileCoord_X += shift.x;
            object.baseTileCoord_Y += shift.y;
        }
        PutFieldObject(field, std::move(object));
    }
}

// Swaps the objects, wallpapers and floors of two zones. Crops keep growing, and dishes keep their servings.
void SwapZones(VtDBField& main, VtDBZone& mainZone, VtDBField& room, VtDBZone& roomZone) {
    // Both zones are emptied before either is filled. If the villa's objects were put into the
    // room first, the second TakeObjects would find them under the room zone's key and send them
    // straight back.
    std::vector<VtDBFieldObject> fromMain = TakeObjects(main, mainZone.Zone_UniqueKey);
    std::vector<VtDBFieldObject> fromRoom = TakeObjects(room, roomZone.Zone_UniqueKey);
    PutObjects(room, roomZone, mainZone, std::move(fromMain));
    PutObjects(main, mainZone, roomZone, std::move(fromRoom));
    std::swap(mainZone.Skin_Wall, roomZone.Skin_Wall);
    std::swap(mainZone.Skin_Floor, roomZone.Skin_Floor);
    for (auto& [field, zone] : {std::pair(&main, &mainZone), std::pair(&room, &roomZone)})
        for (VtDBSkinItem* skin : {zone->Skin_Wall.Get(), zone->Skin_Floor.Get()}) {
            // After the swap, each skin still has the key of its former zone, so it gets the key
            // of the zone that holds it now. All four skins must exist, and so must ModifiedInfo,
            // which RoomSwap sets before the first swap.
            skin->Zone_UniqueKey = zone->Zone_UniqueKey;
            field->ModifiedInfo->UpdateZoneSkinItemList.push_back(*skin);
        }
}

List<VtDBZone> ListZones(const VtDBField& field) {
    auto zones = List<VtDBZone>::Empty();
    for (const auto& [key, zone] : field.ZoneDic) zones.push_back(zone);
    return zones;
}

// Starts a record that has only the field's ids, so changes noted by earlier requests aren't sent
// again.
Box<VtPacketFieldModifiedInfo> BeginChanges(const VtDBField& field) {
    VtPacketFieldModifiedInfo changes;
    changes.Field_UniqueKey = field.Field_UniqueKey;
    changes.Field_ID = field.Field_ID;
    return changes;
}

VtCmdResult RoomSwap(const REQ_ROOM_SWAP& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    VtDBField* room = GetFieldByUniqueKey(*user, req.m_room);
    VtDBRoomInfo* summary = user->Home->RoomDic.Find(req.m_room);
    // The client names only the room; the villa follows from the room's field ID. If that leads
    // back to the same field, there is nothing to swap with.
    VtDBField* main =
        room ? GetFieldByFieldID(*user->Home, VtNetGameData::Get().GetMainFieldID(room->Field_ID)) : nullptr;
    if (!main || main == room || !summary) return Refuse(Ref_CmdResult::DB_FIELD_FIND_FALED);
    // Checks every group before the first object moves, so a room is never left half swapped. The
    // swapping loop relies on this when it dereferences GetZoneByGroupID.
    for (const auto& [key, zone] : room->ZoneDic)
        if (!GetZoneByGroupID(*main, zone.Zone_GroupID)) return Refuse(Ref_CmdResult::DB_FIELD_FIND_FALED);

    main->ModifiedInfo = BeginChanges(*main);
    room->ModifiedInfo = BeginChanges(*room);
    for (auto& [key, zone] : room->ZoneDic) SwapZones(*main, *GetZoneByGroupID(*main, zone.Zone_GroupID), *room, zone);
    // The summary and the decoration points are updated after the last swap, when all objects are
    // in their final zones.
    UpdateRoomDeco(*room, *summary);
    UpdateUserInfo(*user, eVtDBUpdate::DecoPoint, true);
    RES_ROOM_SWAP res;
    res.velmoraDBZoneList = ListZones(*main);
    res.roomDBZoneList = ListZones(*room);
    res.velmoraFieldModifiedInfo = main->ModifiedInfo;
    res.roomFieldModifiedInfo = room->ModifiedInfo;
    res.Profile = *user->Profile;
    res.Roominfo = *summary;
    return Answer(*user, std::move(res));
}

VtCmdResult RoomUpgrade(const REQ_ROOM_UPGRADE& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    VtDBField* field = GetFieldByUniqueKey(*user, req.m_RoomFieldUniqueKey);
    VtDBRoomInfo* room = user->Home->RoomDic.Find(req.m_RoomFieldUniqueKey);
    if (!field || !room) return Refuse(Ref_CmdResult::DB_FIELD_FIND_FALED);
    const Row<DBC_FieldList> row = DBC_FieldList::GetData(room->Field_ID, true);
    if (!row || room->m_Level >= row->MaxLv) return Refuse(Ref_CmdResult::DB_ERROR);

    // Level 1 uses entry 0 of the upgrade lists. With MaxLv 5, the last upgrade starts at level 4
    // and reads entry 3.
    const int64_t step = room->m_Level - 1;
    // A missing entry counts as 0. For an item ID, this means that no such material is needed. A
    // missing price type, however, refuses the upgrade further down.
    const auto at = [step](const auto& list) { return list.At(step) ? *list.At(step) : 0; };
    const std::pair<int32_t, int32_t> materials[] = {
        {at(row->UpgradeMat1ItemIdListArray), at(row->Upgrademat1ItemCntListArray)},
        {at(row->UpgradeMat2ItemIdListArray), at(row->Upgrademat2ItemCntListArray)}};
    // Must be made before items are taken, because the answer sends it as the inventory's changes.
    user->Inventory->ModifiedInfo.Make();
    // If the second material or the payment fails, the first material has already been subtracted
    // from `user`. The refusal skips Answer, so this state isn't passed on for saving.
    for (const auto& [itemId, count] : materials)
        if (itemId != 0 && !SubtractItem(*user->Inventory, itemId, count)) return Refuse(Ref_CmdResult::DB_ERROR);
    const Ref_PriceType* priceType = row->UpgradePriceTypeListArray.At(step);
    if (!priceType || !PayIfNotFree(*user->Profile, *priceType, at(row->UpgradePriceValueArray)))
        return Refuse(Ref_CmdResult::DB_ERROR);
    ++room->m_Level;
    UpdateRoomDeco(*field, *room);
    UpdateUserInfo(*user, eVtDBUpdate::DecoPoint, true);
    RES_ROOM_UPGRADE res;
    res.InventoryModifiedInfo = user->Inventory->ModifiedInfo;
    res.Roominfo = *room;
    res.Profile = *user->Profile;
    return Answer(*user, std::move(res));
}

VtCmdResult RoomSetName(const REQ_ROOM_SETNAME& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    VtDBRoomInfo* room = user ? user->Home->RoomDic.Find(req.m_roomFieldUniqueKey) : nullptr;
    // An unknown room gets the same refusal as an unknown player.
    if (!room) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    room->RoomName = req.m_roomName;
    RES_ROOM_SETNAME res;
    res.Roominfo = *room;
    return Answer(*user, std::move(res));
}

VtCmdResult RoomDataSave(const REQ_ROOM_DATASAVE& req) {
    User user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return Refuse(Ref_CmdResult::DB_USER_FIND_FAILED);
    // Brings the summaries up to date from the stored fields; of the request, only the player's id
    // is read. Fields that have no summary under their key are skipped.
    for (const auto* fields : {&user->Home->FieldDic, &user->Room->RoomDic})
        for (const auto& [key, field] : *fields)
            if (VtDBRoomInfo* room = user->Home->RoomDic.Find(key)) SetRoomInfo(*room, field);
    return Answer(*user, RES_ROOM_DATASAVE());
}

// Takes the price and the materials for opening a zone. The price in cash covers missing materials, too.
RES_OPEN_ZONE_eResult PayZone(VtDBUser& user, const DBC_ZoneList& zone, Ref_PriceType priceType) {
    using enum RES_OPEN_ZONE_eResult;
    const bool isCash = priceType == Ref_PriceType::CASH;
    std::vector<int32_t> held;
    for (const int32_t itemId : zone.ReqItemIdArray) held.push_back(GetItemCount(user, itemId));
    VtNetZoneOpenPayInfo prices;
    const bool hasCashPrice = VtNetFunction::CalculateZoneOpenPayInfo(zone, held, prices);
    // Cash is accepted whenever a cash price can be worked out, even if the zone's list doesn't
    // name it. Other price types must be in the list.
    if (isCash ? !hasCashPrice : !zone.BuyPriceTypeArray.Contains(priceType)) return MissmatchPriceType;
    for (size_t i = 0; i < std::min(held.size(), zone.ReqItemValueArray.size()); ++i) {
        // Suppose a zone needs 10 of an item and the player has 4. With cash, the 4 are taken and
        // the price covers the other 6. With gold or hearts, all 10 are requested, and the zone
        // stays closed.
        const int32_t count = isCash ? std::min(held[i], zone.ReqItemValueArray[i]) : zone.ReqItemValueArray[i];
        if (count > 0 && !SubtractItem(*user.Inventory, zone.ReqItemIdArray[i], count)) return NotEnoughRequireItem;
    }
    const int32_t price = isCash                              ? prices.PassCashValue
                          : priceType == Ref_PriceType::HEART ? prices.HeartValue
                                                              : prices.GoldValue;
    return PayIfNotFree(*user.Profile, priceType, price) ? Success : NotEnoughPayment;
}

VtCmdResult ZoneOpen(const REQ_OPEN_ZONE& req) {
    return AnswerPlayer<RES_OPEN_ZONE>(req, [&](VtDBUser& user, RES_OPEN_ZONE& res) {
        using enum RES_OPEN_ZONE_eResult;
        // Searches the villas only. Zones of rooms are opened by RoomAdd and RoomVisit.
        VtDBField* field = user.Home->FieldDic.Find(req.Field_UniqueKey);
        const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(req.Zone_ID, false);
        res.PayPriceType = req.PayPriceType;
        if (!field) return Unknown_Field;
        if (!row || row->FieldId != field->Field_ID) return Unknown_Zone;
        // Compares groups, not zone IDs, so another zone of the same group also counts as opened.
        if (GetZoneByGroupID(*field, row->ZoneGroupId)) return Already_Zone_Opened;
        if (!VtNetFunction::IsCheckOpenCondition(user, row->OpenDataIdArray, row->OpenValueArray))
            return OpenConditionNotComplete;
        // Comes after the other checks, so a request that they refuse costs no items or money.
        if (const auto refusal = PayZone(user, *row, req.PayPriceType); refusal != Success) return refusal;
        const VtDBZone* zone = CreateZone(user, *field, req.Zone_ID);
        if (!zone) return Unknown_Zone;
        res.Field_UniqueKey = req.Field_UniqueKey;
        res.Zone_ID = req.Zone_ID;
        res.OpenTime = zone->regData;
        res.Zone = *zone;
        res.UnLockedFieldObjects = List<VtDBFieldObject>::Empty();
        // Lists what stands in the zone once CreateZone is done, for the client to show.
        for (const auto& [key, object] : field->FieldObjectDic)
            if (object.Zone_UniqueKey == zone->Zone_UniqueKey) res.UnLockedFieldObjects.push_back(object);
        NoteDeed(user, res, Ref_StepType::EXPAND_ZONE, req.Zone_ID);
        UpdateUserInfo(user, eVtDBUpdate::DecoPoint, true);
        return Success;
    });
}

// The handlers are in an unnamed namespace, so no other file can name them. A new one has to be
// added to this list to be reached.
const LocalRules rules{ZoneOpen,  FieldVisit, FieldChange, FieldAdd,    RoomAdd,
                       RoomVisit, RoomSwap,   RoomUpgrade, RoomSetName, RoomDataSave};

}  // namespace
